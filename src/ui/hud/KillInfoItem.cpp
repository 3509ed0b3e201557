/*
 * Fills one row of the kill list with two names and hides it after 5 seconds. Hide is registered
 * by name because Invoke asks for it by that name.
 */
#include "ui/hud/KillInfoItem.h"

#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"
#include "soldiers/Fighter.h"

#include <limits>

void KillInfoItem::Describe(Class<KillInfoItem>& type)
{
    type.Field("killerText", &KillInfoItem::killerText);
    type.Field("deadText", &KillInfoItem::deadText);
    type.Method("Hide", &KillInfoItem::Hide);
}

void KillInfoItem::ShowInfo(const Fighter& killer, const Fighter& dead)
{
    GetGameObject().SetActive(true);
    // The largest index asks for the last place among the siblings, so the newest kill follows the
    // older ones.
    GetTransform().SetSiblingIndex(std::numeric_limits<int>::max());
    killerText->text = Texts::Translate(killer.name);
    deadText->text = Texts::Translate(dead.name);
    CancelInvoke("Hide"); // of whoever stood here before
    Invoke("Hide", 5);
}
