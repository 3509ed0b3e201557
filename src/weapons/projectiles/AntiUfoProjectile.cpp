/*
 * Lets the shell explode as its base class does, then looks for a Ufo on the rigidbody it struck,
 * damages that directly and ends the flight with Stop.
 */
#include "weapons/projectiles/AntiUfoProjectile.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "soldiers/Actor.h"
#include "vehicles/Ufo.h"

Projectile::HitType AntiUfoProjectile::Hit(const Ray& ray, RaycastHit& hit, bool& showHitIndicator)
{
    const HitType result = ExplodingProjectile::Hit(ray, hit, showHitIndicator);
    const Ref<Rigidbody> body = hit.collider ? hit.collider->GetRigidbody() : Ref<Rigidbody>();
    const Ref<Ufo> ufo = body ? body->FindComponent<Ufo>() : Ref<Ufo>();
    if (!ufo)
        return result;
    ReportHit();
    ufo->Damage();
    return HitType::Stop;
}
