#pragma once

#include "engine/scene/Behaviour.h"

class Text;

/// The panels that the panel manager keeps one of each.
enum class UIType
{
    None,
    MatchSettlePanel,
    ShopPanel,
    HeroPanel,
    SystemPanel,
    MatchResultPanel,
    LoginPanel,
    GuidePanel,
    RankPanel,
    OpenRoomPanel
};

/// A panel that says something until it is closed.
class UIBase : public Behaviour
{
public:
    static void Describe(Class<UIBase>& type);

    void InitArgs(UIType kind, const std::string& text);
    void OnClose();
    void DisablePanel();

    UIType m_eUIType = UIType::None;
    Ref<Text> heading, content;
};
