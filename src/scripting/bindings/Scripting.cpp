/*
 * Binds timing, script behaviours and game events to the names scripts use, by filling tables
 * whose rows pair a name or signature with a member pointer, function or lambda. ExposeScripting
 * only fills the tables; the functions in them do their work when a script uses the name.
 * CurrentEvent has no object to work on, so its rows look up the call in progress, a running value
 * monitor first and the current event after it. Time reads the engine's clock, and its timeScale
 * is written through a checked setter that also reaches the audio mixer.
 */
#include "ai/squads/Order.h"
#include "ai/squads/Squad.h"
#include "core/CalderscriptEvents.h"
#include "engine/audio/AudioMixer.h"
#include "engine/scene/Time.h"
#include "mods/MutatorEntry.h"
#include "player/FpsActorController.h"
#include "scripting/EventListeners.h"
#include "scripting/Expose.h"
#include "scripting/ScriptError.h"
#include "scripting/ScriptedBehaviour.h"
#include "scripting/bindings/Bindings.h"
#include "weapons/LoadoutSet.h"
#include "weapons/WeaponEntry.h"

#include <algorithm>

namespace
{
/// The global GameEvents, for one of the game's events.
template <auto event>
auto& Get()
{
    // Returns a reference, so listeners added through it land on the shared gameEvents and not on
    // a copy.
    return gameEvents.*event;
}

void SetTimeScale(float value)
{
    // The range test is negated so that NaN is refused too: comparisons with NaN are false, so the
    // negation is true and the call throws. 0 and 100 themselves pass.
    if (!(value >= 0 && value <= 100))
        throw ScriptError("timeScale goes from 0 to 100");
    // Sound follows time: a scale of 0.5 also sets the mixer's pitch to 0.5. With no player
    // instance the scale still changes and the mixer is left alone.
    Time::SetScale(value);
    if (const Ref<FpsActorController> player = FpsActorController::instance)
        player->mixer->SetFloat("pitch", value);
}
} // namespace

void ExposeScripting()
{
    using Events = CalderscriptEvents;

    Expose<WaitForSeconds>("WaitForSeconds") = {
        {"WaitForSeconds(seconds)", Make<WaitForSeconds, float>},
        {"seconds", &WaitForSeconds::seconds},
        {"ToString()", [](const WaitForSeconds&) { return "Lua.Wrapper.WWaitForSeconds"; }},
    };

    Expose<ScriptedBehaviour>("ScriptedBehaviour") = {
        {"self", &ScriptedBehaviour::GetSelf},
        {"const mutator", &ScriptedBehaviour::sourceMutator},
        {"StartCoroutine(coroutine)", &ScriptedBehaviour::RunCoroutine},
        {"AddValueMonitor(monitorMethodName, onChangeMethodName, monitorData)",
         &ScriptedBehaviour::AddValueMonitor},
        {"AddDebugValueMonitor(monitorMethodName, valueLabel)",
         [](ScriptedBehaviour& script, const std::string& monitor, const std::string& label) {
             // The short form passes empty braces for the colour and the monitor data that the
             // longer form takes from the script.
             script.AddDebugValueMonitor(monitor, label, {}, {});
         }},
        {"AddDebugValueMonitor(monitorMethodName, valueLabel, color, monitorData)",
         &ScriptedBehaviour::AddDebugValueMonitor},
        {"RemoveValueMonitor(monitorMethodName)", &ScriptedBehaviour::RemoveValueMonitor},
        {"GetScript(go)", ScriptedBehaviour::GetScript},
    };

    // Removal goes by script and method name; the listenerData given on adding plays no part in
    // it.
    Expose<EventListeners>("ScriptEvent") = {
        {"AddListener(script, methodName, listenerData)", &EventListeners::AddScript},
        {"RemoveListener(script, methodName)", &EventListeners::RemoveScript},
        {"ToString()", [](const EventListeners&) { return "ScriptEvent"; }},
    };

    // While invokingMonitor is set, it outranks any event: isConsumed is false without
    // GetCurrent() being called, and listenerData is the monitor's.
    ExposeStatic("CurrentEvent") = {
        {"isConsumed",
         [] { return !ValueMonitor::invokingMonitor && EventListeners::GetCurrent().isConsumed; }},
        {"listenerData",
         [] {
             const ValueMonitor* const monitor = ValueMonitor::invokingMonitor;
             return monitor ? monitor->monitorData : EventListeners::GetCurrent().GetListenerData();
         }},
        {"Consume()",
         [] {
             // Without this test, a monitor invoked while an event is being raised would mark that
             // event as consumed.
             if (!ValueMonitor::invokingMonitor)
                 EventListeners::GetCurrent().isConsumed = true;
         }},
    };

    // The member pointer picks the event at compile time, so a wrong member fails to build, while
    // the string beside it has to be kept in step by hand.
    ExposeStatic("GameEvents") = {
        {"onActorDied", Get<&Events::onActorDied>},
        {"onActorSpawn", Get<&Events::onActorSpawn>},
        {"onActorCreated", Get<&Events::onActorCreated>},
        {"onActorSelectedLoadout", Get<&Events::onActorSelectedLoadout>},
        {"onCapturePointNeutralized", Get<&Events::onCapturePointNeutralized>},
        {"onCapturePointCaptured", Get<&Events::onCapturePointCaptured>},
        {"onSquadCreated", Get<&Events::onSquadCreated>},
        {"onSquadRequestNewOrder", Get<&Events::onSquadRequestNewOrder>},
        {"onSquadAssignedNewOrder", Get<&Events::onSquadAssignedNewOrder>},
        {"onProjectileSpawned", Get<&Events::onProjectileSpawned>},
        {"onMatchEnd", Get<&Events::onMatchEnd>},
        {"onExplosion", Get<&Events::onExplosion>},
        {"onVehicleSpawn", Get<&Events::onVehicleSpawn>},
        {"onTurretActivated", Get<&Events::onTurretActivated>},
    };

    // timeSinceLevelLoad is worked out on each read: with now at 75 and sceneStart at 60 it gives
    // 15.
    ExposeStatic("Time") = {
        {"const time", &Time::now},
        {"const deltaTime", &Time::delta},
        {"const fixedDeltaTime", &Time::step},
        {"timeSinceLevelLoad", [] { return Time::now - Time::sceneStart; }},
        {"const unscaledTime", &Time::realNow},
        {"const unscaledDeltaTime", &Time::realDelta},
        {"timeScale", [] { return Time::scale; }, SetTimeScale},
    };
}
