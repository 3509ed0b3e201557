/*
 * Reads a scroll as soon as the living, upright player is within two metres of it: listeners hear
 * of it, its number is saved, a spirit track moves on if there is one, and the scroll goes.
 */
#include "modes/haunted/HalloweenScripture.h"

#include "battle/ActorManager.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Class.h"
#include "engine/scene/Guard.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "modes/haunted/SpiritTrack.h"
#include "soldiers/Actor.h"

void HalloweenScripture::Describe(Class<HalloweenScripture>& type)
{
    type.Field("number", &HalloweenScripture::number);
    type.Field("title", &HalloweenScripture::title);
    type.Field("text", &HalloweenScripture::text);
}

void HalloweenScripture::Update()
{
    constexpr float ACTIVATE_DISTANCE = 2; // metres
    const Ref<Fighter>& player = ActorManager::instance->player;
    if (!player || player->dead || player->fallenOver ||
        Distance(player->Position(), GetTransform().GetPosition()) >= ACTIVATE_DISTANCE)
        return;
    onRead.Raise(Ref(*this));
    // SpiritTrack::GetScrolls only asks whether this key exists; the value doesn't matter to it.
    Preferences::SetInt("scroll_" + std::to_string(number), 1);
    Preferences::Save();
    if (SpiritTrack::instance)
        Guard(*this, "NextTrack", [] { SpiritTrack::instance->NextTrack(); });
    Destroy(GetGameObject());
}
