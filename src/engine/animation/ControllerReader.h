#pragma once

#include "engine/animation/AnimatorController.h"
#include "engine/animation/ControllerText.h"

#include <map>

class AnimationClip;

/// Turns the names in a controller's file into numbers, and refuses those that lead nowhere.
class ControllerReader
{
public:
    /// The origin is the path of the mod to which the file belongs.
    ControllerReader(const ControllerText& text, const std::string& origin, AnimatorController& controller)
        : text(text), origin(origin), controller(controller)
    {
    }

    void Read();

private:
    using Layer = AnimatorController::Layer;
    using State = AnimatorController::State;

    void AddParameters();
    void LoadClips();
    const AnimationClip& FindClip(const std::string& path) const;
    void AddLayer(const ControllerText::Layer& from);
    std::vector<const AnimationClip*> ListClips(const ControllerText::Layer& layer) const;
    template <class List>
    const PostureMask* KeepMask(const List& moved);
    State MakeState(const ControllerText::State& from, const PostureMask* mask);
    std::vector<State::Clip> MakeBlend(const ControllerText::Clips& from) const;
    void AddTransition(const ControllerText::Transition& from, Layer& layer) const;

    const Motion* FindMotion(const std::string& clip) const;
    int FindValue(const std::string& name) const;

    const ControllerText& text;
    const std::string origin;
    AnimatorController& controller;
    std::map<std::string, const AnimationClip*> clips;
};
