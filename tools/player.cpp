// Plays a battle with injected input and draws what the player sees:
// player --level outpost --light night --soldiers 30 --seed 1 --language en --size 2400x1080 --notch 66 +W 2
// walk.png -W
//   +KEY -KEY         presses and releases a key or mouse button
//   2.5               lets so many seconds pass
//   turn:200,-20      moves the mouse by pixels
//   click:X,Y finger:X,Y  with the mouse or a finger, pixels from the upper left corner
//   menu:X,Y          the same with the right mouse button
//   tap:Run           touches a control
//   at:X,Y,Z,YAW where    puts him elsewhere, says where he is
//   die               has the nearest enemy kill him
//   hunt:10           aims and fires at whomever he sees, for seconds
//   fight             brings him to the front
//   squad:4           has so many comrades follow him
//   searched          lets enemies begin to make him out
//   objectives        gives him something to do at every place
//   map               opens or closes the squad's map
//   add:tests/field-medic  puts a template into the level
//   give:ak47         puts a weapon into his hands
//   board:1           puts him into a seat of the nearest vehicle
//   hit               has an enemy hit that vehicle
//   win:TEAM          ends the battle
//   NAME.png          a picture
//   frames:60         measures so many
#include "support/DrawingTimes.h"
#include "support/OffScreen.h"
#include "support/Thumb.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/files/Folders.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/render/painters/Painter.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "game/BattleChoice.h"
#include "game/Game.h"
#include "game/GameManager.h"
#include "modes/VictoryUi.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "ui/guides/ObjectiveEntry.h"
#include "ui/guides/ObjectiveUi.h"
#include "ui/hud/ScoreboardUi.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/map/StrategyUi.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"
#include "weapons/WeaponEntry.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <iostream>

namespace
{
/// Draws what is on the player's screen into files.
class Photographer
{
public:
    void Shoot(const std::string& file)
    {
        if (!picture)
            picture = Picture::Create(static_cast<int>(Screen::size.x), static_cast<int>(Screen::size.y), 4);
        for (const Ref<Camera>& camera : World::FindAll<Camera>())
            if (!camera->target)
                camera->target = picture;
        painter.DrawAll();
        DrawList list;
        Canvas::ArrangeAll();
        DrawCanvases(list);
        picture->Begin();
        canvasPainter.Paint(list);
        picture->End();
        picture->Save(file);
    }

    /// The battle goes on meanwhile.
    void Measure(int frames)
    {
        for (const Ref<Camera>& camera : World::FindAll<Camera>())
            if (camera->target == picture)
                camera->target = nullptr;
        DrawingTimes times;
        for (int i = 0; i < frames; ++i)
        {
            Engine::Run(1 / 60.0f);
            times.Measure([&] { painter.DrawAll(); });
        }
        times.Print("picture");
        std::cout << "\n";
    }

private:
    Painter painter;
    CanvasPainter canvasPainter;
    Ref<Picture> picture;
};

void StartBattle(const std::string& level, const std::string& mode, int soldiers, bool isNight)
{
    GameModeParameters parameters = GameManager::GameParameters();
    parameters.gameModePrefab = BattleChoice::FindMode(mode);
    parameters.actorCount = soldiers;
    parameters.nightMode = isNight;
    GameManager::StartLevel(BattleChoice::FindLevel(level), parameters);
    constexpr int longest = 10000; // frames
    for (int frames = 0;
         frames < longest && !(ActorManager::instance->player && !ActorManager::instance->player->dead);
         ++frames)
    {
        Engine::Run(0.02f);
        if (LoadoutUi::IsOpen())
            FpsActorController::instance->CloseLoadout();
    }
}

KeyCode ReadKey(const std::string& name)
{
    KeyCode key;
    TypeFor(TypeTag<KeyCode>()).FromText(&key, name);
    return key;
}

/// Puts him beside the comrade who has come closest to an enemy, and lets him look there.
void JoinFight()
{
    Actor& player = *ActorManager::instance->player;
    const Actor *comrade = nullptr, *enemy = nullptr;
    for (const Ref<Actor>& ours : ActorManager::AliveActorsOnTeam(player.team))
        for (const Ref<Actor>& theirs : ActorManager::AliveActorsOnTeam(1 - player.team))
            if (ours->aiControlled && (!comrade || Distance(ours->Position(), theirs->Position()) <
                                                       Distance(comrade->Position(), enemy->Position())))
            {
                comrade = &*ours;
                enemy = &*theirs;
            }
    if (!comrade)
        return;
    const Vector3 way = enemy->Position() - comrade->Position();
    player.SpawnAt(comrade->Position() - Normalize(way) * 2 + Vector3::up,
                   Quaternion::LookRotation({way.x, 0, way.z}));
}

void Die()
{
    Actor& player = *ActorManager::instance->player;
    Ref<Actor> killer;
    for (const Ref<Actor>& enemy : ActorManager::AliveActorsOnTeam(1 - player.team))
        if (!killer ||
            Distance(enemy->Position(), player.Position()) < Distance(killer->Position(), player.Position()))
            killer = enemy;
    player.Damage(killer, {.healthDamage = 5000, .balanceDamage = 500, .direction = Vector3::forward});
}

void PutAt(const std::string& place)
{
    Vector3 position;
    float yaw = 0;
    std::sscanf(place.c_str(), "%f,%f,%f,%f", &position.x, &position.y, &position.z, &yaw);
    ActorManager::instance->player->SpawnAt(position, Quaternion::Euler({0, yaw, 0}));
}

void Tap(const std::string& control)
{
    Thumb::ShowControls();
    Thumb(1).Tap(control);
}

/// The closest enemy whom he can see; none: nobody.
Ref<Actor> FindEnemyInSight()
{
    const Actor& player = *ActorManager::instance->player;
    Ref<Actor> closest;
    for (const Ref<Actor>& enemy : ActorManager::AliveActorsOnTeam(1 - player.team))
        if (ActorManager::ActorsCanSeeEachOther(player, *enemy) &&
            (!closest || Distance(enemy->Position(), player.Position()) <
                             Distance(closest->Position(), player.Position())))
            closest = enemy;
    return closest;
}

/// Moves the mouse towards somebody and fires while the sight is on him.
void Hunt(float seconds)
{
    constexpr float frame = 1 / 60.0f, pixels = 18, halfWidth = 0.3f; // a degree; metres
    const Transform& eye = FpsActorController::instance->fpCamera->GetTransform();
    for (float passed = 0; passed < seconds; passed += frame)
    {
        bool isOnTarget = false;
        if (const Ref<Actor> enemy = FindEnemyInSight())
        {
            const Vector3 wanted = Quaternion::LookRotation(enemy->CenterPosition() - eye.GetPosition())
                                       .GetEuler(),
                          now = eye.GetRotation().GetEuler();
            const float right = DeltaAngle(now.y, wanted.y), down = DeltaAngle(now.x, wanted.x);
            Input::Inject({.kind = InputEvent::Mouse,
                           .moved = {std::clamp(right, -20.0f, 20.0f) * pixels,
                                     std::clamp(-down, -20.0f, 20.0f) * pixels}});
            isOnTarget = std::hypot(right, down) <
                         halfWidth / Distance(enemy->CenterPosition(), eye.GetPosition()) * degreesPerRadian;
        }
        isOnTarget ? Input::Press(KeyCode::Mouse0) : Input::Release(KeyCode::Mouse0);
        if (const Ref<Weapon>& held = ActorManager::instance->player->activeWeapon; held && held->ammo == 0)
            Input::Press(KeyCode::R);
        else
            Input::Release(KeyCode::R);
        Engine::Run(frame);
    }
    Input::Release(KeyCode::Mouse0);
}

/// Every place becomes something to do, and the first one is done.
void SetObjectives()
{
    ScoreboardUi::activeScoreboardType = ActiveScoreboardUI::Objective;
    const auto& places = ActorManager::instance->spawnPoints;
    for (const Ref<SpawnPoint>& place : places)
        ObjectiveUi::CreateObjective(multiLangConst::GetValue("占领") + " " +
                                         multiLangConst::GetValue(place->shortName),
                                     place->GetTransform());
    ObjectiveUi::SortEntries();
    ObjectiveUi::instance->entries.front()->SetCompleted();
}

/// Three enemies begin to make him out.
void LetEnemiesSearch()
{
    int count = 0;
    for (const Ref<Actor>& enemy : ActorManager::AliveActorsOnTeam(1 - ActorManager::instance->player->team))
        if (const Ref<AiActorController> bot = ActorManager::FindBot(*enemy); bot && count++ < 3)
        {
            bot->DropTarget();
            bot->ActivateSlowTargetDetection(0.2f);
            bot->SetTarget(*ActorManager::instance->player);
        }
}

/// The nearest comrades follow him.
void GatherSquad(int size)
{
    const Actor& player = *ActorManager::instance->player;
    const Ref<Squad>& squad = FpsActorController::instance->playerSquad;
    std::vector<Ref<Actor>> comrades;
    for (const Ref<Actor>& comrade : ActorManager::AliveActorsOnTeam(player.team))
        if (comrade->aiControlled && !squad->IsMember(*comrade))
            comrades.push_back(comrade);
    std::ranges::sort(comrades, {}, [&](const Ref<Actor>& comrade) {
        return Distance(comrade->Position(), player.Position());
    });
    for (int i = 0; i < std::min<int>(size, static_cast<int>(comrades.size())); ++i)
        comrades[i]->controller->ChangeToSquad(*squad);
}

void Point(const std::string& step, int finger, KeyCode button)
{
    Vector2 place;
    std::sscanf(step.c_str() + step.find(':') + 1, "%f,%f", &place.x, &place.y);
    place.y = Screen::size.y - place.y;
    const auto inject = [&](bool isDown) {
        if (finger)
            return Input::Inject(
                {.kind = InputEvent::Touch, .number = finger, .isDown = isDown, .position = place});
        Input::Inject({.kind = InputEvent::Mouse, .position = place});
        isDown ? Input::Press(button) : Input::Release(button);
    };
    inject(true);
    Engine::Run(0.05f);
    inject(false);
    Engine::Run(0.05f);
}

void Give(const std::string& weapon)
{
    const Ref<WeaponEntry> entry = Content::Get<WeaponEntry>("catalogue/" + weapon);
    ActorManager::instance->player->EquipNewWeaponEntry(entry, 0, true);
}

void Board(int seat)
{
    Actor& player = *ActorManager::instance->player;
    const auto& vehicles = ActorManager::instance->vehicles;
    const auto nearest = std::ranges::min_element(vehicles, {}, [&](const Ref<Vehicle>& vehicle) {
        return Distance(vehicle->GetTransform().GetPosition(), player.Position());
    });
    if (nearest != vehicles.end())
        player.EnterSeat((*nearest)->seats.at(seat), true);
}

void Do(const std::string& step, Photographer& photographer)
{
    if (step.ends_with(".png"))
        return photographer.Shoot(step);
    if (step.starts_with("turn:"))
    {
        Vector2 moved;
        std::sscanf(step.c_str(), "turn:%f,%f", &moved.x, &moved.y);
        return Input::Inject({.kind = InputEvent::Mouse, .moved = moved});
    }
    if (step.starts_with("frames:"))
        return photographer.Measure(std::stoi(step.substr(7)));
    if (step.starts_with("hunt:"))
        return Hunt(std::stof(step.substr(5)));
    if (step.starts_with("click:") || step.starts_with("finger:"))
        return Point(step, step[0] == 'f', KeyCode::Mouse0);
    if (step.starts_with("menu:"))
        return Point(step, 0, KeyCode::Mouse1);
    if (step.starts_with("squad:"))
        return GatherSquad(std::stoi(step.substr(6)));
    if (step == "objectives")
        return SetObjectives();
    if (step == "searched")
        return LetEnemiesSearch();
    if (step == "map")
        return StrategyUi::IsOpen() ? StrategyUi::Hide() : StrategyUi::Show();
    if (step == "fight")
        return JoinFight();
    if (step.starts_with("add:"))
        return void(Instantiate(Content::Get<GameObject>(step.substr(4))));
    if (step.starts_with("give:"))
        return Give(step.substr(5));
    if (step.starts_with("board:"))
        return Board(std::stoi(step.substr(6)));
    if (step == "hit")
        return ActorManager::instance->player->seat->vehicle->Damage(
            ActorManager::AliveActorsOnTeam(1).front(), 60);
    if (step == "die")
        return Die();
    if (step.starts_with("at:"))
        return PutAt(step.substr(3));
    if (step == "where")
    {
        const Transform& eye = FpsActorController::instance->fpCamera->GetTransform();
        const Vector3 place = ActorManager::instance->player->Position();
        std::cout << place.x << "," << place.y << "," << place.z << "," << eye.GetRotation().GetEuler().y
                  << "\n";
        return;
    }
    if (step.starts_with("tap:"))
        return Tap(step.substr(4));
    if (step.starts_with("win:"))
        return VictoryUi::EndGame(std::stoi(step.substr(4)), false);
    if (step[0] == '+')
        return Input::Press(ReadKey(step.substr(1)));
    if (step[0] == '-')
        return Input::Release(ReadKey(step.substr(1)));
    Engine::Run(std::stof(step));
}
} // namespace

int main(int count, char** arguments)
try
{
    std::string level = "outpost", mode = "Skirmish";
    std::string language = "cn", size = "1280x720";
    int soldiers = 30, first = 1;
    bool isNight = false;
    for (; first + 1 < count && std::string(arguments[first]).starts_with("--"); first += 2)
    {
        const std::string option = arguments[first], value = arguments[first + 1];
        if (option == "--level")
            level = value;
        else if (option == "--mode")
            mode = value;
        else if (option == "--soldiers")
            soldiers = BattleChoice::ReadSoldiers(value);
        else if (option == "--light")
            isNight = value == "night";
        else if (option == "--language")
            language = value;
        else if (option == "--size")
            size = value;
        else if (option == "--notch")
            Screen::notch = std::stof(value);
        else if (option == "--seed")
            Random::Seed(static_cast<unsigned>(std::stoul(value)));
        else
            throw std::invalid_argument("unknown option " + option);
    }
    Folders::SetPersistent(std::filesystem::temp_directory_path() / "brackmoor-player");
    int width = 0, height = 0;
    std::sscanf(size.c_str(), "%dx%d", &width, &height);
    const OffScreen screen(width, height);
    Game::Start(PROJECT_FOLDER "/content");
    Content::AddFolder("tests", PROJECT_FOLDER "/tests/content");
    World::RunFrame(0);
    GameManager::SetupLanguage(language);
    Navigation::SetRepeatable(true);
    Photographer photographer;
    StartBattle(level, mode, soldiers, isNight);
    for (int i = first; i < count; ++i)
        Do(arguments[i], photographer);
}
catch (const std::exception& error)
{
    std::cerr << error.what() << "\n";
    return 1;
}
