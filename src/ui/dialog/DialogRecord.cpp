/*
 * Registers the names of a conversation's enumerators and fields with the engine's type
 * descriptions. A DialogRecord holds Lines and a Line holds ActorActions; each of the three
 * describes its own fields, and the two enums have free functions beside them. Each string is
 * spelled like the member it is bound to. A member added to one of these types stays out of its
 * description until it gets an entry here.
 */
#include "ui/dialog/DialogRecord.h"

#include "engine/audio/AudioClip.h"
#include "engine/scene/Class.h"
#include "ui/dialog/SpriteActorDatabase.h"

void Describe(Enum<DialogRecord::Trigger>& type)
{
    type.Value("PlayerInput", DialogRecord::Trigger::PlayerInput);
    type.Value("Automatic", DialogRecord::Trigger::Automatic);
    type.Value("AnimationTriggered", DialogRecord::Trigger::AnimationTriggered);
}

void Describe(Enum<DialogRecord::Effect>& type)
{
    type.Value("None", DialogRecord::Effect::None).Value("Flash", DialogRecord::Effect::Flash);
    type.Value("FadeIn", DialogRecord::Effect::FadeIn).Value("FadeOut", DialogRecord::Effect::FadeOut);
}

void DialogRecord::ActorAction::Describe(Class<ActorAction>& type)
{
    type.Field("actorIndex", &ActorAction::actorIndex);
    type.Field("actionName", &ActorAction::actionName);
}

void DialogRecord::Line::Describe(Class<Line>& type)
{
    type.Field("showDialogPanel", &Line::showDialogPanel);
    type.Field("clearText", &Line::clearText);
    type.Field("character", &Line::character);
    type.Field("text", &Line::text);
    type.Field("actorIndex", &Line::actorIndex);
    type.Field("actorActions", &Line::actorActions);
    type.Field("sound", &Line::sound);
    type.Field("effect", &Line::effect);
    type.Field("nextLineTrigger", &Line::nextLineTrigger);
    type.Field("nextLineDelay", &Line::nextLineDelay);
}

void DialogRecord::Describe(Class<DialogRecord>& type)
{
    type.Field("spriteDatabases", &DialogRecord::spriteDatabases);
    type.Field("lines", &DialogRecord::lines);
}
