/*
 * Drives a routine from a host object of its own, so that it doesn't depend on whoever started it.
 * Start hands the shared state to Monitor, which resumes the routine, waits as long as it asks and
 * looks at the state again before the next step. Monitor holds a share of the state, so the MyTask
 * itself may be gone by then, as in UseTask.
 */
#include "services/MyTask.h"

#include "engine/platform/Log.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"

MyTaskManager& MyTaskManager::Get()
{
    static Ref<MyTaskManager> singleton;
    if (!singleton)
    {
        GameObject& host = GameObject::Create("MyTaskManager");
        Scene::Keep(host);
        singleton = host.AddComponent<MyTaskManager>();
    }
    return *singleton;
}

Routine MyTaskManager::Monitor(std::shared_ptr<TaskState> task)
{
    // The first frame is left to the caller: a listener added right after the start, as in
    // UseTask, hears even of a routine that ends at once.
    co_await NextFrame();
    while (task->state == TaskState::Running || task->state == TaskState::Paused)
    {
        if (task->state == TaskState::Paused)
        {
            co_await NextFrame();
            continue;
        }
        task->routine.Resume();
        if (task->routine.IsDone())
            task->state = TaskState::Finished;
        else
            co_await task->routine.GetWait();
    }
    // Finish leads here too, but only after the wait in progress is over; listeners get true in
    // both cases.
    task->onFinished.Raise(true);
}

MyTask::MyTask(Routine routine, bool autoStart)
    : task(std::make_shared<MyTaskManager::TaskState>(std::move(routine)))
{
    if (autoStart)
        Start();
}

void MyTask::Start()
{
    task->state = MyTaskManager::TaskState::Running;
    MyTaskManager::Get().Begin(task);
}

void MyTask::Resume()
{
    if (task->state == MyTaskManager::TaskState::Paused)
        task->state = MyTaskManager::TaskState::Running;
}

void UseTask::Start()
{
    MyTask(TaskOne()).OnFinished().AddListener(*this, [](bool isFinished) {
        if (isFinished)
            Log("after 匿名 finished");
    });
}

Routine UseTask::TaskOne()
{
    constexpr double end = 20; // seconds
    do
    {
        co_await NextFrame();
        Log("TaskOne running");
        Log("Time.time:" + std::to_string(Time::now));
    } while (Time::now <= end);
    Log("TaskOne Finished");
}
