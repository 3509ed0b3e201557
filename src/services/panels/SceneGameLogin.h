#pragma once

#include "engine/scene/Behaviour.h"

class RawImage;
class Texture;

/// Shows the maker's name until the first scene is there.
class SceneSplash : public Behaviour
{
public:
    void Start() override;

private:
    Routine GoOn();
};

/// The first screen: alone or with others, and what else the publisher has to offer.
class SceneGameLogin : public Behaviour
{
public:
    static void Describe(Class<SceneGameLogin>& type);

    void Awake() override { ins = *this; }
    void Start() override;
    void Update() override;
    void OnDestroy() override;

    void CheckNewGameStatus(); // shows the banner that the settings name
    void OnClickNewGame();
    void OnClickOffLineMode();
    void OnClickOnLineMode();

    static std::string GetBannerFile(const std::string& address); // where the picture is kept

    static inline Ref<SceneGameLogin> ins;

    Ref<GameObject> newGame;
    Ref<RawImage> newGameImage;

private:
    Routine LoadBanner();
    void ShowBanner(const std::string& png);

    Ref<Texture> banner;
};
