#pragma once

#include "engine/scene/Behaviour.h"

class Button;

/// Goes on with the campaign, or begins a new one.
class CampaignMenu : public Behaviour
{
public:
    static void Describe(Class<CampaignMenu>& type);

    void Start() override;
    void ContinueConquest() { LoadCampaignStartScene(); }
    void NewConquest();

    Ref<Button> continueButton;
    Ref<GameObject> damageNote; // why he can't go on

private:
    static void LoadCampaignStartScene();
};
