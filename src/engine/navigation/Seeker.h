#pragma once

#include "engine/navigation/Path.h"
#include "engine/scene/Component.h"

#include <functional>

struct PathRequest;

/// Finds the ways of one traveller, one at a time: a new request takes the place of the last.
class Seeker : public Component
{
public:
    static void Describe(Class<Seeker>& type);

    /// `graphs` has a bit for each graph in which the path may start and end.
    void StartPath(const Vector3& from, const Vector3& to, std::uint32_t graphs);
    void StartFlee(const Vector3& from, const Vector3& danger, float length, float spread,
                   std::uint32_t graphs);
    void Cancel();

    Traveller traveller;
    std::uint32_t trailPenalty = 0;          // for others at every node of his way, 1000 per metre of detour
    std::function<void(const Path&)> onPath; // called in a later frame

private:
    struct Trodden
    {
        NavNode node;
        std::uint32_t penalty;
    };

    void Start(const PathRequest& request);
    void LeaveTrail(const Path& path);
    void WipeTrail();

    int request = 0;
    std::vector<Trodden> trail;
};
