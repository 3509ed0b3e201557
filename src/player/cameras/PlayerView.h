#pragma once

#include "core/TimedAction.h"
#include "engine/math/Matrix.h"
#include "engine/scene/Ref.h"
#include "player/PlayerSide.h"

#include <vector>

class Camera;
class MeshRenderer;
class Seat;
class Transform;

/// Through which camera he looks, and how much he sees of himself.
class PlayerView : public PlayerSide
{
public:
    using PlayerSide::PlayerSide;

    void Start();
    void Update();
    void Measure(); // what he can see
    void ClampPitch() const;
    void FollowFromBehind(bool evenIfDead);
    void ShowBlackout() const;

    Ref<Camera> GetCamera() const;
    void LookFromHead();
    void LookFromBehind();
    void Borrow(Camera& camera); // until he gives it back
    void GiveBack();
    void CloseEyes();
    void OpenEyes();
    bool IsFirstPerson() const { return isFirstPerson; }
    bool IsBorrowed() const { return static_cast<bool>(borrowed); }
    bool IsFromOwnHead() const { return isFirstPerson && !borrowed; }

    void ShowBody(bool isSeen) const;
    void ShowWeapon(bool isSeen) const;
    void FixHead(Transform& parent, const Vector3& offset) const;
    void ReturnHead() const; // onto his shoulders
    void HoldHead(const Seat& seat);
    void ReleaseHead() { isHeadHeld = false; }
    bool MayTurnHead() const;
    void BlackOut() { blackoutAction.Start(); }
    bool SeesDetail(const Vector3& place) const; // far away and behind his back he misses no weapons

    bool isLent = false; // somebody else leads the camera behind him

private:
    void TurnHeadBack() const;
    Vector3 FindPivot() const;
    void FollowPivot();

    std::vector<Ref<MeshRenderer>> body;
    Ref<Camera> borrowed;
    Matrix toCamera;
    float detailDistance = 200; // metres
    Vector3 pivot;              // around which he is seen from behind
    bool isFirstPerson = true, hasBorrowed = false, isHeadHeld = false, isFreeWhileAiming = false;
    TimedAction blackoutAction{0.2f};
};
