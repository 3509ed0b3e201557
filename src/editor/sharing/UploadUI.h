#pragma once

#include "editor/windows/WindowBase.h"
#include "mods/Workshop.h"

#include <optional>
#include <string>
#include <vector>

class DropdownWithText;
class InputWithText;
class ListView;
class RawImage;
class Texture;
class Toggle;

/// Shares the map with other players, one step below the other: check it, connect, choose its item in the
/// workshop, describe and publish it.
class UploadUI : public WindowBase
{
public:
    enum class Step
    {
        Validate,
        Connect,
        SelectItem,
        EnterDetails
    };
    static constexpr const char *LEVEL_DESCRIPTOR_TAG = "Level Descriptor", *MAPS_TAG = "Maps";

    static void Describe(Class<UploadUI>& type);
    static void ValidateName(const std::string& name); // throws what is wrong with it

    void Update() override;
    void OnDestroy() override { ShowPreview({}); }

    Ref<GameObject> panelValidate, panelConnect, panelSelectItem, panelEnterDetails, panelPublish;
    Ref<Text> textProblemCounter, textConnectionStatus;
    Ref<ListView> listViewProblems;
    Ref<Button> buttonConnect, buttonRefreshItems, buttonCreateItem, buttonOpenItemPage, buttonLoadImage,
        buttonPublish, buttonLicense;
    Ref<DropdownWithText> dropdownItems;
    Ref<InputWithText> inputName, inputDescription, inputChangelog;
    Ref<RawImage> imagePreview;
    Ref<Toggle> togglePublic;

protected:
    void OnInitialize() override;
    void OnShow() override;

private:
    void ShowStep(Step step) const;
    void ShowNextStep(); // that can be done now

    // Items.cpp
    void Connect();
    void FindLocalItems();
    void ListItems(const std::vector<Workshop::Item>& items);
    void CreateItem();
    void SetCurrentItem(std::optional<std::uint64_t> item);
    void DisplayItem(std::optional<std::uint64_t> item);

    void LoadImage();
    void ShowPreview(const std::string& png); // none: the place stays empty
    Routine Publish();
    void Submit(std::uint64_t item);
    void ShowUploadProgress();

    std::optional<std::uint64_t> currentItem, displayedItem;
    std::vector<Workshop::Item> localItems;
    bool isLoadingLocalItems = false, wasUploading = false;
    std::string photo; // a PNG
    Ref<Texture> preview;
};
