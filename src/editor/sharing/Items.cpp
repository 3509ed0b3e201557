/*
 * Carries the upload window's dealings with the workshop service: connecting, listing and making
 * items, filling the form and sending the finished folder. The folders that StagedMap finds become
 * ids, the service's answer becomes localItems, and one of those becomes currentItem, after which
 * ShowNextStep redraws the window. Answers arrive through callbacks, so code there that touches
 * the window first tests whether it still exists.
 */
#include "editor/sharing/StagedMap.h"
#include "editor/sharing/UploadUI.h"
#include "editor/widgets/Inputs.h"
#include "editor/windows/Messages.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "mods/FolderModContent.h"

#include <fmt/format.h>

#include <algorithm>

namespace
{
void ShowFailure(const std::string& when)
{
    const Workshop& workshop = Workshop::Get();
    MessageUI::ShowMessage(when + "\n\n" + workshop.GetLastError() +
                               (workshop.HasTimedOut() ? "\n\nSince a timeout occured it could be necessary "
                                                         "to wait a few minutes before trying again."
                                                       : ""),
                           "Error");
}
} // namespace

void UploadUI::Connect()
{
    Workshop& workshop = Workshop::Get();
    const bool isConnected = workshop.IsConnected() || workshop.Connect();
    textConnectionStatus->text =
        isConnected ? "Connected to Steam as " + workshop.GetUsername() : "Unable to connect to Steam";
    ShowNextStep();
}

/// The service is asked for what they are called. Until it knows any, the list waits.
void UploadUI::FindLocalItems()
{
    // This must be set before SetCurrentItem({}) below. That call runs ShowNextStep, which starts
    // this search again whenever localItems is empty and the flag is false. If no folder is found
    // the flag stays set, so later redraws do not repeat the search.
    isLoadingLocalItems = true;
    localItems.clear();
    dropdownItems->SetOptions({"Loading..."});
    SetCurrentItem({});
    const std::vector<std::uint64_t> items = StagedMap::FindItems();
    if (items.empty())
        return;
    Workshop::Get().QuickQueryItemInfo(
        items, [self = Ref(*this)](bool isOk, const std::vector<Workshop::Item>& found) {
            if (!self)
                return;
            self->isLoadingLocalItems = false;
            self->ListItems(found);
            if (!isOk)
                ShowFailure("Unable to get details about local Steam Workshop items.");
        });
}

void UploadUI::ListItems(const std::vector<Workshop::Item>& items)
{
    localItems = items;
    std::vector<std::string> names;
    for (const Workshop::Item& item : items)
        names.push_back(item.title.empty() ? std::to_string(item.id)
                                           : fmt::format("{} ({})", item.title, item.id));
    dropdownItems->SetOptions(names);
    if (items.empty())
        return;
    // An empty currentItem equals no id, so the first item is taken, as it also is when the former
    // one is no longer listed. With ids 9, 7, 4 and 7 current, index 1 is selected.
    const auto current =
        std::ranges::find(items, currentItem, [](const auto& item) { return std::optional(item.id); });
    const auto chosen = current == items.end() ? items.begin() : current;
    dropdownItems->SetSelectedIndex(static_cast<int>(chosen - items.begin()));
    SetCurrentItem(chosen->id);
}

void UploadUI::CreateItem()
{
    Workshop::Get().CreateItem([self = Ref(*this)](bool isOk, const std::vector<Workshop::Item>& made) {
        if (!isOk)
            return ShowFailure("Unable to create a new Steam Workshop item.");
        // The folder is made even if the window is gone by now, because FindItems knows an item
        // only by its folder.
        StagedMap::Create(made.at(0).id);
        if (self)
            self->FindLocalItems();
    });
}

void UploadUI::SetCurrentItem(std::optional<std::uint64_t> item)
{
    currentItem = item;
    ShowNextStep();
}

void UploadUI::DisplayItem(std::optional<std::uint64_t> item)
{
    // ShowNextStep comes through here on each redraw. Filling the form again for the same item
    // would wipe out what has been typed.
    if (item == displayedItem)
        return;
    displayedItem = item;
    const auto known =
        std::ranges::find(localItems, item, [](const auto& each) { return std::optional(each.id); });
    const Workshop::Item details = known == localItems.end() ? Workshop::Item() : *known;
    inputName->SetText(details.title);
    inputDescription->SetText(details.description);
    inputChangelog->SetText("");
    togglePublic->SetOnWithoutNotify(details.isPublic);
    ShowPreview({});
    if (item)
        LoadImage();
}

void UploadUI::Submit(std::uint64_t item)
{
    const std::string folder = StagedMap::GetPath(item);
    // The first braces hold the item itself: id, title, description and visibility. Without a
    // photo the picture's path is left empty, since Write has then put no new picture into the
    // folder.
    const Workshop::Upload upload{
        {item, inputName->GetText(), inputDescription->GetText(), togglePublic->IsOn()},
        folder,
        photo.empty() ? "" : folder + "/" + FolderModContent::ICON_FILE_NAME,
        {LEVEL_DESCRIPTOR_TAG, MAPS_TAG},
        inputChangelog->GetText()};
    Workshop::Get().SubmitItem(upload, [item](bool isOk, const std::vector<Workshop::Item>&) {
        if (!isOk)
            return ShowFailure("Unable to publish the Steam Workshop item.");
        MessageUI::ShowMessage(
            "Your level was successfully published on the Steam Workshop!\n\nPlease visit the workshop page "
            "and verify the submited values. A browser window should open automatically.",
            "Success");
        Workshop::Get().OpenItemPage(item);
    });
}
