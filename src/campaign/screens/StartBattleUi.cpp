/*
 * Runs the screen on which an attack is decided. ShowBattleUi hands the attacked level to the one
 * instance, whose Open sets up title, buttons, miniatures and helmets, after which LateUpdate
 * flies this camera from the main camera's view to the level. Awake and Start must have run
 * before, since they set the instance and make the miniatures that every battle reuses. The
 * enabled canvas is what counts as open, and targetLevel links all steps until Close restores the
 * layers and clears it.
 */
#include "campaign/screens/StartBattleUi.h"

#include "campaign/ConquestCampaign.h"
#include "campaign/LevelClickable.h"
#include "campaign/SoldierMiniature.h"
#include "campaign/room/CommandRoomMainCamera.h"
#include "core/ColorScheme.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"

namespace
{

void SetRendererLayer(const GameObject& tree, Layer layer)
{
    for (const Ref<MeshRenderer>& renderer : tree.FindAllInChildren<MeshRenderer>(true))
        renderer->GetGameObject().SetLayer(layer);
}
} // namespace

void StartBattleUi::Describe(Class<StartBattleUi>& type)
{
    type.Field("focusPoint", &StartBattleUi::focusPoint);
    type.Field("attackerRoots", &StartBattleUi::attackerRoots);
    type.Field("defenderRoots", &StartBattleUi::defenderRoots);
    type.Field("battleCanvas", &StartBattleUi::battleCanvas);
    type.Field("buttonContainer", &StartBattleUi::buttonContainer);
    type.Field("attackerHelmets", &StartBattleUi::attackerHelmets);
    type.Field("defenderHelmets", &StartBattleUi::defenderHelmets);
    type.Field("cancelButton", &StartBattleUi::cancelButton);
    type.Field("autoResolveButton", &StartBattleUi::autoResolveButton);
    type.Field("battleTitle", &StartBattleUi::battleTitle);
    type.Field("autoBattlePositionWobble", &StartBattleUi::autoBattlePositionWobble);
    type.Field("autoBattleAngleWobble", &StartBattleUi::autoBattleAngleWobble);
    type.Field("autoBattleParticles", &StartBattleUi::autoBattleParticles);
    type.Method("StartBattle", &StartBattleUi::StartBattle);
    type.Method("Cancel", &StartBattleUi::Cancel);
    type.Method("AutoResolve", &StartBattleUi::AutoResolve);
}

void StartBattleUi::Awake()
{
    instance = *this;
    camera = FindComponent<Camera>();
    targetFov = camera->fieldOfView;
    // The field of view set in the scene is kept as the goal of the flight before LateUpdate
    // starts to overwrite it. The camera itself stays off until Open.
    camera->SetEnabled(false);
    battleCanvas->SetEnabled(false);
}

void StartBattleUi::Start()
{
    for (const auto& [side, roots] : {std::pair{&attackers, &attackerRoots}, {&defenders, &defenderRoots}})
        for (int i = 0; i < most; ++i)
        {
            // Both lists of roots need at least three places, for at throws on a missing one.
            Transform& place = *roots->at(i);
            SoldierMiniature& soldier =
                Instantiate(*ConquestCampaign::Get().soldierMiniaturePrefab, {.parent = &place})
                    .GetComponent<SoldierMiniature>();
            soldier.SetRootTransform(place);
            SetRendererLayer(soldier.GetGameObject(), Layer::Studio);
            soldier.GetGameObject().SetActive(false);
            side->soldiers[i] = soldier;
        }
}

bool StartBattleUi::IsOpen()
{
    // Before Awake there is no instance, and that counts as closed, so others may ask at any time.
    return instance && instance->battleCanvas->IsEnabled();
}

void StartBattleUi::ShowBattleUi(LevelClickable& attackedLevel, int attackers, bool canCancel,
                                 bool canAutoResolve)
{
    instance->Open(attackedLevel, attackers, canCancel, canAutoResolve);
}

void StartBattleUi::HideBattleUi()
{
    instance->Close();
}

void StartBattleUi::Open(LevelClickable& attackedLevel, int attackerCount, bool canCancel,
                         bool canAutoResolve)
{
    // Must be set before FocusLevel, which reads the level and its soldiers from it.
    targetLevel = attackedLevel;
    FocusLevel(Layer::Picture, Layer::Picture);
    // The owner is the defender and the other side is 1 - owner, which holds only for teams 0 and
    // 1: a level of team 0 is attacked by team 1.
    const int owner = attackedLevel.owner;
    const bool isDefending = owner == CampaignBase::instance->playerTeam;
    battleTitle->text =
        Texts::GetValue(isDefending ? "防守 " : "进攻 ") + Texts::GetValue(attackedLevel.displayName);
    buttonContainer->SetActive(true);
    cancelButton->interactable = canCancel;
    autoResolveButton->interactable = canAutoResolve;

    attackers.count = attackerCount;
    defenders.count = attackedLevel.CountSoldiers();
    for (Side* const side : {&attackers, &defenders})
        for (int i = 0; i < most; ++i)
        {
            // With two attackers places 0 and 1 are filled and place 2 is hidden. A count above
            // three fills just the three places, though the side's count keeps the full number.
            const bool isThere = i < side->count, isAttacker = side == &attackers;
            SoldierMiniature& soldier = *side->soldiers[i];
            soldier.GetGameObject().SetActive(isThere && isAttacker); // defenders still stand on their level
            soldier.SetTeam(isAttacker ? 1 - owner : owner);
            soldier.ResetTransform();
            // The value rises with the place, 0.4, 0.45 and 0.5, so the miniatures don't drop in
            // step.
            if (isThere && isAttacker)
                soldier.PlayDropAnimation(0.4f + 0.05f * static_cast<float>(i));
            // Defenders are marked as fighting too, although their miniatures on the stand are
            // still hidden.
            side->isFighting[i] = isThere;
        }
    ShowHelmets(attackerHelmets, attackers.count, 1 - owner);
    ShowHelmets(defenderHelmets, defenders.count, owner);
    camera->SetEnabled(true);
    // The start of the flight has to be taken before the next LateUpdate blends from it.
    CopyCamera();
    moveLevelAction.Start();
    battleCanvas->SetEnabled(true);
}

void StartBattleUi::ShowHelmets(const Ref<GameObject>& row, int count, int team) const
{
    for (const Ref<Image>& helmet : row->FindAllInChildren<Image>(true))
    {
        // Counts down while it walks the row: a count of 2 gives 1, 0 and -1, so the first two
        // helmets show and the third is hidden.
        helmet->GetGameObject().SetActive(--count >= 0);
        helmet->color = ColorScheme::TeamColor(team);
    }
}

void StartBattleUi::Close()
{
    battleCanvas->SetEnabled(false);
    camera->SetEnabled(false);
    // Without a level there are no layers to restore, and FocusLevel would have nothing to read.
    // It has to come before targetLevel is cleared.
    if (targetLevel)
        FocusLevel(Layer::Clickable, Layer::Scenery);
    targetLevel = {};
    for (const Side* const side : {&attackers, &defenders})
        for (const Ref<SoldierMiniature>& soldier : side->soldiers)
            soldier->GetGameObject().SetActive(false);
}

void StartBattleUi::FocusLevel(Layer levelLayer, Layer soldierLayer) const
{
    SetRendererLayer(targetLevel->GetGameObject(), levelLayer);
    for (const Ref<SoldierMiniature>& soldier : targetLevel->soldiers)
        SetRendererLayer(soldier->GetGameObject(), soldierLayer);
}

void StartBattleUi::CopyCamera()
{
    const CommandRoomMainCamera& eye = *CommandRoomMainCamera::instance;
    originPosition = eye.GetTransform().GetPosition();
    originRotation = eye.GetTransform().GetRotation();
    originFov = eye.camera->fieldOfView;
    GetTransform().SetPositionAndRotation(originPosition, originRotation);
}

/// It stops where its focus lies on the level.
void StartBattleUi::LateUpdate()
{
    if (!targetLevel || !camera->IsEnabled())
        return;
    // Solved backwards from the focus point, whose local pose is taken as relative to this camera:
    // at the end it lies on the level, unrotated in the world. If it is 5 ahead on z without
    // rotation, the camera stops at the level's position minus 5 on z.
    const Quaternion rotation = Inverse(focusPoint->GetLocalRotation());
    const Vector3 position =
        targetLevel->GetTransform().GetPosition() - rotation * focusPoint->GetLocalPosition();
    // A finished flight gives exactly 1, which the comparison for the buttons below relies on.
    const float share = moveLevelAction.TrueDone() ? 1 : moveLevelAction.Ratio();
    buttonContainer->GetComponent<CanvasGroup>().interactable =
        share == 1; // he may have meant something else
    GetTransform().SetPositionAndRotation(Lerp(originPosition, position, share),
                                          Slerp(originRotation, rotation, share));
    camera->fieldOfView = Lerp(originFov, CommandRoomMainCamera::FitToScreen(targetFov), share);
}

void StartBattleUi::StartBattle()
{
    ConquestCampaign::Get().StartBattle(*targetLevel);
}

void StartBattleUi::AutoResolve()
{
    // The buttons vanish before the routine starts, so no second choice can be made while it
    // plays. Open shows them again.
    buttonContainer->SetActive(false);
    StartRoutine(PlayAutoBattle());
}
