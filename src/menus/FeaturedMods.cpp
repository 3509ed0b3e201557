/*
 * Shows featured workshop mods as tiles, two to a panel, and marks the list as new when it differs
 * from the one last seen. The finished query creates the tiles and a hash of the item ids;
 * enabling the panel after that stores the hash and hides the mark. Each tile starts a web request
 * for its picture when enabled and checks on it in Update, so it must be set up with its item
 * first.
 */
#include "menus/FeaturedMods.h"

#include "engine/files/ContentError.h"
#include "engine/files/Preferences.h"
#include "engine/files/WebRequest.h"
#include "engine/input/Input.h"
#include "engine/math/Maths.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "engine/ui/drawing/Texture.h"

FeaturedModPanel::FeaturedModPanel() = default;
// Destroying a unique_ptr needs the complete type, and WebRequest is complete here.
FeaturedModPanel::~FeaturedModPanel() = default;

void FeaturedModPanel::Describe(Class<FeaturedModPanel>& type)
{
    type.Field("image", &FeaturedModPanel::image);
    type.Field("titleText", &FeaturedModPanel::titleText);
    type.Field("descriptionText", &FeaturedModPanel::descriptionText);
    type.Field("subscribeButton", &FeaturedModPanel::subscribeButton);
    type.Field("subscribeImage", &FeaturedModPanel::subscribeImage);
    type.Field("isSubscribedSprite", &FeaturedModPanel::isSubscribedSprite);
    type.Field("canSubscribeSprite", &FeaturedModPanel::canSubscribeSprite);
    type.Method("Subscribe", &FeaturedModPanel::Subscribe);
}

void FeaturedModPanel::Setup(const Workshop::Item& item)
{
    titleText->text = item.title;
    descriptionText->text = item.description;
    url = item.previewImageURL;
    fileId = item.id;
    subscribeImage->sprite = canSubscribeSprite;
    // Puts the tile into its resting state, with the text hidden, the picture bright and the
    // target scale 1.
    ShowDescription(false);
}

void FeaturedModPanel::Subscribe()
{
    subscribeImage->sprite = isSubscribedSprite;
}

void FeaturedModPanel::OnEnable()
{
    // And not a file of the player's.
    const bool isOnTheWeb = url.starts_with("https://") || url.starts_with("http://");
    // Until a picture has loaded, each enabling starts a fresh request in place of any earlier
    // one, so a failed picture gets another chance.
    if (!hasLoadedImage && isOnTheWeb)
        request = std::make_unique<WebRequest>(url);
    subscribeButton->GetGameObject().SetActive(Workshop::Get().IsConnected());
}

void FeaturedModPanel::Update()
{
    constexpr float growth = 1.6f; // a second
    // The parent's bounds are tested because the picture grows: the edge that the mouse must cross
    // stays where it is.
    const bool isMouseOver = RectOf(*GetTransform().GetParent()).GetBounds().Contains(Input::mousePosition);
    // Acts on a change only; otherwise the colour fade would be started anew in each frame.
    if (isMouseOver != lastMouseOver)
        ShowDescription(isMouseOver);
    lastMouseOver = isMouseOver;
    // Growing from 1 to 1.2 at 1.6 a second takes an eighth of a second.
    scale = MoveTowards(scale, targetScale, growth * Time::realDelta);
    image->GetTransform().SetLocalScale({scale, scale, scale});
    if (request && request->IsDone())
        FetchImage();
}

void FeaturedModPanel::FetchImage()
{
    // Taking the request out first leaves the member empty even when decoding fails. Otherwise
    // Update would find it done and fetch it again every frame.
    const std::unique_ptr<WebRequest> answer = std::move(request);
    try
    {
        image->texture = Texture::Decode(answer->GetBody());
        hasLoadedImage = true;
    }
    catch (const ContentError& error)
    {
        Log(LogKind::Warning, titleText->text + " has no picture: " + error.what());
    }
}

void FeaturedModPanel::ShowDescription(bool isShown)
{
    constexpr Color dark{0.2f, 0.2f, 0.2f, 1}, bright{1, 1, 1, 1};
    descriptionText->GetGameObject().SetActive(isShown);
    image->CrossFadeColor(isShown ? dark : bright, isShown ? 0.2f : 0.3f, true, false);
    targetScale = isShown ? 1.2f : 1;
}

void FeaturedModsPanel::Describe(Class<FeaturedModsPanel>& type)
{
    type.Field("panelParent", &FeaturedModsPanel::panelParent);
    type.Field("verticalPanelPrefab", &FeaturedModsPanel::verticalPanelPrefab);
    type.Field("modPanelPrefab", &FeaturedModsPanel::modPanelPrefab);
    type.Field("newLabel", &FeaturedModsPanel::newLabel);
    type.Field("notConnectedPanel", &FeaturedModsPanel::notConnectedPanel);
}

void FeaturedModsPanel::OnEnable()
{
    notConnectedPanel->SetActive(!Workshop::Get().IsConnected());
    // Until the query has answered there is no hash, so opening the panel early neither stores
    // anything nor hides the mark.
    if (!intHash)
        return;
    Preferences::SetInt(HASH_KEY, *intHash);
    Preferences::Save();
    newLabel->SetActive(false);
}

void FeaturedModsPanel::OnUGCQueryDone(bool isOk, const std::vector<Workshop::Item>& results)
{
    std::uint64_t hash = 0;
    // Items are added from last to first. Banned ones get no tile but still count in the hash.
    if (isOk)
        for (auto item = results.rbegin(); item != results.rend(); ++item)
        {
            // With exclusive or, order doesn't matter: ids 5 and 3 give 6 either way, so a mere
            // reshuffle isn't news.
            hash ^= item->id;
            if (!item->isBanned)
                AddModItem(*item);
        }
    // Preferences hold an int, so only the lower 32 bits are kept and compared.
    intHash = static_cast<int>(static_cast<std::uint32_t>(hash));
    if (!Preferences::Has(HASH_KEY) || Preferences::GetInt(HASH_KEY) != *intHash)
        newLabel->SetActive(true);
}

void FeaturedModsPanel::AddModItem(const Workshop::Item& item)
{
    // An empty lastVerticalPanel means that a new pair is due. The first tile goes under child 0
    // and the second under child 1, after which the pair is forgotten; three items make two pairs,
    // the last half full. The prefab needs two children, or at() throws.
    const bool isUpper = !lastVerticalPanel;
    GameObject& pair =
        isUpper ? Instantiate(*verticalPanelPrefab, {.parent = &*panelParent}) : *lastVerticalPanel;
    pair.SetActive(true);
    FeaturedModPanel& tile =
        Instantiate(*modPanelPrefab, {.parent = pair.GetTransform().GetChildren().at(isUpper ? 0 : 1)});
    // Setup comes before activation, as OnEnable reads the url to start the request.
    tile.Setup(item);
    tile.GetGameObject().SetActive(true);
    lastVerticalPanel = isUpper ? Ref<GameObject>(pair) : Ref<GameObject>();
}
