/*
 * Adds up finger movements during a frame and offers the sum through GetAxisDelta. LateUpdate
 * empties it, so readers must ask earlier in the frame.
 */
#include "player/touch/InputAimerAixs.h"

#include "engine/scene/Class.h"
#include "engine/scene/ParentOf.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

void InputAimerAixs::Describe(Class<InputAimerAixs>& type)
{
    type.Field("GlobalScale", &InputAimerAixs::GlobalScale);
}

void InputAimerAixs::Awake()
{
    if (ins)
        return DestroyNow(GetGameObject());
    ins = *this;
}

void InputAimerAixs::Start()
{
    // Without a sibling of this name the slider and label stay null, and the modifier counts as 0.
    for (Transform* const sibling : ParentOf(*this).GetChildren())
        if (sibling->GetGameObject().name == "SliderModifier")
        {
            modifier = sibling->GetGameObject().FindInChildren<Slider>(true);
            label = sibling->GetGameObject().FindInChildren<Text>(true);
        }
}

/// Fingers may move more than once between two frames.
void InputAimerAixs::Move(const Vector2& pixels)
{
    // With a scale of 1 and the slider at 50 the factor is 100, so a swipe over a tenth of the
    // screen's width gives 10, whatever the resolution.
    const float factor = GlobalScale * 50 + GetModifier();
    pos_begin += {factor * pixels.x / Screen::size.x, factor * pixels.y / Screen::size.y};
    IsTouch = true;
}

void InputAimerAixs::LetGo()
{
    pos_begin = {};
    IsTouch = false;
}

void InputAimerAixs::LateUpdate()
{
    // IsTouch is left alone here, since a resting finger is still a touch.
    pos_begin = {};
    if (label)
        label->text = std::to_string(static_cast<int>(GetModifier()));
}

float InputAimerAixs::GetModifier() const
{
    return modifier ? modifier->GetValue() : 0;
}
