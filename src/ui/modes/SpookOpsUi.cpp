/*
 * Shows how a SpookOpsMode is going and, once it is over, how it ended. LateUpdate reads the mode
 * anew each time and derives the wave counter, map marker, guide, blackout and drain effect from
 * it, so hardly any state is kept here. The ending is the exception: the first update that finds
 * the game over schedules FadeOut, ShowEndScreen and ShowEndText, in that order. A restart is
 * accepted only while the end panel is active.
 */
#include "ui/modes/SpookOpsUi.h"

#include "battle/ActorManager.h"
#include "core/TeamPaint.h"
#include "engine/audio/AudioSource.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "localisation/Texts.h"
#include "modes/haunted/SkeletonAltar.h"
#include "modes/haunted/SpookOpsMode.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "soldiers/Fighter.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/map/MinimapCamera.h"
#include "ui/map/MinimapUi.h"
#include "ui/menus/IngameMenuUi.h"

#include <fmt/format.h>

namespace
{
// The line is the key for Texts, and what comes back is the format string. It is known only at run
// time, hence fmt::runtime, and a translation whose placeholders don't fit the values makes fmt
// throw.
template <class... Values>
std::string Say(const std::string& line, const Values&... values)
{
    return fmt::format(fmt::runtime(Texts::GetValue(line)), values...);
}
} // namespace

void SpookOpsUi::Describe(Class<SpookOpsUi>& type)
{
    type.Field("waveUi", &SpookOpsUi::waveUi);
    type.Field("waveText", &SpookOpsUi::waveText);
    type.Field("minimapOrbMarker", &SpookOpsUi::minimapOrbMarker);
    type.Field("guide", &SpookOpsUi::guide);
    type.Field("guideText", &SpookOpsUi::guideText);
    type.Field("blackout", &SpookOpsUi::blackout);
    type.Field("vignette", &SpookOpsUi::vignette);
    type.Field("introFade", &SpookOpsUi::introFade);
    type.Field("damageParticles", &SpookOpsUi::damageParticles);
    type.Field("gameEndPanel", &SpookOpsUi::gameEndPanel);
    type.Field("gameEndTitle", &SpookOpsUi::gameEndTitle);
    type.Field("gameEndText", &SpookOpsUi::gameEndText);
    // LateUpdate hands these three names to Invoke as strings, so a method renamed here has to be
    // renamed there too.
    type.Method("FadeOut", &SpookOpsUi::FadeOut);
    type.Method("ShowEndScreen", &SpookOpsUi::ShowEndScreen);
    type.Method("ShowEndText", &SpookOpsUi::ShowEndText);
}

void SpookOpsUi::Awake()
{
    mode = GetComponent<SpookOpsMode>();
    damageSound = damageParticles->FindComponent<AudioSource>();
    gameEndPanel->FindInParents<Canvas>()->paint = PaintTeam;
    waveUi->SetActive(false);
}

void SpookOpsUi::Start()
{
    if (MinimapUi::instance)
    {
        minimapOrbMarker->SetParent(&MinimapUi::instance->minimap->GetTransform(), false);
        MinimapUi::instance->spawnPointTopContainer->GetGameObject().SetActive(false); // nobody takes places
    }
    // As a child of the first-person camera the effect follows the view. Position and rotation are
    // local, so they are set after the new parent.
    Transform& effect = damageParticles->GetTransform();
    effect.SetParent(&FpsActorController::instance->fpCamera->GetTransform(), false);
    effect.SetLocalPosition({0, 0, 2});
    effect.SetLocalRotation({});
}

void SpookOpsUi::LateUpdate()
{
    waveUi->SetActive(mode->isWaveInSight && !mode->gameOver);
    // Phases count from zero: phase 0 with 3 of 10 kills gives "WAVE 1: 3/10" before translation.
    waveText->text = Say("WAVE {}: {}/{}", mode->currentPhase + 1, mode->killCount, mode->targetKillCount);
    vignette->GetGameObject().SetActive(!ActorManager::PlayerIsAlive() && !mode->gameOver);
    ShowMarker();
    ShowGuide();
    ShowBlackout();
    ShowDrain();
    if (mode->gameOver && LoadoutUi::IsOpen())
        LoadoutUi::Hide(); // nobody comes back
    // The exchange is reached only when the game is over and returns the old flag, so the steps
    // are scheduled once. All delays count from this moment: the panel follows the start of the
    // fade by 2 seconds, the text follows the panel by 1.5.
    if (mode->gameOver && !std::exchange(hasEnded, true))
    {
        Invoke("FadeOut", 2);
        Invoke("ShowEndScreen", 4);
        Invoke("ShowEndText", 5.5f);
    }
    if (WantsRestart())
        GameManager::RestartLevel();
}

void SpookOpsUi::ShowMarker()
{
    // Without a spawn point the marker stays where it was last put.
    if (!MinimapCamera::instance || !mode->currentSpawnPoint)
        return;
    const Vector3 place =
        MinimapCamera::WorldToNormalizedPosition(mode->currentSpawnPoint->GetTransform().GetPosition());
    // With both anchors on one point and no offset, the marker sits at a share of the map's size,
    // whatever that size is.
    minimapOrbMarker->SetAnchors({place.x, place.y}, {place.x, place.y});
    minimapOrbMarker->SetAnchoredPosition({});
}

void SpookOpsUi::ShowGuide()
{
    constexpr float head = 3, side = 0.06f, below = 0.3f, above = 0.8f; // metres; shares of the picture
    const Ref<Fighter>& player = ActorManager::instance->player;
    const bool isNeeded = !player->dead && !mode->gameOver && mode->IsPlayerOutside();
    guide->GetGameObject().SetActive(isNeeded);
    if (!isNeeded)
        return;
    const Vector3 anomaly = mode->currentSpawnPoint->GetTransform().GetPosition();
    Vector3 place =
        FpsActorController::instance->GetActiveCamera()->WorldToViewportPoint(anomaly + Vector3::up * head);
    // A point behind the camera is projected mirrored, so one at x 0.3 is really nearer to the
    // right side. It becomes 1 here and 0.94 after the clamp below.
    if (place.z < 0) // behind him: the nearer side
        place = {place.x < 0.5f ? 1.0f : 0.0f, below, 0};
    // Keeps the guide inside the picture: a point at 1.4 and 0.1 ends up at 0.94 and 0.3.
    const Vector2 anchor{std::clamp(place.x, side, 1 - side), std::clamp(place.y, below, above)};
    guide->SetAnchors(anchor, anchor);
    guide->SetAnchoredPosition({});
    // Measured to the spawn point itself, without the raised head height, and rounded to whole
    // metres.
    guideText->text = fmt::format("{:.0f} m", Distance(player->Position(), anomaly));
}

void SpookOpsUi::ShowBlackout()
{
    constexpr float darkness = 0.7f; // behind the end panel
    // A game that ends during the intro cuts the intro short. The final fade starts only after the
    // game is over, so the two don't compete for the blackout.
    const bool isIntro = !mode->introAction.TrueDone() && !mode->gameOver;
    blackout->GetGameObject().SetActive(isIntro || isFadingOut);
    // The intro takes its opacity straight from the curve. The final fade grows evenly, so halfway
    // through it is 0.35, and it stops at 0.7.
    blackout->color = {0, 0, 0,
                       isIntro ? introFade.Evaluate(mode->introAction.Ratio())
                               : darkness * fadeOutEndScreenAction.Ratio()};
}

void SpookOpsUi::ShowDrain()
{
    const bool isLosing = !mode->gameOver && mode->IsDraining() && mode->IsPlayerOutside();
    // Compared with what the particles are really doing, so Play and Stop are called on a change
    // and not at every update.
    if (isLosing == damageParticles->IsPlaying())
        return;
    if (isLosing)
    {
        damageParticles->Play();
        damageSound->Play();
    }
    else
    {
        damageParticles->Stop();
        damageSound->Stop();
    }
}

void SpookOpsUi::FadeOut()
{
    // Nothing clears this flag, so the blackout stays behind the panel after the timed fade has
    // finished.
    isFadingOut = true;
    fadeOutEndScreenAction.Start();
}

void SpookOpsUi::ShowEndScreen()
{
    // Indexed by the mode's difficulty, which has to be 0, 1 or 2 in this order.
    constexpr const char* difficulties[]{"EASY", "NORMAL", "HARD"};
    gameEndPanel->SetActive(true);
    // The text is filled in below but stays hidden until ShowEndText, so the title stands alone at
    // first.
    gameEndText->GetGameObject().SetActive(false);
    gameEndTitle->text = mode->gameWon ? "<color=#ffffff>" + Say("YOU WON") + "</color>"
                                       : "<color=#ff0000>" + Say("YOU DIED") + "</color>";
    // The name of the difficulty is translated on its own before it goes into its translated line.
    gameEndText->text = Say("DIFFICULTY - {}", Say(difficulties[mode->difficulty])) + "\n\n" +
                        Say("WAVES CLEARED - {}/{}", mode->GetWavesCleared(), SpookOpsMode::WAVES) + "\n\n" +
                        Say("SKELETONS PURGED - {}", mode->skeletonKills) + "\n\n" +
                        Say("ALTARS ACTIVATED - {}/{}", SkeletonAltar::used, mode->altarsSpawned) +
                        "\n\n\n\n" + Say("PRESS ENTER TO RESTART");
    Sound(3, 2);
}

void SpookOpsUi::ShowEndText()
{
    gameEndText->GetGameObject().SetActive(true);
    Sound(4, 3);
}

void SpookOpsUi::Sound(float shake, int times)
{
    gameEndPanel->GetComponent<AudioSource>().Play();
    FpsActorController::instance->Shake(shake, times);
}

/// Without keys, a tap on the panel will do.
bool SpookOpsUi::WantsRestart() const
{
    // Until ShowEndScreen has run, neither key nor touch restarts the level, and an open ingame
    // menu keeps the input for itself.
    if (!gameEndPanel->IsActive() || IngameMenuUi::IsOpen())
        return false;
    const Rect panel = RectTransform::Cast(&gameEndPanel->GetTransform())->GetBounds();
    return Input::GetKeyDown(KeyCode::Return) ||
           std::ranges::any_of(Input::GetTouches(), [&](const Input::Touch& touch) {
               // Only a touch that has just begun counts, so a finger already resting there when
               // the panel appears does nothing.
               return touch.hasBegun && panel.Contains(touch.position);
           });
}
