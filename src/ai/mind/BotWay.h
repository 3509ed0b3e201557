#pragma once

#include "ai/mind/BotSide.h"

class Ladder;
class Seeker;

/// The way that a bot goes, and how far he has come on it.
class BotWay : public BotSide
{
public:
    struct LadderPathSection
    {
        Ref<Ladder> ladder;
        bool goUp;
        int enterWaypoint;
    };

    using BotSide::BotSide;

    // BotWay.cpp: he wants to go somewhere
    void Awake();
    void Start();
    void Die();
    void SetTraveller(const Vehicle& vehicle);
    void ResetTraveller();
    void Drop();
    void ReachShore();

    // BotPath.cpp: a way is searched, and found
    void Search(const Vector3& destination, std::uint32_t graphs);
    void Flee(const Vector3& fleePoint, std::uint32_t graphs);

    // BotWaypoints.cpp: he goes
    void Update();
    void UpdateLadder();
    void Glide();
    void NextWaypoint();
    float GetWaypointReach() const;
    const LadderPathSection* FindClimb() const; // none: he has changed his mind on the ladder
    bool IsLastWaypoint() const { return waypoint + 1 >= static_cast<int>(vectorPath.size()); }

    bool hasPath = false, calculatingPath = false, isDefaultMovementOverridden = false,
         reachedWaypoint = false, swimmingToShore = false;
    PathfindingBoxType pathGraphType = PathfindingBoxType::Infantry;
    std::vector<Vector3> vectorPath, pathAppendedNodes;
    std::optional<Vector3> flightTarget; // who flies needs no path
    NavNode cachedTargetNode;            // on which the last path ended
    AiActorController::VerifyPath verifyPathCallback;
    int waypoint = 0;
    float waypointDistance = 0;
    Vector3 lastWaypoint, currentWaypoint, lastGotoPoint, lookAheadPoint;
    bool hasFutureWaypoint = false, isTraversingCorner = false;
    float nextWaypointCornerLean = 0;

    std::vector<LadderPathSection> laddersInPath;

private:
    Vector3 FindStart();
    bool ShouldUseAlternativePath() const;
    void SetAlternativePathPenalty(std::uint32_t penalty);

    void OnPath(const Path& path);
    void FindLadders(const Path& path);
    void WishForSmoke(const Path& path) const;
    void MarkPath(const Path& path) const;
    void MakeRoom();
    void TrimStart();
    void LeaveRoof();

    void NewWaypoint(const Vector3& origin, const Vector3& goal);
    void LookForCorner(const Vector3& origin, const Vector3& goal);
    void PathDone();

    Ref<Seeker> seeker;
    Vector3 futureWaypoint;
    bool nextWaypointIsCorner = false;
};
