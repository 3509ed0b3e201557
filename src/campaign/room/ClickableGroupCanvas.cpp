/*
 * Decides in each frame whether a canvas is shown, from the active clickable groups and the battle
 * window.
 */
#include "campaign/room/ClickableGroupCanvas.h"

#include "campaign/room/ClickableManager.h"
#include "campaign/screens/StartBattleUi.h"
#include "engine/scene/Class.h"
#include "engine/ui/Canvas.h"

void ClickableGroupCanvas::Describe(Class<ClickableGroupCanvas>& type)
{
    type.Field("activeClickableGroups", &ClickableGroupCanvas::activeClickableGroups);
    type.Field("invertActiveGroups", &ClickableGroupCanvas::invertActiveGroups);
    type.Field("autoHideOnStartBattleUIOpen", &ClickableGroupCanvas::autoHideOnStartBattleUIOpen);
}

void ClickableGroupCanvas::Awake()
{
    canvas = FindComponent<Canvas>();
}

void ClickableGroupCanvas::Update()
{
    const bool isHidden = autoHideOnStartBattleUIOpen && StartBattleUi::IsOpen();
    // With invertActiveGroups an active group hides the canvas, and it shows when none is active.
    // An open battle window overrides both if autoHideOnStartBattleUIOpen is set.
    canvas->SetEnabled(!isHidden && ClickableManager::instance->IsAnyClickableGroupActive(
                                        activeClickableGroups) != invertActiveGroups);
}
