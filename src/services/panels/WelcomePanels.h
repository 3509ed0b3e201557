#pragma once

#include "engine/scene/Behaviour.h"

class InputField;
class PlayerProfile;
class Text;

/// News from the makers, in the player's language.
class NoticePanel : public Behaviour
{
public:
    static void Describe(Class<NoticePanel>& type);

    void OnEnable() override;
    void Close();

    Ref<Text> Noticetxt;
    std::string en, cn, ft; // the last one is traditional Chinese
    Ref<GameObject> next;   // follows at the player's first visit
};

/// Where the player chooses his name.
class ChangeNemePanel : public Behaviour
{
public:
    static void Describe(Class<ChangeNemePanel>& type);

    void OnEnable() override { ShowName(); }
    void OnClickChangeName();
    void OnClickClose() { GetGameObject().SetActive(false); }

    Ref<Text> NameTxt;
    std::vector<Ref<PlayerProfile>> MenuPlayerName; // wherever the menu shows it
    Ref<InputField> nameinputField;
    Ref<GameObject> tip; // says that it has changed

private:
    void ShowName() const;
};

/// Opens a panel at a click. Who is new sees it by itself.
class PanelOpener : public Behaviour
{
public:
    static void Describe(Class<PanelOpener>& type);

    void Start() override;
    void Open() { panel->SetActive(true); }

    Ref<GameObject> panel;
    bool greets = false; // at his first visit
};

/// The player's level and rank.
class LevelTitle : public Behaviour
{
public:
    static void Describe(Class<LevelTitle>&) {}

    void Update() override;
};
