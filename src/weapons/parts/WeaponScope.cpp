/*
 * Exchanges the weapon's model for its scope view while the player aims. Update moves aimAmount
 * towards 0 or 1, and Show makes the exchange when it passes 0.95.
 */
#include "weapons/parts/WeaponScope.h"

#include "engine/render/MeshRenderer.h"
#include "soldiers/ActorController.h"
#include "weapons/Weapon.h"

#include <utility>

void WeaponScope::Replace(const std::vector<Ref<MeshRenderer>>& renderers)
{
    others = renderers;
    // The scope's own renderers are left out, or Show would switch them off together with the
    // weapon.
    for (const Ref<MeshRenderer>& inside :
         weapon.configuration.scopeAimObject->FindAllInChildren<MeshRenderer>(true))
        std::erase(others, inside);
}

/// It comes before the eye when the weapon has nearly reached it.
void WeaponScope::Update()
{
    aimAmount = MoveTowards(aimAmount, weapon.aiming ? 1 : 0, Weapon::AIM_AMOUNT_SPEED * Time::delta);
    Show(aimAmount >= 0.95f);
}

void WeaponScope::Show(bool isSeen)
{
    // Only a change goes further, so OnScopeRaised is called once each time the scope comes up.
    if (std::exchange(isShown, isSeen) == isSeen)
        return;
    if (weapon.configuration.scopeAimObject)
        weapon.configuration.scopeAimObject->SetActive(isSeen);
    for (const Ref<MeshRenderer>& renderer : others)
        if (renderer)
            renderer->SetEnabled(!isSeen && !weapon.isHidden);
    if (isSeen)
        weapon.GetUserController().OnScopeRaised();
}
