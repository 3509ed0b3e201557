#pragma once

#include "engine/scene/Behaviour.h"

#include <memory>

class RawImage;
class RectTransform;
class Text;
struct MapEntry;
struct SceneLoad;

/// Loads the level that was chosen, and shows how far it is.
class LoadingScreen : public Behaviour
{
public:
    static void Describe(Class<LoadingScreen>& type);

    void OnEnable() override;
    void Start() override;
    void OnDisable() override;

    void SetProgress(float progress); // 0 to 1
    void SetStatus(const std::string& text);

    Ref<RectTransform> loadingBar; // its right edge moves
    Ref<Text> title, status, proText;
    Ref<RawImage> bgImage; // the chosen map

private:
    Routine ConstructMap(MapEntry entry);
    Routine OpenBundle(std::string file);
    Routine FollowLoad(std::shared_ptr<const SceneLoad> load, float from); // from there to the end
    Routine GiveUp(std::string reason);
};
