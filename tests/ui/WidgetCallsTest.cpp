/*
 * Opens several screens and levels in turn and looks through the event fields of their components
 * for calls that lead nowhere. A call names its method as text, so a renamed method would
 * otherwise show up only when somebody uses the widget.
 */
#include "support/CommandRoom.h"
#include "support/OpenedMap.h"
#include "support/PlayedLevel.h"
#include "support/Program.h"
#include "support/SmallMap.h"

#include "engine/scene/Class.h"
#include "engine/scene/Event.h"
#include "engine/scene/Transform.h"
#include "maps/MapDescriptor.h"

#include <algorithm>
#include <set>

namespace
{
// Splits "Type.Method" at the first dot. A component of a derived class will do as well, since the
// method is looked up in the component's own class. A type that isn't found makes the answer
// false.
bool CanDo(const GameObject& target, const std::string& method)
{
    const std::size_t dot = method.find('.');
    const ClassInfo* const type = ClassInfo::Find(method.substr(0, dot));
    return std::ranges::any_of(target.GetComponents(), [&](const Component* component) {
        return type && component->IsA(type) && component->GetClass().FindMethod(method.substr(dot + 1));
    });
}

/// Of everything that is open, or could be.
void CheckCalls()
{
    // Only roots are gathered, as the search below goes down into their children.
    std::set<GameObject*> trees;
    for (const Ref<Transform>& place : World::FindAll<Transform>())
        if (!place->GetParent())
            trees.insert(&place->GetGameObject());
    for (const GameObject* const tree : trees)
        for (const Ref<Component>& component : tree->FindAllInChildren<Component>(true))
            component->GetClass().EachField([&](const FieldInfo& field) {
                // The cast below is valid only for event fields, so other types have to leave
                // here.
                if (field.type != &GetEventType())
                    return;
                for (const MethodCall& call : static_cast<AnyEvent*>(field.In(&*component))->calls)
                    EXPECT_TRUE(call.target && CanDo(*call.target, call.method))
                        << component->GetGameObject().GetPath() << " calls " << call.method;
            });
}
} // namespace

TEST(Widgets, CallWhatThereIs)
{
    {
        const Program program;
        CheckCalls();
    }
    {
        const PlayedLevel level;
        CheckCalls();
    }
    {
        const CommandRoom room;
        CheckCalls();
    }
    const OpenedMap map(MakeSmallMap());
    CheckCalls();
}
