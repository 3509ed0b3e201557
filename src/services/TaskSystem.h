#pragma once

enum class TaskType
{
    KillEnmy = 2
};

/// What the player is asked to do today.
class TaskSystem
{
public:
    static void AddTaskProgress(TaskType, int /*newProgress*/) {}
};
