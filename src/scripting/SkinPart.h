#pragma once

#include "soldiers/body/ActorSkin.h"

/// One part of a skin, as scripts hold it: what they change in it, they change in the skin.
class SkinPart : public Object
{
public:
    using Part = MeshSkin ActorSkin::*;

    static Ref<SkinPart> Find(ActorSkin& skin, Part part); // the same each time; none: it has no such part
    static void Set(ActorSkin& skin, Part part, const Ref<SkinPart>& value);

    MeshSkin& Get() { return skin ? (*skin).*part : own; }

private:
    void JoinTo(ActorSkin& owner, Part place);

    MeshSkin own; // until a skin has it
    Ref<ActorSkin> skin;
    Part part = nullptr;
};
