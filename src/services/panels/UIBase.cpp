/*
 * Fills a panel with the heading of its kind and a given text, and closes it through UIManager.
 * InitArgs must come first, because closing uses the kind it stores.
 */
#include "services/panels/UIBase.h"

#include "engine/scene/Class.h"
#include "engine/ui/Text.h"
#include "services/panels/UIManager.h"

namespace
{
struct PanelKind
{
    const char* heading;
    bool clicks = true; // when it is closed
};
// Indexed by the value of UIType, so both must keep the same order and length; a new kind needs a
// row here.
constexpr PanelKind kinds[]{
    {""},     {"结算", false}, {"商店"}, {"英雄"},           {"系统", false}, {"比赛结果", false},
    {"登录"}, {"指南"},        {"军衔"}, {"创建房间", false}};
} // namespace

void UIBase::Describe(Class<UIBase>& type)
{
    type.Field("heading", &UIBase::heading);
    type.Field("content", &UIBase::content);
    type.Method("OnClose", &UIBase::OnClose);
    type.Method("DisablePanel", &UIBase::DisablePanel);
}

void UIBase::InitArgs(UIType kind, const std::string& text)
{
    m_eUIType = kind;
    heading->text = kinds[static_cast<int>(kind)].heading;
    content->text = text;
}

void UIBase::OnClose()
{
    if (kinds[static_cast<int>(m_eUIType)].clicks)
        UIManager::GetInstance()->PlayAudio(ESoundType::ButtonClick);
    // Hides the panel without destroying it, and UIManager uses it again for the next text of this
    // kind.
    DisablePanel();
}

void UIBase::DisablePanel()
{
    UIManager::GetInstance()->HideSingleSurface(m_eUIType);
}
