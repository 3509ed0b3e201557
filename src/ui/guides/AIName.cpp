/*
 * Finds the soldier among its parents once, at the start, and copies his name and team colour into
 * the text; later changes aren't followed here.
 */
#include "ui/guides/AIName.h"

#include "core/TeamPaint.h"
#include "engine/render/TextMesh.h"
#include "engine/scene/Class.h"
#include "soldiers/Fighter.h"

void AIName::Describe(Class<AIName>& type)
{
    type.Field("nameParent", &AIName::nameParent);
}

void AIName::Start()
{
    const Fighter& actor = *GetGameObject().FindInParents<Fighter>();
    TextMesh& text = *nameParent->GetGameObject().FindInChildren<TextMesh>();
    text.text = actor.name;
    text.color = PaintTeam(actor.team == 0 ? Color{0, 0, 1, 1} : Color{1, 0, 0, 1});
}
