/*
 * Brings the game up: the engine first, then the registration of each module's types, then skins
 * as a kind of content and one collision rule, and at last the managers. The order matters because
 * the managers are instantiated from content, which needs its types registered by then.
 */
#include "core/Game.h"

#include "ai/Register.h"
#include "core/GameManager.h"
#include "core/Register.h"
#include "core/soldier/ActorSkin.h"
#include "core/soldier/Hitbox.h"
#include "core/soldier/Register.h"
#include "editor/Register.h"
#include "engine/Engine.h"
#include "engine/content/Blueprints.h"
#include "engine/content/Content.h"
#include "engine/files/Json.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scene.h"
#include "mapfiles/Register.h"
#include "modes/Register.h"
#include "mods/Register.h"
#include "player/Register.h"
#include "scenery/Register.h"
#include "scripting/Register.h"
#include "ui/Register.h"
#include "vehicles/Register.h"
#include "vehicles/Vehicle.h"
#include "weapons/Register.h"

namespace
{
// Fills a new skin from its blueprint through ActorSkin's class description. It is made with new
// and handed over by reference; nothing here keeps hold of it.
Object& LoadSkin(const std::string& file)
{
    ActorSkin& skin = *new ActorSkin;
    classOf<ActorSkin>->ReadFields(&skin, {Blueprints::Read(Content::Read(file), file)});
    return skin;
}
} // namespace

void Game::Start(const std::string& contentFolder)
{
    Engine::Start(contentFolder);
    RegisterCore();
    RegisterWeapons();
    RegisterVehicles();
    RegisterAi();
    RegisterPlayer();
    RegisterModes(); // after the player's cameras, which they sometimes lead
    RegisterScenery();
    RegisterMods();
    RegisterUi();
    RegisterSoldiers();
    RegisterEditor();
    RegisterMapFiles();
    RegisterScripting();
    Content::AddKind({"skins", "skins", ".json", LoadSkin});
    Physics::SetLayersCollide(Hitbox::SEATED_LAYER, Vehicle::LAYER, false); // nobody is hit by his own seat
    // GameManager::Awake sets the instance and keeps its object across scenes, so a later Start
    // makes no second set.
    if (!GameManager::instance)
        CreateManagers();
}

void Game::CreateManagers()
{
    Instantiate(Content::Get<GameObject>("managers"));
}
