#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/types/EnumType.h"

#include <string>
#include <vector>

class AudioClip;
class SpriteActorDatabase;

/// A conversation: who says what, how he looks meanwhile, and what brings the next line.
class DialogRecord : public Component
{
public:
    static void Describe(Class<DialogRecord>& type);

    enum class Trigger
    {
        PlayerInput,
        Automatic,
        AnimationTriggered
    };
    enum class Effect
    {
        None,
        Flash,
        FadeIn,
        FadeOut
    };
    struct ActorAction
    {
        static void Describe(Class<ActorAction>& type);

        int actorIndex = 0;
        std::string actionName; // of a pose
    };
    struct Line
    {
        static void Describe(Class<Line>& type);

        bool showDialogPanel = true, clearText = true; // otherwise it follows the line before
        std::string character;                         // empty: the same as before
        std::string text;
        int actorIndex = 0; // who speaks
        std::vector<ActorAction> actorActions;
        Ref<AudioClip> sound;
        Effect effect = Effect::None;
        Trigger nextLineTrigger = Trigger::PlayerInput;
        float nextLineDelay = 0; // seconds from its start
    };

    std::vector<Ref<SpriteActorDatabase>> spriteDatabases;
    std::vector<Line> lines;
};
void Describe(Enum<DialogRecord::Trigger>& type);
void Describe(Enum<DialogRecord::Effect>& type);
