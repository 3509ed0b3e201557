/*
 * Queues calls by object and method name, then makes them later. PostMessage only appends under
 * the mutex; DeliverMessages takes the whole queue, finds each target and logs a warning if
 * nothing there took the message.
 */
#include "engine/scene/Messages.h"

#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/Guard.h"

#include <mutex>
#include <utility>

namespace
{
struct Message
{
    std::string object, method, text;
};

std::vector<Message> messages;
std::mutex mutex;

/// All components that know the method hear of it.
bool Deliver(const Message& message)
{
    const Ref<GameObject> target = GameObject::Find(message.object);
    if (!target)
        return false;
    bool isHeard = false;
    for (const Ref<Component>& component : target->FindComponents<Component>())
    {
        if (!component)
            continue; // the one before has ended it
        const MethodInfo* const method = component->GetClass().FindMethod(message.method);
        // Having the method is enough to count as heard, whatever the call itself does.
        isHeard |= method != nullptr;
        Guard(*component, message.method, [&] {
            if (method)
                method->argument ? component->Call(message.method, message.text)
                                 : component->Call(message.method);
            else if (auto* const listener = dynamic_cast<MessageListener*>(&*component))
                isHeard |= listener->OnMessage(message.method, message.text);
        });
    }
    return isHeard;
}
} // namespace

void PostMessage(const std::string& object, const std::string& method, const std::string& text)
{
    const std::lock_guard lock(mutex);
    messages.push_back({object, method, text});
}

void DeliverMessages()
{
    std::vector<Message> due;
    {
        const std::lock_guard lock(mutex);
        // The lock is held only for the swap. A method called below may therefore post again
        // without blocking on the mutex, and its message waits for the next DeliverMessages.
        due = std::exchange(messages, {});
    }
    for (const Message& message : due)
        if (!Deliver(message))
            Log(LogKind::Warning, "nobody called " + message.object + " could do " + message.method);
}
