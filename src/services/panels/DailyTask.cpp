/*
 * Shows the daily tasks as rows and pays for each once. A row compares its counter with the target
 * in every frame and shows the button, the sign that it is taken, or neither. A click goes up to
 * the DailyTaskScreen, which remembers the task and opens its message; confirming there stores the
 * row's mark and calls Pay.
 */
#include "services/panels/DailyTask.h"

#include "engine/files/Preferences.h"
#include "engine/scene/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"
#include "services/RunForever.h"
#include "services/SuperMacthMangger.h"

namespace
{
struct Counter
{
    int (*count)();
    int target;
    const char *before, *after; // the numbers
};
// Must stay in the order of DailyTask::Kind, which Update uses as the index.
constexpr Counter counters[]{
    {RunForever::GetPrimaryKillCount, RunForever::MOST_PRIMARY_KILLS, "突击步枪击败", "敌人"},
    {RunForever::GetBombKillCount, RunForever::MOST_BOMB_KILLS, "手雷击败", "敌人"},
    {[] { return SuperMacthMangger::instance->OnlineMin; }, SuperMacthMangger::MOST_MINUTES, "在线时长",
     "分钟"}};
} // namespace

void Describe(Enum<DailyTask::Kind>& type)
{
    type.Value("PrimaryKillTask", DailyTask::PrimaryKillTask);
    type.Value("BombKillTask", DailyTask::BombKillTask);
    type.Value("TimeTask", DailyTask::TimeTask);
}

void DailyTask::Describe(Class<DailyTask>& type)
{
    type.Field("kind", &DailyTask::kind);
    type.Field("receiveBtn", &DailyTask::receiveBtn);
    type.Field("receiveImg", &DailyTask::receiveImg);
    type.Field("curcurCount", &DailyTask::curcurCount);
}

void DailyTask::Awake()
{
    receiveBtn->onClick.AddListener(
        *this, [this] { GetGameObject().FindInParents<DailyTaskScreen>()->OnClickGetTaskExpShowMsg(kind); });
    Update();
}

std::string DailyTask::GetMark() const
{
    // The kind goes in as a number, "Task0" to "Task2". Reordering the kinds would hand stored
    // marks to other tasks.
    return "Task" + std::to_string(kind);
}

/// What was taken today stays so, though the minutes begin anew with each start of the game.
void DailyTask::Update()
{
    const Counter& counter = counters[kind];
    const bool isTaken = Preferences::Has(GetMark());
    // A taken task shows its target, such as 10/10 minutes, even when OnlineMin is back at 0. One
    // not yet taken shows the true count, which may exceed the target.
    const int count = isTaken ? counter.target : counter.count();
    receiveImg->SetActive(isTaken);
    receiveBtn->GetGameObject().SetActive(!isTaken && count >= counter.target);
    curcurCount->text = Texts::GetValue(counter.before) + "(" + std::to_string(count) + "/" +
                        std::to_string(counter.target) + ")" + Texts::GetValue(counter.after);
}

void DailyTaskScreen::Describe(Class<DailyTaskScreen>& type)
{
    type.Field("m_Tasks", &DailyTaskScreen::m_Tasks);
    type.Field("m_TaskMsgPanel", &DailyTaskScreen::m_TaskMsgPanel);
    type.Method("OnClickSingleEXP", &DailyTaskScreen::OnClickSingleEXP);
    type.Method("CloseMsg", &DailyTaskScreen::CloseMsg);
}

void DailyTaskScreen::OnClickGetTaskExpShowMsg(int task)
{
    // The row sends its kind, which later serves as a place in m_Tasks, so that list must follow
    // the order of the kinds.
    TaskIndex = task;
    m_TaskMsgPanel->SetActive(true);
}

/// A new day may have begun since he was asked.
void DailyTaskScreen::OnClickSingleEXP()
{
    CloseMsg();
    const DailyTask& task = *m_Tasks.at(TaskIndex);
    // The button is active only if the row's last Update found the target reached and no mark.
    if (!task.receiveBtn->GetGameObject().IsActiveSelf())
        return;
    // The mark is set before Pay, which has to save both.
    Preferences::SetText(task.GetMark(), task.GetMark());
    Pay();
}
