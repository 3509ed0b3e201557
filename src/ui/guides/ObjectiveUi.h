#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

class Canvas;
class ObjectiveEntry;
class RectTransform;

/// What the player is there to do, while the scoreboard's key is held.
class ObjectiveUi : public Behaviour
{
public:
    static void Describe(Class<ObjectiveUi>& type);

    void Awake() override;
    void Update() override;

    static ObjectiveEntry& CreateObjective(const std::string& text);
    static ObjectiveEntry& CreateObjective(const std::string& text, Transform& target);
    static ObjectiveEntry& CreateObjective(const std::string& text, const Vector3& target);
    static void SortEntries(); // those that lie further up on the map come first
    static float GetSortValue(const Vector3& worldPosition);

    static inline Ref<ObjectiveUi> instance;

    Ref<ObjectiveEntry> entryPrefab;
    Ref<RectTransform> container; // its first child is the heading
    std::vector<Ref<ObjectiveEntry>> entries;

private:
    Ref<Canvas> canvas;
};
