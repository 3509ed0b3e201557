/*
 * Lets scripts steer what the player sees: fades, dialog, portraits, cameras, the spawn screen,
 * overlay text, the minimap and the cursor. The tables in ExposeDisplay forward to static
 * functions and to single instances, with wrappers where an argument has to be bounded, reordered
 * or converted. Entries that go through an instance pointer need that object to exist when the
 * script calls them, not when the tables are set up. Work that renders a picture first counts 5000
 * steps against the running script.
 */
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Picture.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/drawing/Sprite.h"
#include "places/Team.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "player/cameras/PlayerView.h"
#include "scripting/Creations.h"
#include "scripting/Expose.h"
#include "scripting/Limits.h"
#include "scripting/bindings/Bindings.h"
#include "soldiers/body/ActorSkin.h"
#include "ui/dialog/IngameDialog.h"
#include "ui/dialog/RuntimePortraitGenerator.h"
#include "ui/dialog/SpriteActorDatabase.h"
#include "ui/hud/EffectUi.h"
#include "ui/hud/OverlayUi.h"
#include "ui/loadout/LoadoutUi.h"
#include "ui/map/MinimapCamera.h"

#include <algorithm>

// The strings are what scripts write, so renaming an enumerator in C++ must leave them as they
// are.
static void Describe(Enum<FadeType>& type)
{
    type.Value("FullScreen", FadeType::FullScreen).Value("Eye", FadeType::Eye);
    type.Value("EyeAndFullScreen", FadeType::EyeAndFullScreen);
}

namespace
{
constexpr int pictureSize = 500; // as much as so many objects

FpsActorController& GetPlayer()
{
    return *FpsActorController::instance;
}
// This is the first-person camera's transform even while another camera is active, so
// fpCameraLocalPosition and fpCameraLocalRotation do not follow an override.
Transform& GetEye()
{
    return GetPlayer().fpCamera->GetTransform();
}

void Shake(float magnitude, int iterations)
{
    // A script may pass any count: -5 becomes 0 and 5000 becomes 1000, which bounds the work one
    // call can ask for.
    PlayerFpParent::instance->ApplyScreenshake(magnitude, std::clamp(iterations, 0, 1000));
}
void Snap(float magnitude, float frequency, float duration)
{
    // Scripts pass frequency before duration, while ApplyWeaponSnap takes duration first. Both are
    // floats, so the compiler would not notice a swap.
    PlayerFpParent::instance->ApplyWeaponSnap(magnitude, duration, frequency);
}

void ShowMessage(const std::string& text, float duration)
{
    // A message asked for 1 second stays for 3.5, and one asked for 60 ends after 30.
    OverlayUi::ShowOverlayText(text, std::clamp(duration, 3.5f, 30.0f));
}

/// Which of the two teams is meant.
int Clamp(Team team)
{
    // A team value below 0 counts as team 0 and one above 1 as team 1, which keeps the index into
    // POSE_NAMES within the two portraits.
    return std::clamp(static_cast<int>(team), 0, 1);
}
Ref<Sprite> GetTeamPortrait(Team team)
{
    const auto* const pose =
        SpriteActorDatabase::GetSpritePose(RuntimePortraitGenerator::POSE_NAMES[Clamp(team)]);
    // Without a pose for the team the script gets an empty sprite reference.
    return pose ? pose->baseSprite : Ref<Sprite>();
}
Texture& RenderTeamPortrait(Team team)
{
    // The steps are counted before the rendering, so a script stopped at this point has not caused
    // the work yet.
    CountSteps(Running::now, 5000);
    // The new texture is handed to Made with the weight of 500 objects, because a picture takes
    // far more memory than an ordinary creation.
    return Made(RuntimePortraitGenerator::RenderTeamPortrait(Clamp(team)), pictureSize);
}
Texture& RenderSkinPortrait(const Ref<Mesh>& mesh, const std::vector<Ref<Material>>& materials,
                            int teamMaterialIndex, Team team)
{
    CountSteps(Running::now, 5000);
    // The skin is put together only for this call and its last member stays empty.
    const MeshSkin skin{mesh, materials, teamMaterialIndex, {}};
    // The team is passed on as it is here, unlike in RenderTeamPortrait, so values other than 0
    // and 1 reach the generator too.
    return Made(RuntimePortraitGenerator::RenderSkinPortrait(skin, static_cast<int>(team)), pictureSize);
}

void Speak(const std::string& pose, const std::string& text)
{
    IngameDialog::PrintActorText(pose, text, "");
}

void DrawMinimap()
{
    // Counted at the same price as a portrait, since this also renders a whole view on demand.
    CountSteps(Running::now, 5000);
    MinimapCamera::instance->Render();
}
} // namespace

void ExposeDisplay()
{
    Expose<FadeType>("FadeType");
    ExposeStatic("EffectUi") = {
        {"FadeIn(type, duration, color)", EffectUi::FadeIn},
        {"FadeOut(type, duration, color)", EffectUi::FadeOut},
        {"ChangeFadeColor(color, changeTime)", EffectUi::ChangeFadeColor},
        {"Clear()", EffectUi::Clear},
    };

    ExposeStatic("IngameDialog") = {
        {"PrintActorText(actorPose, text)", Speak},
        {"PrintActorText(actorPose, text, overrideName)", IngameDialog::PrintActorText},
        {"Hide()", IngameDialog::Hide},
        {"HideAfter(duration)", IngameDialog::HideAfter},
        {"HideInstant()", IngameDialog::HideInstant},
    };

    ExposeStatic("PortraitGenerator") = {
        {"GetTeamActorPortraitSprite(team)", GetTeamPortrait},
        {"RenderTeamPortrait(team)", RenderTeamPortrait},
        {"RenderSkinPortrait(mesh, materials, teamMaterialIndex, team)", RenderSkinPortrait},
        {"SetPortraitRenderOffset(positionOffset, rotationOffset)", RuntimePortraitGenerator::ApplyOffset},
        {"ResetPortraitRenderOffset()", RuntimePortraitGenerator::ResetOffset},
    };

    // The lambdas look up the player at each call, so they follow the current instance if it is
    // replaced. The override camera is set on the controller but queried and given back through
    // its view.
    ExposeStatic("PlayerCamera") = {
        {"activeCamera", [] { return GetPlayer().GetActiveCamera(); }},
        {"fpCamera", [] { return GetPlayer().fpCamera; }},
        {"tpCamera", [] { return GetPlayer().tpCamera; }},
        {"isUsingOverrideCamera", [] { return GetPlayer().view->IsBorrowed(); }},
        {"fpCameraLocalPosition", [] { return GetEye().GetLocalPosition(); },
         [](const Vector3& value) { GetEye().SetLocalPosition(value); }},
        {"fpCameraLocalRotation", [] { return GetEye().GetLocalRotation(); },
         [](const Quaternion& value) { GetEye().SetLocalRotation(value); }},
        {"ApplyRecoil(recoil, applyCameraKick)",
         [](const Vector3& recoil, bool kick) { PlayerFpParent::instance->ApplyRecoil(recoil, kick); }},
        {"KickCamera(kickEuler)", [](const Vector3& kick) { PlayerFpParent::instance->KickCamera(kick); }},
        {"ApplyScreenshake(magnitude, iterations)", Shake},
        {"ApplyWeaponSnap(magnitude, frequency, duration)", Snap},
        {"ResetRecoil()", [] { PlayerFpParent::instance->ResetRecoil(); }},
        {"OverrideActiveCamera(camera)", [](Camera& camera) { GetPlayer().SetOverrideCamera(camera); }},
        {"CancelOverrideCamera()", [] { GetPlayer().view->GiveBack(); }},
        {"FirstPersonCamera()", [] { GetPlayer().view->LookFromHead(); }},
        {"ThirdPersonCamera()", [] { GetPlayer().view->LookFromBehind(); }},
    };

    // Open and OpenBattlePlan show the same screen and differ only in the flag given to Show.
    ExposeStatic("SpawnUi") = {
        {"isOpen", LoadoutUi::IsOpen},
        {"hasBeenOpen", LoadoutUi::HasBeenOpen},
        {"hasBeenClosed", LoadoutUi::HasBeenClosed},
        {"Open()", [] { LoadoutUi::Show(false); }},
        {"OpenBattlePlan()", [] { LoadoutUi::Show(true); }},
        {"Close()", LoadoutUi::Hide},
        {"SetLoadoutVisible(visible)", [](bool value) { LoadoutUi::instance->SetLoadoutVisible(value); }},
        {"SetMinimapVisible(visible)", [](bool value) { LoadoutUi::instance->SetMinimapVisible(value); }},
        {"SetLoadoutOverride(loadout)",
         [](const Ref<GameObject>& object) { LoadoutUi::instance->SetLoadoutOverride(object); }},
        {"SetMinimapOverride(minimap)",
         [](const Ref<GameObject>& object) { LoadoutUi::instance->SetMinimapOverride(object); }},
    };

    ExposeStatic("Overlay") = {
        {"ShowMessage(text, duration = 3.5)", ShowMessage},
    };

    ExposeStatic("Minimap") = {
        {"camera", [] { return MinimapCamera::instance->camera; }},
        {"texture", []() -> Ref<Texture> { return MinimapCamera::instance->GetTexture(); }},
        {"Render()", DrawMinimap},
    };

    // The cursor entries only set a flag on the controller. LockCursor withdraws the script's wish
    // for a free cursor and does not lock anything itself.
    ExposeStatic("Screen") = {
        {"width", [] { return Screen::size.x; }},
        {"height", [] { return Screen::size.y; }},
        {"LockCursor()", [] { GetPlayer().unlockCursorCalderscriptOverride = false; }},
        {"UnlockCursor()", [] { GetPlayer().unlockCursorCalderscriptOverride = true; }},
    };
}
