/*
 * Follows the result of a script function and reports when it changes. A ValueMonitor reads a
 * first value when it is built, and Update compares the next one with it; a change goes to the
 * panel if there is one, else to the callback. Panels are made from a prefab, under the canvas
 * that last woke up.
 */
#include "scripting/console/ValueMonitor.h"

#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Text.h"
#include "scripting/ScriptedBehaviour.h"

void ValueMonitorPanel::Describe(Class<ValueMonitorPanel>& type)
{
    type.Field("blinkColor", &ValueMonitorPanel::blinkColor);
    type.Field("idleColor", &ValueMonitorPanel::idleColor);
    type.Field("changeBlink", &ValueMonitorPanel::changeBlink);
    type.Field("title", &ValueMonitorPanel::title);
    type.Field("value", &ValueMonitorPanel::value);
}

void ValueMonitorPanel::Initialize(const std::string& titleText, const std::string& valueText)
{
    title->text = titleText;
    value->text = valueText;
}

// The first fade takes no time and sets blinkColor at once, the second goes back to idleColor in
// 0.4 seconds, so their order matters. The first value comes through here too.
void ValueMonitorPanel::UpdateValueText(const std::string& text)
{
    value->text = text;
    changeBlink->CrossFadeColor(blinkColor, 0, true, true);
    changeBlink->CrossFadeColor(idleColor, 0.4f, true, true);
}

void ValueMonitorCanvas::Describe(Class<ValueMonitorCanvas>& type)
{
    type.Field("valuePanelPrefab", &ValueMonitorCanvas::valuePanelPrefab);
    type.Field("container", &ValueMonitorCanvas::container);
}

// Needs a canvas: ask IsAvailable first, since instance is used here without a test.
ValueMonitorPanel& ValueMonitorCanvas::CreateValueMonitor()
{
    GameObject& made = Instantiate(*instance->valuePanelPrefab, {.parent = &*instance->container});
    made.SetActive(true);
    return made.GetComponent<ValueMonitorPanel>();
}

namespace
{
void PushValue(lua_State* lua, const void* value)
{
    static_cast<const ScriptValue*>(value)->Push(lua);
}

// Marks the monitor as the running one for as long as this object lives. The destructor clears the
// mark on an early return or an exception too.
class Invocation
{
public:
    explicit Invocation(const ValueMonitor& monitor) { ValueMonitor::invokingMonitor = &monitor; }
    ~Invocation() { ValueMonitor::invokingMonitor = nullptr; }
    Invocation(const Invocation&) = delete;
};
} // namespace

ValueMonitor::ValueMonitor(ScriptedBehaviour& script, const std::string& monitorMethodName,
                           const std::string& callbackMethodName, const ScriptValue& monitorData,
                           const Ref<ValueMonitorPanel>& panel)
    : monitorMethodName(monitorMethodName), monitorData(monitorData), panel(panel),
      monitor(&script.GetMethod(monitorMethodName)),
      callback(callbackMethodName.empty() ? nullptr : &script.GetMethod(callbackMethodName))
{
    ReadFirstValue(script);
}

void ValueMonitor::ReadFirstValue(ScriptedBehaviour& script)
{
    const Invocation invocation(*this);
    const ScriptedBehaviour::Observation seen = script.Observe(*monitor, lastValue);
    lastValue = seen.value;
    if (panel)
        panel->UpdateValueText(seen.text);
}

void ValueMonitor::Update(ScriptedBehaviour& script)
{
    const Invocation invocation(*this);
    const ScriptedBehaviour::Observation seen = script.Observe(*monitor, lastValue);
    if (seen.isSame)
        return;
    // The callback gets a pointer to seen.value, which lives only until Update returns; PushValue
    // reads it during the call.
    if (panel)
        panel->UpdateValueText(seen.text);
    else if (callback)
        script.Call(*callback, {{&PushValue, &seen.value}});
    lastValue = seen.value;
}
