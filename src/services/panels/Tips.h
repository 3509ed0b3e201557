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

/// Leads back to the menu when the network has been gone for ten seconds. That counts only for a publisher
/// who has named a host to be probed, at the start of each battle and with each choice of a weapon.
class Tips : public Behaviour
{
public:
    static void Describe(Class<Tips>& type);

    void Awake() override;

    Routine ShowTipWord(); // counts down
    Routine StopTipWord(); // watches for the network meanwhile
    void Hide();

    Ref<GameObject> bg;
    Ref<Text> TipWord;

private:
    int Num = 0; // seconds
};
