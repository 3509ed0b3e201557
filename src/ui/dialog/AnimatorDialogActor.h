#pragma once

#include "ui/dialog/BaseDialogActor.h"

class Animator;
class Eyes;
class Mouth;

/// A talking head that is modelled and moves.
class AnimatorDialogActor : public BaseDialogActor
{
public:
    static void Describe(Class<AnimatorDialogActor>& type);

    void Start() override;

    void NextTalkFrame() override;
    void SetMouthIdleFrame() override;
    void Blink() override;
    void TriggerPose(const std::string& name) override;

    Ref<Animator> animator;
    Ref<Eyes> eyes; // none: it has no such part
    Ref<Mouth> mouth;
};
