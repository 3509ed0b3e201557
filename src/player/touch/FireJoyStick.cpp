/*
 * Follows one finger on the fire stick and turns its pull into coarse directions and a holding
 * time. A press starts the clock and is handled as a first drag; Update adds to the clock while
 * the finger is down, and release clears the directions. The time itself outlasts the release,
 * until the next press or ResetDragTime.
 */
#include "player/touch/FireJoyStick.h"

#include "engine/math/Maths.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "player/touch/StickPull.h"

namespace
{
constexpr Color color_show{1, 1, 1, 1}, color_hide{1, 1, 1, 0};

void Move(const Ref<Image>& image, const Vector3& place)
{
    if (image)
        image->GetTransform().SetPosition(place);
}
} // namespace

void FireJoyStick::Describe(Class<FireJoyStick>& type)
{
    type.Field("mImgBg", &FireJoyStick::mImgBg);
    type.Field("mImgCenter", &FireJoyStick::mImgCenter);
    type.Field("mImgPunch", &FireJoyStick::mImgPunch);
    type.Field("mImgWeaponSingle", &FireJoyStick::mImgWeaponSingle);
    type.Field("mImgWeaponMulti", &FireJoyStick::mImgWeaponMulti);
    type.Field("mImgPoint", &FireJoyStick::mImgPoint);
    type.Field("BulletNumObj", &FireJoyStick::BulletNumObj);
    type.Field("LeftNum", &FireJoyStick::LeftNum);
    type.Field("TotalNum", &FireJoyStick::TotalNum);
    type.Field("mRadius", &FireJoyStick::mRadius);
    type.Field("FixedBackGround", &FireJoyStick::FixedBackGround);
}

void FireJoyStick::Awake()
{
    // A second copy removes itself and leaves ins with the first.
    if (ins)
        return DestroyNow(GetGameObject());
    ins = *this;
}

void FireJoyStick::Start()
{
    // From here on the punch image is the centre that release puts back in its place. The weapon
    // images are made transparent, not switched off.
    mImgCenter = mImgPunch;
    mImgWeaponSingle->color = mImgWeaponMulti->color = color_hide;
    mImgPunch->color = color_show;
}

void FireJoyStick::Update()
{
    if (mDown)
        mDragTime += Time::delta;
}

void FireJoyStick::OnPointerDown(const PointerEvent& event)
{
    const Vector3 place{event.position.x, event.position.y, 0};
    mImgPoint->SetEnabled(true);
    Move(mImgPoint, place);
    mDown = true;
    mDragTime = 0;
    // A floating stick has to move before OnDrag measures the pull.
    if (!FixedBackGround)
        GetTransform().SetPosition(place);
    OnDrag(event);
}

void FireJoyStick::OnPointerUp(const PointerEvent&)
{
    Move(mImgCenter, mImgBg->GetTransform().GetPosition());
    mImgPoint->SetEnabled(false);
    mStickX = mStickY = 0;
    mDown = false;
}

void FireJoyStick::OnDrag(const PointerEvent& event)
{
    const StickPull pull(*mImgBg, mRadius, event);
    // Only the dot is held within reach; the direction below comes from the whole pull.
    Move(mImgPoint, pull.middle + ClampLength(pull.way, pull.reach));
    // A small pull changes nothing, so the last direction stays: with a reach of 70, anything up
    // to 7 is ignored.
    if (Length(pull.way) <= 0.1f * pull.reach)
        return;
    // Sideways is full left or full right as soon as the pull counts, and a pull of exactly 0
    // sideways gives -1. Up and down need their own quarter of the circle: 90 degrees gives 1, 270
    // gives -1, and 45 itself gives 0.
    mStickX = pull.way.x > 0 ? 1 : -1;
    mStickY = pull.angle > 225 && pull.angle < 315 ? -1 : pull.angle > 45 && pull.angle < 135 ? 1 : 0;
}

void FireJoyStick::SetBulletVisible(bool isVisible)
{
    BulletNumObj->SetActive(isVisible);
}

void FireJoyStick::SetBulletNum(int left, int total)
{
    LeftNum->text = std::to_string(left);
    TotalNum->text = "/" + std::to_string(total);
}

void FireJoyStick::resetImage()
{
    for (const Ref<Image>& image : {mImgWeaponSingle, mImgWeaponMulti, mImgPunch})
        Move(image, mImgBg->GetTransform().GetPosition());
}
