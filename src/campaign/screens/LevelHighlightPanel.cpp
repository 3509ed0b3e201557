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
    type.Field("buttonPrefab", &LevelHighlightPanel::buttonPrefab);
    type.Field("recruitText", &LevelHighlightPanel::recruitText);
    type.Field("recruitButton", &LevelHighlightPanel::recruitButton);
}

void LevelHighlightPanel::Setup(LevelClickable& shown)
{
    level = shown;
    constexpr Color black{0, 0, 0, 1};
    const Color color = ColorScheme::TeamColor(static_cast<int>(level->defaultOwner));
    for (const Ref<Graphic>& graphic : backgroundGraphics)
        graphic->color = Lerp(color, black, 0.6f);
    image->texture = level->displayImage;
    nameText->text = level->displayName;
    descriptionText->text = level->description;
    followTransform = level->highlightHoverRoot ? level->highlightHoverRoot : level->GetTransform();
    recruitButton->onClick.AddListener(*this, [this] { level->OnPlayerWantsToRecruit(); });
}

void LevelHighlightPanel::AddButton(const std::function<void()>& onClick)
{
    actionButton = Instantiate(*buttonPrefab, {.parent = &*highlightContainer}).FindInChildren<Button>(true);
    actionButton->onClick.AddListener(*this, onClick);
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

void LevelHighlightPanel::Show(bool isFull)
{
    GetGameObject().SetActive(true);
    highlightContainer->GetGameObject().SetActive(isFull);
    recruitContainer->GetGameObject().SetActive(!isFull);
    FollowLevel();
}

void LevelHighlightPanel::ShowFull()
{
    Show(true);
    GetTransform().SetSiblingIndex(std::numeric_limits<int>::max()); // over its neighbours' cards
}

void LevelHighlightPanel::ShowRecruit()
{
    Show(false);
}

void LevelHighlightPanel::Hide()
{
    GetGameObject().SetActive(false);
}

void LevelHighlightPanel::UpdateRecruitCount()
{
    recruitText->text = ConquestCampaign::GetRecruitText(*level, level->remainingRecruits);
}

void LevelHighlightPanel::LateUpdate()
{
    FollowLevel();
    recruitButton->interactable = level->CanRecruit();
}

/// A card whose level lies behind the eye waits far outside of the screen.
void LevelHighlightPanel::FollowLevel()
{
    const Vector3 place =
        CommandRoomMainCamera::instance->camera->WorldToScreenPoint(followTransform->GetPosition());
    const float pixels = nameText->GetScale(); // per unit
    const Vector2 pixel = place.z < 0 ? Screen::size * -100 : Vector2{place.x, place.y};
    RectOf(*this).SetAnchoredPosition(pixel * (1 / pixels));
}
