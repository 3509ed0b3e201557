#include "engine/animation/body/Skeleton.h"

#include "engine/animation/Posture.h"
#include "engine/content/Blueprints.h"
#include "engine/files/ContentError.h"
#include "engine/scene/Class.h"

#include <algorithm>

namespace
{
std::string OtherSide(std::string name)
{
    if (name.ends_with('R'))
        name.back() = 'L';
    return name;
}

HumanBodyBones OtherSide(HumanBodyBones bone)
{
    if (bone == HumanBodyBones::LastBone)
        return bone;
    const int fingers = bone >= HumanBodyBones::RightThumbProximal ? 15 : 1; // left and right stand in pairs
    return static_cast<HumanBodyBones>(static_cast<int>(bone) - fingers);
}

Skeleton::Bone MakeTwin(Skeleton::Bone bone)
{
    bone.name = OtherSide(bone.name);
    bone.above = OtherSide(bone.above);
    bone.human = OtherSide(bone.human);
    bone.position.x *= -1;
    bone.solid.position.x *= -1;
    for (Skeleton::Solid& hit : bone.hits)
        hit.position.x *= -1;
    const Vector3 low = bone.low;
    bone.low = {low.x, -bone.high.y, -bone.high.z};
    bone.high = {bone.high.x, -low.y, -low.z};
    return bone;
}
} // namespace

void Describe(Enum<Skeleton::Shape>& type)
{
    type.Value("none", Skeleton::Shape::None)
        .Value("box", Skeleton::Shape::Box)
        .Value("capsule", Skeleton::Shape::Capsule);
}

void Skeleton::Solid::Describe(Class<Solid>& type)
{
    type.Field("shape", &Solid::shape);
    type.Field("size", &Solid::size);
    type.Field("position", &Solid::position);
}

void Skeleton::Bone::Describe(Class<Bone>& type)
{
    type.Field("name", &Bone::name);
    type.Field("on", &Bone::above);
    type.Field("human", &Bone::human);
    type.Field("position", &Bone::position);
    type.Field("solid", &Bone::solid);
    type.Field("hits", &Bone::hits);
    type.Field("mass", &Bone::mass);
    type.Field("damage", &Bone::damage);
    type.Field("low", &Bone::low);
    type.Field("high", &Bone::high);
}

void Skeleton::Describe(Class<Skeleton>& type)
{
    type.Field("bones", &Skeleton::bones);
}

Skeleton& Skeleton::Read(const std::string& text, const std::string& file)
{
    Skeleton& skeleton = *new Skeleton;
    try
    {
        classOf<Skeleton>->ReadFields(&skeleton, {Blueprints::Read(text, file)});
        skeleton.Complete();
        return skeleton;
    }
    catch (ContentError& error)
    {
        delete &skeleton;
        throw error.InFile(file);
    }
}

void Skeleton::Complete()
{
    for (std::size_t i = 0, written = bones.size(); i < written; ++i)
        if (bones[i].name.ends_with('R'))
            bones.push_back(MakeTwin(bones[i]));
    if (bones.size() > PostureLayout::mostBones)
        throw ContentError("more than " + std::to_string(PostureLayout::mostBones) + " bones");
    for (std::size_t i = 0; i < bones.size(); ++i)
    {
        Bone& bone = bones[i];
        bone.parent = bone.above.empty() ? -1 : Find(bone.above);
        if (bone.parent >= static_cast<int>(i) || (bone.parent < 0) != (i == 0))
            throw ContentError("must hang on a bone before it").InField("on").InObject(bone.name);
    }
}

int Skeleton::Find(const std::string& bone) const
{
    const auto found = std::ranges::find(bones, bone, &Bone::name);
    return found == bones.end() ? -1 : static_cast<int>(found - bones.begin());
}

int Skeleton::Find(HumanBodyBones bone) const
{
    const auto found = std::ranges::find(bones, bone, &Bone::human);
    return found == bones.end() ? -1 : static_cast<int>(found - bones.begin());
}
