/*
 * Lets two teams fight over a spawn point. UpdateOwner takes the attackers and the head counts,
 * and MoveControl turns the majority into a change of control. That value belongs to pendingOwner,
 * who need not be the owner yet: a point passes through owner -1 before the other side gets it.
 * SetOwner tells the game mode and the events, while Update only lets the flag follow control. The
 * same UpdateOwner call marks the markers that no attacker faces, which GetSpawnPosition uses
 * while the point is contested.
 */
#include "places/CapturePoint.h"

#include "battle/ActorManager.h"
#include "core/CalderscriptEvents.h"
#include "core/Extensions.h"
#include "core/TeamPaint.h"
#include "engine/audio/AudioSource.h"
#include "engine/content/Content.h"
#include "engine/math/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "modes/GameModeBase.h"
#include "places/TriggerVolume.h"
#include "soldiers/Actor.h"

#include <algorithm>
#include <utility>

void CapturePoint::Describe(Class<CapturePoint>& type)
{
    type.Field("pointName", &CapturePoint::pointName);
    type.Field("contestedSpawnpointContainer", &CapturePoint::contestedSpawnpointContainer);
    type.Field("captureRange", &CapturePoint::captureRange);
    type.Field("captureFloor", &CapturePoint::captureFloor);
    type.Field("captureCeiling", &CapturePoint::captureCeiling);
    type.Field("captureRate", &CapturePoint::captureRate);
    type.Field("canCapture", &CapturePoint::canCapture);
    type.Field("captureVolume", &CapturePoint::captureVolume);
    type.Field("flagParent", &CapturePoint::flagParent);
    type.Field("rangeCylinder", &CapturePoint::rangeCylinder);
    type.Field("EnemiesSpawnpointContainer", &CapturePoint::EnemiesSpawnpointContainer);
}

void CapturePoint::Awake()
{
    SpawnPoint::Awake();
    // Otherwise the first UpdateOwner would count all the time since zero as time spent capturing.
    lastOwnerUpdateTime = Time::now;
    if (EnemiesSpawnpointContainer)
        for (const Transform* const marker : EnemiesSpawnpointContainer->GetTransform().GetChildren())
            EnemiesSpawnpoints.push_back(marker->GetPosition());
    if (!contestedSpawnpointContainer)
        return;
    // Has to happen before the loop, which copies the positions; later moves of the markers would
    // go unnoticed.
    PutMarkersOnGround(*contestedSpawnpointContainer);
    for (const Transform* const marker : contestedSpawnpointContainer->GetTransform().GetChildren())
        contestedSpawnpoints.push_back(
            {marker->GetPosition(),
             Normalize(ToGround(marker->GetPosition() - GetTransform().GetPosition()))});
}

void CapturePoint::Start()
{
    SpawnPoint::Start();
    if (flagParent)
        flagRenderer = flagParent->FindInChildren<MeshRenderer>(true);
    // Sets the same owner again, because calls made before flagRenderer was found returned without
    // painting.
    SetPendingOwner(pendingOwner);
}

void CapturePoint::Update()
{
    if (!flagParent)
        return;
    Transform& flag = flagParent->GetTransform();
    const Vector3 place = flag.GetLocalPosition();
    // The flag covers a share of the remaining way each frame, 5% at a delta of 1/60. The
    // tolerance ends an approach that would otherwise go on in ever smaller steps.
    if (std::abs(place.y - control) > 0.001f)
        flag.SetLocalPosition(Lerp(place, {place.x, control, place.z}, 3 * Time::delta));
}

Vector3 CapturePoint::GetSpawnPosition()
{
    return isContested && !contestedSpawnpoints.empty() ? GetSafeSpawnPosition()
                                                        : SpawnPoint::GetSpawnPosition();
}

Vector3 CapturePoint::GetSafeSpawnPosition() const
{
    // Needs at least one marker, which GetSpawnPosition checks. The search begins at random and
    // wraps around: with 4 markers and first = 3 it tries 3, 0, 1, 2. If none is safe, the first
    // one drawn is used anyway.
    const int count = static_cast<int>(contestedSpawnpoints.size()), first = Random::RangeInt(0, count);
    for (int i = 0; i < count; ++i)
        if (const ContestedSpawnpoint& point = contestedSpawnpoints[(first + i) % count]; point.isSafe)
            return point.position;
    return contestedSpawnpoints[first].position;
}

Vector3 CapturePoint::RandomContestedSpawnPointPosition() const
{
    return contestedSpawnpoints.empty() ? GenerateRandomSpawnPosition()
                                        : Random::Pick(contestedSpawnpoints).position;
}

Vector3 CapturePoint::RandomPatrolPosition()
{
    return !contestedSpawnpoints.empty() && Random::Value() < 0.3f ? RandomContestedSpawnPointPosition()
                                                                   : SpawnPoint::RandomPatrolPosition();
}

void CapturePoint::UpdateContestedSpawnpointSafeFlags(const Actor& attacker)
{
    constexpr float CONTESTED_SPAWNPOINT_SAFE_DOT = 0.8f;
    const Vector3 direction = Normalize(ToGround(attacker.Position() - GetTransform().GetPosition()));
    // Both directions have length 1, so 0.8 means an angle of about 37 degrees: a marker closer
    // than that to the attacker's direction is unsafe. The flag is only ever cleared here, so one
    // attacker is enough.
    for (ContestedSpawnpoint& point : contestedSpawnpoints)
        point.isSafe &= Dot(direction, point.flatDirection) < CONTESTED_SPAWNPOINT_SAFE_DOT;
}

float CapturePoint::GotoRadius() const
{
    // A range of 25 gives 22.5; from about 78 on the limit of 70 holds.
    return std::min(captureRange * 0.9f, 70.0f);
}

bool CapturePoint::IsInsideTransportDropRange(const Vector3& position) const
{
    return Length(ToGround(position - GetTransform().GetPosition())) < captureRange;
}

bool CapturePoint::IsInsideCaptureRange(const Vector3& position) const
{
    // Tests the plain cylinder even where a captureVolume is set; what counts for capturing is
    // decided by IsInCaptureZone.
    const float height = position.y - GetTransform().GetPosition().y;
    return -captureFloor < height && height < captureCeiling && IsInsideTransportDropRange(position);
}

bool CapturePoint::IsInCaptureZone(const Vector3& position) const
{
    if (captureVolume)
        return captureVolume->PointIsInVolume(position);
    const float height = position.y - GetTransform().GetPosition().y;
    return -captureFloor <= height && height <= captureCeiling && IsInsideTransportDropRange(position);
}

void CapturePoint::SetOwner(int team, bool initialOwner)
{
    if (rangeCylinder)
        rangeCylinder->GetOwnMaterial().SetColor("_TintColor", PaintTeam(team == 1   ? Color(1, 0, 0, 1)
                                                                         : team == 0 ? Color(0, 0, 1, 1)
                                                                                     : Color(1, 1, 1, 1)));
    // Only the first owner sets control directly. During a fight MoveControl keeps it, and sets it
    // again after neutralizing.
    if (initialOwner)
        control = team < 0 ? 0 : 1;
    // Kept before the base class takes the new owner, so that the mode and the neutral event can
    // still name the side that lost the point.
    const int oldOwner = owner;
    SpawnPoint::SetOwner(team, initialOwner);
    SetPendingOwner(team);
    GameModeBase::instance->CapturePointChangedOwner(*this, oldOwner, initialOwner);
    if (team < 0)
        gameEvents.onCapturePointNeutralized.Invoke(*this, Team(oldOwner));
    else
        gameEvents.onCapturePointCaptured.Invoke(*this, Team(team));
}

/// Flags bear the colours of the soldiers, and are plain while nobody has come.
void CapturePoint::SetPendingOwner(int team)
{
    pendingOwner = team;
    if (!flagRenderer)
        return;
    flagRenderer->palette = team == 0   ? Ref<Palette>(Content::Get<Palette>("palettes/blue"))
                            : team == 1 ? Ref<Palette>(Content::Get<Palette>("palettes/red"))
                                        : Ref<Palette>();
    flagRenderer->Paint();
}

void CapturePoint::UpdateOwner(const std::vector<int>& attackingActors, int team0Count, int team1Count)
{
    // Taken before the return for canCapture, so that time spent locked isn't credited in one lump
    // once the point opens.
    const auto passed = static_cast<float>(Time::now - std::exchange(lastOwnerUpdateTime, Time::now));
    UpdateHighPriorityTargets();
    // Each call judges afresh: all count as safe until an attacker below rules them out.
    for (ContestedSpawnpoint& point : contestedSpawnpoints)
        point.isSafe = true;
    isContested = canCapture && !attackingActors.empty();
    isDisputed = team0Count > 0 && team1Count > 0;
    if (!canCapture)
        return;
    for (const int index : attackingActors)
    {
        const Ref<Actor> actor = ActorManager::instance->actors.at(index);
        actor->MarkHighPriorityTarget(10);
        UpdateContestedSpawnpointSafeFlags(*actor);
        // Attackers stay listed between calls until their mark runs out and
        // UpdateHighPriorityTargets drops them, so the same one must not be added twice.
        if (std::ranges::find(highPriorityTargets, actor) == highPriorityTargets.end())
            highPriorityTargets.push_back(actor);
    }
    // Started again on each contested call, which keeps IsSafe false until the fight has been over
    // for the length of the timer.
    if (isContested)
        unsafeAction.Start();
    // Equal numbers, such as 3 against 3, leave control where it is.
    if (team0Count != team1Count)
        MoveControl(team0Count > team1Count ? 0 : 1, std::abs(team0Count - team1Count), passed);
    if (flagRenderer)
        flagRenderer->SetEnabled(control > 0);
}

void CapturePoint::MoveControl(int winner, int majority, float passed)
{
    constexpr float BASE_CAPTURE_RATE = 0.025f, CAPTURE_RATE_PER_PERSON = 0.01f,
                    BASE_NEUTRALIZE_RATE_MULTIPLIER = 3;
    // With 3 more soldiers, a captureRate of 1 and 1 second passed this is 0.025 + 0.03 = 0.055.
    // Pulling down a full flag goes three times as fast and takes about 6 seconds, raising it from
    // 0.01 another 18.
    const float change =
        passed * (BASE_CAPTURE_RATE + CAPTURE_RATE_PER_PERSON * static_cast<float>(majority)) * captureRate;
    if (winner != pendingOwner)
    {
        control -= change * BASE_NEUTRALIZE_RATE_MULTIPLIER;
        if (control > 0)
            return;
        // The pending side may never have owned the point; then nothing is lost and no neutral
        // event is due.
        if (owner >= 0)
            SetOwner(-1, false);
        // Must follow SetOwner, which makes the pending owner -1. A little above 0 keeps the flag
        // visible, as UpdateOwner hides it at 0. A point that begins neutral at 0 gets here on the
        // first majority.
        control = 0.01f;
        SetPendingOwner(winner);
        return;
    }
    control = Clamp01(control + change);
    // Defenders who win back lost control end here too, without a second capture.
    if (control < 1 || owner == pendingOwner)
        return;
    SetOwner(pendingOwner, false);
    if (const Ref<AudioSource> audio = FindComponent<AudioSource>())
        audio->Play();
    // The owner is the winning side by now, so this reaches the capturers who are at this point.
    for (const Ref<Actor>& actor : ActorManager::ActorsOnTeam(owner))
        if (actor && actor->GetCurrentCapturePoint() == Ref<CapturePoint>(*this))
            actor->OnGotFlagCapture();
}

void CapturePoint::UpdateHighPriorityTargets()
{
    // Empty references must go first, because the test below looks into each one.
    std::erase_if(highPriorityTargets,
                  [](const Ref<Actor>& actor) { return !actor || !actor->IsHighPriorityTarget(); });
    // Runs before UpdateOwner adds the new attackers, so a vehicle that has just come counts from
    // the next call.
    isUnderAttackByVehicles =
        std::ranges::any_of(highPriorityTargets, [](const Ref<Actor>& actor) { return actor->IsSeated(); });
}
