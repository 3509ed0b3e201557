/*
 * Leads the user through the steps of sharing a map and prepares the upload. OnShow checks the
 * level first; from then on ShowNextStep works out the step from the connection and currentItem,
 * and ShowStep switches the panels to match. Publish builds the navigation mesh, has StagedMap
 * write the folder and then hands over to Submit. Update follows the running upload and drives the
 * progress window. The photo's bytes and the preview texture are replaced together in ShowPreview.
 */
#include "editor/sharing/UploadUI.h"

#include "editor/MapEditor.h"
#include "editor/level/SanityCheckUI.h"
#include "editor/sharing/StagedMap.h"
#include "editor/widgets/Inputs.h"
#include "editor/widgets/Lists.h"
#include "editor/windows/MapEditorUI.h"
#include "editor/windows/Messages.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/ui/Button.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/drawing/Texture.h"

#include <stdexcept>
#include <utility>

void UploadUI::Describe(Class<UploadUI>& type)
{
    type.Field("panelValidate", &UploadUI::panelValidate);
    type.Field("panelConnect", &UploadUI::panelConnect);
    type.Field("panelSelectItem", &UploadUI::panelSelectItem);
    type.Field("panelEnterDetails", &UploadUI::panelEnterDetails);
    type.Field("panelPublish", &UploadUI::panelPublish);
    type.Field("textProblemCounter", &UploadUI::textProblemCounter);
    type.Field("textConnectionStatus", &UploadUI::textConnectionStatus);
    type.Field("listViewProblems", &UploadUI::listViewProblems);
    type.Field("buttonConnect", &UploadUI::buttonConnect);
    type.Field("buttonRefreshItems", &UploadUI::buttonRefreshItems);
    type.Field("buttonCreateItem", &UploadUI::buttonCreateItem);
    type.Field("buttonOpenItemPage", &UploadUI::buttonOpenItemPage);
    type.Field("buttonLoadImage", &UploadUI::buttonLoadImage);
    type.Field("buttonPublish", &UploadUI::buttonPublish);
    type.Field("buttonLicense", &UploadUI::buttonLicense);
    type.Field("dropdownItems", &UploadUI::dropdownItems);
    type.Field("inputName", &UploadUI::inputName);
    type.Field("inputDescription", &UploadUI::inputDescription);
    type.Field("inputChangelog", &UploadUI::inputChangelog);
    type.Field("imagePreview", &UploadUI::imagePreview);
    type.Field("togglePublic", &UploadUI::togglePublic);
}

void UploadUI::OnInitialize()
{
    const auto connect = [this](const Ref<Button>& button, auto work) {
        button->onClick.AddListener(*this, work);
    };
    connect(buttonConnect, [this] { Connect(); });
    connect(buttonRefreshItems, [this] { FindLocalItems(); });
    connect(buttonCreateItem, [this] { CreateItem(); });
    // value() throws without an item, but ShowStep shows this button only at the details step,
    // which ShowNextStep chooses only when an item is set.
    connect(buttonOpenItemPage, [this] { Workshop::Get().OpenItemPage(currentItem.value()); });
    connect(buttonLoadImage, [this] { LoadImage(); });
    connect(buttonPublish, [this] { MapEditor::instance->StartRoutine(Publish()); });
    connect(buttonLicense, [] { Workshop::Get().OpenLegalAgreement(); });
    dropdownItems->SetOptions({});
    dropdownItems->onSelectedIndexChanged.AddListener(
        *this, [this](int index) { SetCurrentItem(localItems.at(index).id); });
}

void UploadUI::OnShow()
{
    if (SanityCheckUI::IsLevelValid(*textProblemCounter, *listViewProblems))
        ShowNextStep();
    else
        ShowStep(Step::Validate);
}

void UploadUI::ShowStep(Step step) const
{
    // The order of the values in Step matters here, because panels add up. At SelectItem the
    // connect and select panels are both shown, at Connect only the first of them, and at Validate
    // neither.
    panelConnect->SetActive(step > Step::Validate);
    panelSelectItem->SetActive(step > Step::Connect);
    const bool hasItem = step == Step::EnterDetails;
    panelEnterDetails->SetActive(hasItem);
    panelPublish->SetActive(hasItem);
    buttonOpenItemPage->GetGameObject().SetActive(hasItem);
    // Away from the details step the button is reset, so that it is usable on the next visit.
    if (!hasItem)
        buttonPublish->interactable = true;
}

void UploadUI::ShowNextStep()
{
    const bool isConnected = Workshop::Get().IsConnected();
    // Without a connection the form is emptied, yet currentItem is kept. Once connected again, it
    // differs from displayedItem and its details are filled in anew.
    DisplayItem(isConnected ? currentItem : std::nullopt);
    ShowStep(!isConnected ? Step::Connect : currentItem ? Step::EnterDetails : Step::SelectItem);
    // FindLocalItems comes back into this method through SetCurrentItem. The loading flag, set by
    // then, ends the circle.
    if (isConnected && !currentItem && localItems.empty() && !isLoadingLocalItems)
        FindLocalItems();
}

void UploadUI::Update()
{
    ShowUploadProgress();
}

void UploadUI::ShowUploadProgress()
{
    const bool isUploading = Workshop::Get().IsUploading();
    ProgressUI& progress = *MapEditor::instance->editorUI->progressWindow;
    if (isUploading && !wasUploading)
    {
        progress.SetTitle("UPLOADING");
        progress.SetStatus("Uploading item to Steam Workshop");
        progress.Show();
    }
    if (isUploading)
        progress.SetProgress(Workshop::Get().GetUploadProgress());
    // The exchange stores this frame's state and yields the last one. For the frames false, true,
    // true, false the window is shown at the second, hidden at the fourth and left alone in
    // between.
    if (std::exchange(wasUploading, isUploading) && !isUploading)
        progress.Hide();
}

void UploadUI::ValidateName(const std::string& name)
{
    // The length of 5 is needed so that the null character at the end belongs to the set; without
    // it the string would stop before it. "a/b" and "a.b" are both refused.
    if (name.find_first_of(std::string("/\\:.\0", 5)) != std::string::npos)
        throw std::runtime_error("Name contains invalid characters. Try using letters and numbers.");
    // This holds for an empty name as well as for one made of blanks alone.
    if (name.find_first_not_of(" \t\r\n") == std::string::npos)
        throw std::runtime_error("Name is empty.");
}

void UploadUI::LoadImage()
try
{
    // If reading throws, ShowPreview is not reached, and the former photo and preview stay as they
    // were.
    ShowPreview(StagedMap::ReadPhoto());
}
catch (const std::exception& error)
{
    MessageUI::ShowMessage(std::string("Unable to load image file.\n\n") + error.what(), "Error");
}

void UploadUI::ShowPreview(const std::string& png)
{
    // The old texture is destroyed here before its reference is replaced. OnDestroy passes an
    // empty string for this purpose.
    if (preview)
        DestroyNow(*preview);
    photo = png;
    preview = png.empty() ? Ref<Texture>() : Ref(Texture::Decode(png));
    if (!imagePreview)
        return; // the whole window goes
    imagePreview->texture = preview;
    imagePreview->color = preview ? Color{1, 1, 1, 1} : Color{1, 1, 1, 0.12f};
}

/// While the map is being made ready, nobody can publish it twice.
Routine UploadUI::Publish()
{
    buttonPublish->interactable = false;
    try
    {
        // The item is fixed before the wait, so choosing another one meanwhile does not change
        // where this map goes.
        const std::uint64_t item = currentItem.value();
        // Write saves the map with its pathfinding data, so the mesh has to be finished first.
        co_await MapEditor::instance->GenerateNavMeshAsync();
        StagedMap::Write(item, photo);
        Submit(item);
    }
    catch (const std::exception& error)
    {
        MessageUI::ShowMessage("An error occured while preparing to publish your level. Please fix the "
                               "following issue and then try again.\n\n" +
                                   std::string(error.what()),
                               "Error");
    }
    // Success and failure both arrive here, since the handler above does not throw the error on.
    buttonPublish->interactable = true;
}
