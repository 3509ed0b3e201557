#include "engine/animation/BlendShapes.h"

#include "engine/animation/AnimationClip.h"
#include "engine/animation/NodeRig.h"
#include "engine/animation/Puppet.h"
#include "engine/files/ContentError.h"
#include "engine/scene/Active.h"
#include "engine/scene/Guard.h"

#include <algorithm>
#include <utility>

void BlendShapes::Shape::Describe(Class<Shape>& type)
{
    type.Field("name", &Shape::name);
    type.Field("clip", &Shape::clip);
    type.Field("weight", &Shape::weight);
}

void BlendShapes::Describe(Class<BlendShapes>& type)
{
    type.Field("shapes", &BlendShapes::shapes);
}

void BlendShapes::UpdateAll()
{
    EachActive<BlendShapes>([](BlendShapes& blend) {
        if (std::exchange(blend.hasChanged, false))
            Guard(blend, "Update", [&] { blend.Show(); });
    });
}

void BlendShapes::Awake()
{
    std::vector<const AnimationClip*> clips;
    for (const Shape& shape : shapes)
        if (shape.clip)
        {
            if (!shape.clip->further)
                throw ContentError("its clip must add further turns").InField(shape.name);
            clips.push_back(&*shape.clip);
        }
    rig = std::make_unique<NodeRig>(clips);
    for (int i = 0; i < GetCount(); ++i)
        if (shapes[i].clip)
            motions.emplace_back(i, Motion(*shapes[i].clip, *rig));
    puppet = rig->Bind(GetGameObject());
}

int BlendShapes::GetIndex(const std::string& name) const
{
    const auto found = std::ranges::find(shapes, name, &Shape::name);
    return found == shapes.end() ? -1 : static_cast<int>(found - shapes.begin());
}

void BlendShapes::SetWeight(int shape, float weight)
{
    hasChanged |= std::exchange(shapes.at(shape).weight, weight) != weight;
}

void BlendShapes::Show()
{
    std::vector<float> posture = rig->rest;
    for (const auto& [shape, motion] : motions)
        if (const float weight = shapes[shape].weight / 100; weight > 0)
            Add(posture.data(), motion.At(0), PostureMask::All(), weight, rig->layout);
    puppet->Show(posture.data(), {});
}
