#pragma once

#include "engine/scene/Layer.h"
#include "engine/scene/Ref.h"
#include "soldiers/body/ActorSkin.h"

#include <vector>

class Animator;
class GameObject;
class MeshRenderer;
class TeamInfo;
class Transform;
class WeaponEntry;
template <class T>
class Class;

/// One team's side of the preview: a row of soldiers, and four vehicles.
struct PreviewTeam
{
    static constexpr Layer LAYER = Layer::Picture;

    static void Describe(Class<PreviewTeam>& type);

    void SetupDefaultValues();
    void Update(const TeamInfo& info, int team);
    void UpdateCharacterSkins(const TeamInfo& info, int team);
    void UpdateWeapons(const TeamInfo& info);
    void UpdateVehicles(const TeamInfo& info, int team);
    void ShowSoldiers(int count);

    std::vector<Ref<Transform>> actors, weaponParents; // by their place in the row
    Ref<Transform> jeep, tank, helicopter, plane;      // where they stand

private:
    static void UpdateWeaponEntry(const Ref<WeaponEntry>& entry, Transform& parent, Animator& animator);

    MeshSkin usual;
    std::vector<Ref<MeshRenderer>> actorMeshRenderers;
    std::vector<Ref<Animator>> actorAnimators;
};
