/*
 * Packs the looks that a level brings into a new ActorSkin. The team isn't part of it, so whoever
 * applies the skin has to read that here.
 */
#include "soldiers/body/CustomActorModel.h"

#include "engine/scene/Class.h"

void CustomActorModel::Describe(Class<CustomActorModel>& type)
{
    type.Field("team", &CustomActorModel::team);
    type.Field("character", &CustomActorModel::character);
    type.Field("arms", &CustomActorModel::arms);
    type.Field("kickLeg", &CustomActorModel::kickLeg);
}

ActorSkin& CustomActorModel::ToActorSkin() const
{
    ActorSkin& skin = *new ActorSkin;
    skin.characterSkin = character;
    skin.armSkin = arms;
    skin.kickLegSkin = kickLeg;
    return skin;
}
