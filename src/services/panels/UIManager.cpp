/*
 * Keeps the shared pieces of the interface: one panel for each UIType, a line of text that floats
 * up, a click sound and a dialog. Panels are made at their first use and later just shown and
 * hidden. The dialog holds the answers of its latest caller, and Yes or No closes it before
 * running the matching one.
 */
#include "services/panels/UIManager.h"

#include "engine/audio/AudioSource.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"

#include <utility>

void Dialog::Describe(Class<Dialog>& type)
{
    type.Field("m_pContentText", &Dialog::m_pContentText);
    type.Field("m_pYesButton", &Dialog::m_pYesButton);
    type.Field("m_pNoButton", &Dialog::m_pNoButton);
    type.Field("m_pConfirmButton", &Dialog::m_pConfirmButton);
    type.Method("Yes", &Dialog::Yes);
    type.Method("No", &Dialog::No);
}

/// What it asks makes no sense elsewhere.
void Dialog::Awake()
{
    Scene::OnLoaded().AddListener(*this, [this](const Ref<Scene>&) { OnClose(); });
}

void Dialog::Yes()
{
    OnClose();
    // The dialog is already closed and the answer taken out of it, so the answer may itself call
    // ShowDialog without having the new question closed or its answers cleared.
    if (const auto answer = std::exchange(m_pYes, {}))
        answer();
}

void Dialog::No()
{
    OnClose();
    if (const auto answer = std::exchange(m_pNo, {}))
        answer();
}

void UIManager::Describe(Class<UIManager>& type)
{
    type.Field("m_pFlowText", &UIManager::m_pFlowText);
    type.Field("m_pFlowWords", &UIManager::m_pFlowWords);
    type.Field("m_pDialog", &UIManager::m_pDialog);
    type.Field("panel", &UIManager::panel);
    type.Field("m_pUIAudioSource", &UIManager::m_pUIAudioSource);
}

void UIManager::ShowSignalSurface(UIType eUIType, const std::string& text)
{
    // The reference points into the map, so the panel made below is stored by assigning to it.
    Ref<UIBase>& shown = m_pActiveUI[eUIType];
    // A panel that is still open keeps its text, and the new one is dropped.
    if (shown && shown->GetGameObject().IsActive())
        return;
    if (!shown)
        shown = Instantiate(*panel, {.parent = &GetTransform()}).GetComponent<UIBase>();
    shown->InitArgs(eUIType, text);
    shown->GetGameObject().SetActive(true);
}

void UIManager::HideSingleSurface(UIType eUIType)
{
    // Looks up with find, since [] would add an empty entry for a kind that was not shown yet.
    if (const auto found = m_pActiveUI.find(eUIType); found != m_pActiveUI.end() && found->second)
        found->second->GetGameObject().SetActive(false);
}

void UIManager::PlayAudio(ESoundType eSoundType)
{
    if (eSoundType == ESoundType::ButtonClick)
        m_pUIAudioSource->Play();
}

void UIManager::ShowFlowText(const std::string& sText, const Color& color)
{
    m_pFlowWords->text = sText;
    m_pFlowWords->color = color;
    // Back to the start with a full second, so a new message replaces one that is still rising.
    m_pFlowText->SetAnchoredPosition({});
    m_pFlowText->GetGameObject().SetActive(true);
    m_fFlowTextJumpTime = 1;
}

void UIManager::Update()
{
    constexpr float speed = 40; // units per second
    if (!m_pFlowText->GetGameObject().IsActiveSelf())
        return;
    // One second at 40 units per second lifts the text by about 40 units before it goes.
    m_fFlowTextJumpTime -= Time::delta;
    m_pFlowText->SetAnchoredPosition(m_pFlowText->GetAnchoredPosition() + Vector2{0, speed * Time::delta});
    if (m_fFlowTextJumpTime <= 0)
        m_pFlowText->GetGameObject().SetActive(false);
}

void UIManager::ShowDialog(const std::string& sText, std::function<void()> yes, std::function<void()> no)
{
    Dialog& dialog = *m_pDialog;
    dialog.m_pContentText->text = sText;
    // Without an answer for no, the confirm button stands alone. This has to be settled before no
    // is moved away below, since a moved function can't be relied on to tell whether it was set.
    dialog.m_pYesButton->SetActive(static_cast<bool>(no));
    dialog.m_pNoButton->SetActive(static_cast<bool>(no));
    dialog.m_pConfirmButton->SetActive(!no);
    dialog.m_pYes = std::move(yes);
    dialog.m_pNo = std::move(no);
    dialog.GetGameObject().SetActive(true);
}
