#pragma once

#include "core/ScriptArgument.h"
#include "core/ScriptHost.h"
#include "engine/scene/Behaviour.h"
#include "scripting/ScriptValue.h"
#include "scripting/console/ValueMonitor.h"

#include <initializer_list>
#include <map>
#include <memory>
#include <optional>

class MutatorEntry;
class ScriptSource;
struct ModScripts;
struct Wait;

/// Something that a script finds in self.targets: an object, one of its components, or an asset.
struct NamedTarget
{
    static void Describe(Class<NamedTarget>& type);

    std::string name;
    Ref<Object> value;
    std::string component = {}; // the name of its class, if it isn't the object itself
};

/// Lets a script class of a mod take part in the game.
class ScriptedBehaviour : public Behaviour, public ScriptHost
{
public:
    static void Describe(Class<ScriptedBehaviour>& type);

    void Awake() override;
    void OnEnable() override;
    void Start() override;
    void FixedUpdate() override;
    void Update() override;
    void LateUpdate() override;
    void OnDisable() override;
    void OnDestroy() override;

    /// OnHit, onHit, on_hit and On_hit are the same method; the first that exists counts. The reference stays
    /// valid, and the value is none when there is no such method.
    const ScriptValue& GetMethod(const std::string& name);
    /// Whether it answers with anything but nil and false.
    bool Call(const ScriptValue& method, std::initializer_list<ScriptArgument> arguments = {});

    /// What a method returns now, and whether it is what it was. A failure changes nothing.
    struct Observation
    {
        ScriptValue value;
        std::string text;
        bool isSame = true;
    };
    Observation Observe(const ScriptValue& method, const ScriptValue& before);

    const ScriptValue& GetSelf() const { return self; }
    bool IsOf(const ScriptTable& wanted) const
    {
        return isInitialized && prototype && prototype.GetIdentity() == wanted.GetIdentity();
    }
    static ScriptedBehaviour* Find(const ScriptValue& table);     // whose instance it is
    static ScriptedBehaviour& FromSelf(const ScriptValue& table); // throws

    static ScriptValue GetScript(const Ref<GameObject>& object); // the instance of its first one

    void RunCoroutine(const ScriptValue& function); // or its name
    void AddValueMonitor(const std::string& monitor, const std::string& onChange, const ScriptValue& data);
    /// While a mod is tested the value stands on the screen.
    void AddDebugValueMonitor(const std::string& monitor, const std::string& label, const Color& color,
                              const ScriptValue& data);
    void RemoveValueMonitor(const std::string& monitor);

    Ref<ScriptSource> source;
    std::string behaviour; // the name of its class; empty: that of the source
    std::vector<NamedTarget> targets;
    Ref<MutatorEntry> sourceMutator; // whose part it is; none for most

private:
    void FindMethod(const std::string& name, ScriptValue& method);
    void OnReloaded();
    void AddMonitor(std::shared_ptr<ValueMonitor> monitor);
    const char* FindMaker(const std::string& name);
    void MakeInstance();
    void FillInstance();
    void Stop();
    void Forget();
    ModScripts& GetMod();
    Routine StepCoroutine(ScriptValue coroutine, bool withSelf);
    std::optional<Wait> Step(const ScriptValue& coroutine, bool withSelf);

    ModScripts* modScripts = nullptr;
    ScriptValue prototype, self;
    std::map<std::string, ScriptValue> methods;
    std::vector<std::shared_ptr<ValueMonitor>> monitors;
    const ScriptValue *update = nullptr, *lateUpdate = nullptr, *fixedUpdate = nullptr;
    bool isInitialized = false;
    bool isStopped = false; // it has used too much
};

/// What scripts yield to wait longer than a frame.
struct WaitForSeconds
{
    float seconds;
};
