#pragma once

#include "engine/animation/Motion.h"
#include "engine/animation/Rig.h"
#include "engine/scene/Component.h"

class Mesh;

/// Named weights from 0 to 100 that change a model's form: each moves the parts that its clip names towards
/// the clip's first posture. The mesh beside it may have shapes of the same names, which imported ones do.
class BlendShapes : public Component
{
public:
    static void Describe(Class<BlendShapes>& type);
    static void UpdateAll();

    void Awake() override;
    void OnDestroy() override;

    int GetCount() const { return static_cast<int>(shapes.size()); }
    int GetIndex(const std::string& name) const; // -1: none
    const std::string& GetName(int shape) const { return shapes.at(shape).name; }
    float GetWeight(int shape) const { return shapes.at(shape).weight; }
    void SetWeight(int shape, float weight);

    struct Shape
    {
        static void Describe(Class<Shape>& type);

        std::string name;
        Ref<AnimationClip> clip;
        float weight = 0;
    };
    std::vector<Shape> shapes;

private:
    void Show();
    void ShowMesh();

    std::unique_ptr<Rig> rig;
    std::unique_ptr<Puppet> puppet;
    std::vector<std::pair<int, Motion>> motions; // by shape
    Ref<Mesh> formed;                            // what the renderer beside it shows
    bool hasChanged = true;
};
