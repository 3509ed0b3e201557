#pragma once

#include "engine/scene/Behaviour.h"
#include "weapons/WeaponEntry.h"

#include <unordered_map>

class Button;
class Image;
class WeaponSelectedAD;

/// All weapons that the player may take for one kind of place. Those of one group stand behind one tab.
class WeaponSelectionUi : public Behaviour
{
public:
    static void Describe(Class<WeaponSelectionUi>& type);

    Ref<WeaponSelectedAD> Show(const Ref<WeaponEntry>& displayEntry); // gives its card
    void Hide();
    void OpenTag(int tagIndex);

    WeaponSlot slot = WeaponSlot::Primary;
    std::vector<std::string> defaultTags; // the first tabs, in capitals
    Ref<Button> tagGroupButtonPrefab;
    Ref<GameObject> tagGroupContainerPrefab; // whose Content takes the cards
    Ref<WeaponSelectedAD> weaponEntryPrefab;
    std::vector<Ref<WeaponSelectedAD>> cards;

protected:
    virtual bool OffersNothing() const { return true; }
    virtual void Report(const Ref<WeaponEntry>& entry, WeaponSelectedAD& card) const;

private:
    void Clear();
    void SetupTagGroups();
    void AddTag(const std::string& tag, const std::vector<Ref<WeaponEntry>>& entries);
    void AddCard(const Ref<WeaponEntry>& entry, Transform& content);

    struct Place
    {
        int tag = 0;
        Ref<WeaponSelectedAD> card;
    };
    std::unordered_map<Ref<WeaponEntry>, Place> placeOfEntry; // the first one
    std::vector<Ref<Image>> selectionHighlighter;             // the tabs
    std::vector<Ref<GameObject>> tagGroupContainer;
    int selectedTag = 0;
};
