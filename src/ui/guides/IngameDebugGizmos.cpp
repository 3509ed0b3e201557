/*
 * Stores timed lines and draws them again each frame until they expire. The static calls add lines
 * only while an enabled instance exists, and Awake enables it just for testing a content mod.
 */
#include "ui/guides/IngameDebugGizmos.h"

#include "engine/render/LineRenderer.h"
#include "game/GameManager.h"

void IngameDebugGizmos::Gizmo::Draw() const
{
    LineRenderer::DrawOnce(lineStart, lineEnd, color);
}

void IngameDebugGizmos::Awake()
{
    constexpr std::size_t usual = 1024;
    instance = *this;
    gizmos.reserve(usual);
    SetEnabled(GameManager::IsTestingContentMod());
}

void IngameDebugGizmos::Update()
{
    std::erase_if(gizmos, [](const Gizmo& gizmo) { return gizmo.Expired(); });
    for (const Gizmo& gizmo : gizmos)
        gizmo.Draw();
}

void IngameDebugGizmos::DrawLine(const Vector3& start, const Vector3& end, const Color& color, float duration)
{
    Gizmo gizmo{start, end, color, TimedAction(duration)};
    gizmo.lifetimeAction.Start();
    PushGizmo(gizmo);
}

void IngameDebugGizmos::PushGizmo(const Gizmo& gizmo)
{
    if (!IsEnabled())
        return;
    instance->gizmos.push_back(gizmo);
    // Drawn at once as well, so a line pushed after this frame's Update needn't wait for the next.
    gizmo.Draw();
}
