#pragma once

#include "engine/scene/Behaviour.h"

#include <unordered_map>

class Button;
class RawImage;
class RectTransform;
class SpawnPoint;

/// Before a battle begins, the player says on a map who owns which place.
class ConfigFlagsUi : public Behaviour
{
public:
    enum class FlagMode
    {
        Neutral,
        Blue,
        Red,
        Disabled // not part of this battle
    };

    static void Describe(Class<ConfigFlagsUi>& type);

    void OnEnable() override { isVisible = true; }
    void OnDisable() override { isVisible = false; }
    void Start() override;

    static bool IsOpen() { return isVisible; }
    void Play();
    void Reset(); // as the level has it

    static inline bool isVisible = false;

    Ref<RectTransform> panel;
    Ref<RawImage> minimapImage;
    Ref<Button> buttonPrefab, playButton;
    Ref<GameObject> refusal; // says why the latter can't be pressed
    std::vector<Ref<SpawnPoint>> spawnPoints;
    std::unordered_map<Ref<SpawnPoint>, FlagMode> spawnMode;
    std::unordered_map<Ref<SpawnPoint>, Ref<Button>> spawnPointButton;

private:
    void AddButton(const Ref<SpawnPoint>& point);
    void SetMode(const Ref<SpawnPoint>& point, FlagMode mode);
};
