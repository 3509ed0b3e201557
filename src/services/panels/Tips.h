#pragma once

#include "engine/scene/Behaviour.h"

class Text;

/// Tells those whose version is too old where the new one is.
class Tip : public Behaviour
{
public:
    static void Describe(Class<Tip>& type);

    void Update() override;
    void SureBtn();

    Ref<GameObject> bg;
    Ref<Text> TipWord;
};

/// Leads back to the menu when the network has been gone for ten seconds. Whoever needs the network starts
/// both routines together.
class Tips : public Behaviour
{
public:
    static void Describe(Class<Tips>& type);

    Routine ShowTipWord(); // counts down
    Routine StopTipWord(); // watches for the network meanwhile
    void Hide();

    Ref<GameObject> bg;
    Ref<Text> TipWord;

private:
    int Num = 0; // seconds
};
