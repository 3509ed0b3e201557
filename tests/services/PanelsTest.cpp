/*
 * Checks three helpers of the user interface: the panels that UIManager shows by kind, the
 * darkening of a picture, and a task that wraps a routine. Each test starts the game first and
 * then works on the objects directly. The task is driven frame by frame with a routine that counts
 * its own frames, so that one can read off where it was stopped.
 */
#include "engine/content/Template.h"
#include "engine/scene/Instantiate.h"
#include "support/TestLevel.h"

#include "engine/Engine.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Routine.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"
#include "services/MyTask.h"
#include "services/panels/ChangePic.h"
#include "services/panels/UIManager.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace
{
/// Counts frames for as long as it is asked to.
struct Counter : Component
{
    // The count goes up when the routine is resumed, not when it is started, so after the first
    // step it is still 0. Count(6) ends on the resumption that makes it 6.
    Routine Count(int frames)
    {
        for (; count < frames; ++count)
            co_await NextFrame();
    }
    int count = 0;
};
} // namespace

// Showing a kind twice creates one panel, and closing hides it without destroying it. The
// reference to the panel is used until the end of the pass and relies on that.
TEST(Panels, OfEachKindThereIsOneThatComesBack)
{
    TestLevel::StartGame();
    Engine::Run(0.1f);
    UIManager& panels = *UIManager::GetInstance();
    const struct
    {
        UIType kind;
        const char* heading;
        bool clicks;
    } cases[]{{UIType::MatchSettlePanel, "结算", false},
              {UIType::ShopPanel, "商店", true},
              {UIType::HeroPanel, "英雄", true},
              {UIType::SystemPanel, "系统", false},
              {UIType::MatchResultPanel, "比赛结果", false},
              {UIType::LoginPanel, "登录", true},
              {UIType::GuidePanel, "指南", true},
              {UIType::RankPanel, "军衔", true},
              {UIType::OpenRoomPanel, "创建房间", false}};
    for (const auto& [kind, heading, clicks] : cases)
    {
        SCOPED_TRACE(heading);
        // Silences what an earlier pass has played, so that a sound after OnClose can only come
        // from this panel.
        panels.m_pUIAudioSource->Stop();
        // Counted anew for each kind, since the panels of earlier passes are hidden but not
        // destroyed.
        const std::size_t before = World::FindAll<UIBase>().size();
        panels.ShowSignalSurface(kind, "first");
        panels.ShowSignalSurface(kind, "second");
        const auto all = World::FindAll<UIBase>();
        ASSERT_EQ(all.size(), before + 1);
        const auto isKind = [kind = kind](const Ref<UIBase>& panel) { return panel->m_eUIType == kind; };
        UIBase& panel = **std::ranges::find_if(all, isKind);
        EXPECT_EQ(panel.heading->text, heading);
        // The second call finds the panel open and leaves its text alone. Once it has been closed,
        // "third" does replace it.
        EXPECT_EQ(panel.content->text, "first") << "it was there already";
        panel.OnClose();
        EXPECT_FALSE(panel.GetGameObject().IsActive());
        EXPECT_EQ(panels.m_pUIAudioSource->IsPlaying(), clicks);
        panels.ShowSignalSurface(kind, "third");
        EXPECT_EQ(panel.content->text, "third");
        // The other way to hide it, by kind instead of through the panel itself.
        panels.HideSingleSurface(kind);
        EXPECT_FALSE(panel.GetGameObject().IsActive());
    }
}

// No frame runs in between: adding the component darkens the picture at once, and disabling it
// brings the old colour back at once. Alpha stays at 0.8 throughout.
TEST(ChangePic, DarkensItsPictureWhileItIsEnabled)
{
    TestLevel::StartGame();
    GameObject& object = Instantiate(ReadTemplate(R"({ "transform": "RectTransform" })", "reward"));
    // The picture and its colour must be there before ChangePic is added, as that is the colour it
    // has to restore.
    Image& image = object.AddComponent<Image>();
    image.color = {1, 0.5f, 0, 0.8f};
    ChangePic& pic = object.AddComponent<ChangePic>();
    EXPECT_LT(image.color.r, 0.5f);
    EXPECT_FLOAT_EQ(image.color.a, 0.8f);
    pic.SetEnabled(false);
    EXPECT_FLOAT_EQ(image.color.r, 1);
    EXPECT_FLOAT_EQ(image.color.g, 0.5f);
}

// All four rows run to the third of six frames, then change something and wait. Finishing is
// final: a Resume after it must not move the count beyond 3.
TEST(MyTask, SaysOnceThatItIsOver)
{
    TestLevel::StartGame();
    Engine::Run(0.1f);
    UIManager& listener = *UIManager::GetInstance();
    const struct
    {
        const char* what;
        void (*change)(MyTask& task);
        int frames; // that it runs until then, of six
        bool isOver;
    } cases[]{{"to its end", [](MyTask&) {}, 6, true},
              {"paused", [](MyTask& task) { task.Pause(); }, 3, false},
              {"paused for no time", [](MyTask& task) { task.Pause(), task.Resume(); }, 6, true},
              {"ended early", [](MyTask& task) { task.Finish(), task.Resume(); }, 3, true}};
    for (const auto& [what, change, frames, isOver] : cases)
    {
        SCOPED_TRACE(what);
        // The routine works on this object's count, so it is declared before the task and outlives
        // it.
        const auto counter = std::make_unique<Counter>();
        int heard = 0;
        MyTask task(counter->Count(6));
        // Adds 1 only when told true, so heard is the number of times the end was announced. It
        // has to be exactly 1, or 0 for the paused task.
        task.OnFinished().AddListener(listener, [&](bool isFinished) { heard += isFinished; });
        // Nobody starts the task here; it runs from its construction on.
        while (counter->count < 3)
            World::RunFrame(0.02f);
        change(task);
        // Ten frames are more than the three that are left, so a task that still runs is sure to
        // reach its end.
        for (int i = 0; i < 10; ++i)
            World::RunFrame(0.02f);
        EXPECT_EQ(counter->count, frames);
        EXPECT_EQ(heard, isOver);
        // The routine of the paused row is still waiting and refers to the counter, which goes at
        // the end of this pass. It is finished first and given two frames.
        task.Finish();
        World::RunFrame(0.02f);
        World::RunFrame(0.02f);
    }
}
