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
    bool isHeard = false;
    for (const Ref<Component>& component :
         target ? target->FindComponents<Component>() : std::vector<Ref<Component>>())
        if (component && component->GetClass().FindMethod(message.method))
        {
            isHeard = true;
            Guard(*component, message.method, [&] {
                component->GetClass().GetMethod(message.method).argument
                    ? component->Call(message.method, message.text)
                    : component->Call(message.method);
            });
        }
        else if (MessageListener* const listener =
                     component ? dynamic_cast<MessageListener*>(&*component) : nullptr)
            Guard(*component, message.method,
                  [&] { isHeard |= listener->OnMessage(message.method, message.text); });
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
        due = std::exchange(messages, {});
    }
    for (const Message& message : due)
        if (!Deliver(message))
            Log(LogKind::Warning, "nobody called " + message.object + " could do " + message.method);
}
