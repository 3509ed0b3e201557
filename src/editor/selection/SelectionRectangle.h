#pragma once

#include "editor/selection/Selection.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Behaviour.h"

/// A frame that is pulled around what shall be chosen.
class SelectionRectangle : public Behaviour
{
public:
    static constexpr float ACTIVATION_THRESHOLD = 5; // pixels

    void Show() { GetGameObject().SetActive(true); }
    void Hide();
    bool IsVisible() const { return GetGameObject().IsActiveSelf(); }
    bool IsStartSet() const { return isStartSet; }
    void SetStartPosition(const Vector2& mousePosition);
    void SetEndPosition(const Vector2& mousePosition); // it grows towards there
    bool IsSizeThresholdReached() const;               // else it was meant as a click
    Selection::Objects GetSelection() const;           // all that stand in it, and not behind a hill

private:
    bool isStartSet = false;
    Vector2 start, end; // pixels
};
