#pragma once

#include "core/SingletonComponent.h"
#include "engine/math/Color.h"
#include "services/panels/UIBase.h"

#include <functional>
#include <map>

class AudioSource;
class RectTransform;
class Text;

/// A question with two answers, or a message with one.
class Dialog : public Behaviour
{
public:
    static void Describe(Class<Dialog>& type);

    void Awake() override;
    void Yes();
    void No();
    void OnClose() { GetGameObject().SetActive(false); }

    Ref<Text> m_pContentText;
    Ref<GameObject> m_pYesButton, m_pNoButton, m_pConfirmButton;
    std::function<void()> m_pYes, m_pNo;
};

enum class ESoundType
{
    None,
    ButtonClick
};

/// Says something over whatever is on the screen.
class UIManager : public SingletonComponent<UIManager>
{
public:
    static void Describe(Class<UIManager>& type);

    void Update() override;

    void ShowSignalSurface(UIType eUIType, const std::string& text = ""); // unless it is there already
    void HideSingleSurface(UIType eUIType);
    void PlayAudio(ESoundType eSoundType);
    void ShowFlowText(const std::string& sText, const Color& color = {1, 1, 1, 1}); // it rises, and is gone
    /// Without an answer for "no" it is a message.
    void ShowDialog(const std::string& sText, std::function<void()> yes = {}, std::function<void()> no = {});
    void HideDialog() { m_pDialog->OnClose(); }

    Ref<RectTransform> m_pFlowText;
    Ref<Text> m_pFlowWords;
    Ref<Dialog> m_pDialog;
    Ref<GameObject> panel; // what all kinds are made of
    Ref<AudioSource> m_pUIAudioSource;

private:
    std::map<UIType, Ref<UIBase>> m_pActiveUI;
    float m_fFlowTextJumpTime = 0; // seconds left
};
