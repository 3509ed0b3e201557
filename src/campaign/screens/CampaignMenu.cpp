/*
 * Decides whether a campaign can be continued, and starts one. Start fills the cached state from
 * the autosave if it is empty, and greys out the continue button if it stays so. Continuing and
 * beginning anew load the same scene; the difference is that a new campaign clears the cached
 * state first.
 */
#include "campaign/screens/CampaignMenu.h"

#include "battle/BattleResult.h"
#include "battle/GameModeParameters.h"
#include "campaign/CampaignBase.h"
#include "engine/files/File.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "services/panels/UIManager.h"

void CampaignMenu::Describe(Class<CampaignMenu>& type)
{
    type.Field("continueButton", &CampaignMenu::continueButton);
    type.Field("damageNote", &CampaignMenu::damageNote);
    type.Method("ContinueConquest", &CampaignMenu::ContinueConquest);
    type.Method("NewConquest", &CampaignMenu::NewConquest);
}

void CampaignMenu::Start()
{
    if (!GameManager::GameParameters().useConquestRules)
        BattleResult::PopResult(); // of an ordinary battle, which is none of the campaign's
    // A state already in memory takes precedence, and the file isn't read then.
    if (!CampaignBase::cachedState && CampaignState::AutoSaveFileExists())
        try
        {
            CampaignBase::cachedState = CampaignState::Deserialize(CampaignState::GetAutoSavePath());
        }
        catch (const std::exception& error)
        {
            // A file that can't be read leaves the cached state empty, so the code below treats it
            // like a missing save.
            Log(LogKind::Exception, error.what());
            SetAside(CampaignState::GetAutoSavePath());
        }
    if (CampaignBase::cachedState)
        return;
    // The note tells a save that was set aside from one that never existed.
    damageNote->SetActive(HasBeenSetAside(CampaignState::GetAutoSavePath()));
    continueButton->interactable = false;
    for (const Ref<Text>& caption : continueButton->GetGameObject().FindAllInChildren<Text>(true))
        caption->color = {0.5f, 0.5f, 0.5f, 1};
}

/// There is one file, so the old campaign ends with it.
void CampaignMenu::NewConquest()
{
    const auto begin = [] {
        CampaignBase::cachedState.reset();
        LoadCampaignStartScene();
    };
    // The question is asked only when there is a campaign to lose. Declining changes nothing.
    if (CampaignBase::cachedState)
        UIManager::GetInstance()->ShowDialog("新的战役会取代现在的战役。要开始吗？", begin, [] {});
    else
        begin();
}

void CampaignMenu::LoadCampaignStartScene()
{
    Scene::Load("CommandRoom");
}
