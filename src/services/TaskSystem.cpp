#include "services/TaskSystem.h"

#include "core/PlayerMoments.h"
#include "engine/content/Record.h"
#include "engine/files/ContentError.h"
#include "engine/files/Preferences.h"
#include "engine/platform/Log.h"
#include "engine/scene/Scene.h"
#include "game/GameManager.h"
#include "services/WallClock.h"
#include "services/panels/SuperLeague.h"

#include <cmath>

namespace
{
struct TaskSaveWrapper
{
    static void Describe(Class<TaskSaveWrapper>& type)
    {
        type.Field("taskSaves", &TaskSaveWrapper::taskSaves);
    }

    std::vector<TaskSave> taskSaves;
};
} // namespace

void Describe(Enum<TaskType>& type)
{
    type.Value("OnLine", TaskType::OnLine);
    type.Value("ComingFight", TaskType::ComingFight);
    type.Value("KillEnmy", TaskType::KillEnmy);
}

void TaskSave::Describe(Class<TaskSave>& type)
{
    type.Field("progress", &TaskSave::progress);
    type.Field("isClaimed", &TaskSave::isClaimed);
    type.Field("status", &TaskSave::status);
}

void Task::Describe(Class<Task>& type)
{
    type.Field("description", &Task::description);
    type.Field("id", &Task::id);
    type.Field("taskType", &Task::taskType);
    type.Field("targetProgress", &Task::targetProgress);
    type.Field("expReward", &Task::expReward);
    type.Field("icon", &Task::icon);
}

void Task::Complete()
{
    if (taskSave.progress >= targetProgress && !taskSave.isClaimed)
        taskSave.status = Completed;
}

void TaskSystem::Describe(Class<TaskSystem>& type)
{
    type.Field("tasks", &TaskSystem::tasks);
}

/// A game that runs past midnight finds new tasks in the menu.
void TaskSystem::Awake()
{
    ins = *this;
    Scene::OnLoaded().AddListener(*this, [this](const Ref<Scene>&) {
        if (GameManager::IsInMainMenu() && Preferences::Has("NowTime"))
            BeginSession();
    });
}

void TaskSystem::BeginSession()
{
    if (Preferences::Has("NowTime") && isSameDay())
        return LoadTasks();
    Preferences::SetText("NowTime", "111");
    StoreDay(WallClock::Now());
    ClearTasks();
    AddTaskProgress(TaskType::OnLine, 1);
}

bool TaskSystem::isSameDay()
{
    return WallClock::IsToday(static_cast<std::time_t>(Preferences::GetFloat("lastDay")));
}

/// A float is up to a minute off, which must not make it another day.
void TaskSystem::StoreDay(std::time_t now)
{
    float day = static_cast<float>(now);
    if (!WallClock::IsToday(static_cast<std::time_t>(day)))
        day = std::nextafter(day, static_cast<double>(day) < static_cast<double>(now) ? INFINITY : 0.0f);
    Preferences::SetFloat("lastDay", day);
}

/// Another game may have brought him further since.
void TaskSystem::AddTaskProgress(TaskType type, int newProgress)
{
    LoadTasks();
    for (Task& task : tasks)
    {
        if (task.taskType != type)
            continue;
        task.taskSave.progress += newProgress;
        task.Complete();
    }
    StoreTasks();
    Preferences::Save();
}

/// All of it is saved in one stroke: a game that is killed has paid once or not at all.
void TaskSystem::ClaimRewards(Task& task)
{
    LoadTasks(); // he may have taken them in another game
    if (task.taskSave.status != Completed || task.taskSave.isClaimed)
        return;
    if (task.expReward == Task::ONCE_A_DAY)
        task.taskSave = {task.taskSave.progress, true, Claimed};
    else
        task.taskSave = {};
    StoreTasks();
    SuperLeague::AddExp(task.expReward);
    playerMoments.onTaskRewarded.Raise();
}

void TaskSystem::ClearTasks()
{
    for (Task& task : tasks)
        task.taskSave = {};
    StoreTasks();
}

void TaskSystem::StoreTasks() const
{
    TaskSaveWrapper wrapper;
    for (const Task& task : tasks)
        wrapper.taskSaves.push_back(task.taskSave);
    Preferences::SetText("SavedTasks", PrintRecord(wrapper));
    const auto rewards =
        std::ranges::count(tasks, +Completed, [](const Task& task) { return task.taskSave.status; });
    Preferences::SetInt("TaskNum", static_cast<int>(rewards));
}

/// Records go by their places. Those of tasks that no longer exist are passed over.
void TaskSystem::LoadTasks()
try
{
    const std::string saved = Preferences::GetText("SavedTasks");
    if (saved.empty())
        return;
    const auto saves = ReadRecord<TaskSaveWrapper>(saved).taskSaves;
    for (std::size_t i = 0; i < std::min(saves.size(), tasks.size()); ++i)
        tasks[i].taskSave = saves[i];
}
catch (const ContentError& error)
{
    Log(LogKind::Warning, std::string("the saved tasks can't be read: ") + error.what());
}
