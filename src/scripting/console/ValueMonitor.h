#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Behaviour.h"
#include "scripting/ScriptValue.h"

#include <string>

class Graphic;
class ScriptedBehaviour;
class Text;

/// A value on the screen that blinks when it changes.
class ValueMonitorPanel : public Behaviour
{
public:
    static void Describe(Class<ValueMonitorPanel>& type);

    void Initialize(const std::string& titleText, const std::string& valueText);
    void UpdateValueText(const std::string& text);

    Color blinkColor, idleColor;
    Ref<Graphic> changeBlink;
    Ref<Text> title, value;
};

/// Holds the panels of all scripts.
class ValueMonitorCanvas : public Behaviour
{
public:
    static void Describe(Class<ValueMonitorCanvas>& type);

    void Awake() override { instance = *this; }

    static bool IsAvailable() { return static_cast<bool>(instance); }
    static ValueMonitorPanel& CreateValueMonitor();

    static inline Ref<ValueMonitorCanvas> instance;

    Ref<GameObject> valuePanelPrefab;
    Ref<Transform> container;
};

/// Watches what one function of a script returns. When that changes it calls another, or tells its panel.
class ValueMonitor
{
public:
    ValueMonitor(ScriptedBehaviour& script, const std::string& monitorMethodName,
                 const std::string& callbackMethodName, const ScriptValue& monitorData,
                 const Ref<ValueMonitorPanel>& panel = {});

    void ReadFirstValue(ScriptedBehaviour& script);
    void Update(ScriptedBehaviour& script);

    /// Whose functions are running. Events have no say meanwhile.
    static inline const ValueMonitor* invokingMonitor = nullptr;

    std::string monitorMethodName;
    ScriptValue monitorData;
    Ref<ValueMonitorPanel> panel;

private:
    const ScriptValue *monitor, *callback;
    ScriptValue lastValue;
};
