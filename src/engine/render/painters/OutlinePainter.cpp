/*
 * Outlines are made in two steps. Prepare gathers the active ones and renews their lists of
 * renderers, and Draw later collects those renderers into one set of batches and draws it twice
 * through the stencil buffer. With more than 500 outlines Prepare tints the renderers and empties
 * the list, so that Draw returns at once.
 */
#include "engine/render/painters/OutlinePainter.h"

#include "engine/math/Vector4.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Outline.h"
#include "engine/render/meshes/Solid.h"
#include "engine/scene/Active.h"

#include <epoxy/gl.h>

OutlinePainter::OutlinePainter() : program("outline") {}

/// A crowd is searched for new parts in turns.
void OutlinePainter::Prepare()
{
    constexpr std::size_t many = 500, turns = 16;
    outlines.clear();
    // Draw uses these bare pointers later, so no Outline may vanish in between.
    EachActive<Outline>([&](Outline& outline) { outlines.push_back(&outline); });
    const bool isCrowd = outlines.size() > many;
    ++turn;
    for (std::size_t i = 0; i < outlines.size(); ++i)
    {
        std::vector<Ref<MeshRenderer>>& renderers = outlines[i]->renderers;
        // In a crowd, outline 5 is searched when turn % 16 is 5, so 800 outlines cost about 50
        // searches a picture. One whose list is still empty doesn't wait for its turn.
        if (!isCrowd || renderers.empty() || i % turns == turn % turns)
            renderers = outlines[i]->GetGameObject().FindAllInChildren<MeshRenderer>();
        if (isCrowd)
            for (const Ref<MeshRenderer>& renderer : renderers)
                if (renderer)
                    renderer->TintOnce();
    }
    if (isCrowd)
        outlines.clear();
}

/// First the things themselves are marked, so that their larger copies only show around them. Marks also keep
/// places from being coloured twice.
void OutlinePainter::Draw(const OutlineEffect& effect, const View& view, SolidPainter& solids)
{
    if (outlines.empty())
        return;
    chosen.Clear();
    for (const Outline* outline : outlines)
        for (const Ref<MeshRenderer>& renderer : outline->renderers)
            if (renderer && renderer->IsActiveAndEnabled())
                renderer->Collect(view, chosen);
    // Specials without a skin join the plain instances here, while skinned ones get no outline.
    for (const Batches::Special& special : chosen.specials)
        if (!special.skin)
            chosen.Get(special.solid).Add() = special.instance;
    const auto draw = [&](float opacity, float pixels) {
        const Color& color = effect.lineColor;
        program.Set("tone", Vector4{color.r, color.g, color.b, color.a * opacity});
        program.Set("width", pixels * 2 * view.rise / view.height);
        chosen.Each([&](int solid, int, const InstanceList& list) {
            program.Set("isRound", Solid::GetAll()[solid].isRound);
            solids.Draw(solid, list);
        });
    };
    glClear(GL_STENCIL_BUFFER_BIT);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    glEnable(GL_STENCIL_TEST);
    glDisable(GL_DEPTH_TEST);
    program.Use();
    // A pixel passes only while its mark isn't 1, and passing sets it to 1. The first draw, of
    // width 0, thus claims the bodies and the second gets only the rim. In reverse order the wider
    // copies would claim the bodies too, and no fill would appear.
    glStencilFunc(GL_NOTEQUAL, 1, 255);
    glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    draw(effect.fillAmount, 0);
    draw(1, effect.lineThickness);
    glEnable(GL_DEPTH_TEST);
    glDisable(GL_STENCIL_TEST);
}
