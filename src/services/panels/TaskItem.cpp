/*
 * Shows one task of TaskSystem as a row and passes its buttons on. Init ties the row to a place in
 * the list and must run once before the row is of use; Update then copies progress and status into
 * the texts and buttons. The row keeps the place and no copy of the task, so it follows what
 * TaskSystem changes.
 */
#include "services/panels/TaskItem.h"

#include "engine/scene/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "localisation/Texts.h"
#include "menus/MainMenu.h"
#include "services/TaskSystem.h"

void TaskItem::Describe(Class<TaskItem>& type)
{
    type.Field("taskIcon", &TaskItem::taskIcon);
    type.Field("desText", &TaskItem::desText);
    type.Field("rewardText", &TaskItem::rewardText);
    type.Field("proText", &TaskItem::proText);
    type.Field("getButton", &TaskItem::getButton);
    type.Field("goButton", &TaskItem::goButton);
}

Task& TaskItem::GetTask() const
{
    return TaskSystem::ins->tasks.at(place);
}

void TaskItem::Init(int itsPlace)
{
    // Comes first, because GetTask looks up the task by this place.
    place = itsPlace;
    taskIcon->sprite = GetTask().icon;
    rewardText->text = "x" + std::to_string(GetTask().expReward);
    goButton->onClick.AddListener(*this, [] { MainMenu::instance->OpenPanel(0); });
    getButton->onClick.AddListener(*this, [this] { TaskSystem::ins->ClaimRewards(GetTask()); });
    // Fills in the texts at once, so the row does not show its pattern's words until the next
    // Update.
    Update();
}

void TaskItem::Update()
{
    const Task& task = GetTask();
    const std::string progress = "<color=#EFA02D>" + std::to_string(task.taskSave.progress) + "</color>/" +
                                 std::to_string(task.targetProgress);
    std::string story = Texts::GetValue(task.description);
    // With 2 of 5 done, "{0}" becomes 2/5 with the 2 in colour. A text without the gap stays as it
    // is, and a second gap would not be filled.
    if (const std::size_t gap = story.find("{0}"); gap != std::string::npos)
        story.replace(gap, 3, progress);
    desText->text = story;
    proText->text = Texts::GetValue("进度") + progress;
    goButton->GetGameObject().SetActive(task.taskSave.status == InProgress);
    getButton->GetGameObject().SetActive(task.taskSave.status == Completed);
}
