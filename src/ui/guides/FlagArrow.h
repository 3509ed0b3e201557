#pragma once

#include "engine/scene/Behaviour.h"

class Graphic;
class RectTransform;
class Text;

/// Shows over the picture where its capture point lies, and whose it is.
class FlagArrow : public Behaviour
{
public:
    static void Describe(Class<FlagArrow>& type);

    void Start() override;
    void LateUpdate() override;

    Ref<GameObject> flagArrow, arrowParent; // templates: an arrow, and the canvas that all of them share

private:
    void WriteName();
    void LeaveOutWhatCovers();
    bool IsInTheWay(const RectTransform& part) const;

    static inline Ref<RectTransform> canvas;

    Ref<Graphic> m_flagArrow, name; // and the strip below its name
    Ref<Text> label;
    float distance = 0; // metres ahead of the player's eye
};
