#pragma once

#include "engine/navigation/PathQueue.h"
#include "engine/scene/Event.h"

/// The graphs of the running level, and the workers that search them.
class Navigation
{
public:
    static NavWorld& GetWorld();

    /// Called back in a later frame, before anything else in it, in the order of the requests.
    static int FindPath(const PathRequest& request, PathQueue::Callback callback);
    static void Cancel(int request);
    static void Deliver();        // once a frame
    static void MakeRepeatable(); // slower, but the same calls give the same paths

    /// Ends a scan, or the loading of graphs: links attach themselves, then the areas are numbered.
    static void FinishScan();
    static Event<>& OnScanned();
};
