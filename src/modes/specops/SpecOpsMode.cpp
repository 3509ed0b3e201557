/*
 * Sets the operation up, from the template's fields to a squad standing on the ground. StartGame
 * settles teams and difficulty first, then creates the scenario, the attackers and the patrols.
 * The attackers exist from then on but enter the world later: the accepted loadout starts a
 * routine that waits for the arrival to be shown, spawns them, forms their squad and only then
 * sets gameIsRunning, which lets Update work.
 */
#include "modes/specops/SpecOpsMode.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/OrderManager.h"
#include "ai/squads/Squad.h"
#include "ai/ways/SpawnPointNeighborManager.h"
#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "core/Layers.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Class.h"
#include "modes/specops/ExfilHelicopter.h"
#include "modes/specops/SpecOpsPatrol.h"
#include "modes/specops/SpecOpsPatrolGenerator.h"
#include "modes/specops/SpecOpsScenario.h"
#include "places/PlayerStart.h"
#include "places/SpawnPoint.h"
#include "soldiers/Actor.h"
#include "weapons/WeaponManager.h"

#include <fmt/format.h>

#include <algorithm>

// Defined here and not in the header because the unique_ptr members need the full types of
// scenarios, patrols and helicopter to destroy them, and the header only declares these.
SpecOpsMode::SpecOpsMode() = default;
SpecOpsMode::~SpecOpsMode() = default;

void SpecOpsMode::Describe(Class<SpecOpsMode>& type)
{
    type.Field("talonSkinDay", &SpecOpsMode::talonSkinDay);
    type.Field("talonSkinNight", &SpecOpsMode::talonSkinNight);
    type.Field("commOfficerAccessory", &SpecOpsMode::commOfficerAccessory);
    type.Field("supplies", &SpecOpsMode::supplies);
    type.Field("sabotagePrefab", &SpecOpsMode::sabotagePrefab);
    type.Field("exfilHelicopterPrefab", &SpecOpsMode::exfilHelicopterPrefab);
    type.Field("c4ProjectilePrefab", &SpecOpsMode::c4ProjectilePrefab);
    type.Field("flarePrefab", &SpecOpsMode::flarePrefab);
}

void SpecOpsMode::Awake()
{
    GameModeBase::Awake();
    allowDefaultRespawn = false;
    CurrentBattle::GameParameters().configFlags = false; // nobody shares out the places of his own tasks
}

void SpecOpsMode::StartGame()
{
    // The teams must be known before SetDifficultyFlags, which looks up the number of attackers by
    // attackingTeam. The subtraction works for teams 0 and 1 only.
    attackingTeam = CurrentBattle::IsSpectating() ? 0 : CurrentBattle::PlayerTeam();
    defendingTeam = 1 - attackingTeam;
    FindMapType();
    SetDifficultyFlags();
    if (allowHelicopterExfil)
        exfil = std::make_unique<ExfilHelicopter>(*this);
    attackersHaveDefaultSkin = ActorManager::instance->hasDefaultSkin.at(attackingTeam);
    if (attackingTeam == 0 && attackersHaveDefaultSkin)
        ActorManager::SetGlobalTeamSkin(0, CurrentBattle::GameParameters().nightMode ? talonSkinNight
                                                                                     : talonSkinDay);
    GameModeBase::StartGame();
    CreateScenario();
    CreateAttackerTeam();
    std::make_shared<SpecOpsPatrolGenerator>(*this)->Start();
}

void SpecOpsMode::SetDifficultyFlags()
{
    const GameModeParameters& parameters = CurrentBattle::GameParameters();
    // A length of 0 gives one infantry patrol and no car, boat or helicopter. A length of 3 at
    // difficulty 1 gives three infantry patrols, a car and a boat, and a helicopter if there is a
    // landing zone. Negative lengths count as 0.
    const int difficulty = AiActorController::difficulty, length = std::max(parameters.gameLength, 0);
    nInfantryPatrols = std::max(1, length);
    allowCarPatrol = length > 0;
    allowBoatPatrol = difficulty > 0 && length > 1;
    patrolUseApc =
        tinyMap ? difficulty >= 2 && Random::Value() < 0.7f : difficulty >= 1 && Random::Value() < 0.5f;
    // From difficulty 2 on this overrides the draw above, so chance decides about the APC only at
    // difficulty 1, and there only on maps that aren't tiny.
    if (difficulty > 1)
    {
        patrolUseApc = true;
        patrolUseAttackBoat = Random::Value() < 0.7f;
    }
    // Adds one entry less than the length: two for a length of 3, none for 0 or 1.
    for (int i = 1; i < length; ++i)
        allowedPatrolObjectives.push_back(static_cast<PathfindingBoxType>(Random::RangeInt(0, 3)));
    allowHelicopterExfil = length >= 1 && !GetHelicopterLandingZones().empty();
    // The extra one is the player, or one more bot if he only watches. A setting of 3 gives four
    // attackers, and 0 or less gives one.
    nAttackers = std::max(parameters.conquestBattalions.at(attackingTeam), 0) + 1;
}

/// Guards who have nothing left to guard go from one place to the next.
void SpecOpsMode::SetupOrders()
{
    for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
        for (const Ref<SpawnPoint>& neighbour : point->outgoingNeighbors)
            if (SpawnPointNeighborManager::HasLandConnection(point, neighbour))
                OrderManager::AddMoveOrder(*point, *neighbour);
}

void SpecOpsMode::CreateAttackerTeam()
{
    // The player has to be entered first: FormSquad takes the squad of entry 0, and SpawnAttacker
    // gives out the special roles from index 1 on.
    if (!CurrentBattle::IsSpectating())
        attackerActors.push_back(ActorManager::instance->player);
    while (std::ssize(attackerActors) < nAttackers)
    {
        Actor& actor = ActorManager::instance->CreateAIActor(attackingTeam);
        attackerActors.emplace_back(actor);
        // Starts the calming-down time now; a missing entry would read as 0, a sighting long ago.
        lastHadTargetTimestamp[ActorManager::FindBot(actor)] = Time::now;
    }
}

void SpecOpsMode::PlayerAcceptedLoadoutFirstTime()
{
    if (CurrentBattle::IsSpectating())
        canPlayIntroCutscene = false;
    else
    {
        const Ref<WeaponEntry> primary = ActorManager::instance->player->controller->GetLoadout().primary;
        forceUsePatriots = primary && primary->name == "PATRIOT TAC";
    }
    StartRoutine(PlayerSpawnSequence());
}

Routine SpecOpsMode::PlayerSpawnSequence()
{
    onInsertion.Raise();
    // If no listener of onInsertion has set isArrivalShown, the squad spawns at once.
    while (isArrivalShown)
        co_await NextFrame();
    SpawnAttackers();
    // Must follow the spawning, because Update takes a player who isn't alive for a defeat.
    gameIsRunning = true;
    introAction.Start();
    onReport.Raise(SpecOpsReport{SpecOpsMoment::PlayerAssumesControl});
}

void SpecOpsMode::SpawnAttackers()
{
    bool isStealthy = false;
    if (!CurrentBattle::IsSpectating())
    {
        const Ref<WeaponEntry> primary = ActorManager::instance->player->controller->GetLoadout().primary;
        isStealthy = primary && primary->type == LoadoutType::Stealth;
    }
    // The ray starts 2 metres above the spawn and is 8 long, so it finds ground down to 6 metres
    // below. If it hits nothing, the spawn position itself is used.
    const auto ground =
        Physics::Raycast({attackerSpawnPosition + Vector3{0, 2, 0}, -Vector3::up}, 8, Layers::walkable);
    for (std::size_t i = 0; i < attackerActors.size(); ++i)
        SpawnAttacker(i, isStealthy, ground ? ground->point : attackerSpawnPosition);
    FormSquad();
}

void SpecOpsMode::SpawnAttacker(std::size_t index, bool isStealthy, const Vector3& position)
{
    constexpr std::size_t tankHunter = 1, firstCarrier = 2;
    Actor& actor = *attackerActors.at(index);
    LoadoutSet loadout;
    const Ref<AiActorController> bot = ActorManager::FindBot(actor);
    if (bot)
    {
        bot->SetNotAlert(false);
        bot->modifier.ignoreFovCheck = true;
        bot->modifier.aquireTargetAimOffsetMultiplier = 0.3f;
        bot->loadoutStrategy.type = isStealthy ? LoadoutType::Stealth : LoadoutType::Normal;
        // Fetched before the strategy may change to AntiArmor, so the tank hunter keeps the
        // primary weapon of the others and only his large gear comes from the new strategy.
        loadout = bot->GetLoadout();
        if (index == tankHunter)
        {
            bot->loadoutStrategy.type = LoadoutType::AntiArmor;
            loadout.gear2 = WeaponManager::GetAiWeaponLargeGear(bot->loadoutStrategy, attackingTeam);
        }
        // Index 2 carries supplies[0], index 3 supplies[1], and so on. Bots beyond the end of the
        // list keep their own gear.
        if (index >= firstCarrier && index - firstCarrier < supplies.size())
            loadout.gear1 = supplies[index - firstCarrier];
        if (forceUsePatriots)
            loadout.primary = WeaponManager::GetWeaponEntryByName("PATRIOT TAC", {});
    }
    // The player stands exactly on the spot and passes no loadout; bots are moved aside by their
    // index to leave him room.
    actor.SpawnAt(bot ? PlayerStart::LeaveRoom(position, static_cast<int>(index)) : position,
                  attackerSpawnRotation, bot ? &loadout : nullptr);
    if (bot)
        actor.Carry(loadout);
    actor.name = fmt::format("{}-{}", attackingTeam == 0 ? "TALON" : "CALDER", index + 1);
    actor.hasHeroArmor = true;
    // Raised after the name is set, so that listeners read the new one, such as TALON-1 for index
    // 0 of team 0.
    battleNews.onRecordChanged.Raise(Ref<Fighter>(actor));
}

void SpecOpsMode::FormSquad()
{
    // Without a player a squad is built from scratch, and its automatic orders are off because
    // they would compete with those of LeadAttackers. Otherwise the bots join the squad the player
    // already leads.
    if (CurrentBattle::IsSpectating())
    {
        Squad::Members members;
        for (const Ref<Actor>& actor : attackerActors)
            members.push_back(actor->controller);
        attackerSquad = *new Squad(members, ActorManager::RandomSpawnPointForTeam(attackingTeam), {}, {}, 1);
        attackerSquad->allowRequestNewOrders = attackerSquad->autoAssignNewOrders = false; // they are led
    }
    else
    {
        attackerSquad = attackerActors.at(0)->controller->GetSquad();
        for (const Ref<Actor>& actor : attackerActors)
            if (const Ref<AiActorController> bot = ActorManager::FindBot(*actor))
                attackerSquad->AddMember(*bot);
    }
    attackerSquad->engagement = EngagementType::OnlyAlerted;
    attackerSquad->SetFormationSize(2, 0.5f);
}

Vector3 SpecOpsMode::GetAttackersPosition() const
{
    // Takes the first living attacker in list order, which is the player as long as he lives. With
    // nobody alive the drop point stands in.
    const auto living = std::ranges::find(attackerActors, false, &Actor::dead);
    return living == attackerActors.end() ? attackerSpawnPosition : (*living)->Position();
}
