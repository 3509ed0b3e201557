/*
 * Small helpers for scenes: locking the mouse, taking a picture, copying a prefab and renaming an
 * object. They share nothing.
 */
#include "level/Conveniences.h"

#include "engine/files/Folders.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Transform.h"

void HideMouseAtStart::Start()
{
    Cursor::isLocked = true;
    Cursor::isVisible = false;
}

void TakeScreenshot::Update()
{
    const Ref<Camera> camera = Camera::FindMain();
    // The name is fixed, so each picture goes to the same file.
    if (camera && Input::GetKeyDown(KeyCode::L))
        camera->TakePicture(Folders::GetPersistent() + "/screenshot.png");
}

void Spawner::Describe(Class<Spawner>& type)
{
    type.Field("key", &Spawner::key);
    type.Field("prefab", &Spawner::prefab);
}

void Spawner::Update()
{
    // The copy takes this object's place and rotation; prefab has to be set before the key is
    // pressed.
    if (Input::GetKeyDown(key))
        Instantiate(*prefab,
                    {.position = GetTransform().GetPosition(), .rotation = GetTransform().GetRotation()});
}

void BaseDummyObj::Describe(Class<BaseDummyObj>& type)
{
    type.Method("SetName", &BaseDummyObj::SetName);
}
