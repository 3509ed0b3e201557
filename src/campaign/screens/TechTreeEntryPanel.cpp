/*
 * Presents one entry of a tech tree as a card that begins locked and is moved on by OnAvailable
 * and OnUnlocked. Awake has to come first, as it finds the background and the button's text, then
 * SetEntry fills the card, and only then may its state change. A click passes the tree and the
 * entry's index to the campaign and changes nothing on the card itself. While the pointer is over
 * the card its hover panel is open.
 */
#include "campaign/screens/TechTreeEntryPanel.h"

#include "campaign/ConquestCampaign.h"
#include "campaign/tech/TechTree.h"
#include "engine/scene/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "localisation/Texts.h"

#include <fmt/format.h>

#include <limits>
#include <utility>

void TechTreeEntryPanel::Describe(Class<TechTreeEntryPanel>& type)
{
    type.Field("title", &TechTreeEntryPanel::title);
    type.Field("description", &TechTreeEntryPanel::description);
    type.Field("icon", &TechTreeEntryPanel::icon);
    type.Field("unlockButton", &TechTreeEntryPanel::unlockButton);
    type.Field("hoverPanel", &TechTreeEntryPanel::hoverPanel);
    type.Field("automaticHoverPanelPosition", &TechTreeEntryPanel::automaticHoverPanelPosition);
    type.Field("lockedColor", &TechTreeEntryPanel::lockedColor);
    type.Field("availableColor", &TechTreeEntryPanel::availableColor);
    type.Field("unlockedColor", &TechTreeEntryPanel::unlockedColor);
    type.Field("tooDearColor", &TechTreeEntryPanel::tooDearColor);
}

void TechTreeEntryPanel::Awake()
{
    background = FindComponent<Graphic>();
    background->color = lockedColor;
    unlockText = unlockButton->GetGameObject().FindInChildren<Text>(true);
}

void TechTreeEntryPanel::SetEntry(TechTree& shownTree, int shownEntry)
{
    tree = shownTree;
    entry = shownEntry;
    const TechTreeEntry& shown = shownTree.entries.at(entry);
    title->text = Texts::GetValue(shown.name);
    description->text = Texts::GetValue(shown.description);
    icon->sprite = shown.icon;
    // Neither may catch the pointer in place of what lies behind it.
    title->raycastTarget = icon->raycastTarget = false;
    unlockButton->onClick.AddListener(*this, [this] { OnUnlockClicked(); });
    // Entries count y downwards and the interface upwards: an entry at (200, 150) is placed at
    // (200, -150).
    RectOf(*this).SetAnchoredPosition({shown.position.x, -shown.position.y});
    hoverPanel->GetGameObject().SetActive(false);
    unlockButton->interactable = false;
    icon->color = {1, 1, 1, 0.4f};
    std::string price = fmt::format("{}{}{}", Texts::GetValue("解锁 "), shown.price,
                                    ConquestCampaign::GetResourceSpriteTag(shownTree.defaultPriceResource));
    for (const ResourceAmount& cost : shown.additionalCosts)
        price += fmt::format("  {}{}", cost.amount, ConquestCampaign::GetResourceSpriteTag(cost.type));
    unlockText->text = price;
    const Color pale{1, 1, 1, 0.7f};
    // Keeps the text's own colour for OnAvailable while the pale one shows. A second call on the
    // same card would keep the pale one instead.
    payableColor = std::exchange(unlockText->color, pale);
}

void TechTreeEntryPanel::OnUnlockClicked()
{
    CampaignBase::instance->TryUnlockTechTreeEntry(CampaignBase::instance->playerTeam, *tree, entry);
}

void TechTreeEntryPanel::OnAvailable()
{
    background->color = availableColor;
    unlockButton->interactable = true;
    icon->color.a = 1;
    const CampaignBase& campaign = *CampaignBase::instance;
    // The price decides only the colour of the text. The button stays usable when it is too dear,
    // and a click still goes to TryUnlockTechTreeEntry.
    const bool isPayable = campaign.CanAffordMultiTransaction(
        campaign.playerTeam, tree->entries[entry].GetResourceTransactionAmount(tree->defaultPriceResource));
    unlockText->color = isPayable ? payableColor : tooDearColor;
}

void TechTreeEntryPanel::OnUnlocked()
{
    background->color = unlockedColor;
    unlockButton->GetGameObject().SetActive(false);
    icon->color.a = 1;
}

void TechTreeEntryPanel::OnPointerEnter(const PointerEvent&)
{
    hoverPanel->GetGameObject().SetActive(true);
    // Later siblings are drawn on top, so the open panel covers the neighbouring cards.
    GetTransform().SetSiblingIndex(std::numeric_limits<int>::max());
}

void TechTreeEntryPanel::OnPointerExit(const PointerEvent&)
{
    hoverPanel->GetGameObject().SetActive(false);
    GetTransform().SetSiblingIndex(0); // the mouse may rest on another card while a finger leaves this one
}

Vector2 TechTreeEntryPanel::GetArrowInputPosition() const
{
    const RectTransform& card = RectOf(*this);
    // Half the height leads to the edge only if the card's pivot is in its middle. At y -150 and
    // height 80 arrows enter at -110 and leave at -190.
    return card.GetAnchoredPosition() + Vector2{0, card.GetRect().height / 2};
}

Vector2 TechTreeEntryPanel::GetArrowOutputPosition() const
{
    const RectTransform& card = RectOf(*this);
    return card.GetAnchoredPosition() - Vector2{0, card.GetRect().height / 2};
}

void TechTreeEntryPanel::SetupHoverPanelPosition()
{
    if (!automaticHoverPanelPosition)
        return;
    const RectTransform& card = RectOf(*this);
    // A card at x 100 in a parent 800 wide lies left of 400, so side is 1: the panel's pivot goes
    // to its left edge and its anchors to the card's right edge. In the other half both are
    // mirrored.
    const bool opensRight = card.GetAnchoredPosition().x < card.GetParentRect()->GetRect().width / 2;
    const float height = hoverPanel->GetAnchors().min.y, side = opensRight;
    hoverPanel->SetPivot({1 - side, hoverPanel->GetPivot().y});
    hoverPanel->SetAnchors({side, height}, {side, height});
}
