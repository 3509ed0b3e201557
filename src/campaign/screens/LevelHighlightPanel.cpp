/*
 * Shows a level's card and recruiting panel on the canvas and keeps them beside the level as the
 * eye moves. Setup must come first, because LateUpdate relies on the level, the followed transform
 * and the colours stored there. AddButton must come before ShowButton and HideButton, which work
 * on the button it creates. The Show methods and Hide choose which container is visible;
 * LateUpdate then refreshes colours, recruiting state and position each frame.
 */
#include "campaign/screens/LevelHighlightPanel.h"

#include "campaign/ConquestCampaign.h"
#include "campaign/LevelClickable.h"
#include "campaign/room/CommandRoomMainCamera.h"
#include "core/ColorScheme.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/Button.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Texture.h"

#include <algorithm>
#include <limits>

void LevelHighlightPanel::Describe(Class<LevelHighlightPanel>& type)
{
    type.Field("backgroundGraphics", &LevelHighlightPanel::backgroundGraphics);
    type.Field("nameText", &LevelHighlightPanel::nameText);
    type.Field("descriptionText", &LevelHighlightPanel::descriptionText);
    type.Field("image", &LevelHighlightPanel::image);
    type.Field("highlightContainer", &LevelHighlightPanel::highlightContainer);
    type.Field("recruitContainer", &LevelHighlightPanel::recruitContainer);
    type.Field("buttonContainer", &LevelHighlightPanel::buttonContainer);
    type.Field("buttonPrefab", &LevelHighlightPanel::buttonPrefab);
    type.Field("recruitText", &LevelHighlightPanel::recruitText);
    type.Field("recruitButton", &LevelHighlightPanel::recruitButton);
    type.Field("tooDearColor", &LevelHighlightPanel::tooDearColor);
}

void LevelHighlightPanel::Setup(LevelClickable& shown)
{
    level = shown;
    image->texture = level->displayImage;
    nameText->text = level->displayName;
    descriptionText->text = level->description;
    // A level without its own hover root is followed at its transform.
    followTransform = level->highlightHoverRoot ? level->highlightHoverRoot : level->GetTransform();
    // Both text colours are remembered here, before LateUpdate begins to overwrite them.
    payableColor = recruitText->color;
    recruitCaption = recruitButton->GetGameObject().FindInChildren<Text>(true);
    captionColor = recruitCaption->color;
    recruitButton->onClick.AddListener(*this, [this] { level->OnPlayerWantsToRecruit(); });
}

void LevelHighlightPanel::AddButton(const std::function<void()>& onClick)
{
    // ShowButton and HideButton reach only the button added last.
    actionButton = Instantiate(*buttonPrefab, {.parent = &*buttonContainer}).FindInChildren<Button>(true);
    actionButton->onClick.AddListener(*this, onClick);
    // The button stays out of sight until ShowButton gives it a caption.
    HideButton();
}

void LevelHighlightPanel::ShowButton(const std::string& text)
{
    actionButton->GetGameObject().FindInChildren<Text>(true)->text = text;
    actionButton->GetGameObject().SetActive(true);
}

void LevelHighlightPanel::HideButton()
{
    actionButton->GetGameObject().SetActive(false);
}

void LevelHighlightPanel::ShowFull()
{
    highlightContainer->GetGameObject().SetActive(true);
    recruitContainer->GetGameObject().SetActive(false);
    GetTransform().SetSiblingIndex(std::numeric_limits<int>::max()); // over its neighbours' cards
}

void LevelHighlightPanel::ShowRecruit()
{
    highlightContainer->GetGameObject().SetActive(false);
    recruitContainer->GetGameObject().SetActive(true);
}

void LevelHighlightPanel::Hide()
{
    highlightContainer->GetGameObject().SetActive(false);
    recruitContainer->GetGameObject().SetActive(false);
}

void LevelHighlightPanel::UpdateRecruitCount()
{
    recruitText->text = ConquestCampaign::GetRecruitText(*level, level->remainingRecruits);
}

void LevelHighlightPanel::LateUpdate()
{
    constexpr Color black{0, 0, 0, 1};
    // The blend is 40 percent team colour, so a channel of 1 becomes 0.4. It is done each frame
    // because the owner can change.
    for (const Ref<Graphic>& graphic : backgroundGraphics)
        graphic->color = Lerp(ColorScheme::TeamColor(level->owner), black, 0.6f); // whose it is now
    FollowLevel();
    recruitButton->interactable = level->CanRecruit();
    recruitCaption->text = recruitButton->interactable ? "征召" : "已满"; // here, or on the whole map
    recruitCaption->color = recruitButton->interactable ? captionColor : payableColor;
    // The price affects only the colour of the text. Whether the button can be pressed comes from
    // CanRecruit alone.
    const bool isPayable = CampaignBase::instance->CanAffordTransaction(
        CampaignBase::instance->playerTeam, level->recruitCostType, level->recruitCost);
    recruitText->color = isPayable ? payableColor : tooDearColor;
}

/// At the edge of a tall screen it gives way.
void LevelHighlightPanel::FollowLevel()
{
    constexpr Vector3 belowPlate{0, 0, -0.115f};
    // The visible container is the one measured; with both hidden it is the highlight.
    Transform& shown =
        *(recruitContainer->GetGameObject().IsActive() ? recruitContainer : highlightContainer);
    // The screen's width is converted to canvas units: 1920 pixels at a scale of 2 are 960.
    const float width = RectTransform::Cast(&shown)->GetRect().width,
                edge = Screen::size.x / nameText->GetScale();
    Vector2 card = FindOnCanvas(followTransform->GetPosition());
    // With an edge of 960 and a width of 300, a card at 800 moves left to 660. One already beyond
    // the edge is left there, so cards of levels out of sight aren't drawn in.
    if (card.x < edge)
        card.x = std::min(card.x, edge - width);
    RectOf(*this).SetAnchoredPosition(card);
    // Taking off the card's position keeps the button under the plate when the card gives way. If
    // the plate is at 790 and the card at 660, the button sits at 130.
    RectTransform::Cast(&*buttonContainer)
        ->SetAnchoredPosition(FindOnCanvas(level->GetTransform().GetPosition() + belowPlate) - card);
}

/// What belongs to a level behind the eye waits far outside of the screen.
Vector2 LevelHighlightPanel::FindOnCanvas(const Vector3& place) const
{
    const Vector3 seen = CommandRoomMainCamera::instance->camera->WorldToScreenPoint(place);
    const float pixels = nameText->GetScale(); // per unit
    // A point behind the camera could otherwise be projected onto the screen. On a width of 1920
    // it goes to -192000 instead.
    const Vector2 pixel = seen.z < 0 ? Screen::size * -100 : Vector2{seen.x, seen.y};
    return pixel * (1 / pixels);
}
