/*
 * Shows a renderer in the colour of the owning team, and hides it while there is no owner.
 */
#include "level/OwnerIndicator.h"

#include "core/ColorScheme.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/GameObject.h"

void OwnerIndicator::Describe(Class<OwnerIndicator>& type)
{
    type.Field("renderer", &OwnerIndicator::renderer);
}

void OwnerIndicator::Start()
{
    if (!renderer || !renderer->GetGameObject().IsActive()) // the settings show another one
        renderer = GetGameObject().FindInChildren<MeshRenderer>();
    // The renderer has to be chosen by now, as SetOwner uses it unchecked.
    SetOwner(-1);
}

void OwnerIndicator::SetOwner(int team)
{
    renderer->SetEnabled(team != -1);
    if (team == -1)
        return;
    // A fifth of the way to black: a channel of 1 becomes 0.8.
    renderer->color = Lerp(ColorScheme::TeamColor(team), Color{0, 0, 0, 1}, 0.2f);
    renderer->Refresh();
}
