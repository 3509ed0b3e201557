#pragma once

#include "core/ScriptArgument.h"
#include "engine/scene/Behaviour.h"
#include "scripting/ScriptValue.h"

#include <initializer_list>
#include <map>
#include <optional>

class ScriptSource;
struct ModScripts;
struct Wait;

/// An object that a script finds in self.targets.
struct NamedTarget
{
    static void Describe(Class<NamedTarget>& type);

    std::string name;
    Ref<GameObject> value;
};

/// Lets a script class of a mod take part in the game.
class ScriptedBehaviour : public Behaviour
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
    void Call(const ScriptValue& method, std::initializer_list<ScriptArgument> arguments = {});

    const ScriptValue& GetSelf() const { return self; }
    bool IsOf(const ScriptTable& wanted) const
    {
        return prototype && prototype.GetIdentity() == wanted.GetIdentity();
    }
    static ScriptedBehaviour* Find(const ScriptValue& table);     // whose instance it is
    static ScriptedBehaviour& FromSelf(const ScriptValue& table); // throws

    void RunCoroutine(const ScriptValue& function); // or its name

    Ref<ScriptSource> source;
    std::string behaviour; // the name of its class; empty: that of the source
    std::vector<NamedTarget> targets;

private:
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
    const ScriptValue *update = nullptr, *lateUpdate = nullptr, *fixedUpdate = nullptr;
    bool isStopped = false; // it has used too much
};

/// What scripts yield to wait longer than a frame.
struct WaitForSeconds
{
    float seconds;
};
