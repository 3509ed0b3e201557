/*
 * Builds the cards of one tech tree at the start, joins them with arrows a frame later, and shows
 * or hides the whole on demand. An entry's index is the same in the tree and in entryPanels, and
 * parents are given by it too, so neither list may be reordered alone. UpdateState carries what
 * the campaign has unlocked over to the cards; it must run again after an unlock for them to show
 * it.
 */
#include "campaign/screens/TechTreeUi.h"

#include "campaign/CampaignBase.h"
#include "campaign/room/CommandRoomMainCamera.h"
#include "campaign/screens/StartBattleUi.h"
#include "campaign/screens/TechTreeEntryPanel.h"
#include "campaign/tech/TechManager.h"
#include "campaign/tech/TechTree.h"
#include "engine/scene/Class.h"
#include "engine/scene/Guard.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Routine.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

#include <cmath>

void TechTreeUi::Describe(Class<TechTreeUi>& type)
{
    type.Field("techTree", &TechTreeUi::techTree);
    type.Field("panelContainer", &TechTreeUi::panelContainer);
    type.Field("entryPanelPrefab", &TechTreeUi::entryPanelPrefab);
    type.Field("arrowPrefab", &TechTreeUi::arrowPrefab);
    type.Method("Show", &TechTreeUi::Show);
    type.Method("Hide", &TechTreeUi::Hide);
}

void TechTreeUi::Start()
{
    canvas = FindComponent<Canvas>();
    panelContainer->SetSizeDelta(techTree->GetViewportSize());
    // All places exist beforehand, so a card that fails leaves a gap and doesn't shift the others.
    entryPanels.resize(techTree->entries.size());
    for (int entry = 0; entry < static_cast<int>(entryPanels.size()); ++entry)
        Guard(*this, "CreateCard", [&] { CreateCard(entry); });
    StartRoutine(ConnectCards());
    UpdateState();
    canvas->SetEnabled(false);
}

void TechTreeUi::CreateCard(int entry)
{
    TechTreeEntryPanel& card =
        Instantiate(*entryPanelPrefab, {.parent = &*panelContainer}).GetComponent<TechTreeEntryPanel>();
    card.SetEntry(*techTree, entry);
    // Stored only once SetEntry has succeeded; an entry that throws there keeps an empty place,
    // which UpdateState passes over.
    entryPanels[entry] = card;
}

/// Whoever is attacked meanwhile has to decide that first.
void TechTreeUi::Update()
{
    // Without the first check Hide would release the camera's lock in every frame of a battle
    // screen, even with this one closed.
    if (canvas->IsEnabled() && StartBattleUi::IsOpen())
        Hide();
}

void TechTreeUi::Show()
{
    canvas->SetEnabled(true);
    // A plain flag, not a count: Hide releases it whoever has set it.
    CommandRoomMainCamera::instance->isLocked = true;
}

void TechTreeUi::Hide()
{
    canvas->SetEnabled(false);
    CommandRoomMainCamera::instance->isLocked = false;
}

void TechTreeUi::UpdateState()
{
    const int team = CampaignBase::instance->playerTeam;
    for (int entry = 0; entry < static_cast<int>(entryPanels.size()); ++entry)
        if (const Ref<TechTreeEntryPanel>& card = entryPanels[entry])
        {
            // Asked first, since an owned entry is never available. A card that is neither keeps
            // its look, and none is ever set back to locked.
            if (TechManager::IsTechIdUnlocked(team, techTree->entries[entry].techId))
                card->OnUnlocked();
            else if (techTree->IsAvailableForUnlock(team, entry))
                card->OnAvailable();
        }
}

/// The layout has given everything its size by then.
Routine TechTreeUi::ConnectCards()
{
    co_await NextFrame();
    for (const Ref<TechTreeEntryPanel>& card : entryPanels)
        if (card)
            card->SetupHoverPanelPosition();
    // A parent outside the list makes at throw within the guard of its own arrow, a negative one
    // as well, since it turns into a huge index.
    for (std::size_t entry = 0; entry < entryPanels.size(); ++entry)
        for (const int parent : techTree->entries[entry].parents)
            Guard(*this, "CreateArrow", [&] { CreateArrow(*entryPanels.at(parent), *entryPanels[entry]); });
}

void TechTreeUi::CreateArrow(const TechTreeEntryPanel& from, const TechTreeEntryPanel& to) const
{
    const Vector2 start = from.GetArrowOutputPosition(), way = to.GetArrowInputPosition() - start;
    RectTransform& arrow =
        *RectTransform::Cast(&Instantiate(*arrowPrefab, {.parent = &*panelContainer}).GetTransform());
    arrow.SetAnchoredPosition(start);
    // Expects a prefab that points right and starts at its pivot. From (100, -50) to (100, -150)
    // the way is (0, -100), which gives -90 degrees and a length of 100.
    arrow.SetLocalRotation(Quaternion::Euler({0, 0, std::atan2(way.y, way.x) * degreesPerRadian}));
    arrow.SetSize(0, Length(way));
    arrow.SetSiblingIndex(0); // below the cards
}
