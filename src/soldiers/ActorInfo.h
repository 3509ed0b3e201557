#pragma once

#include "engine/scene/Behaviour.h"

class Image;
class RectTransform;
class Text;
struct Color;

/// A soldier's name and health, floating above him for whoever looks at him.
class ActorInfo : public Behaviour
{
public:
    static void Describe(Class<ActorInfo>& type);

    void LateUpdate() override;

    void Begin(const std::string& name); // a new life
    void SetHealth(float share);
    void ChangeColor(const Color& color);

    Ref<Transform> Target; // what it floats above
    Ref<RectTransform> RectTrans;
    Ref<Text> ActorName;
    Ref<Image> ActorHealth;
};
