/*
 * Holds the one world, queue and event as statics built on first use, and passes calls on to them.
 */
#include "engine/navigation/Navigation.h"

namespace
{
PathQueue& GetQueue()
{
    // Asking for the world here completes it first, so at exit it is destroyed after the queue has
    // joined its workers.
    static PathQueue queue(Navigation::GetWorld(), 2); // more would wait for memory
    return queue;
}
} // namespace

NavWorld& Navigation::GetWorld()
{
    static NavWorld world;
    return world;
}

int Navigation::FindPath(const PathRequest& request, PathQueue::Callback callback)
{
    return GetQueue().Add(request, std::move(callback));
}

void Navigation::Cancel(int request)
{
    GetQueue().Cancel(request);
}

void Navigation::Deliver()
{
    GetQueue().Deliver();
}

void Navigation::MakeRepeatable()
{
    GetQueue().isRepeatable = true;
}

void Navigation::FinishScan()
{
    // Before the flood fill, so that links attached by listeners count in the areas.
    OnScanned().Raise();
    GetWorld().FloodFill();
}

Event<>& Navigation::OnScanned()
{
    static Event<> event;
    return event;
}
