#pragma once

#include "engine/scene/Behaviour.h"

#include <ctime>

class Sprite;

enum class TaskType
{
    OnLine,
    ComingFight,
    KillEnmy
};
void Describe(Enum<TaskType>& type);

enum TaskStatus // is stored as a number
{
    InProgress,
    Completed,
    Claimed
};

/// How far the player is with a task.
struct TaskSave
{
    static void Describe(Class<TaskSave>& type);

    int progress = 0;
    bool isClaimed = false;
    int status = InProgress;
};

/// Something to do today.
struct Task
{
    static constexpr int ONCE_A_DAY = 50; // what those pay that don't begin anew at once

    static void Describe(Class<Task>& type);
    void Complete();

    std::string description; // with a place for the progress
    int id = 0;
    TaskType taskType = TaskType::OnLine;
    int targetProgress = 1, expReward = 0; // the latter for the league
    Ref<Sprite> icon;
    TaskSave taskSave;
};

/// What the player is asked to do today, and how far he is.
class TaskSystem : public Behaviour
{
public:
    static void Describe(Class<TaskSystem>& type);

    void Awake() override;
    void Start() override { BeginSession(); }

    void AddTaskProgress(TaskType type, int newProgress);
    void ClaimRewards(Task& task);
    static bool isSameDay();

    static inline Ref<TaskSystem> ins;

    std::vector<Task> tasks; // in the order in which they are saved

private:
    void BeginSession();
    void StoreTasks() const; // what follows has to save it
    void LoadTasks();
    void ClearTasks();
    static void StoreDay(std::time_t now);
};
