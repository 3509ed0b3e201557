#pragma once

#include "engine/scene/Behaviour.h"

class MapToggle;
class RawImage;
class Text;

/// Where the player chooses a battlefield. It fills the screen with a picture of it.
class PlayPanel : public Behaviour
{
public:
    static void Describe(Class<PlayPanel>& type);

    void Awake() override;
    void Start() override;
    void Update() override;

    void ChangeMapToggle(MapToggle& toggle);
    void UpdateCurrentMap(const std::string& nameKey, const std::string& storyKey);
    void ClickStartGame();

    static inline Ref<PlayPanel> ins;

    Ref<MapToggle> curMapToggle;
    Ref<RawImage> bgImage;
    Ref<Text> mapNameText, descripeText;
    Ref<GameObject> Star; // how many rewards of the league wait for him
    Ref<Text> StarText;
};
