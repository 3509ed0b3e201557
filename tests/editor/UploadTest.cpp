/*
 * Takes a map through the upload tab, from the missing photo to the published item, and checks the
 * texts with which unfit photos, folders and names are refused. TestWorkshop stands in for the
 * online service: it answers within the call and keeps the last upload, which the test then
 * inspects. Staged items and the photo are real files, so each test removes what it has written.
 */
#include "support/OpenedMap.h"
#include "support/Project.h"
#include "support/SmallMap.h"

#include "editor/MapEditor.h"
#include "editor/sharing/StagedMap.h"
#include "editor/sharing/UploadUI.h"
#include "editor/tools/PhotoTool.h"
#include "editor/widgets/Lists.h"
#include "engine/files/File.h"
#include "engine/scene/World.h"
#include "engine/ui/Text.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

namespace
{
/// A service that answers at once.
class TestWorkshop : public Workshop
{
public:
    TestWorkshop() { Use(*this); }
    ~TestWorkshop() override { UseNone(); }

    // The result is stored as well as returned, so a refused attempt also ends an earlier
    // connection.
    bool Connect() override { return isConnected = accepts; }
    bool IsConnected() const override { return isConnected; }
    std::string GetUsername() const override { return "Miller"; }
    std::string GetLastError() const override { return "Busy"; }
    // Every item asked for is found, but only 1200 has a name.
    void QuickQueryItemInfo(const std::vector<std::uint64_t>& items, const Answer& answer) override
    {
        std::vector<Item> found;
        for (const std::uint64_t item : items)
            found.push_back({item, item == 1200 ? "Old Hills" : "", "", false});
        answer(true, found);
    }
    void CreateItem(const Answer& answer) override { answer(accepts, {{1300}}); }
    void SubmitItem(const Upload& upload, const Answer& answer) override
    {
        sent = upload;
        answer(true, {});
    }

    bool accepts = true, isConnected = false;
    Upload sent;
};

// Initialised in order, so window is ready when tab is built from it.
const std::string window = "Level Details Frame/Content/Level Details/",
                  tab = window + "Side/Shown/Upload Frame/Content/Upload/",
                  message = "Message Frame/Content/Message/";

void OpenTab()
{
    OpenedMap::Press("Tools Menu/Level");
    OpenedMap::Press(window + "Tabs/Upload");
}

// A widget that doesn't exist counts as unseen, just like an inactive one.
bool IsSeen(const std::string& widget)
{
    const Ref<GameObject> found = GameObject::Find("Editor UI/" + widget);
    return found && found->IsActive();
}

void TakePhoto()
{
    std::filesystem::copy_file(InProject("docs/battle.png"), PhotoTool::DescriptorIconFilePath(),
                               std::filesystem::copy_options::overwrite_existing);
}
} // namespace

TEST(MapSharing, LeadsFromTheCheckToThePublishedMap)
{
    // Declared before the map and therefore destroyed after it, so the editor has a service for as
    // long as it is open.
    TestWorkshop workshop;
    const OpenedMap map(MakeSmallMap());
    // A photo left by an earlier run would let the tab go straight on to connecting. Removing a
    // file that isn't there is no error.
    std::filesystem::remove(PhotoTool::DescriptorIconFilePath());
    OpenTab();
    EXPECT_FALSE(IsSeen(tab + "Connect")) << "it lacks a photo";

    TakePhoto();
    StagedMap::Create(900);
    StagedMap::Create(1200);
    // The parent of any item's path is the folder that holds them all. A directory there whose
    // name is no number must not turn up among the items.
    std::filesystem::create_directories(std::filesystem::path(StagedMap::GetPath(1)).parent_path() / "old");
    EXPECT_EQ(StagedMap::FindItems(), (std::vector<std::uint64_t>{1200, 900}));
    OpenTab();
    EXPECT_FALSE(IsSeen(tab + "Select Item"));
    workshop.accepts = false;
    OpenedMap::Press(tab + "Connect/Button");
    EXPECT_EQ(World::Find<UploadUI>()->textConnectionStatus->text, "Unable to connect to Steam");
    workshop.accepts = true;
    OpenedMap::Press(tab + "Connect/Button");
    EXPECT_EQ(World::Find<UploadUI>()->textConnectionStatus->text, "Connected to Steam as Miller");

    OpenedMap::Run(3);
    OpenedMap::Write(tab + "Details/Item Name/Field", "New Hills");
    OpenedMap::Press(tab + "Publish/Publish");
    // Publishing goes on over many frames, and an id other than 0 in sent shows that SubmitItem
    // was called. The limit of 20000 frames, each with a sleep of at least 1 ms, ends the wait if
    // that never happens.
    for (int frames = 0; frames < 20000 && !workshop.sent.item.id; ++frames)
    {
        OpenedMap::Run();
        std::this_thread::sleep_for(std::chrono::milliseconds(1)); // the ways are found on other threads
    }
    // Nobody chose an item, so the first one of FindItems was taken. Its old name gave way to the
    // one that was typed in.
    EXPECT_EQ(workshop.sent.item.id, 1200u);
    EXPECT_EQ(workshop.sent.item.title, "New Hills");
    EXPECT_FALSE(workshop.sent.item.isPublic);
    EXPECT_TRUE(std::filesystem::exists(workshop.sent.folder + "/Opened.cwld"));
    EXPECT_TRUE(std::filesystem::exists(workshop.sent.previewImagePath));
    OpenedMap::Run(3);
    OpenedMap::Press(message + "Buttons/OK");

    OpenedMap::Press(tab + "Select Item/Buttons/Create");
    EXPECT_EQ(StagedMap::FindItems().at(0), 1300u);
    std::filesystem::remove_all(std::filesystem::path(StagedMap::GetPath(1)).parent_path());
    std::filesystem::remove(PhotoTool::DescriptorIconFilePath());
}

TEST(MapSharing, RefusesWhatOthersCouldNotOpen)
{
    const OpenedMap map(MakeSmallMap());
    // Gives the text of the exception, or an empty one if the work succeeds, so a missing refusal
    // fails the comparison instead of passing unnoticed.
    const auto getProblem = [](auto work) -> std::string {
        try
        {
            work();
        }
        catch (const std::exception& error)
        {
            return error.what();
        }
        return "";
    };
    const std::string photo = PhotoTool::DescriptorIconFilePath();
    WriteFile(photo, std::string(StagedMap::MAX_ICON_FILE_SIZE_BYTES + 1, ' '));
    EXPECT_EQ(getProblem(StagedMap::ReadPhoto), "File is too large. File size must be less than 1 MB.");
    // Exactly the limit is still accepted as a size, so now the check of the content speaks:
    // spaces are no PNG.
    WriteFile(photo, std::string(StagedMap::MAX_ICON_FILE_SIZE_BYTES, ' '));
    EXPECT_EQ(getProblem(StagedMap::ReadPhoto),
              "File is not a valid PNG image. Please try with another file.");
    std::filesystem::remove(photo);

    StagedMap::Create(7);
    WriteFile(StagedMap::GetPath(7) + "/setup.exe", "x");
    EXPECT_EQ(getProblem([] { StagedMap::Write(7, ""); }),
              "Disallowed content found in staging folder. Please make sure the staging folder is empty and "
              "then try again.");
    std::filesystem::remove_all(StagedMap::GetPath(7));
    EXPECT_EQ(getProblem([] { UploadUI::ValidateName("a.b"); }),
              "Name contains invalid characters. Try using letters and numbers.");
    EXPECT_EQ(getProblem([] { UploadUI::ValidateName(" "); }), "Name is empty.");
}
