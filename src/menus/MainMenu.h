#pragma once

#include "engine/scene/Behaviour.h"

class Camera;
class Text;

/// Everything that one can do with the game begins here. It shows one of its pages at a time.
class MainMenu : public Behaviour
{
public:
    enum Page
    {
        PAGE_SPLASH,
        PAGE_MENU,
        PAGE_PLAY,
        PAGE_INSTANT_ACTION,
        PAGE_CAMPAIGN,
        PAGE_OPTIONS, // lies over the page that is open
        PAGE_MODS,
        PAGE_CUSTOM_MAPS,
        PAGE_WEAPON_SWITCH,
        PAGE_VEHICLE_SWITCH,
        PAGE_ROADMAP,
        PAGE_SAVE_GAME_CONFIG,
        PAGE_FEATURED_MODS,
        PAGE_MUTATORS,
        PAGE_MUTATOR_CONFIG
    };

    static void Describe(Class<MainMenu>& type);

    void Awake() override;
    void Start() override;
    void Update() override;

    void OpenPageIndex(int index); // not before the mods are loaded, but for the title
    void GoBack();
    void OpenPanel(int index); // of the play page: maps, league, weapons

    // What its buttons do
    void StartMatching(); // a battle somewhere, after a few seconds
    void StartAndCancel();
    void StartMapEditor();
    void PlayMovie();
    void Shutdown();
    void ClickCanNotEnter(); // says that there is nothing yet

    static inline Ref<MainMenu> instance;

    Ref<GameObject> splash, mainMenu, play, instantAction, campaign, mods, customMaps, weaponSwitch,
        vehicleSwitch, roadmap, saveGameConfig, featuredMods, mutators, mutatorConfig;
    Ref<GameObject> playPanel, passPanel, loadoutPanel;
    Ref<GameObject> background, titleImage, backButton, loading, cantEnterTip;
    Ref<GameObject> matching;
    Ref<Text> matchingTimeText;
    bool isMatching = false;
    Ref<Camera> sceneCamera; // rests while the play page covers what it sees

private:
    void OpenOptions();
    Routine CountDownTime();
    Routine ShowForAMoment(Ref<GameObject> tip);

    std::vector<Ref<GameObject>> pages, newPages;
    int page = PAGE_SPLASH;
    bool isWaitingForMods = false; // to show its first page
};
