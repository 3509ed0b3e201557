#pragma once

#include "engine/animation/body/HumanBodyBones.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Object.h"

#include <string>
#include <vector>

/// How a body hangs together, and what of it is solid. All who share it can share their clips.
class Skeleton : public Object
{
public:
    static void Describe(Class<Skeleton>& type);

    enum class Shape
    {
        None,
        Box,
        Capsule // stands along y
    };

    /// What tumbles, or what is hit.
    struct Solid
    {
        static void Describe(Class<Solid>& type);
        bool operator==(const Solid&) const = default;

        Shape shape = Shape::None;
        Vector3 size, position; // metres; in the bone's space
    };

    struct Bone
    {
        static void Describe(Class<Bone>& type);

        std::string name, above; // the bone on which it hangs
        int parent = -1;         // that bone's number
        HumanBodyBones human = HumanBodyBones::LastBone;
        Vector3 position; // from the parent, at rest; no bone is turned at rest
        Solid solid;
        std::vector<Solid> hits; // as large as what is drawn; none: what tumbles is hit
        float mass = 0;          // kilograms
        float damage = 0;        // factor of a hit; 0: no hitbox
        Vector3 low, high; // limits of its joint in degrees: about x (bending), y (twisting), z (spreading)
    };

    /// Bones named ...R are written once; their twins ...L are mirrored.
    static Skeleton& Read(const std::string& json, const std::string& file);

    int Find(const std::string& bone) const; // -1: none
    int Find(HumanBodyBones bone) const;

    std::vector<Bone> bones; // parents before children

private:
    void Complete();
};
void Describe(Enum<Skeleton::Shape>& type);
