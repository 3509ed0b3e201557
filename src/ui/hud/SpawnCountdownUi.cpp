/*
 * Decides in every frame whether a dead player is waiting to return, and shows either the game
 * mode's own hint or a countdown. LateUpdate checks the conditions and handles the hint; CountDown
 * takes over when the mode gives no text. OnDeath starts the delay before the hint about a missing
 * spawn point may appear.
 */
#include "ui/hud/SpawnCountdownUi.h"

#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "engine/scene/Class.h"
#include "engine/scene/ParentOf.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"
#include "modes/GameModeBase.h"
#include "places/SpawnPoint.h"
#include "soldiers/Fighter.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/map/MinimapUi.h"

#include <cmath>

void SpawnCountdownUi::Describe(Class<SpawnCountdownUi>& type)
{
    type.Field("respawnImage", &SpawnCountdownUi::respawnImage);
    type.Field("respawnPanel", &SpawnCountdownUi::respawnPanel);
    type.Field("respawnTimeBigText", &SpawnCountdownUi::respawnTimeBigText);
    type.Field("respawnTimeText", &SpawnCountdownUi::respawnTimeText);
    type.Field("respawnHintText", &SpawnCountdownUi::respawnHintText);
}

void SpawnCountdownUi::Awake()
{
    instance = *this;
    canvas = FindComponent<Canvas>();
    canvas->SetEnabled(false);
}

void SpawnCountdownUi::OnDeath()
{
    if (instance)
        instance->respawnHintAction.Start();
}

void SpawnCountdownUi::LateUpdate()
{
    const Ref<Fighter>& player = ActorManager::instance->player;
    const Ref<GameModeBase>& mode = GameModeBase::instance;
    const std::string wayBack = mode ? mode->GetWayBack() : "";
    // A mode without default respawn still counts if it offers its own way back. The checks on
    // player and mode come first, since the later ones read through them.
    const bool isWaiting = player && mode && (mode->allowDefaultRespawn || !wayBack.empty()) &&
                           !player->isDeactivated && player->dead && !LoadoutUi::IsOpen() &&
                           !CurrentBattle::IsSpectating() && !CurrentBattle::gameOver;
    canvas->SetEnabled(isWaiting);
    if (!isWaiting)
        return;
    if (wayBack.empty())
        return CountDown();
    respawnHintText->text = wayBack;
    ParentOf(*respawnHintText).GetGameObject().SetActive(true);
    respawnPanel->SetActive(false);
}

void SpawnCountdownUi::CountDown() const
{
    const Ref<GameModeBase>& mode = GameModeBase::instance;
    // The place picked on the map goes first, and the team's own choice fills in when there is
    // none.
    Ref<SpawnPoint> place = MinimapUi::SelectedSpawnPoint();
    if (!place)
        place = ActorManager::GetSpawnPointForTeam(CurrentBattle::PlayerTeam());
    // A picked place may belong to the other side, so its owner is checked in every frame.
    const bool isOurs = place && place->owner == CurrentBattle::PlayerTeam();
    // The hint needs three things: no place of ours, the 5 seconds since death gone by, and a
    // loadout screen that has been open before.
    ParentOf(*respawnHintText)
        .GetGameObject()
        .SetActive(!isOurs && respawnHintAction.TrueDone() && LoadoutUi::HasBeenOpen());
    // The mode is asked only when the place is ours, so past the return below place can't be null.
    const bool isComing = isOurs && mode->ShowRemainingTimeToPlayerSpawn();
    respawnPanel->SetActive(isComing);
    if (!isComing)
        return;
    const float time = mode->TimeToPlayerRespawn();
    // Rounded up, so 3.2 seconds read as 4, and 0 appears only once the time is over.
    const std::string seconds = std::to_string(static_cast<int>(std::ceil(time)));
    respawnTimeBigText->text = seconds;
    // The picture is full at 10 seconds; 3.2 seconds fill 0.32 of it.
    respawnImage->fillAmount = time / 10;
    // English names the place in mid-sentence, while the other languages put the seconds after a
    // translated phrase.
    respawnTimeText->text =
        Texts::language == "en"
            ? "Will resurrect at the " + Texts::GetValue(place->shortName) + " in " + seconds + " seconds"
            : Texts::GetValue("即将  复活  倒计时 ") + seconds;
}
