#pragma once

#include "engine/scene/Behaviour.h"

class Text;
class Texture;

/// A card with a battlefield on it, beside a Toggle that shows whether it is the chosen one.
class MapToggle : public Behaviour
{
public:
    static void Describe(Class<MapToggle>& type);

    void Start() override;

    int mapIndex = 0;          // among the game's own battlefields
    std::string map, mapInfo;  // name and story, as keys of the text table
    bool givesWeapons = false; // the player needn't choose any
    Ref<Texture> menuBg;
    Ref<Text> mapName;

private:
    void OnToggleChange(bool isChosen);
};
