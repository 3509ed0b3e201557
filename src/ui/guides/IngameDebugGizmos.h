#pragma once

#include "core/TimedAction.h"
#include "engine/math/Color.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Behaviour.h"

/// Lines in the running game that scripts draw to see what they do, while a mod is tried out.
class IngameDebugGizmos : public Behaviour
{
public:
    struct Gizmo
    {
        bool Expired() const { return lifetimeAction.TrueDone(); }
        void Draw() const;

        Vector3 lineStart, lineEnd;
        Color color;
        TimedAction lifetimeAction;
    };

    void Awake() override;
    void Update() override;

    static bool IsEnabled() { return instance && instance->IsActiveAndEnabled(); }
    static void DrawLine(const Vector3& start, const Vector3& end, const Color& color, float duration);
    static void DrawRay(const Vector3& start, const Vector3& direction, const Color& color, float duration)
    {
        DrawLine(start, start + direction, color, duration);
    }
    static void PushGizmo(const Gizmo& gizmo);

    static inline Ref<IngameDebugGizmos> instance;

    std::vector<Gizmo> gizmos;
};
