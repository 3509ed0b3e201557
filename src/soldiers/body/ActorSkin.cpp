/*
 * Names the fields through which skins and accessories are described. An ActorSkin is made of
 * three MeshSkins, for body, arms and kicking leg, so a field added to MeshSkin shows up in all
 * three.
 */
#include "soldiers/body/ActorSkin.h"

#include "engine/scene/Class.h"

void MeshSkin::Describe(Class<MeshSkin>& type)
{
    type.Field("mesh", &MeshSkin::mesh);
    type.Field("materials", &MeshSkin::materials);
    type.Field("teamMaterial", &MeshSkin::teamMaterial);
    type.Field("palette", &MeshSkin::palette);
}

void ActorAccessory::Describe(Class<ActorAccessory>& type)
{
    type.Field("mesh", &ActorAccessory::mesh);
    type.Field("materials", &ActorAccessory::materials);
}

void ActorSkin::Describe(Class<ActorSkin>& type)
{
    type.Field("name", &ActorSkin::name);
    type.Field("characterSkin", &ActorSkin::characterSkin);
    type.Field("armSkin", &ActorSkin::armSkin);
    type.Field("kickLegSkin", &ActorSkin::kickLegSkin);
}
