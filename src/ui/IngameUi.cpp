/*
 * Registers the references of the battle display by name, so the strings have to keep the members'
 * uneven capitals when either side is edited.
 */
#include "ui/IngameUi.h"

#include "engine/scene/Class.h"
#include "engine/ui/Text.h"

void IngameUi::Describe(Class<IngameUi>& type)
{
    type.Field("recoverHealthTip", &IngameUi::recoverHealthTip);
    type.Field("ResupplyAmmoText", &IngameUi::ResupplyAmmoText);
    type.Field("ResupplyHPText", &IngameUi::ResupplyHPText);
    type.Field("PcurrentAmmo", &IngameUi::PcurrentAmmo);
    type.Field("PspareAmmo", &IngameUi::PspareAmmo);
    type.Field("ScurrentAmmo", &IngameUi::ScurrentAmmo);
    type.Field("SspareAmmo", &IngameUi::SspareAmmo);
}
