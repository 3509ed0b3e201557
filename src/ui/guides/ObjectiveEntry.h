/*
 * One row of the objective list: its texts, a strikethrough and the pieces that point to a place
 * in the world. ObjectiveUi makes entries from a prefab, gives them a text and perhaps a target,
 * and later orders them through SetSortIndex.
 */
#pragma once

#include "engine/math/Color.h"
#include "engine/math/Vector2.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

class Camera;
class Graphic;
class RectTransform;
class Text;

/// One thing to do, with a line that leads the eye to the place.
class ObjectiveEntry : public Behaviour
{
public:
    static void Describe(Class<ObjectiveEntry>& type);

    void Awake() override;
    void LateUpdate() override;

    void SetText(const std::string& value);
    void SetUncleared();
    void SetCompleted();
    void SetFailed();
    void SetWorldTarget(Transform& target); // follows it
    void SetWorldTarget(const Vector3& position);
    void DropWorldTarget();
    // ObjectiveUi::SortEntries asks for this only while hasWorldTarget is set, and ranks the entry
    // by the result.
    Vector3 GetTargetWorldPosition() const;
    void SetSortIndex(int index);
    void Remove();

    Ref<Text> text, distanceText;
    Ref<RectTransform> indicatorLine, worldIndicator;
    Ref<Graphic> strikethrough;

    bool hasWorldTarget = false, isCompleted = false, isFailed = false;
    Ref<Transform> targetTransform;
    Vector3 targetPosition; // while there is nothing to follow

private:
    void Close(const Color& color);
    bool FindDrawingPoint(const Vector3& target, const Ref<Camera>& eye, Vector2& point) const;
    void PointAt(const Vector2& point);
};
