/*
 * Applies weighted shapes to the objects and the mesh of a model. Awake bakes the clips for a rig
 * of their own; SetWeight merely notes that something changed, and UpdateAll then shows a changed
 * component once, however many weights moved. Show starts from the rest posture each time, so that
 * earlier weights leave nothing behind, and then forms a mesh that belongs to this component.
 */
#include "engine/animation/BlendShapes.h"

#include "engine/animation/AnimationClip.h"
#include "engine/animation/NodeRig.h"
#include "engine/animation/Puppet.h"
#include "engine/files/ContentError.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Active.h"
#include "engine/scene/Guard.h"

#include <algorithm>
#include <utility>

void BlendShapes::Shape::Describe(Class<Shape>& type)
{
    type.Field("name", &Shape::name);
    type.Field("clip", &Shape::clip);
    type.Field("weight", &Shape::weight);
}

void BlendShapes::Describe(Class<BlendShapes>& type)
{
    type.Field("shapes", &BlendShapes::shapes);
}

void BlendShapes::UpdateAll()
{
    EachActive<BlendShapes>([](BlendShapes& blend) {
        // The mark is cleared before the call, so a Show that fails is not repeated until a weight
        // changes again.
        if (std::exchange(blend.hasChanged, false))
            Guard(blend, "Update", [&] { blend.Show(); });
    });
}

void BlendShapes::Awake()
{
    std::vector<const AnimationClip*> clips;
    for (const Shape& shape : shapes)
        if (shape.clip)
        {
            if (!shape.clip->further)
                throw ContentError("its clip must add further turns").InField(shape.name);
            clips.push_back(&*shape.clip);
        }
    rig = std::make_unique<NodeRig>(clips);
    for (int i = 0; i < GetCount(); ++i)
        if (shapes[i].clip)
            motions.emplace_back(i, Motion(*shapes[i].clip, *rig));
    puppet = rig->Bind(GetGameObject());
    if (const Ref<MeshRenderer> renderer = FindComponent<MeshRenderer>();
        renderer && renderer->mesh && renderer->mesh->original)
        renderer->mesh = renderer->mesh->original; // this is a copy: the form will go with the other one
}

int BlendShapes::GetIndex(const std::string& name) const
{
    const auto found = std::ranges::find(shapes, name, &Shape::name);
    return found == shapes.end() ? -1 : static_cast<int>(found - shapes.begin());
}

void BlendShapes::SetWeight(int shape, float weight)
{
    // The exchange stores the new weight and gives back the old one, so setting the same weight
    // again causes no work. An index of -1 from GetIndex makes at() throw.
    hasChanged |= std::exchange(shapes.at(shape).weight, weight) != weight;
}

void BlendShapes::Show()
{
    std::vector<float> posture = rig->rest;
    for (const auto& [shape, motion] : motions)
        if (const float weight = shapes[shape].weight / 100; weight > 0)
            Add(posture.data(), motion.At(0), PostureMask::All(), weight, rig->layout);
    puppet->Show(posture.data(), {});
    ShowMesh();
}

void BlendShapes::ShowMesh()
{
    const Ref<MeshRenderer> renderer = FindComponent<MeshRenderer>();
    if (!renderer || !renderer->mesh)
        return;
    // The form is computed from the original where there is one, so that a mesh already formed is
    // not deformed a second time.
    Mesh& mesh = renderer->mesh->original ? *renderer->mesh->original : *renderer->mesh;
    if (mesh.shapes.empty())
        return;
    std::vector<float> weights;
    // Mesh shapes without an entry of that name here get 0, which keeps the weights in the mesh's
    // own order.
    for (const Mesh::Shape& shape : mesh.shapes)
        weights.push_back(GetIndex(shape.name) < 0 ? 0 : GetWeight(GetIndex(shape.name)) / 100);
    if (!formed)
        formed = *new Mesh;
    formed->SetForm(mesh, weights);
    renderer->mesh = formed;
    renderer->Refresh();
}

void BlendShapes::OnDestroy()
{
    if (formed)
        DestroyNow(*formed);
}
