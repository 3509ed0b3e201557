/*
 * Plays particles together with colour changes on materials. Start prepares each tween and
 * stretches the shared clock to the longest of them; PlaySpecialEffect starts particles and clock,
 * and Update passes the elapsed time on to the tweens until the clock is done.
 */
#include "level/scenery/SpecialEffect.h"

#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/scene/Class.h"

#include <algorithm>
#include <utility>

void SpecialEffect::MaterialColorTween::Describe(Class<MaterialColorTween>& type)
{
    type.Field("renderer", &MaterialColorTween::renderer);
    type.Field("targetMaterialIndex", &MaterialColorTween::targetMaterialIndex);
    type.Field("colorName", &MaterialColorTween::colorName);
    type.Field("targetColor", &MaterialColorTween::targetColor);
    type.Field("lerpCurve", &MaterialColorTween::lerpCurve);
    type.Field("duration", &MaterialColorTween::duration);
}

void SpecialEffect::MaterialColorTween::Start()
{
    material = renderer->GetOwnMaterial(targetMaterialIndex);
    // Read once, so a second play begins at the first colour again and not at the one where the
    // last play ended.
    sourceColor = material->GetColor(colorName);
}

void SpecialEffect::MaterialColorTween::Update(float time)
{
    // With a duration of 2, time 0.5 reads the curve at 0.25; a value of 1 there gives the source
    // colour, 0 the target. In a shorter tween the quotient passes 1 while a longer one still
    // runs.
    AssignColor(Lerp(targetColor, sourceColor, lerpCurve.Evaluate(time / duration)));
}

void SpecialEffect::MaterialColorTween::AssignColor(const Color& c)
{
    material->SetColor(colorName, c);
}

void SpecialEffect::Describe(Class<SpecialEffect>& type)
{
    type.Field("particles", &SpecialEffect::particles);
    type.Field("colorTweens", &SpecialEffect::colorTweens);
    type.Method("PlaySpecialEffect", &SpecialEffect::PlaySpecialEffect);
}

void SpecialEffect::Start()
{
    for (MaterialColorTween& tween : colorTweens)
    {
        tween.Start();
        tweenAction.lifetime = std::max(tweenAction.lifetime, tween.duration);
    }
}

void SpecialEffect::PlaySpecialEffect()
{
    particles->Play();
    tweenAction.Start();
}

void SpecialEffect::Update()
{
    // The exchange stores this frame's state and yields the last one, so the final colour is set
    // just once, in the first frame after the end.
    const bool isRunning = !tweenAction.TrueDone(),
               wasRunning = std::exchange(tweenActionRunningLastFrame, isRunning);
    for (MaterialColorTween& tween : colorTweens)
        if (isRunning)
            tween.Update(tweenAction.Elapsed());
        else if (wasRunning)
            tween.AssignFinalColor();
}
