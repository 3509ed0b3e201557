#pragma once

#include "engine/scene/Behaviour.h"

class Button;

/// Asks the player to agree to what happens to his data, before the first game.
class OtherPP : public Behaviour
{
public:
    static void Describe(Class<OtherPP>& type);

    void Awake() override;
    void YesButon() { PrivacyPanel->SetActive(false); }
    void NoButon();
    void OnPrivacy() { YSZCWindows->SetActive(true); }
    void OnQD() { QDWindows->SetActive(true); }
    void OnAgreement();

    Ref<GameObject> PrivacyPanel, YSZCWindows, QDWindows; // the policy, and the list of what is collected
    Ref<Button> YSZCBtn, CloseYSZ, QDBtn, CloseQD;
    std::string agreementAddress; // of the web page with the terms of use
};
