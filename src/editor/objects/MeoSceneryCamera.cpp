/*
 * Makes the scenery camera of the map and takes its picture when asked. Create builds the visible
 * object, a picture, and a camera on a child that draws into it; Render fills the picture, and
 * OnDestroy frees it. Calls that would copy or remove the object are refused.
 */
#include "editor/objects/MeoSceneryCamera.h"

#include "engine/platform/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "maps/MapEditorAssistant.h"

#include <stdexcept>

MeoSceneryCamera& MeoSceneryCamera::Create(Transform& parent)
{
    MeoSceneryCamera& made = MapEditorObject::Create<MeoSceneryCamera>(
        *MapEditorAssistant::instance->sceneryCameraRenderingPrefab, "", parent, false);
    for (const EditorAction action :
         {EditorAction::Scale, EditorAction::Delete, EditorAction::Clone, EditorAction::Place})
        made.selectableObject->DisableAction(action);
    made.GetTransform().SetPosition({-250, 150, 150});
    made.GetTransform().LookAt({});

    made.renderTexture = Picture::Create(RESOLUTION, RESOLUTION);
    Camera& camera = GameObject::Create("Eye", &made.GetTransform()).AddComponent<Camera>();
    // A disabled camera draws nothing by itself, so each picture has to be asked for through
    // Render.
    camera.SetEnabled(false);
    camera.farClipPlane = 2000;
    camera.cullingMask =
        ~(Layer::Background | Layer::GizmoPart | Layer::Clickable | Layer::Studio | Layer::Ignored);
    camera.depth = 50;
    camera.target = made.renderTexture;
    made.camera = camera;
    return made;
}

void MeoSceneryCamera::OnDestroy()
{
    DestroyNow(*renderTexture);
}

void MeoSceneryCamera::Render()
{
    prefabRenderer->GetRendering().SetActive(false); // it would stand before its own eye
    camera->Render();
    prefabRenderer->GetRendering().SetActive(true);
}

namespace
{
void Refuse(const char* what)
{
    Log(LogKind::Error, std::string(what) + " not supported on MeoSceneryCamera");
}
} // namespace

MapEditorObject& MeoSceneryCamera::Clone() const
{
    // A reference must be returned and there is no second object to give, so this throws, whereas
    // Delete and Destroy log and return.
    Refuse("Clone()");
    throw std::logic_error("there is one scenery camera");
}

void MeoSceneryCamera::Delete()
{
    Refuse("Delete()");
}

void MeoSceneryCamera::Undelete()
{
    Refuse("Undelete()");
    throw std::logic_error("the scenery camera is always there");
}

void MeoSceneryCamera::Destroy()
{
    Refuse("Destroy()");
}
