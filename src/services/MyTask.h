#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Event.h"
#include "engine/scene/Routine.h"

#include <memory>

/// Runs the routines of all tasks. It comes with the first one and stays.
class MyTaskManager : public Behaviour
{
public:
    struct TaskState
    {
        enum State
        {
            Running,
            Paused,
            Stopped,
            Finished
        };

        explicit TaskState(Routine routine) : routine(std::move(routine)) {}

        Routine routine;
        State state = Running;
        Event<bool> onFinished;
    };

    static MyTaskManager& Get();
    void Begin(const std::shared_ptr<TaskState>& task) { StartRoutine(Monitor(task)); }

private:
    Routine Monitor(std::shared_ptr<TaskState> task);
};

/// Work that goes on whatever becomes of the object that wanted it, unless it is paused, and says when it is
/// over.
class MyTask
{
public:
    explicit MyTask(Routine routine, bool autoStart = true);

    void Start();
    void Pause() { task->state = MyTaskManager::TaskState::Paused; }
    void Resume();
    void Finish() { task->state = MyTaskManager::TaskState::Finished; } // before its time
    MyTaskManager::TaskState::State GetState() const { return task->state; }
    Event<bool>& OnFinished() { return task->onFinished; }

private:
    std::shared_ptr<MyTaskManager::TaskState> task;
};

/// For trying tasks out: one that takes twenty seconds and logs what it does.
class UseTask : public Behaviour
{
public:
    void Start() override;

private:
    Routine TaskOne();
};
