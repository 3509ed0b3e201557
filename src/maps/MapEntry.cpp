/*
 * Names the fields of a selectable map that can be given as data.
 */
#include "maps/MapEntry.h"

#include "engine/scene/Class.h"
#include "engine/ui/drawing/Texture.h"

void MapEntry::Describe(Class<MapEntry>& type)
{
    // Whether the map is custom, its night version, its loaded metadata and its editor mode aren't
    // listed; unless code sets them, they stay at false, false, true and Play.
    type.Field("name", &MapEntry::name);
    type.Field("sceneName", &MapEntry::sceneName);
    type.Field("image", &MapEntry::image);
    type.Field("suggestedBots", &MapEntry::suggestedBots);
    type.Field("balance", &MapEntry::balance);
    type.Field("respawnTime", &MapEntry::respawnTime);
    type.Field("playerTeam", &MapEntry::playerTeam);
    type.Field("isZombieMode", &MapEntry::isZombieMode);
    type.Field("isDifficultZombieMode", &MapEntry::isDifficultZombieMode);
    type.Field("isChongziMode", &MapEntry::isChongziMode);
    type.Field("isDifficultChongziMode", &MapEntry::isDifficultChongziMode);
}
