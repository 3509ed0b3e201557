#pragma once

#include "engine/scene/Behaviour.h"
#include "mods/Workshop.h"

#include <memory>
#include <optional>

class Button;
class Image;
class RawImage;
class Sprite;
class Text;
class WebRequest;

/// A picture of something that somebody has made. Under the pointer it tells more.
class FeaturedModPanel : public Behaviour
{
public:
    static void Describe(Class<FeaturedModPanel>& type);

    FeaturedModPanel();
    ~FeaturedModPanel() override;
    void OnEnable() override;
    void Update() override;

    void Setup(const Workshop::Item& item);
    void Subscribe();

    Ref<RawImage> image;
    Ref<Text> titleText, descriptionText;
    Ref<Button> subscribeButton;
    Ref<Image> subscribeImage;
    Ref<Sprite> isSubscribedSprite, canSubscribeSprite;
    std::string url; // of its picture
    std::uint64_t fileId = 0;

private:
    void ShowDescription(bool isShown);
    void FetchImage();

    std::unique_ptr<WebRequest> request;
    bool lastMouseOver = false, hasLoadedImage = false;
    float scale = 1, targetScale = 1;
};

/// What others have made, two pictures above each other. Says in the menu when there is something new.
class FeaturedModsPanel : public Behaviour
{
public:
    static constexpr const char* HASH_KEY = "FeaturedModsHash"; // of what the player has seen last

    static void Describe(Class<FeaturedModsPanel>& type);

    void OnEnable() override;
    void OnUGCQueryDone(bool isOk, const std::vector<Workshop::Item>& results);

    Ref<Transform> panelParent;
    Ref<GameObject> verticalPanelPrefab, newLabel, notConnectedPanel;
    Ref<FeaturedModPanel> modPanelPrefab;

private:
    void AddModItem(const Workshop::Item& item);

    Ref<GameObject> lastVerticalPanel; // that has room for one more
    std::optional<int> intHash;        // of the last list that came
};
