/*
 * Brings the game up on top of the engine: first the engine with its content, then the game's
 * classes, and last the managers. Classes are registered with registersForMods off, and a list in
 * the content then opens chosen ones to mods by name. The order matters, since names are looked up
 * among the registered classes and the managers come from a template in the content.
 */
#include "game/Game.h"

#include "ads/Register.h"
#include "ai/Register.h"
#include "battle/Register.h"
#include "campaign/Register.h"
#include "core/Register.h"
#include "editor/Register.h"
#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/files/ContentError.h"
#include "engine/files/Json.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Register.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "game/Register.h"
#include "level/Register.h"
#include "localisation/Texts.h"
#include "maps/Register.h"
#include "menus/Register.h"
#include "modes/Register.h"
#include "mods/Register.h"
#include "places/Register.h"
#include "player/Register.h"
#include "scripting/Register.h"
#include "services/Register.h"
#include "soldiers/Register.h"
#include "soldiers/body/Hitbox.h"
#include "ui/Register.h"
#include "vehicles/Register.h"
#include "vehicles/Vehicle.h"
#include "weapons/Register.h"
#include "weapons/WeaponManager.h"

namespace
{
// The file holds lists of class names inside an outer list. A name that no registered class bears
// throws a ContentError that names the file, so a renamed class has to be renamed there too.
void OpenClassesToMods()
{
    const std::string file = "for-mods.json";
    const Json folders = ParseJson(Content::Read(file), file);
    for (const Json& names : folders)
        for (const std::string name : names)
            if (ClassInfo* const type = ClassInfo::Find(name))
                type->isForMods = true;
            else
                throw ContentError("there is no class " + name).InFile(file);
}
} // namespace

void Game::Start(const std::string& contentFolder, bool hasManagers)
{
    Engine::Start(contentFolder);
    Text::translate = Texts::Translate;
    registersForMods = false; // unlike the engine's classes
    RegisterSoldiers();
    RegisterBattle();
    RegisterCore();
    RegisterLevel();
    RegisterWeapons();
    RegisterVehicles();
    RegisterAi();
    RegisterPlayer();
    RegisterPlaces();
    RegisterModes(); // after the player's cameras, which they sometimes lead
    RegisterMods();
    RegisterUi();
    RegisterMaps();
    RegisterEditor();
    RegisterGame();
    RegisterMenus();
    RegisterServices();
    RegisterAds();
    RegisterCampaign();
    RegisterScripting();
    registersForMods = true;
    // Has to follow all the Register calls above, or the lookup by name would miss classes and
    // throw.
    OpenClassesToMods();
    Physics::SetLayersCollide(Layer::SeatedHitbox, Layer::Vehicle, false); // nobody is hit by his own seat
    // With managers already in the world, a second call makes no second set.
    if (hasManagers && !GameManager::instance)
        CreateManagers();
}

void Game::CreateManagers()
{
    // The catalogue is loaded before the template is instantiated, so the managers come into a
    // game that already has its weapons.
    WeaponManager::LoadCatalogue();
    Instantiate(Content::Get<GameObject>("managers"));
}
