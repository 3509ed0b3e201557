#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Object.h"
#include "engine/scene/Ref.h"

#include <string>

class SpecOpsMode;
class Transform;

/// Something that has to be done before the squad may go home.
class SpecOpsObjective : public Object
{
public:
    explicit SpecOpsObjective(SpecOpsMode& specOps);

    virtual bool CompleteObjective(); // false: it was done before
    virtual bool IsCompletedTest() { return false; }
    virtual void Update();
    virtual Vector3 GetPlaceToAct() const { return GetTarget(); } // for a squad without a player
    virtual void ActWithoutPlayer() {}                            // once it is there

    void Show(const std::string& line, const Vector3& place); // in the player's list
    void Show(const std::string& line, Transform& followed);
    bool IsShown() const { return !text.empty(); }
    bool IsOpen() const { return IsShown() && !isCompleted; }
    Vector3 GetTarget() const;

    Ref<SpecOpsMode> specOps;
    std::string text;
    Ref<Transform> targetTransform; // none: a place
    Vector3 targetPosition;
    bool isCompleted = false;
};
