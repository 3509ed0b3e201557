#pragma once

#include "engine/navigation/BoxSettings.h"
#include "engine/navigation/NavMesh.h"

#include <atomic>
#include <future>

/// Builds the mesh of one box on all cores while the game goes on.
class BoxScan
{
public:
    /// The surface is in world space. Without a number of threads there is one per core.
    BoxScan(BoxSettings settings, Surface surface, int threads = 0);

    const BoxSettings& GetSettings() const { return settings; }
    float GetProgress() const { return static_cast<float>(done) / static_cast<float>(total); }
    bool IsDone() const { return result.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
    NavMesh Take() { return result.get(); } // once; waits, and throws what went wrong

private:
    NavMesh Build(Surface surface, int threads);

    const BoxSettings settings;
    std::atomic<int> done{0};
    int total;
    std::future<NavMesh> result;
};
