/*
 * Hands the teams of the GameManager to the preview rows and has the pictures of them drawn anew.
 * UpdatePreview is static and goes through the instance that Awake sets, so other pages can call
 * it after they have changed a team. RenderFrame draws nothing itself: it refreshes those
 * LivePictures that look through one of the two cameras here.
 */
#include "menus/GamePreview.h"

#include "engine/platform/Log.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "game/GameManager.h"
#include "menus/LivePicture.h"

void GamePreview::Describe(Class<GamePreview>& type)
{
    type.Field("team", &GamePreview::team);
    type.Field("camera", &GamePreview::camera);
    type.Field("iconCamera", &GamePreview::iconCamera);
}

void GamePreview::Awake()
{
    instance = *this;
    for (PreviewTeam& row : team)
        row.SetupDefaultValues();
}

void GamePreview::UpdatePreview()
try
{
    if (!instance)
        return; // the menu is closing
    GamePreview& preview = *instance;
    for (std::size_t i = 0; i < preview.team.size(); ++i)
        preview.team[i].Update(GameManager::instance->teamInfo.team.at(i), static_cast<int>(i));
    preview.RenderFrame();
}
catch (const std::exception& error)
{
    Log(LogKind::Exception, error.what());
}

void GamePreview::RenderFrame()
{
    for (const Ref<LivePicture>& picture : World::FindAll<LivePicture>())
        if (picture->camera == camera || picture->camera == iconCamera)
            picture->Refresh();
}

void GamePreview::UpdateTeamVisibility(int team0Count, int team1Count)
{
    team.at(0).ShowSoldiers(team0Count);
    team.at(1).ShowSoldiers(team1Count);
    RenderFrame();
}

void GamePreview::UpdateIconCamera(float right, float up, float zoom)
{
    constexpr float tilt = -2; // degrees
    // With up = 1 the pitch is -25 - 2 = -27 degrees, with up = -1 it is 23.
    iconCamera->GetTransform().SetLocalRotation(
        Quaternion::Euler({-ICON_MAX_PITCH * up + tilt, ICON_MAX_YAW * right, 0}));
    // Zoom 0 gives 45.2 degrees and zoom 1 gives 5, as a narrower view brings things closer.
    iconCamera->fieldOfView = Lerp(ICON_MAX_FOV, ICON_MIN_FOV, zoom);
    RenderFrame();
}
