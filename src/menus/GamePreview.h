#pragma once

#include "engine/scene/Behaviour.h"
#include "menus/PreviewTeam.h"

#include <array>

class Camera;

/// Both teams with their uniforms, weapons and vehicles, as pictures for the menus. They are drawn when
/// something has changed.
class GamePreview : public Behaviour
{
public:
    static constexpr Layer PREVIEW_LAYER = PreviewTeam::LAYER;
    static constexpr float ICON_MAX_FOV = 45.2f, ICON_MIN_FOV = 5; // degrees
    static constexpr float ICON_MAX_PITCH = 25, ICON_MAX_YAW = 25;

    static void Describe(Class<GamePreview>& type);

    void Awake() override;

    static void UpdatePreview();
    void RenderFrame();
    void UpdateTeamVisibility(int team0Count, int team1Count); // soldiers who are seen
    void UpdateIconCamera(float right, float up, float zoom);

    static inline Ref<GamePreview> instance;

    std::vector<PreviewTeam> team;
    Ref<Camera> camera, iconCamera;
};
