#pragma once

#include "core/TimedAction.h"
#include "engine/math/Color.h"
#include "engine/math/Curve.h"
#include "engine/scene/Behaviour.h"

#include <string>
#include <vector>

class Material;
class MeshRenderer;
class Particles;

/// Particles and changing colours, once for each time that an event asks for them.
class SpecialEffect : public Behaviour
{
public:
    /// Leads a colour of a material to another one. The curve says how much of the old one is left.
    struct MaterialColorTween
    {
        static void Describe(Class<MaterialColorTween>& type);

        void Start();
        void Update(float time);
        void AssignColor(const Color& c);
        void AssignFinalColor() { AssignColor(targetColor); }

        Ref<MeshRenderer> renderer;
        int targetMaterialIndex = 0;
        std::string colorName;
        Color targetColor;
        Curve lerpCurve = {};
        float duration = 1; // seconds

    private:
        Color sourceColor;
        Ref<Material> material;
    };
    static void Describe(Class<SpecialEffect>& type);

    void Start() override;
    void Update() override;
    void PlaySpecialEffect();

    Ref<Particles> particles;
    std::vector<MaterialColorTween> colorTweens;

private:
    TimedAction tweenAction{0};
    bool tweenActionRunningLastFrame = false;
};
