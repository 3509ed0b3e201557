/*
 * Counts down from duration and loads the scene next in build order when the time is over or a key
 * goes down, once only, as isLeaving holds back later frames.
 */
#include "menus/GotoMenu.h"

#include "engine/input/Input.h"
#include "engine/scene/Class.h"
#include "engine/scene/Scene.h"

void GotoMenu::Describe(Class<GotoMenu>& type)
{
    type.Field("duration", &GotoMenu::duration);
    type.Field("loadingIndicator", &GotoMenu::loadingIndicator);
}

void GotoMenu::Start()
{
    nextSceneAction.StartLifetime(duration);
}

void GotoMenu::Update()
{
    if (isLeaving || !(nextSceneAction.TrueDone() || (CanSkip() && Input::IsAnyKeyDown())))
        return;
    isLeaving = true;
    if (loadingIndicator)
        loadingIndicator->SetActive(true);
    Scene::Load(Scene::GetActive().GetBuildIndex() + 1);
}
