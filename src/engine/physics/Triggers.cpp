/*
 * Compares who is inside each trigger with who was there at the last look, and tells listeners who
 * entered, stayed or left. Add only queues a trigger; the next Report looks up its listeners and
 * starts to watch it. Report gathers the events of all watches before it calls anyone. Triggers
 * are held by plain pointers, so Remove has to be called before one is destroyed.
 */
#include "engine/physics/Triggers.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Listeners.h"
#include "engine/scene/Guard.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace
{
struct Watch
{
    Collider* trigger;
    std::vector<Ref<TriggerListener>> listeners;
    std::vector<Ref<Collider>> inside;
};

struct Event
{
    using Call = void (TriggerListener::*)(Collider&);

    Ref<Collider> trigger, other;
    Ref<TriggerListener> listener;
    Call call;
};

std::vector<Collider*> newcomers; // since the last step
std::vector<Watch> watches;       // those of them that somebody listens to

/// Everything in it that can come and go.
std::vector<Ref<Collider>> FindVisitors(const Collider& trigger)
{
    // Kept between calls to reuse its memory; only the first count entries belong to this call.
    static std::vector<Ref<Collider>> found(256);
    const int count = Physics::Overlap(trigger.GetProbe(), found, allLayers, {});
    std::vector<Ref<Collider>> visitors;
    for (int i = 0; i < count; ++i)
        if (const Collider& other = *found[i]; !other.isTrigger && !other.IsGround() &&
                                               Physics::DoLayersCollide(trigger.GetLayer(), other.GetLayer()))
            visitors.push_back(found[i]);
    return visitors;
}

void MeetNewcomers()
{
    // The listeners are looked up once, here. One that joins the object later isn't heard unless
    // the trigger is added again, and a trigger without any is dropped.
    for (Collider* trigger : std::exchange(newcomers, {}))
    {
        Watch watch{trigger, {}, {}};
        for (Component* component : trigger->GetGameObject().GetComponents())
            if (IsA<TriggerListener>(*component))
                watch.listeners.push_back(ObjectCast<TriggerListener>(component));
        if (!watch.listeners.empty())
            watches.push_back(std::move(watch));
    }
}

// If A and B were inside and now B and C are, B stays, C enters and then A leaves. On a trigger's
// first look everyone enters.
void Look(Watch& watch, std::vector<Event>& events)
{
    const std::vector<Ref<Collider>> before = std::move(watch.inside);
    watch.inside = FindVisitors(*watch.trigger);
    const auto tell = [&](const Ref<Collider>& other, Event::Call call) {
        for (const Ref<TriggerListener>& listener : watch.listeners)
            events.push_back({watch.trigger, other, listener, call});
    };
    for (const Ref<Collider>& other : watch.inside)
        tell(other, std::ranges::find(before, other) == before.end() ? &TriggerListener::OnTriggerEnter
                                                                     : &TriggerListener::OnTriggerStay);
    // A collider that has ended meanwhile leaves an empty Ref, and nobody is told that it left.
    for (const Ref<Collider>& other : before)
        if (other && std::ranges::find(watch.inside, other) == watch.inside.end())
            tell(other, &TriggerListener::OnTriggerExit);
}
} // namespace

void Triggers::Add(Collider& trigger)
{
    newcomers.push_back(&trigger);
}

// Whoever was inside gets no exit event. A listener may cause this call, since Report no longer
// walks the watches when it tells the events.
void Triggers::Remove(Collider& trigger)
{
    std::erase(newcomers, &trigger);
    std::erase_if(watches, [&](const Watch& watch) { return watch.trigger == &trigger; });
}

void Triggers::Report()
{
    std::vector<Event> events; // told last, since listeners may end anything
    MeetNewcomers();
    for (Watch& watch : watches)
        Look(watch, events);
    // Tested right before each call, because an earlier listener may have ended the trigger, the
    // other collider or this listener.
    for (const Event& event : events)
        if (event.trigger && event.other && event.listener)
            Guard(*event.trigger, "a trigger's listener",
                  [&] { ((*event.listener).*event.call)(*event.other); });
}
