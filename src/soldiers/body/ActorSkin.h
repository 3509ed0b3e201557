#pragma once

#include "engine/scene/Object.h"
#include "engine/scene/Ref.h"

#include <string>
#include <vector>

class Material;
class Mesh;
class Palette;

/// What one part of a soldier looks like.
struct MeshSkin
{
    static void Describe(Class<MeshSkin>& type);
    bool operator==(const MeshSkin&) const = default;

    Ref<Mesh> mesh;
    std::vector<Ref<Material>> materials;
    int teamMaterial = -1; // the one that takes the team's colour; -1: none
    Ref<Palette> palette;  // for the colours that the mesh names
};

/// Something that a soldier wears over his body.
struct ActorAccessory
{
    static void Describe(Class<ActorAccessory>& type);

    Ref<Mesh> mesh;
    std::vector<Ref<Material>> materials;
};

/// The looks of a whole team.
class ActorSkin : public Object
{
public:
    static void Describe(Class<ActorSkin>& type);

    std::string name = "New Skin";
    MeshSkin characterSkin, armSkin, kickLegSkin; // the last two as the player sees his own
};
