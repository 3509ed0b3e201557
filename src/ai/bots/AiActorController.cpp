/*
 * Runs a bot by handing his work to parts, each of which looks after one matter such as sight,
 * aim, way or driving. This class keeps the state they share and calls them in a fixed order.
 * Quick reactions happen in Update, while slower decisions are made in TickAiCoroutines, one step
 * of each thought at a time. SpawnAt, Die and the seat events reset or switch the parts between
 * those calls.
 */
#include "ai/bots/AiActorController.h"

#include "ai/mind/BotAim.h"
#include "ai/mind/BotCover.h"
#include "ai/mind/BotDriver.h"
#include "ai/mind/BotDuty.h"
#include "ai/mind/BotFootwork.h"
#include "ai/mind/BotNerves.h"
#include "ai/mind/BotPosture.h"
#include "ai/mind/BotSight.h"
#include "ai/mind/BotStride.h"
#include "ai/mind/BotTrigger.h"
#include "ai/mind/BotWay.h"
#include "ai/ways/CoverManager.h"
#include "ai/ways/CoverPoint.h"
#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "engine/content/Content.h"
#include "engine/scene/Class.h"
#include "engine/scene/Guard.h"
#include "soldiers/Seat.h"
#include "vehicles/Vehicle.h"
#include "vehicles/guns/MountedWeapon.h"

// The parts receive a bot that is still being built; their own setup follows in Awake and at each
// spawn.
AiActorController::AiActorController()
    : sight(*this), aim(*this), trigger(*this), nerves(*this), posture(*this), duty(*this), footwork(*this),
      way(*this), stride(*this), driver(*this)
{
    hiding.Make();
}

// Defined here, where the types of the parts are complete.
AiActorController::~AiActorController() = default;

void AiActorController::Describe(Class<AiActorController>& type)
{
    type.Field("eyeTransform", &AiActorController::eyeTransform);
    type.Field("weaponParent", &AiActorController::weaponParent);
    type.Method("PopAntiStuckEvent", &AiActorController::PopAntiStuckEvent);
}

void AiActorController::Modifier::Describe(Class<Modifier>& type)
{
    type.Field("meleeChargeRange", &Modifier::meleeChargeRange);
    type.Field("maxDetectionDistance", &Modifier::maxDetectionDistance);
    type.Field("canSprint", &Modifier::canSprint);
    type.Field("ignoreFovCheck", &Modifier::ignoreFovCheck);
    type.Field("dieOnMovementFail", &Modifier::dieOnMovementFail);
    type.Field("alwaysChargeTarget", &Modifier::alwaysChargeTarget);
    type.Field("showKillMessage", &Modifier::showKillMessage);
    type.Field("canJoinPlayerSquad", &Modifier::canJoinPlayerSquad);
    type.Field("vehicleTopSpeedMultiplier", &Modifier::vehicleTopSpeedMultiplier);
    type.Field("aquireTargetAimOffsetMultiplier", &Modifier::aquireTargetAimOffsetMultiplier);
}

void AiActorController::LoadParameters(int difficulty)
{
    constexpr std::array names{"easy", "normal", "hard"};
    // Anything but 0 and 1 becomes 2, so the index below stays within the three names. The
    // parameter hides the member, hence the qualified name.
    AiActorController::difficulty = difficulty == 0 || difficulty == 1 ? difficulty : 2;
    const std::string file = std::string("difficulties/") + names[AiActorController::difficulty] + ".json";
    PARAMETERS = AiParameters::Read(Content::Read(file), file);
}

void AiActorController::Awake()
{
    way->Awake();
    aim->Awake();
}

void AiActorController::SpawnAt(const Vector3&, const Quaternion& rotation)
{
    // The bot object lives through several lives, and nothing of the last one may leak into the
    // next.
    target = {};
    cover = {};
    targetVehicle = {};
    parachuteLandPosition = {};
    isSquadLeader = isInCqcZone = inCover = isSeated = isDriver = aquatic = flying = blockerAhead = false;
    sight->Start();
    aim->Start(rotation);
    trigger->Start();
    nerves->Start();
    footwork->strafeAction.Stop();
    hiding->getInTemporaryCoverAction.Stop();
    way->Start();
    stride->Start();
    driver->Start();
    // Switches the thoughts on. The first tick only raises this to 2, and they begin with the
    // second.
    ticks = 1;
    // Thoughts that failed in the last life get another chance.
    isBroken = {};
}

void AiActorController::Die(Ref<Actor>)
{
    // Cover and vehicle are given up first, so that others can use them.
    LeaveCover();
    LeaveVehicle();
    StopRoutines();
    CancelInvoke();
    nerves->alertSquadCoroutine = {};
    way->Die();
    if (squad)
        squad->DropMember(*this);
    // Stops the thoughts, even those left in a round during which he dies.
    ticks = 0;
    trigger->isPulled = false;
}

/// A script has removed him. Nobody shall wait for him.
void AiActorController::OnDestroy()
{
    // The manager may already be gone when a whole level is torn down.
    if (ActorManager::instance)
        ActorManager::Drop(*actor);
}

void AiActorController::EndRagdoll()
{
    if (HasSpottedTarget())
        StartAcquireTargetAimPenaltyAction(1);
    way->ReachShore();
    // He may have slid away from where he fell, so the way is worked out anew, to his cover if he
    // has one.
    if (cover)
        Goto(cover->GetTransform().GetPosition());
    else
        RecalculatePath();
}

void AiActorController::StartSeated(Seat& seat)
{
    const Vehicle& vehicle = *seat.vehicle;
    // A path made for walking is of no use in the seat.
    CancelPath();
    StartAcquireTargetAimPenaltyAction(1);
    isSeated = true;
    isDriver = seat.IsDriverSeat();
    // These two hold for the driver alone; passengers of a boat or aircraft keep them false.
    aquatic = isDriver && vehicle.IsWatercraft();
    flying = isDriver && vehicle.IsAircraft();
    driver->StartSeated();
    // The one who steers should also hold the order. A player who leads keeps the lead, and a
    // turret goes nowhere.
    if (isDriver && squad && !squad->HasPlayerLeader() && !vehicle.isTurret)
        squad->MakeLeader(*this);
    way->SetTraveller(vehicle);
    duty->StartSeated();
    // Turns his aim to where the seat's first weapon already points.
    if (!seat.weapons.empty())
        aim->Face(seat.weapons[0]->CurrentMuzzle().GetForward());
}

void AiActorController::EndSeated(Seat& leftSeat, const Vector3& exitPosition, const Quaternion&,
                                  bool forcedByFallingOver)
{
    StartAcquireTargetAimPenaltyAction(1);
    // Someone knocked off an open seat stays where he is, but out of an enclosed one he has to be
    // moved to the exit.
    if (!forcedByFallingOver || leftSeat.enclosed)
        GetTransform().SetPosition(exitPosition);
    isSeated = isDriver = aquatic = flying = false;
    stride->haltAction.Stop();
    way->ResetTraveller();
    CancelPath();
}

void AiActorController::SetTarget(const Ref<Actor>& newTarget)
{
    // An empty target passes only while there is none already, since otherwise its team is read.
    // DropTarget is the way to clear it.
    if (target == newTarget || newTarget->team == actor->team)
        return;
    // Set before the rest, because the calls below work with the new target.
    target = newTarget;
    targetEffectiveness = GetEffectivenessAgainst(*target);
    targetDistance = ActorManager::ActorsDistance(*actor, *target);
    trigger->MeetTarget();
    posture->CheckEngageTargetWhileProne();
    // Smoke goes before a better weapon, so he doesn't switch away while there is a target for it.
    if (!FindSmokeTarget() && ShouldSwitchWeaponForTarget())
        SwitchToEffectiveWeapon(*target);
    StartAcquireTargetAimPenaltyAction(sight->MeetTarget());
    SprintFor(0);
    driver->pilot.MeetTarget();
    // Raised only for bots who detect slowly, and only when a human is the one detected.
    if (slowTargetDetection && !target->aiControlled)
        battleNews.onDetection.Raise(Ref<AiActorController>(*this));
}

/// He keeps in hand what he might need again at once, and only puts it away when all stays quiet.
void AiActorController::DropTarget()
{
    target = {};
    driver->pilot.attackRunAction.Stop();
    if (!actor->fallenOver && !(actor->activeWeapon && actor->activeWeapon->HasAnyAmmo()))
        SwitchToPrimaryWeapon();
}

/// One step of each of his thoughts. One that fails is given up, the others go on.
void AiActorController::TickAiCoroutines()
{
    if (ticks == 0 || ticks++ == 1)
        return;
    using Thought = void (*)(AiActorController & bot);
    // Run in this order within a tick. The names are passed to Guard along with the bot.
    constexpr std::pair<const char*, Thought> thoughts[] = {
        {"AiBlocked", [](AiActorController& bot) { bot.driver->ThinkOfBlocked(); }},
        {"AiVehicle", [](AiActorController& bot) { bot.ThinkOfVehicle(); }},
        {"AiOrders", [](AiActorController& bot) { bot.ThinkOfOrders(); }},
        {"AiTarget", [](AiActorController& bot) { bot.ThinkOfTarget(); }},
        {"AiWeapon", [](AiActorController& bot) { bot.trigger->Think(); }},
        {"AiTrack", [](AiActorController& bot) { bot.sight->ThinkOfTrack(); }},
        {"AiScan", [](AiActorController& bot) { bot.aim->ThinkOfScan(); }}};
    // Each thought needs its own flag, so a new one fails to compile until isBroken grows with it.
    static_assert(std::size(thoughts) == std::tuple_size_v<decltype(isBroken)>);
    for (std::size_t i = 0; i < std::size(thoughts); ++i)
        if (ticks != 0 && !isBroken[i])
        {
            // Set beforehand and cleared as the last step, so a thought that throws leaves its
            // flag standing and is skipped until the next spawn.
            isBroken[i] = true;
            Guard(*this, thoughts[i].first, [&] {
                thoughts[i].second(*this);
                isBroken[i] = false;
            });
        }
}

void AiActorController::ThinkOfVehicle()
{
    // A lost vehicle goes first, so that driving and boarding don't deal with it.
    GiveUpLostVehicle();
    driver->Think();
    Board();
}

void AiActorController::ThinkOfOrders()
{
    stride->Think();
    duty->Think();
    // Read only after the steps above, which also run for a bot without a squad.
    if (!squad)
        return;
    if (!isSeated && AllowCombatOverrideMovement())
        footwork->MoveInCombat();
    duty->ThinkOfPlace();
}

void AiActorController::ThinkOfTarget()
{
    // The charge works with the target of the last tick, as the search for one comes after it.
    footwork->Charge();
    sight->ThinkOfTarget();
    if (!HasSpottedTarget() || !AllowCombatOverrideMovement())
        return;
    if (!posture->engagesProne)
        posture->CheckEngageTargetWhileProne();
    footwork->HaltForWeapon();
}

void AiActorController::Update()
{
    if (actor->dead)
        return;
    // Worked out once per update, so that all who read it during this update get the same answer.
    cachedIsFollowing = IsFollowing();
    isInCqcZone = CoverManager::IsInCqcCell(actor->Position());
    nerves->Update();
    // Seated bots are moved by their vehicle, and calm ones skip this step too.
    if (IsAlert() && !actor->IsSeated())
        way->Update();
    stride->Update();
    way->UpdateLadder();
    nerves->Dive();
    if (isDriver)
        driver->Update();
    sight->Update();
    if (actor->parachuteDeployed)
        way->Glide();
    // After sight and movement, so that it aims with what they have found in this update.
    aim->Update();
    posture->Update();
}
