/*
 * Projects a point above each living bot onto the screen and, if it lies between 1 and 100 metres
 * in front of the camera, writes lines of text there, beginning with his squad's order.
 */
#include "ai/bots/BotLabels.h"

#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "engine/render/Camera.h"
#include "engine/ui/Overlay.h"
#include "engine/ui/Screen.h"
#include "soldiers/Actor.h"

#include <fmt/format.h>

namespace
{
void Label(float x, float y, const std::string& text)
{
    // The black copy is written first and the white one a pixel up and to the left, so that the
    // black serves as a shadow.
    Overlay::Write(x, y, text, {0, 0, 0, 1}, 14, 0.5f);
    Overlay::Write(x - 1, y - 1, text, {1, 1, 1, 1}, 14, 0.5f);
}
} // namespace

void ShowBotLabels(const Camera& camera)
{
    constexpr float nearest = 1, farthest = 100; // metres
    constexpr float line = 20;                   // pixels
    for (const Ref<AiActorController>& bot : ActorManager::instance->aiActorControllers)
    {
        if (!bot || bot->actor->dead)
            continue;
        const Vector3 place = camera.WorldToScreenPoint(bot->actor->CenterPosition() + Vector3::up);
        if (place.z <= nearest || place.z >= farthest)
            continue;
        // The camera counts y from the bottom, the overlay from the top: 200 on a screen 1080 high
        // becomes 880.
        float y = Screen::size.y - place.y;
        if (!bot->squad)
        {
            Label(place.x, y, "No Squad :(");
            continue;
        }
        const Squad& squad = *bot->squad;
        Label(place.x, y,
              fmt::format("Squad #{}: {} {} members", squad.number, squad.CurrentOrderString(),
                          squad.members.size()));
        // Only a condition that holds moves y down, so the lines leave no gaps.
        if (bot->IsStayingInCover())
            Label(place.x, y += line, "Staying in cover");
        if (bot->blockerAhead)
            Label(place.x, y += line, "Blocker ahead!");
        if (!squad.AllowTakeTemporaryCover())
            Label(place.x, y += line, "Temp Cover Not Allowed!");
    }
}
