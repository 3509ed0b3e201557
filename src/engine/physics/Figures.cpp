/*
 * Builds two node trees in JSON from each skeleton and registers them as blueprints. MakeTree
 * walks the bones from the first one down and calls the given function for each, so both trees
 * share names, positions and branching. They differ only in what MakeHitbox and MakeLimb put on a
 * bone.
 */
#include "engine/physics/Figures.h"

#include "engine/animation/body/Skeleton.h"
#include "engine/content/Blueprints.h"
#include "engine/content/Content.h"

namespace
{
Json ToJson(const Vector3& a)
{
    return {a.x, a.y, a.z};
}

/// Capsules stand along y, like the bones.
void AddCollider(const Skeleton::Solid& solid, Json& components, bool isTrigger = false)
{
    // Each key holds a list, so several solids of one shape can sit on the same bone. A capsule of
    // size x 0.2 and y 0.5 gets radius 0.1 and height 0.5; other shapes add nothing.
    if (solid.shape == Skeleton::Shape::Box)
        components["BoxCollider"].push_back({{"center", ToJson(solid.position)},
                                             {"size", ToJson(solid.size)},
                                             {"friction", 0.8},
                                             {"isTrigger", isTrigger}});
    else if (solid.shape == Skeleton::Shape::Capsule)
        components["CapsuleCollider"].push_back({{"center", ToJson(solid.position)},
                                                 {"radius", solid.size.x / 2},
                                                 {"height", solid.size.y},
                                                 {"friction", 0.8},
                                                 {"isTrigger", isTrigger}});
}

// Separate hits replace the bone's own solid, and they count even where damage is 0. A bone with
// neither still yields a node, which its children need to hang on.
Json MakeHitbox(const Skeleton::Bone& bone)
{
    Json components = Json::object();
    if (bone.damage > 0 && bone.hits.empty())
        AddCollider(bone.solid, components);
    for (const Skeleton::Solid& hit : bone.hits)
        AddCollider(hit, components);
    return {{"layer", "Hitbox"}, {"components", components}};
}

/// With these values a body at 60 steps a second keeps its posture, and comes to rest when it is dead.
Json MakeLimb(const Skeleton::Bone& bone)
{
    Json components = Json::object();
    // Without mass there is no body, collider or joint, only the node.
    if (bone.mass > 0)
    {
        AddCollider(bone.solid, components);
        for (const Skeleton::Solid& hit : bone.hits) // larger than what tumbles
            AddCollider(hit, components, true);
        components["Rigidbody"] = {{"mass", bone.mass}, {"leastInertia", 0.333}, {"maxAngularVelocity", 200}};
        // The root has no parent to be joined to.
        if (bone.parent >= 0)
            components["ConfigurableJoint"] = {
                {"lowest", ToJson(bone.low)},
                {"highest", ToJson(bone.high)},
                {"drive", {{"spring", 700}, {"damper", 3}, {"maximumForce", 5000}}}};
    }
    return {{"layer", "Ragdoll"}, {"components", components}};
}

/// The bone with all that hang on it.
Json MakeTree(const Skeleton& skeleton, int number, Json (*make)(const Skeleton::Bone& bone))
{
    const Skeleton::Bone& bone = skeleton.bones[number];
    Json node = make(bone);
    node["name"] = bone.name;
    node["position"] = ToJson(bone.position);
    // Parents must be listed before their children: a bone that precedes its parent is left out,
    // with all that hang on it. Looking only further on also makes the recursion end.
    for (int i = number + 1; i < static_cast<int>(skeleton.bones.size()); ++i)
        if (skeleton.bones[i].parent == number)
            node["children"].push_back(MakeTree(skeleton, i, make));
    return node;
}
} // namespace

void AddFigures()
{
    for (const std::string& name : Content::List("skeletons"))
    {
        // The skeleton needs at least one bone, as number 0 is taken for the root.
        const Skeleton& skeleton = Content::Get<Skeleton>("skeletons/" + name);
        Blueprints::Add("bodies/" + name,
                        {{"name", "Body"}, {"children", Json::array({MakeTree(skeleton, 0, MakeHitbox)})}});
        Blueprints::Add("ragdolls/" + name,
                        {{"name", "Ragdoll"}, {"children", Json::array({MakeTree(skeleton, 0, MakeLimb)})}});
    }
}
