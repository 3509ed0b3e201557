#pragma once

#include "engine/scene/Behaviour.h"

class Canvas;
class Text;

/// A panel with switches for trying things out in battle.
class SuperKeyPanel : public Behaviour
{
public:
    static void Describe(Class<SuperKeyPanel>& type);

    void Update() override;

    void OnClickSwitchOpen();
    void SetTakeDamage(bool value);
    void SetInfiniteAmmo(bool value);
    void SetFastMovement(bool value);
    void SetFastTimeScale(bool value);
    void AskToDelete();
    void OnClickDelete(); // everything that was ever stored
    void GameOver(int team);
    void TestGiveEntryToPlayer(bool add); // the next weapon of the catalogue, or the one before

    Ref<Canvas> canvas;
    Ref<GameObject> obj; // what opens and closes
    Ref<Text> btn;

private:
    int testIndex = 0;
    bool isFastTime = false;
};
