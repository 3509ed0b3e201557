#pragma once

#include "editor/objects/IAllowInPrefabRenderer.h"
#include "editor/selection/SelectableObject.h"
#include "engine/math/Color.h"

class LineRenderer;

// What shows more of an object while it is chosen.

/// Its object is only there meanwhile.
class ActivatedWhileSelected : public Behaviour, public ISelectedNotify, public IAllowInPrefabRenderer
{
public:
    void OnSelected() override { GetGameObject().SetActive(true); }
    void OnDeselected() override { GetGameObject().SetActive(false); }
};

/// Paints all lines of the object.
class ColorLinesWhileSelected : public Behaviour, public ISelectedNotify, public IAllowInPrefabRenderer
{
public:
    static void Describe(Class<ColorLinesWhileSelected>& type);

    void OnSelected() override;
    void OnDeselected() override;

    Color selectionColor{1, 0.73f, 0, 1};

private:
    struct Line
    {
        Ref<LineRenderer> renderer;
        Color start, end;
    };
    std::vector<Line> lines; // with their own colours
};
