#pragma once

#include "engine/scene/Behaviour.h"

class Fighter;
class Text;

/// One row of the list of the fallen.
class KillInfoItem : public Behaviour
{
public:
    static void Describe(Class<KillInfoItem>& type);

    void ShowInfo(const Fighter& killer, const Fighter& dead);

    Ref<Text> killerText, deadText;

private:
    void Hide() { GetGameObject().SetActive(false); }
};
