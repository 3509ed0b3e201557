/*
 * Builds the tabs and cards from which a weapon is chosen for one slot. Show throws away what the
 * last call built, sets the groups up anew, opens the tab that holds the given weapon and marks
 * its card. tagGroupContainer and selectionHighlighter grow together in AddTag, so one index names
 * both a tab and its group, and placeOfEntry leads from an entry back to its tab and card. A click
 * on a card goes out through Report.
 */
#include "ui/loadout/WeaponSelectionUi.h"

#include "engine/content/Content.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/loadout/WeaponSelectedAD.h"
#include "ui/loadout/WeaponTagTitle.h"
#include "ui/motion/UIAnimation.h"
#include "weapons/WeaponManager.h"

void WeaponSelectionUi::Describe(Class<WeaponSelectionUi>& type)
{
    type.Field("slot", &WeaponSelectionUi::slot);
    type.Field("defaultTags", &WeaponSelectionUi::defaultTags);
    type.Field("tagGroupButtonPrefab", &WeaponSelectionUi::tagGroupButtonPrefab);
    type.Field("tagGroupContainerPrefab", &WeaponSelectionUi::tagGroupContainerPrefab);
    type.Field("weaponEntryPrefab", &WeaponSelectionUi::weaponEntryPrefab);
}

/// What the player may take can have changed since the last time.
Ref<WeaponSelectedAD> WeaponSelectionUi::Show(const Ref<WeaponEntry>& displayEntry)
{
    GetGameObject().SetActive(true);
    Clear();
    SetupTagGroups();
    const auto found = placeOfEntry.find(displayEntry);
    // An entry that isn't offered has no place; the default Place then opens tab 0 and gives no
    // card.
    const Place place = found == placeOfEntry.end() ? Place() : found->second;
    OpenTag(place.tag);
    if (place.card)
        place.card->SetChosen(true);
    return place.card;
}

void WeaponSelectionUi::Hide()
{
    GetGameObject().SetActive(false);
}

void WeaponSelectionUi::Clear()
{
    // The cards aren't destroyed one by one, as they sit inside their groups, but cards and
    // placeOfEntry must still be emptied or they would refer to what is gone.
    for (const Ref<Image>& tab : selectionHighlighter)
        DestroyNow(tab->GetGameObject());
    for (const Ref<GameObject>& group : tagGroupContainer)
        DestroyNow(*group);
    selectionHighlighter.clear();
    tagGroupContainer.clear();
    placeOfEntry.clear();
    cards.clear();
}

/// Groups without a weapon that the player may take aren't shown.
void WeaponSelectionUi::SetupTagGroups()
{
    std::vector<std::string> tags;
    auto weaponsTagged = WeaponManager::GetWeaponTagDictionary(slot, defaultTags, tags, false);
    for (const std::string& tag : tags)
    {
        std::vector<Ref<WeaponEntry>>& entries = weaponsTagged.at(tag);
        std::erase_if(entries, [](const Ref<WeaponEntry>& entry) {
            return entry->hidden || !LoadoutUi::IsOffered(entry);
        });
        if (!entries.empty())
            AddTag(tag, entries);
    }
    // No cards means that no group passed the filter. One tab is made all the same, so that
    // OpenTag(0) has something to open and the card for no weapon has somewhere to stand.
    if (cards.empty())
        AddTag(tags.empty() ? "" : tags.front(), {});
}

void WeaponSelectionUi::AddTag(const std::string& tag, const std::vector<Ref<WeaponEntry>>& entries)
{
    constexpr float distance = 51, betweenTabs = 0.1f; // units, seconds
    // Taken before the group is added, so it is the new tab's own index. The third tab gets 2: it
    // stands at -102 and has a delay of 0.2 seconds.
    const int index = static_cast<int>(tagGroupContainer.size());
    Button& tab =
        Instantiate(*tagGroupButtonPrefab, {.parent = tagGroupButtonPrefab->GetTransform().GetParent()});
    tab.GetComponent<UIAnimation>().delay = betweenTabs * static_cast<float>(index);
    tab.GetGameObject().SetActive(true);
    tab.GetGameObject().FindInChildren<Text>()->text = GetWeaponTagTitle(tag);
    RectOf(tab).SetAnchoredPosition({0, -distance * static_cast<float>(index)});
    // index is captured by value because it ends with this call, while the listener lives on.
    tab.onClick.AddListener(*this, [this, index] { OpenTag(index); });
    selectionHighlighter.push_back(tab.FindComponent<Image>());

    GameObject& group = Instantiate(*tagGroupContainerPrefab,
                                    {.parent = tagGroupContainerPrefab->GetTransform().GetParent()});
    tagGroupContainer.emplace_back(group);
    Transform& content = *Ref<Transform>(group.GetTransform().FindChild("View/Content"));
    // The card for no weapon comes first in the group, unless a derived class offers none.
    if (OffersNothing())
        AddCard({}, content);
    for (const Ref<WeaponEntry>& entry : entries)
        AddCard(entry, content);
}

void WeaponSelectionUi::AddCard(const Ref<WeaponEntry>& entry, Transform& content)
{
    WeaponSelectedAD& card = Instantiate(*weaponEntryPrefab, {.parent = &content});
    card.GetGameObject().SetActive(true);
    card.GetGameObject().name = entry ? entry->name : "";
    card.Show(entry);
    card.GetComponent<Button>().onClick.AddListener(*this, [this, entry, &card] { Report(entry, card); });
    cards.emplace_back(card);
    // AddTag has already added the group, so size - 1 is its index. try_emplace keeps the first
    // place: an entry under two tabs is found in the earlier one, and so is the empty entry, which
    // can have a card in each.
    placeOfEntry.try_emplace(entry, Place{static_cast<int>(tagGroupContainer.size()) - 1, card});
}

// Goes through all tabs, not just the old and the new one, so tabs that were just built get their
// state here too. An index that no tab has leaves all groups hidden.
void WeaponSelectionUi::OpenTag(int tagIndex)
{
    selectedTag = tagIndex;
    for (int i = 0; i < static_cast<int>(tagGroupContainer.size()); ++i)
    {
        selectionHighlighter[i]->sprite =
            Content::Get<Sprite>(i == tagIndex ? "shapes/openTab" : "shapes/tab");
        tagGroupContainer[i]->SetActive(i == tagIndex);
    }
}

// Virtual, so that a derived class can send the choice elsewhere.
void WeaponSelectionUi::Report(const Ref<WeaponEntry>& entry, WeaponSelectedAD& card) const
{
    LoadoutUi::instance->WeaponSelected(entry, card);
}
