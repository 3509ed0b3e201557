/*
 * Finds the cache on the widget's object or adds it there at first need.
 */
#include "scripting/WidgetEvents.h"

#include "engine/scene/GameObject.h"

ScriptEventCache& ScriptEventCache::Of(Component& widget)
{
    const Ref<ScriptEventCache> known = widget.FindComponent<ScriptEventCache>();
    return known ? *known : widget.GetGameObject().AddComponent<ScriptEventCache>();
}
