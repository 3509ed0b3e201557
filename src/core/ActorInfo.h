#pragma once

#include "engine/scene/Behaviour.h"

class Image;
class Text;
struct Color;

/// A soldier's name and health, floating above him.
class ActorInfo : public Behaviour
{
public:
    static void Describe(Class<ActorInfo>& type);

    void LateUpdate() override;

    void ChangeColor(const Color& color);

    Ref<Transform> Target;
    Ref<Text> ActorName;
    Ref<Image> ActorHealth;
};
