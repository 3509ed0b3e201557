/*
 * Checks the signs that guide the player: objectives in their list and in the picture, flag
 * arrows, and warnings of enemies who are making him out. Each test loads its own level, puts
 * things at known places around the player, and reads the panels' objects directly. Several checks
 * rest on where he looks: what lies towards +z is ahead of him, what lies towards -z is behind.
 */
#include "support/PlayedLevel.h"

#include "ai/bots/AiActorController.h"
#include "battle/ActorManager.h"
#include "engine/input/Input.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "player/keys/TamberInput.h"
#include "soldiers/Actor.h"
#include "ui/guides/DetectionBlip.h"
#include "ui/guides/DetectionIndicator.h"
#include "ui/guides/DetectionUi.h"
#include "ui/guides/ObjectiveEntry.h"
#include "ui/guides/ObjectiveUi.h"
#include "ui/hud/ScoreboardUi.h"
#include "ui/map/MinimapUi.h"

#include <gtest/gtest.h>

#include <algorithm>

TEST(ObjectiveUi, LeadsToThePlacesInTheirOrder)
{
    const PlayedLevel level("outpost");
    const Vector3 start = level.soldier->Position();
    // The entries are made in the reverse of the expected order, so the list comes out right only
    // if SortEntries really sorts. The one without a place belongs at the end.
    ObjectiveEntry& plain = ObjectiveUi::CreateObjective("survive");
    ObjectiveEntry& south = ObjectiveUi::CreateObjective("south", start + Vector3{0, 0, -60});
    ObjectiveEntry& north = ObjectiveUi::CreateObjective("north", start + Vector3{0, 0, 60});
    ObjectiveUi::SortEntries();
    std::vector<std::string> rows;
    // Children of the container that are no entries are passed over.
    for (Transform* const row : ObjectiveUi::instance->container->GetChildren())
        if (const Ref<ObjectiveEntry> entry = row->FindComponent<ObjectiveEntry>())
            rows.push_back(entry->text->text);
    EXPECT_EQ(rows, (std::vector<std::string>{"north", "south", "survive"}));

    TestLevel::Run(0.1f);
    EXPECT_TRUE(north.worldIndicator->GetGameObject().IsActive());
    EXPECT_EQ(north.distanceText->text, "60 m");
    EXPECT_FALSE(south.worldIndicator->GetGameObject().IsActive()) << "behind him";
    EXPECT_FALSE(plain.worldIndicator->GetGameObject().IsActive());

    north.SetCompleted();
    EXPECT_FALSE(north.indicatorLine->GetGameObject().IsActive());
    north.SetUncleared();
    EXPECT_TRUE(north.indicatorLine->GetGameObject().IsActive());
    north.Remove();
    // A frame passes after the removal before the entries are counted; the one to the south and
    // the one without a place remain.
    TestLevel::Run(0.1f);
    ObjectiveUi::SortEntries();
    EXPECT_EQ(ObjectiveUi::instance->entries.size(), 2u);

    // The same key can open either panel, and this choice decides which. It is static and would
    // outlive the level, so the last line sets it back for other tests.
    ScoreboardUi::activeScoreboardType = ActiveScoreboardUI::Objective;
    Input::Press(TamberInput::GetInput(KeyBinds::Scoreboard).posKeyCode);
    TestLevel::Run(0.1f);
    EXPECT_TRUE(ObjectiveUi::instance->GetComponent<Canvas>().IsEnabled());
    EXPECT_FALSE(ScoreboardUi::IsOpen());
    ScoreboardUi::activeScoreboardType = ActiveScoreboardUI::Scoreboard;
}

TEST(ObjectiveUi, PointsIntoThePictureWhereALevelHasNoMap)
{
    const PlayedLevel level;
    const ObjectiveEntry& north =
        ObjectiveUi::CreateObjective("north", level.soldier->Position() + Vector3{0, 0, 60});
    PlayedLevel::Hold(KeyCode::M, 0.2f);
    EXPECT_FALSE(MinimapUi::instance->isSmallMap);
    EXPECT_TRUE(north.worldIndicator->GetGameObject().IsActive());
}

TEST(FlagArrow, KeepsPlacesApartAndTheCrosshairClear)
{
    const PlayedLevel level("outpost");
    Ref<Actor>(level.soldier)->SetPositionAndRotation({-125, 30, -28}, Quaternion::Euler({0, 90, 0}));
    TestLevel::Run(0.2f);
    const Ref<GameObject> canvas = GameObject::Find("Flag Arrows(Clone)");
    const Rect screen = RectOf(canvas->GetComponent<Canvas>()).GetBounds();
    std::vector<Rect> shown;
    for (const Ref<Image>& part : canvas->FindAllInChildren<Image>())
        shown.push_back(RectOf(*part).GetBounds());
    // With nothing shown, the loops below would pass without having checked anything.
    EXPECT_FALSE(shown.empty());
    for (std::size_t i = 0; i < shown.size(); ++i)
    {
        // The middle of the screen is its lower corner plus half its size, and the crosshair is
        // there.
        EXPECT_FALSE(shown[i].Contains(screen.GetMin() + screen.GetSize() * 0.5f));
        // Each pair is compared once: of three parts, 1 with 0, then 2 with 0 and 1.
        for (std::size_t k = 0; k < i; ++k)
            EXPECT_FALSE(shown[i].Overlaps(shown[k])) << i << " lies on " << k;
    }
}

TEST(DetectionUi, PointsToWhoeverMakesThePlayerOut)
{
    const PlayedLevel level;
    const auto search = [&](const Vector3& place) -> AiActorController& {
        AiActorController& bot = *ActorManager::FindBot(TestLevel::AddSoldier(1, place));
        // The old target is dropped first, so that the player is a new one who must be detected,
        // and slowly.
        bot.DropTarget();
        bot.ActivateSlowTargetDetection(0.1f);
        bot.SetTarget(*level.soldier);
        return bot;
    };
    const DetectionUi& warnings = *DetectionUi::instance;
    const auto count = [](const auto& pool) {
        return std::ranges::count_if(pool, [](const auto& one) { return one->GetGameObject().IsActive(); });
    };
    const AiActorController& ahead = search({0, 0, 15});
    search({0, 0, -15});
    // No frame has run since the bots took their target, so the warnings must appear at once.
    // Their angles are read only after a short run.
    EXPECT_EQ(count(warnings.indicators), 2);
    EXPECT_EQ(count(warnings.blips), 1) << "nothing flashes behind him";
    TestLevel::Run(0.05f);
    const auto getAngle = [&](int slot) {
        // DeltaAngle takes the short way round, so 359 degrees counts as 1 and 181 as 179. Without
        // it, a chevron slightly left of the top would seem far off.
        return std::abs(
            DeltaAngle(0, warnings.indicators[slot]->GetTransform().GetLocalRotation().GetEuler().z));
    };
    EXPECT_NEAR(getAngle(0), 0, 2);
    EXPECT_NEAR(getAngle(1), 180, 2);

    // Four more make six searchers, one more than the pool holds.
    for (const float x : {3.0f, 6.0f, 9.0f, 12.0f})
        search({x, 0, 15});
    EXPECT_EQ(count(warnings.indicators), DetectionUi::POOL_SIZE);
    EXPECT_FALSE(warnings.IsTrackingDetectionOf(ahead)) << "the sixth takes the first one's place";

    DetectionIndicator& chevron = *warnings.indicators[1];
    const auto measure = [&](float progress) {
        chevron.SetProgress(progress);
        return chevron.mask->GetTransform().GetLocalScale().x;
    };
    // The expected values fit p / (2 - p) with p kept between 0.01 and 1: 2 is cut to 1 and gives
    // 1, 0.5 / 1.5 gives a third, and 0 is raised to 0.01, which gives 0.01 / 1.99 = 1 / 199.
    EXPECT_EQ(measure(2), 1);
    EXPECT_NEAR(measure(0.5f), 1 / 3.0f, 1e-4f);
    EXPECT_NEAR(measure(0), 1 / 199.0f, 1e-4f);
}
