/*
 * Runs small experiments, each independent of the others. Some ask again each frame from Update
 * and draw the answer; some wait a moment through Invoke and act once. Invoke takes a method's
 * name as text, so the name in Start must match the one that Describe registers, and renaming a
 * method means changing both.
 */
#include "game/Trials.h"

#include "ai/ways/PathfindingManager.h"
#include "battle/ActorManager.h"
#include "core/SMath.h"
#include "engine/animation/Animator.h"
#include "engine/animation/body/HumanBodyBones.h"
#include "engine/platform/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/LineRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "places/CapturePoint.h"
#include "soldiers/Actor.h"
#include "soldiers/body/ActiveRaggy.h"
#include "ui/guides/ObjectiveEntry.h"
#include "ui/guides/ObjectiveUi.h"
#include "ui/hud/ScoreboardUi.h"
#include "ui/loadout/LoadoutUi.h"
#include "vehicles/guns/MountedWeapon.h"

namespace
{
constexpr Color white, red{1, 0, 0, 1}, green{0, 1, 0, 1};
} // namespace

void TestAnimation::Start()
{
    StartRoutine(Move());
}

Routine TestAnimation::Move()
{
    // Has no end of its own; the wait in each turn is what lets the rest of the game run.
    while (true)
    {
        co_await Seconds(1);
        GetComponent<Animator>().SetTrigger("moving");
        Log(LogKind::Error, "1111111111");
    }
}

void TestCanAimAt::Describe(Class<TestCanAimAt>& type)
{
    type.Field("weapon", &TestCanAimAt::weapon);
}

void TestCanAimAt::Update()
{
    if (!weapon)
        return;
    const Vector3 place = GetTransform().GetPosition();
    LineRenderer::DrawOnce(weapon->CurrentMuzzle().GetPosition(), place,
                           weapon->CanAimAt(place) ? green : red);
}

void TestCapturePointIsFrontline::Describe(Class<TestCapturePointIsFrontline>& type)
{
    type.Method("Answer", &TestCapturePointIsFrontline::Answer);
}

void TestCapturePointIsFrontline::Start()
{
    Invoke("Answer", 1);
}

void TestCapturePointIsFrontline::Answer()
{
    // CapturePoint has to sit on the same object.
    Log(std::string("Is frontline? ") + (GetComponent<CapturePoint>().IsFrontLine() ? "True" : "False"));
}

void TestObjective::Describe(Class<TestObjective>& type)
{
    type.Method("Create", &TestObjective::Create);
}

void TestObjective::Start()
{
    Invoke("Create", 0.2f);
}

void TestObjective::Create()
{
    ScoreboardUi::activeScoreboardType = ActiveScoreboardUI::Objective;
    // This marker gets a fixed position, the other one a soldier's chest bone.
    shoot = ObjectiveUi::CreateObjective("Shoot", GetTransform().GetPosition());
    // Index 1 needs at least two actors to be there when the delay is over; with fewer, at throws.
    const Actor& friendly = *ActorManager::instance->actors.at(1);
    noShoot = ObjectiveUi::CreateObjective(
        "Don't shoot >:D", friendly.ragdoll->HumanBoneTransformAnimated(HumanBodyBones::Chest));
}

void TestObjective::OnDisable()
{
    // Either is still empty if the object is disabled before Create has run, 0.2 seconds after the
    // start.
    if (shoot)
        shoot->SetCompleted();
    if (noShoot)
        noShoot->SetFailed();
}

void TestOverrideSpawnUI::Describe(Class<TestOverrideSpawnUI>& type)
{
    type.Method("Override", &TestOverrideSpawnUI::Override);
}

void TestOverrideSpawnUI::Start()
{
    Invoke("Override", 0.5f);
}

void TestOverrideSpawnUI::Override()
{
    Log("Override");
    // This object itself is handed over as the override.
    LoadoutUi::instance->SetLoadoutOverride(GetGameObject());
}

void TestSMath::Describe(Class<TestSMath>& type)
{
    type.Field("end", &TestSMath::end);
    type.Field("probe", &TestSMath::probe);
}

void TestSMath::Update()
{
    // Needs both end and probe to be set.
    const Vector3 from = GetTransform().GetPosition(), to = end->GetPosition(), point = probe->GetPosition();
    LineRenderer::DrawOnce(from, to, white);
    // The red line joins the probe to the point that the function under trial returns, so its
    // answer can be judged by eye against the white one.
    LineRenderer::DrawOnce(point, SMath::LineSegmentVsPointClosest(from, to, point), red);
}

void TestShouldEject::Update()
{
    PathfindingManager::ShouldEjectFromAircraftAtPosition(GetTransform().GetPosition());
}

void TestDisableFpsPlayerHand::Describe(Class<TestDisableFpsPlayerHand>& type)
{
    type.Field("weaponParent", &TestDisableFpsPlayerHand::weaponParent);
}

void TestPostProcessing::Describe(Class<TestPostProcessing>& type)
{
    type.Field("fpModelCamera", &TestPostProcessing::fpModelCamera);
    type.Field("worldCamera", &TestPostProcessing::worldCamera);
}
