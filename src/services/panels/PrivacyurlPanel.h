#pragma once

#include "engine/scene/Behaviour.h"

class Button;

/// Asks whoever plays for the first time to agree to what happens to his data, and leads on to the game.
class PrivacyurlPanel : public Behaviour
{
public:
    static void Describe(Class<PrivacyurlPanel>& type);

    void Awake() override;
    void Start() override;

    void YesButon();
    void NoButon();
    void OnAgreement();
    void OnPrivacy() { YSZCWindows->SetActive(true); }
    void OnQD() { QDWindows->SetActive(true); }

    Ref<GameObject> PrivacyPanel, YSZCWindows, QDWindows; // the policy, and the list of what is collected
    Ref<Button> YSZCBtn, CloseYSZ, QDBtn, CloseQD;
    Ref<GameObject> agreementButton;
    std::string agreementAddress; // of the web page with the terms of use

private:
    Routine AskIfNeeded();
};
