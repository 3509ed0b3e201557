/*
 * Checks in what order ScriptEvent calls its listeners, what consuming does, and that destroyed
 * owners and endless recursion are dealt with.
 */
#include "support/TestWorld.h"

#include "core/ScriptEvent.h"
#include "engine/platform/Log.h"
#include "engine/scene/World.h"
#include "scripting/EventListeners.h"
#include "scripting/ScriptError.h"

#include <gtest/gtest.h>

TEST(ScriptEvent, ListenersHearInOrderConsumeAndGo)
{
    const TestWorld world;
    GameObject &first = GameObject::Create("First"), &second = GameObject::Create("Second");
    ScriptEvent<int> event;
    std::string heard;
    event.AddListener(first.GetTransform(), [&](int value) {
        heard += "a" + std::to_string(value);
        event.Consume();
    });
    event.AddListener(second.GetTransform(), [&](int) { heard += "b"; });

    // True because a listener consumed the event; the second still hears it. Once First is
    // destroyed only b is left, hence "a1bb".
    EXPECT_TRUE(event.Invoke(1));
    DestroyNow(first);
    EXPECT_FALSE(event.Invoke(2));
    EXPECT_EQ(heard, "a1bb");
}

TEST(ScriptEvent, AnEventThatRaisesItselfComesToAnEnd)
{
    const TestWorld world;
    const LogRecorder log;
    ScriptEvent<> event;
    int count = 0;
    event.AddListener(GameObject::Create("Echo").GetTransform(), [&] {
        ++count;
        event.Invoke();
    });
    event.Invoke();
    // The first call and 100 nested ones; the next is refused with a single error.
    EXPECT_EQ(count, 101);
    EXPECT_EQ(log.Count(LogKind::Error), 1);
    // Outside of any call there is no current listener.
    EXPECT_THROW(EventListeners::GetCurrent(), ScriptError);
}
