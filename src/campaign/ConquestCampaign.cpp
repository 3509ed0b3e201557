/*
 * Prepares the campaign's scene and refreshes its controls every frame. Awake translates the
 * room's texts, sets the paint of its canvases and makes the hidden ghost arrow. Start then
 * readies panels, connections and the AI before the first turn begins. From then on Update derives
 * what is shown from whose turn it is and what is selected, so other methods change that state
 * rather than the buttons.
 */
#include "campaign/ConquestCampaign.h"

#include "campaign/LevelClickable.h"
#include "campaign/ai/ConquestAi.h"
#include "campaign/room/CommandRoomCamera.h"
#include "campaign/room/CommandRoomMainCamera.h"
#include "campaign/screens/StartBattleUi.h"
#include "core/TeamPaint.h"
#include "engine/input/Input.h"
#include "engine/render/TextMesh.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"

void ConquestTurnPhase::Describe(Class<ConquestTurnPhase>& type)
{
    type.Field("name", &ConquestTurnPhase::name);
    type.Field("nightTime", &ConquestTurnPhase::nightTime);
}

void ConquestCampaign::Describe(Class<ConquestCampaign>& type)
{
    type.Order(-50);
    type.Field("soldierMiniaturePrefab", &ConquestCampaign::soldierMiniaturePrefab);
    type.Field("arrowPrefab", &ConquestCampaign::arrowPrefab);
    type.Field("levelHighlightPanelPrefab", &ConquestCampaign::levelHighlightPanelPrefab);
    type.Field("worldMapCanvas", &ConquestCampaign::worldMapCanvas);
    type.Field("endTurnButton", &ConquestCampaign::endTurnButton);
    type.Field("cancelMoveButton", &ConquestCampaign::cancelMoveButton);
    type.Field("enemyTurnLabel", &ConquestCampaign::enemyTurnLabel);
    type.Field("outcomeText", &ConquestCampaign::outcomeText);
    type.Field("mapViewpoint", &ConquestCampaign::mapViewpoint);
    type.Field("phaseText", &ConquestCampaign::phaseText);
    type.Field("phaseCycleName", &ConquestCampaign::phaseCycleName);
    type.Field("turnPhases", &ConquestCampaign::turnPhases);
    type.Field("maxBattalions", &ConquestCampaign::maxBattalions);
    type.Method("EndPlayerTurn", &ConquestCampaign::EndPlayerTurn);
    type.Method("CancelMove", &ConquestCampaign::CancelMove);
    type.Method("Leave", &ConquestCampaign::Leave);
}

void ConquestCampaign::Awake()
{
    CampaignBase::Awake();
    const GameObject& room = GetGameObject().FindScene()->GetTransform().GetGameObject();
    for (const Ref<TextMesh>& name : room.FindAllInChildren<TextMesh>(true))
        name->text = Texts::GetValue(name->text);
    for (const Ref<Canvas>& canvas : room.FindAllInChildren<Canvas>(true))
        canvas->paint = PaintTeam;
    ghostArrow = Instantiate(*arrowPrefab, {.parent = &GetTransform()});
    ghostArrow->SetActive(false);
}

void ConquestCampaign::Start()
{
    CampaignBase::Start();
    SetupPanels();
    UpdateLevelConnections();
    ai = GetGameObject().AddComponent<ConquestAi>();
    UpdateOutcome();
    // Comes last, when the panels, the AI and the outcome are in place.
    BeginFirstTurn();
}

void ConquestCampaign::Update()
{
    // IsPlayerTurn throws without a cached state, so there must be one before the first frame.
    const bool isFree = IsPlayerTurn() && !StartBattleUi::IsOpen();
    enemyTurnLabel->SetActive(!IsPlayerTurn());
    ghostArrow->SetActive(ReadyToSetDestination() && !ghostArrowHoveringOverSelected);
    // The two buttons exclude each other: with no level selected the turn can be ended, with at
    // least one the move can be cancelled.
    endTurnButton->SetActive(isFree && !HasSelectedAnyLevel());
    cancelMoveButton->SetActive(isFree && HasSelectedAnyLevel());
    // Over a level the arrow is left alone here, so that it doesn't follow the pointer.
    if (ghostArrow->IsActive() && !ghostArrowHoveringOverLevel)
        PointGhostArrow();
    // A locked camera holds back just the key below; the buttons and the arrow have been updated
    // already.
    if (!isFree || CommandRoomMainCamera::instance->isLocked)
        return;
    if (Input::GetKeyDown(KeyCode::Space))
        CommitPlayerMove();
}
