#pragma once

#include "engine/scene/Behaviour.h"

class Button;
class Text;

/// One of the three tasks of every day, as a row with its counter.
class DailyTask : public Behaviour
{
public:
    enum Kind
    {
        PrimaryKillTask,
        BombKillTask,
        TimeTask
    };

    static void Describe(Class<DailyTask>& type);

    void Awake() override;
    void Update() override;

    std::string GetMark() const; // is stored once the reward has been taken

    Kind kind = PrimaryKillTask;
    Ref<Button> receiveBtn;
    Ref<GameObject> receiveImg;
    Ref<Text> curcurCount; // how much of it is done
};
void Describe(Enum<DailyTask::Kind>& type);

/// A screen with the three tasks, which asks before it pays.
class DailyTaskScreen : public Behaviour
{
public:
    static void Describe(Class<DailyTaskScreen>& type);

    void OnClickGetTaskExpShowMsg(int task);
    void OnClickSingleEXP();
    void CloseMsg() { m_TaskMsgPanel->SetActive(false); }

    std::vector<Ref<DailyTask>> m_Tasks;
    Ref<GameObject> m_TaskMsgPanel;

protected:
    static constexpr int EXPERIENCE = 50; // for each of them
    virtual void Pay() = 0;               // and save

private:
    int TaskIndex = 0;
};
