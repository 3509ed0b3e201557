/*
 * Turns a press of Escape into the end of a single open thing. ReadKey picks the handler, and
 * EscapeButton answers by clicking the button beside it.
 */
#include "engine/ui/EscapeHandler.h"

#include "engine/input/Input.h"
#include "engine/scene/Guard.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"

void EscapeHandler::ReadKey()
{
    if (!Input::GetKeyDown(KeyCode::Escape))
        return;
    Canvas::ArrangeAll(); // something may just have opened
    Component* topmost = nullptr;
    EscapeOrder last = EscapeOrder::Game;
    for (Component* const component : World::FindAll(&IsA<EscapeHandler>))
    {
        const EscapeHandler& handler = dynamic_cast<const EscapeHandler&>(*component);
        // Only a lower order is passed over, so among equals the later one wins: Page, Widget,
        // Page ends the Widget.
        if (!component->IsActiveAndEnabled() || handler.GetEscapeOrder() < last || !handler.CanEscape())
            continue;
        topmost = component; // younger ones lie over older ones
        last = handler.GetEscapeOrder();
    }
    // Called after the search, so whatever it opens or closes can't disturb the loop.
    if (topmost)
        Guard(*topmost, "Escape", [&] { dynamic_cast<EscapeHandler&>(*topmost).Escape(); });
}

bool EscapeButton::CanEscape() const
{
    return Pointers::CanReach(GetComponent<Button>());
}

void EscapeButton::Escape()
{
    GetComponent<Button>().Click();
}
