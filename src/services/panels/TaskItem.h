#pragma once

#include "engine/scene/Behaviour.h"

class Button;
class Image;
class Text;
struct Task;

/// One of today's tasks, as a row of a list.
class TaskItem : public Behaviour
{
public:
    static void Describe(Class<TaskItem>& type);

    void Init(int place); // among all tasks
    void Update() override;

    Ref<Image> taskIcon;
    Ref<Text> desText, rewardText, proText;
    Ref<Button> getButton, goButton;

private:
    Task& GetTask() const;

    int place = 0;
};
