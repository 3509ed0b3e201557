/*
 * Runs a fixed sequence of fades and flashes that leads to the next scene, and picks one of two
 * messages by a flag. Call waits beside its tweens, not for them, so each pause must last at least
 * as long as the tween before it. The whole takes 9.5 seconds: 1 for the background, 5 flashes of
 * 1, a pause of 1 and 2.5 for the fade.
 */
#include "ui/dialog/HqTransmission.h"

#include "engine/audio/AudioSource.h"
#include "engine/scene/Class.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Tween.h"
#include "game/GameManager.h"

void HqTransmission::Describe(Class<HqTransmission>& type)
{
    type.Field("backgroundPanel", &HqTransmission::backgroundPanel);
    type.Field("fadeoutPanel", &HqTransmission::fadeoutPanel);
    type.Field("text", &HqTransmission::text);
    type.Field("audio", &HqTransmission::audio);
}

void HqTransmission::Start()
{
    StartRoutine(Call());
}

Routine HqTransmission::Call()
{
    constexpr int flashes = 5;
    text->SetEnabled(false);
    Tween::Lead(*backgroundPanel, backgroundPanel->color.a, 0.5f, {.seconds = 1});
    co_await Seconds(1);
    for (int i = 0; i < flashes; ++i)
    {
        audio->Play();
        text->SetEnabled(true);
        co_await Seconds(0.7f);
        text->SetEnabled(false);
        co_await Seconds(0.3f);
    }
    co_await Seconds(1);
    Tween::Lead(*fadeoutPanel, fadeoutPanel->color.a, 1, {.seconds = 2});
    // Half a second longer than the tween, so that the panel has reached its full alpha before the
    // scene changes.
    co_await Seconds(2.5f);
    Scene::Load("Coastline UFO Cinematic");
}

void UfoHqMessageSwitcher::Describe(Class<UfoHqMessageSwitcher>& type)
{
    type.Field("preTrigger", &UfoHqMessageSwitcher::preTrigger);
    type.Field("postTrigger", &UfoHqMessageSwitcher::postTrigger);
}

void UfoHqMessageSwitcher::Start()
{
    // The flag is read once, so a later change does not switch the texts.
    preTrigger->SetActive(!GameManager::triggeredUfo);
    postTrigger->SetActive(GameManager::triggeredUfo);
}
