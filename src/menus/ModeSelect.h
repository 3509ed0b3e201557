#pragma once

#include "engine/scene/Behaviour.h"

/// Two buttons, one of which is chosen: the maps, or the rewards of the matches over them.
class ModeSelect : public Behaviour
{
public:
    static void Describe(Class<ModeSelect>& type);

    void OnEnable() override { OnClickSelectMap(); }
    void OnClickSelectMap() { Choose(false); }
    void OnClickSuperMatch() { Choose(true); }

    /// Their first child is seen while they are chosen, else the second.
    Ref<GameObject> selectMapBtn, superMatchBtn;
    Ref<GameObject> m_superMatch;

private:
    void Choose(bool match) const;
};
