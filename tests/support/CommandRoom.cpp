/*
 * Opens the campaign's map for a test, taps on it and reports levels as text. The state has to be
 * cached before the scene is loaded, and it is dropped again when the test is over, as it is
 * static and would reach the next one. Tap finds its target on screen and sends real input through
 * the engine, so a test goes the same way as a player.
 */
#include "support/CommandRoom.h"

#include "support/Project.h"

#include "campaign/ConquestCampaign.h"
#include "campaign/LevelClickable.h"
#include "campaign/room/CommandRoomMainCamera.h"
#include "campaign/screens/LevelHighlightPanel.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "game/Game.h"
#include "game/GameManager.h"

#include <sstream>

CommandRoom::CommandRoom(std::optional<CampaignState> state)
{
    Game::Start(InProject("content"));
    // Managers may be there from an earlier test, and are then kept.
    if (!GameManager::instance)
        Game::CreateManagers();
    CampaignBase::cachedState = std::move(state);
    Scene::Load("CommandRoom");
    Engine::Run(0.1f);
}

CommandRoom::~CommandRoom()
{
    // Clearing comes before the log is read, so exceptions thrown while objects go away fail the
    // test too.
    World::Clear();
    CampaignBase::cachedState.reset();
    for (const std::string& exception : log.exceptions)
        ADD_FAILURE() << exception;
}

CampaignState CommandRoom::MakeState(const std::vector<std::string>& levels)
{
    CampaignState state;
    state.isPlayerTurn = true;
    for (const std::string& text : levels)
    {
        CampaignState::LevelState& level = state.levels.emplace_back();
        // Words are split at spaces, so a level's name can't contain any. If the fourth number is
        // missing, the extraction fails without touching tappedBattalions, which keeps its
        // default.
        std::istringstream(text) >> level.objectName >> level.owner >> level.battalions >>
            level.tappedBattalions;
    }
    return state;
}

LevelClickable& CommandRoom::Find(const std::string& level)
{
    for (const Ref<LevelClickable>& each : CampaignBase::instance->levels)
        if (each->GetGameObject().name == level)
            return *each;
    throw std::invalid_argument("there is no level " + level);
}

// With three soldiers of whom two are untapped, it gives "Village 0 3 1". The last number is left
// out when nobody is tapped, so the text can be compared with what went into MakeState.
std::string CommandRoom::Print(const std::string& level)
{
    const LevelClickable& found = Find(level);
    const int count = found.CountSoldiers(), tapped = count - found.UntappedSoldierCount();
    return level + " " + std::to_string(found.owner) + " " + std::to_string(count) +
           (tapped ? " " + std::to_string(tapped) : "");
}

Vector2 CommandRoom::FindOnScreen(const std::string& levelOrWidget)
{
    // Bounds are only as fresh as the last layout, so it is done anew before any are read.
    Canvas::ArrangeAll();
    const auto getMiddle = [](Transform& widget) {
        return RectTransform::Cast(&widget)->GetBounds().GetMiddle();
    };
    // The slash is cut off to get the level, and the first button found on its panel is taken.
    if (levelOrWidget.ends_with('/'))
        return getMiddle(Find(levelOrWidget.substr(0, levelOrWidget.size() - 1))
                             .highlightPanel->GetGameObject()
                             .FindInChildren<Button>()
                             ->GetTransform());
    if (const GameObject* const widget = Scene::FindObject(levelOrWidget))
        return getMiddle(widget->GetTransform());
    // What is neither a card nor a found object is taken for a level, and Find throws if there is
    // none. A level stands in the room, so the camera turns its place into pixels.
    const Vector3 place = CommandRoomMainCamera::instance->camera->WorldToScreenPoint(
        Find(levelOrWidget).GetTransform().GetPosition());
    return {place.x, place.y};
}

void CommandRoom::Tap(const std::string& levelOrWidget) const
{
    constexpr float frame = 1 / 60.0f;
    // The place is found once, before the press, and the release happens there even if the camera
    // moves in between.
    InputEvent event{.kind = usesFingers ? InputEvent::Touch : InputEvent::Mouse,
                     .number = usesFingers ? 1 : 0,
                     .isDown = true,
                     .position = FindOnScreen(levelOrWidget)};
    Input::Inject(event);
    if (!usesFingers)
        Input::Press(KeyCode::Mouse0);
    // A frame has to pass here, or press and release would fall into the same one.
    Engine::Run(frame);
    event.isDown = false;
    usesFingers ? Input::Inject(event) : Input::Release(KeyCode::Mouse0);
    Engine::Run(0.7f); // cameras glide, cards open
}
