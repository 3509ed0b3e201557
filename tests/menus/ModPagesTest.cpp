/*
 * Checks the pages for mods: the label for new featured ones, the list of subscribed ones while
 * they arrive, the text for a damaged archive and a list of two hundred. Answers and events of the
 * workshop are handed in directly, so no real service is needed. Files that a test writes must be
 * there before the program or page that reads them is opened, and are removed at the end.
 */
#include "support/Hands.h"
#include "support/Program.h"
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/files/File.h"
#include "engine/files/Folders.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "menus/FeaturedMods.h"
#include "menus/MainMenu.h"
#include "menus/ModPage.h"
#include "mods/ModInformation.h"
#include "mods/ModManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

TEST(ModPages, SayWhenThereAreNewFeaturedOnes)
{
    const Program program;
    FeaturedModsPanel& panel = MainMenu::instance->featuredMods->GetComponent<FeaturedModsPanel>();
    // The second has both of its flags set and must not get a tile, which leaves two tiles for
    // three mods.
    const std::vector<Workshop::Item> mods{{1, "One", ""}, {2, "Banned", "", true, true}, {4, "Three", ""}};
    panel.OnUGCQueryDone(true, mods);
    EXPECT_TRUE(panel.newLabel->IsActiveSelf());
    // Opening the page is what counts as having seen them. The same answer given again then brings
    // no label, while a failed one does.
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_FEATURED_MODS);
    Engine::Run(0.1f);
    EXPECT_FALSE(panel.newLabel->IsActiveSelf());
    const std::vector<Ref<FeaturedModPanel>> tiles = World::FindAll<FeaturedModPanel>();
    ASSERT_EQ(tiles.size(), 2u);
    EXPECT_EQ(tiles[0]->titleText->text, "Three");
    // Both tiles hang two levels below the same object, so they share one list.
    EXPECT_EQ(tiles[0]->GetTransform().GetParent()->GetParent(),
              tiles[1]->GetTransform().GetParent()->GetParent());
    panel.OnUGCQueryDone(true, mods);
    EXPECT_FALSE(panel.newLabel->IsActiveSelf()) << "he has seen them";
    panel.OnUGCQueryDone(false, {});
    EXPECT_TRUE(panel.newLabel->IsActiveSelf());
}

TEST(ModPages, ListWhatPlayersShareAsItComes)
{
    // Takes the workshop's place for as long as it lives: the constructor puts it in use and the
    // destructor takes it out again. The test changes its fields to play the progress of a
    // download.
    struct Service : Workshop
    {
        Service() { Use(*this); }
        ~Service() override { UseNone(); }
        bool IsConnected() const override { return true; }
        std::vector<std::uint64_t> GetSubscribedItems() const override { return subscribed; }
        bool IsSubscribedItemInstalled(std::uint64_t) const override { return isInstalled; }
        std::string GetSubscribedItemPath(std::uint64_t) const override
        {
            return InProject("mods/sample-map");
        }
        // Answers within the call and for the first item only, so the list asked for must not be
        // empty.
        void QuickQueryItemInfo(const std::vector<std::uint64_t>& items, const Answer& answer) override
        {
            answer(true, {{items.at(0), "Shared Hills", "Three of them."}});
        }
        std::vector<std::uint64_t> subscribed;
        bool isInstalled = false;
    };
    const Program program;
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_MODS);
    Engine::Run(0.1f);
    // Searches anew each time, because a row may be gone or replaced after an event.
    const auto find = [] { return World::Find<ModPanel>(); };
    EXPECT_FALSE(find());
    {
        Service service;
        service.subscribed = {70};
        Workshop::onSubscribed.Raise(std::uint64_t{70});
        Engine::Run(0.1f);
        ASSERT_TRUE(find());
        EXPECT_EQ(find()->title->text, "Shared Hills");
        EXPECT_TRUE(find()->spinner->IsActiveSelf()) << "it is on its way";
        // What the service reports changes before the event is raised, as those who hear of it may
        // ask the service at once.
        service.isInstalled = true;
        Workshop::onItemInstalled.Raise(std::uint64_t{70});
        Engine::Run(0.1f);
        EXPECT_FALSE(find()->spinner->IsActiveSelf());
        service.subscribed.clear();
        Workshop::onUnsubscribed.Raise(std::uint64_t{70});
        Engine::Run(0.1f);
        EXPECT_FALSE(find());
    }
}

TEST(ModPages, SayWhatIsWrongWithAMod)
{
    const std::string folder = Folders::GetPersistent() + "/Mods";
    // Written before the program starts, so the broken archive is there when mods are looked for.
    WriteFile(folder + "/Torn/torn.cwc", "half a");
    const Program program;
    Engine::Run(0.5f);
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_MODS);
    Engine::Run(0.1f);
    const Ref<ModPanel> row = World::Find<ModPanel>();
    ASSERT_TRUE(row);
    EXPECT_NE(row->description->text.find("the archive is damaged"), std::string::npos)
        << row->description->text;
    EXPECT_TRUE(row->disableButton->interactable) << "he may want to do without it";
    std::filesystem::remove_all(folder);
}

TEST(ModPages, ListTwoHundredAtOnce)
{
    const Program program;
    const std::string folder = std::filesystem::temp_directory_path() / "brackmoor-many-mods";
    const auto mod = [&](int number) { return folder + "/mod " + std::to_string(number); };
    const std::string icon = ReadFile(InProject("content/pictures/map.png"));
    for (int i = 0; i < 200; ++i)
        WriteFile(mod(i) + "/icon.png", icon);
    ModManager::instance->modStagingPathOverride = folder;
    MainMenu::instance->OpenPageIndex(MainMenu::PAGE_MODS);
    // A single frame, so the list has to be usable at once and not only after all the icons have
    // had time to load.
    World::RunFrame(1 / 60.0f);
    KeyHands mouse;
    const auto& mods = ModManager::instance->mods;
    // The first mod may be one that the list hides and then has no switch to press, so the second
    // is taken instead.
    mouse.Press((mods.at(0)->hideInModList ? mods.at(1) : mods.at(0))->title + "/Switch");
    // Exactly one is off, which shows that the press reached its own row and no other.
    EXPECT_EQ(std::ranges::count(mods, false, [](const auto& each) { return each->enabled; }), 1);
    // Reset first, so that the manager no longer points to the folder when it is removed.
    ModManager::instance->modStagingPathOverride.clear();
    std::filesystem::remove_all(folder);
}
