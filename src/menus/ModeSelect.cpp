/*
 * Switches between two buttons so that one always looks chosen. Both click handlers and OnEnable
 * go through Choose, so opening the page returns to the maps.
 */
#include "menus/ModeSelect.h"

#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"

void ModeSelect::Describe(Class<ModeSelect>& type)
{
    type.Field("selectMapBtn", &ModeSelect::selectMapBtn);
    type.Field("superMatchBtn", &ModeSelect::superMatchBtn);
    type.Field("m_superMatch", &ModeSelect::m_superMatch);
    type.Method("OnClickSelectMap", &ModeSelect::OnClickSelectMap);
    type.Method("OnClickSuperMatch", &ModeSelect::OnClickSuperMatch);
}

void ModeSelect::Choose(bool match) const
{
    for (const auto& [button, isChosen] : {std::pair{selectMapBtn, !match}, {superMatchBtn, match}})
    {
        // Each button needs at least two children, in the order chosen look, other look; at()
        // throws otherwise.
        const auto& looks = button->GetTransform().GetChildren();
        looks.at(0)->GetGameObject().SetActive(isChosen);
        looks.at(1)->GetGameObject().SetActive(!isChosen);
    }
    m_superMatch->SetActive(match);
}
