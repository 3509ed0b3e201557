/*
 * Finds the components that a clip's method name is meant for and calls them, first on the player
 * and then on its owner.
 */
#include "engine/animation/ClipEvents.h"

#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/Guard.h"
#include "engine/scene/Transform.h"

void CallFromClip(const std::string& method, const GameObject& player, const GameObject* owner)
{
    // "Bolt.Play" is split at the last dot and goes on with "Play" at Bolt, without the owner. If
    // there is no such object, the whole text is looked up as a method.
    if (const std::size_t dot = method.rfind('.'); dot != std::string::npos)
        if (const Transform* const below = player.GetTransform().FindChild(method.substr(0, dot)))
            return CallFromClip(method.substr(dot + 1), below->GetGameObject());

    bool isHeard = false;
    for (const GameObject* object : {&player, owner})
    {
        // A player that is its own owner comes up twice; once it was heard, the second round is
        // left out.
        if (!object || (object == owner && owner == &player && isHeard))
            continue;
        const std::vector<Component*> components = object->GetComponents(); // a call may add or end some
        for (Component* component : components)
            if (component->GetId() && component->GetClass().isForMods &&
                component->GetClass().FindMethod(method))
            {
                isHeard = true;
                Guard(*component, method, [&] { component->Call(method); });
            }
    }
    if (!isHeard)
        Log(LogKind::Warning, player.GetPath() + ": no component has the method " + method);
}
