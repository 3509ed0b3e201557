#pragma once

#include "modes/missions/TriggeredComponent.h"
#include "ui/dialog/DialogRecord.h"

class DialogCanvas;
class ObjectiveEntry;

/// Plays a conversation as soon as no other is heard, and tells the mission when it is over.
class MissionConversation : public TriggeredComponent
{
public:
    static void Describe(Class<MissionConversation>& type);
    void OnTrigger(int triggerIndex) override;
    void Update() override;

    Ref<DialogCanvas> canvas; // off while nobody talks
    Ref<DialogRecord> dialog;
    std::string triggerWhenDone;

private:
    void BeginInTurn();

    bool isWaiting = false, isTalking = false;
};

/// A line on the radio.
class MissionRadio : public TriggeredComponent
{
public:
    static void Describe(Class<MissionRadio>& type);
    void OnTrigger(int triggerIndex) override;

    std::string pose, text, speaker;
    float seconds = 6;
};

/// Something to do in a mission: its first trigger asks for it, its second says that it is done.
class MissionObjective : public TriggeredComponent
{
public:
    static void Describe(Class<MissionObjective>& type);
    void OnTrigger(int triggerIndex) override;

    std::string text;

private:
    Ref<ObjectiveEntry> entry;
};
