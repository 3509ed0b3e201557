/*
 * Runs the main menu as a set of pages, one visible at a time, with three panels inside the play
 * page. OpenPageIndex does the switching and records the result in page, from which GoBack and
 * Update decide where to go next. While the mods are loading it opens nothing but the title, and
 * Update polls until the loading has ended. A random battle goes from StartMatching through the
 * CountDownTime routine to InstantActionMaps, with isMatching as the flag that calls it off.
 */
#include "menus/MainMenu.h"

#include "core/PlayerMoments.h"
#include "engine/Engine.h"
#include "engine/files/ContentError.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/platform/Log.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "localisation/Texts.h"
#include "maps/construction/SceneConstructor.h"
#include "menus/InstantActionMaps.h"
#include "menus/MapToggle.h"
#include "menus/MenuMusic.h"
#include "mods/ModManager.h"
#include "ui/options/Options.h"

#include <utility>

void MainMenu::Describe(Class<MainMenu>& type)
{
// The registered name is made from the member's own, so renaming a member renames its field as
// well.
#define FIELD(name) type.Field(#name, &MainMenu::name)
    FIELD(splash);
    FIELD(mainMenu);
    FIELD(play);
    FIELD(instantAction);
    FIELD(campaign);
    FIELD(mods);
    FIELD(customMaps);
    FIELD(weaponSwitch);
    FIELD(vehicleSwitch);
    FIELD(roadmap);
    FIELD(saveGameConfig);
    FIELD(featuredMods);
    FIELD(mutators);
    FIELD(mutatorConfig);
    FIELD(playPanel);
    FIELD(passPanel);
    FIELD(loadoutPanel);
    FIELD(background);
    FIELD(titleImage);
    FIELD(backButton);
    FIELD(loading);
    FIELD(cantEnterTip);
    FIELD(sceneCamera);
    FIELD(matching);
    FIELD(matchingTimeText);
#undef FIELD
    type.Method("OpenPageIndex", &MainMenu::OpenPageIndex);
    type.Method("GoBack", &MainMenu::GoBack);
    type.Method("OpenPanel", &MainMenu::OpenPanel);
    type.Method("StartMatching", &MainMenu::StartMatching);
    type.Method("StartAndCancel", &MainMenu::StartAndCancel);
    type.Method("StartMapEditor", &MainMenu::StartMapEditor);
    type.Method("PlayMovie", &MainMenu::PlayMovie);
    type.Method("Shutdown", &MainMenu::Shutdown);
    type.Method("ClickCanNotEnter", &MainMenu::ClickCanNotEnter);
}

void MainMenu::Awake()
{
    instance = *this;
    // The position in this list is the Page value, so both must keep the same order. Entry 5,
    // PAGE_OPTIONS, is empty because Options::Show displays the options, not an object of this
    // menu.
    pages = {splash,  mainMenu,       play,         instantAction, campaign,
             {},      mods,           customMaps,   weaponSwitch,  vehicleSwitch,
             roadmap, saveGameConfig, featuredMods, mutators,      mutatorConfig};
    newPages = {playPanel, passPanel, loadoutPanel};
}

void MainMenu::Start()
{
    BackGroundMusic::ChangeBgm(0);
    // While mods are loading, the call below returns without opening anything; this flag makes
    // Update repeat it once they are there.
    isWaitingForMods = !ModManager::contentHasFinishedLoading;
    OpenPageIndex(PAGE_MENU);
}

void MainMenu::Update()
{
    loading->SetActive(!ModManager::contentHasFinishedLoading);
    if (isWaitingForMods && ModManager::contentHasFinishedLoading)
        OpenPageIndex(PAGE_MENU);
    if (page == PAGE_SPLASH && Input::IsAnyKeyDown())
        OpenPageIndex(PAGE_MENU);
}

void MainMenu::OpenPageIndex(int index)
{
    if (index != PAGE_SPLASH && !ModManager::contentHasFinishedLoading)
        return;
    // Leaves before the pages are hidden and page changes, so the page beneath stays open and
    // GoBack still starts from it.
    if (index == PAGE_OPTIONS)
        return OpenOptions();
    isWaitingForMods = false;
    for (const Ref<GameObject>& other : pages)
        if (other)
            other->SetActive(false);
    page = index;
    if (const Ref<GameObject>& chosen = pages.at(index))
        chosen->SetActive(true);
    background->SetActive(page != PAGE_SPLASH);
    // Splash, menu and play have the values 0 to 2, so a page inserted before PAGE_PLAY in the
    // enum would get the title too.
    titleImage->SetActive(page <= PAGE_PLAY);
    backButton->SetActive(page != PAGE_SPLASH);
    sceneCamera->SetEnabled(page != PAGE_PLAY);
    if (page != PAGE_PLAY)
        return;
    playerMoments.onMapsSeen.Raise();
    OpenPanel(0);
}

void MainMenu::OpenOptions()
{
    playerMoments.onMenuSettingsOpened.Raise();
    Options::Show();
}

void MainMenu::GoBack()
{
    if (!ModManager::contentHasFinishedLoading)
        return;
    // From the second or third panel, back leads to the first one; only from there is the play
    // page left.
    if (page == PAGE_PLAY && !playPanel->IsActiveSelf())
        return OpenPanel(0);
    switch (page)
    {
    case PAGE_MENU:
        return OpenPageIndex(PAGE_SPLASH);
    case PAGE_INSTANT_ACTION:
    case PAGE_CAMPAIGN:
        return OpenPageIndex(PAGE_PLAY);
    case PAGE_WEAPON_SWITCH:
    case PAGE_CUSTOM_MAPS:
    case PAGE_VEHICLE_SWITCH:
    case PAGE_SAVE_GAME_CONFIG:
    case PAGE_MUTATORS:
        return OpenPageIndex(PAGE_INSTANT_ACTION);
    case PAGE_MUTATOR_CONFIG:
        return OpenPageIndex(PAGE_MUTATORS);
    // Play, mods, roadmap and featured mods come here.
    default:
        OpenPageIndex(PAGE_MENU);
    }
}

void MainMenu::OpenPanel(int index)
{
    for (int panel = 0; panel < static_cast<int>(newPages.size()); ++panel)
        newPages[panel]->SetActive(panel == index);
    backButton->SetActive(index == 0); // the others have their own
}

void MainMenu::StartMatching()
{
    if (isMatching)
        return;
    // The first card found decides which row takes part, so the panel must hold at least one. That
    // card stays in the list, which therefore can't become empty.
    auto cards = playPanel->FindAllInChildren<MapToggle>();
    const Transform* const row = cards.front()->GetTransform().GetParent();
    std::erase_if(cards, [row](const Ref<MapToggle>& card) { // monsters and missions are chosen on purpose
        return card->GetTransform().GetParent() != row;
    });
    // When the toggle changes to on, the listener in MapToggle sets the map dropdown of
    // InstantActionMaps.
    cards.at(Random::RangeInt(0, static_cast<int>(cards.size())))->GetComponent<Toggle>().SetOn(true);
    isMatching = true;
    StartRoutine(CountDownTime());
}

Routine MainMenu::CountDownTime()
{
    constexpr int wait = 3; // seconds
    matching->SetActive(true);
    // With wait at 3 the loop shows 0, 1, 2 and 3 and rests a second after each, so an undisturbed
    // countdown lasts about four seconds.
    for (int passed = 0; passed <= wait; ++passed)
    {
        matchingTimeText->text = Texts::GetValue("匹配中...0") + std::to_string(passed);
        co_await RealSeconds(1);
        if (!isMatching || page != PAGE_PLAY)
            break; // he has gone elsewhere
    }
    matching->SetActive(false);
    // Clears the flag in either case, so that StartMatching works again. If StartAndCancel has
    // cleared it already, the battle isn't started a second time.
    if (std::exchange(isMatching, false) && page == PAGE_PLAY)
        InstantActionMaps::instance->StartGame();
}

/// Whoever doesn't want to wait.
void MainMenu::StartAndCancel()
{
    isMatching = false;
    // The routine would hide this too, but only when its current second is over.
    matching->SetActive(false);
    InstantActionMaps::instance->StartGame();
}

void MainMenu::StartMapEditor()
{
    Scene::Load(SceneConstructor::START_SCENE_NAME);
}

// The try block spans the whole body: a ContentError while loading is logged and the player sees
// the tip, with the menu still open.
void MainMenu::PlayMovie()
try
{
    Scene::Load("Coastline UFO Cinematic");
}
catch (const ContentError& error)
{
    Log(LogKind::Exception, error.what());
    ClickCanNotEnter();
}

void MainMenu::Shutdown()
{
    Engine::Quit();
}

void MainMenu::ClickCanNotEnter()
{
    StartRoutine(ShowForAMoment(cantEnterTip));
}

// The tip is taken by value, so the routine holds its own Ref while it is suspended.
Routine MainMenu::ShowForAMoment(Ref<GameObject> tip)
{
    tip->SetActive(true);
    co_await RealSeconds(1);
    tip->SetActive(false);
}
