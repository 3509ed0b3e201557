/*
 * Keeps a row for each listed fighter in one of two team lists and shows them while the key is
 * held or after a tap. Events add rows and update them even while the board is closed; the layout
 * is worked out only while it is open. The order of entriesOfTeam and the order of the rows in the
 * panels have to agree, since a changed row is placed by its position in the list.
 */
#include "ui/hud/ScoreboardUi.h"

#include "battle/ActorManager.h"
#include "battle/BattleNews.h"
#include "battle/CurrentBattle.h"
#include "core/CalderscriptEvents.h"
#include "engine/input/Input.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollRect.h"
#include "player/keys/TamberInput.h"
#include "soldiers/Fighter.h"
#include "ui/hud/ScoreboardActorEntry.h"

#include <algorithm>

void ScoreboardUi::Describe(Class<ScoreboardUi>& type)
{
    type.Field("scoreboardEntryPrefab", &ScoreboardUi::scoreboardEntryPrefab);
    type.Field("team0Panel", &ScoreboardUi::team0Panel);
    type.Field("team1Panel", &ScoreboardUi::team1Panel);
    type.Field("team0Sheet", &ScoreboardUi::team0Sheet);
    type.Field("team1Sheet", &ScoreboardUi::team1Sheet);
    type.Field("veil", &ScoreboardUi::veil);
    type.Method("Tap", &ScoreboardUi::Tap);
}

void ScoreboardUi::Awake()
{
    instance = *this;
    canvas = FindComponent<Canvas>();
    canvas->SetEnabled(false);
    // Actors that FindBot doesn't know get no row.
    gameEvents.onActorCreated.AddListener(*this, [](const Ref<Fighter>& actor) {
        if (ActorManager::FindBot(*actor))
            AddEntryForActor(*actor);
    });
    battleNews.onRecordChanged.AddListener(*this, [this](const Ref<Fighter>& actor) { Update(*actor); });
}

void ScoreboardUi::Update()
{
    // Escape is left out because CanEscape asks for isTapped: cleared here first, the key would no
    // longer count as closing the board.
    const bool wasOpen = canvas->IsEnabled(),
               isKeyPressed = Input::IsAnyKeyDown() && !Input::GetKeyDown(KeyCode::Escape);
    if (isKeyPressed || std::ranges::any_of(Input::GetTouches(), &Input::Touch::hasBegun))
        isTapped = false;
    canvas->SetEnabled(activeScoreboardType == ActiveScoreboardUI::Scoreboard &&
                       (isTapped || TamberInput::GetButton(KeyBinds::Scoreboard)));
    if (!canvas->IsEnabled())
        return;
    // Rows without an actor have to go first: they would count towards the row height, and
    // ShowPlayer reads through each actor.
    DropMissing();
    Arrange();
    // Only on opening, or the list would jump back to the player in every frame while he scrolls.
    if (!wasOpen)
        ShowPlayer();
}

/// Whoever a script has removed has no row any more.
void ScoreboardUi::DropMissing()
{
    for (auto& entries : entriesOfTeam)
        std::erase_if(entries, [](const Ref<ScoreboardActorEntry>& entry) {
            const bool isMissing = !entry->actor;
            // Removed at once, as Arrange walks the children of the panels right afterwards.
            if (isMissing)
                DestroyNow(entry->GetGameObject());
            return isMissing;
        });
}

/// His row may lie below the edge.
void ScoreboardUi::ShowPlayer() const
{
    Canvas::ArrangeAll(); // it has just opened
    // The player is whoever isn't controlled by the computer.
    for (const auto& entries : entriesOfTeam)
        for (const Ref<ScoreboardActorEntry>& entry : entries)
            if (!entry->actor->aiControlled)
                entry->GetGameObject().FindInParents<ScrollRect>()->Reveal(RectOf(*entry));
}

/// Below whoever has won. Rows get lower where there are many; what still finds no place can be scrolled.
void ScoreboardUi::Arrange() const
{
    const float top = CurrentBattle::gameOver ? 212 : 176;
    constexpr float head = 48, foot = 12, edge = 24, experience = 110, lowest = 18, highest = 34;
    // With a height of 720 during battle, 720 - 176 - 24 leaves 520.
    const float space = RectOf(*this).GetRect().height - top - (CurrentBattle::gameOver ? experience : edge);
    // Both teams use the larger count, so their sheets match. At least 1 keeps the division below
    // from dividing by zero.
    const auto rows =
        static_cast<float>(std::max({entriesOfTeam[0].size(), entriesOfTeam[1].size(), std::size_t{1}}));
    // Of those 520, 460 remain for rows. 10 rows would get 46, are held to 34, and need a sheet of
    // 400. 40 rows would get 11.5, are raised to 18, and need 780, so the sheet stops at 520 and
    // the rest scrolls.
    const float height = std::clamp((space - head - foot) / rows, lowest, highest),
                sheet = std::min(space, head + foot + rows * height);
    for (const Ref<RectTransform>& one : {team0Sheet, team1Sheet})
    {
        one->SetAnchoredPosition({one->GetAnchoredPosition().x, -top});
        one->SetSize(1, sheet);
    }
    // Each child of a panel must be a row. The second, fourth and so on are striped, by their
    // place and not by their fighter.
    for (const Ref<RectTransform>& panel : {team0Panel, team1Panel})
        for (Transform* const row : panel->GetChildren())
            row->GetComponent<ScoreboardActorEntry>().Arrange(height, row->GetSiblingIndex() % 2 == 1);
    veil->SetActive(!CurrentBattle::gameOver); // the end of a battle has its own
}

bool ScoreboardUi::IsOpen()
{
    return instance && instance->canvas->IsEnabled();
}

void ScoreboardUi::AddEntryForActor(Fighter& actor)
{
    // There are just two lists, so a fighter of another team gets no row.
    if (!instance || actor.team < 0 || actor.team > 1)
        return;
    const Ref<RectTransform>& panel = actor.team == 1 ? instance->team1Panel : instance->team0Panel;
    ScoreboardActorEntry& entry = Instantiate(*instance->scoreboardEntryPrefab, {.parent = &*panel});
    entry.GetGameObject().SetActive(true);
    entry.SetActor(actor);
    if (!actor.aiControlled)
        entry.EnableHighlight();
    // The new row joins at the end; sorting waits for the next changed record in this team.
    instance->entriesOfTeam.at(actor.team).emplace_back(entry);
}

/// Only his row moves.
void ScoreboardUi::Update(Fighter& actor)
{
    for (auto& entries : entriesOfTeam)
    {
        const auto isHis = [&](const auto& entry) { return entry->actor == Ref<Fighter>(actor); };
        const auto found = std::ranges::find_if(entries, isHis);
        if (found == entries.end())
            continue;
        // A copy, because sorting moves the elements and the iterator would then point at
        // whichever row has landed there.
        const Ref<ScoreboardActorEntry> entry = *found;
        entry->Refresh();
        // Equal scores keep their order. With 9, 7 and 7, if the last rises to 8 the list becomes
        // 9, 8, 7 and his row moves from place 2 to 1. Moving one row is enough as long as the
        // others were in order before.
        std::ranges::stable_sort(entries, std::ranges::greater(),
                                 [](const auto& other) { return other->sortScore; });
        entry->GetTransform().SetSiblingIndex(
            static_cast<int>(std::ranges::find_if(entries, isHis) - entries.begin()));
    }
}
