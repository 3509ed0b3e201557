#include "battle/ActorManager.h"
#include "scripting/Expose.h"
#include "scripting/bindings/Bindings.h"
#include "soldiers/DamageInfo.h"

namespace
{
/// How the spread of a weapon grows with each shot.
struct FollowupSpread
{
    float spreadGain, maxSpreadHip, maxSpreadAim, spreadStayTime, spreadDissipateTime, proneMultiplier;
};
} // namespace

void ExposeWeapons()
{
    Expose<DamageInfo>("DamageInfo") = {
        {"DamageInfo()", Make<DamageInfo>},
        {"healthDamage", &DamageInfo::healthDamage},
        {"balanceDamage", &DamageInfo::balanceDamage},
        {"isSplashDamage", &DamageInfo::isSplashDamage},
        {"isPiercing", &DamageInfo::isPiercing},
        {"isScripted", &DamageInfo::isScripted},
        {"point", &DamageInfo::point},
        {"direction", &DamageInfo::direction},
        {"impactForce", &DamageInfo::impactForce},
        {"ToString()", [](const DamageInfo&) { return "Lua.Wrapper.WDamageInfo"; }},
        {"EvaluateLastExplosionDamage(point, ignoreLevelGeometry)",
         ActorManager::EvaluateLastExplosionDamage},
    };

    Expose<FollowupSpread>("FollowupSpread") = {
        {"FollowupSpread()", Make<FollowupSpread>},
        {"spreadGain", &FollowupSpread::spreadGain},
        {"maxSpreadHip", &FollowupSpread::maxSpreadHip},
        {"maxSpreadAim", &FollowupSpread::maxSpreadAim},
        {"spreadStayTime", &FollowupSpread::spreadStayTime},
        {"spreadDissipateTime", &FollowupSpread::spreadDissipateTime},
        {"proneMultiplier", &FollowupSpread::proneMultiplier},
        {"ToString()", [](const FollowupSpread&) { return "Lua.Wrapper.WFollowupSpread"; }},
    };
}
