/*
 * Greets a new player and lets him choose a nickname. PanelOpener::Start opens its panel if greets
 * is set and no "Greeted" entry is stored; NoticePanel::Close writes that entry and brings up the
 * next panel, so closing the news later leads nowhere further. ChangeNemePanel stores the typed
 * name in the same preferences, then fills its own label and the menu's profiles from GetNickname.
 */
#include "services/panels/WelcomePanels.h"

#include "engine/files/Preferences.h"
#include "engine/scene/Class.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"
#include "menus/PlayerProfile.h"
#include "player/Nickname.h"
#include "services/RunForever.h"
#include "services/panels/ShortTip.h"

namespace
{
constexpr const char* greeted = "Greeted"; // is stored once the player has seen the news
}

void NoticePanel::Describe(Class<NoticePanel>& type)
{
    type.Field("Noticetxt", &NoticePanel::Noticetxt);
    type.Field("en", &NoticePanel::en);
    type.Field("cn", &NoticePanel::cn);
    type.Field("ft", &NoticePanel::ft);
    type.Field("next", &NoticePanel::next);
    type.Method("Close", &NoticePanel::Close);
}

void NoticePanel::OnEnable()
{
    const std::string& language = Texts::language;
    // Whatever is neither "en" nor "cn" gets ft, so an unexpected code such as "de" shows that
    // text too. The choice is made anew whenever the panel is enabled.
    Noticetxt->text = language == "en" ? en : language == "cn" ? cn : ft;
}

void NoticePanel::Close()
{
    GetGameObject().SetActive(false);
    if (Preferences::Has(greeted))
        return;
    Preferences::SetText(greeted, "yes");
    Preferences::Save();
    next->SetActive(true);
}

void ChangeNemePanel::Describe(Class<ChangeNemePanel>& type)
{
    type.Field("NameTxt", &ChangeNemePanel::NameTxt);
    type.Field("MenuPlayerName", &ChangeNemePanel::MenuPlayerName);
    type.Field("nameinputField", &ChangeNemePanel::nameinputField);
    type.Field("tip", &ChangeNemePanel::tip);
    type.Method("OnClickChangeName", &ChangeNemePanel::OnClickChangeName);
    type.Method("OnClickClose", &ChangeNemePanel::OnClickClose);
}

void ChangeNemePanel::ShowName() const
{
    NameTxt->text = GetNickname();
    for (const Ref<PlayerProfile>& profile : MenuPlayerName)
        profile->playerNameText->text = NameTxt->text;
}

/// Chinese keyboards write spaces that are as wide as their characters.
void ChangeNemePanel::OnClickChangeName()
{
    // An empty entry or one of spaces alone stores nothing and shows no tip, but the panel still
    // closes. " Bo " passes and is stored with its spaces.
    if (nameinputField->GetText().find_first_not_of(" \u3000") != std::string::npos)
    {
        Preferences::SetText("nickName", nameinputField->GetText());
        Preferences::Save();
        nameinputField->SetText("");
        tip->GetComponent<ShortTip>().Show();
    }
    // Comes after the save, so that the labels are filled once the new name is stored.
    ShowName();
    OnClickClose();
}

void PanelOpener::Describe(Class<PanelOpener>& type)
{
    type.Field("panel", &PanelOpener::panel);
    type.Field("greets", &PanelOpener::greets);
    type.Method("Open", &PanelOpener::Open);
}

void PanelOpener::Start()
{
    if (greets && !Preferences::Has(greeted))
        Open();
}

void LevelTitle::Update()
{
    GetComponent<Text>().text = Texts::GetValue("战斗经验") + "  " + RunForever::GetLevelTitle();
}
