/*
 * Takes one picture of the killer and shows it on a canvas with a line of text. RenderKillCamera
 * puts the subject on the picture layer, places the camera and renders by hand into renderTexture.
 * Show opens the canvas, tints the splat and starts the short animation that LateUpdate plays. It
 * takes no picture itself, so the image holds whatever was rendered last. Until Awake has set
 * instance, the static calls do nothing.
 */
#include "player/cameras/KillCamera.h"

#include "battle/ActorManager.h"
#include "core/ColorScheme.h"
#include "core/Extensions.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Picture.h"
#include "engine/scene/Class.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"
#include "soldiers/Actor.h"
#include "soldiers/Seat.h"
#include "soldiers/body/ActiveRaggy.h"
#include "vehicles/Vehicle.h"
#include "weapons/Weapon.h"

#include <algorithm>
#include <bit>
#include <cmath>

namespace
{
Bounds Measure(const GameObject& subject)
{
    const std::vector<Ref<Collider>> colliders = subject.FindAllInChildren<Collider>();
    // Without colliders the box is empty and lies at the subject's own place, so there is still a
    // centre to look at.
    if (colliders.empty())
        return {subject.GetTransform().GetPosition(), {}};
    Bounds all = colliders[0]->GetBounds();
    for (const Ref<Collider>& collider : colliders)
        all.Encapsulate(collider->GetBounds());
    return all;
}

/// Puts a subject alone before the camera, as long as it lives.
class Stage
{
public:
    explicit Stage(const GameObject& subject)
    {
        for (const Ref<MeshRenderer>& renderer : subject.FindAllInChildren<MeshRenderer>())
        {
            GameObject& object = renderer->GetGameObject();
            layers.emplace_back(object, object.GetLayer());
            object.SetLayer(Layer::Picture);
        }
    }
    ~Stage()
    {
        for (const auto& [object, layer] : layers)
            object->SetLayer(layer);
    }
    // A copy would put the layers back a second time, at a moment of its own.
    Stage(const Stage&) = delete;

private:
    std::vector<std::pair<Ref<GameObject>, Layer>> layers;
};
} // namespace

void KillCamera::Describe(Class<KillCamera>& type)
{
    type.Field("killCamera", &KillCamera::killCamera);
    type.Field("killerText", &KillCamera::killerText);
    type.Field("infoText", &KillCamera::infoText);
    type.Field("killcamImage", &KillCamera::killcamImage);
    type.Field("splatImage", &KillCamera::splatImage);
}

void KillCamera::Awake()
{
    instance = *this;
    canvas = GetComponent<Canvas>();
    // The picture is square, its side a power of two: a screen 1080 high gives 540, rounded up to
    // 1024.
    const int side = static_cast<int>(std::bit_ceil(static_cast<unsigned>(Screen::size.y / 2)));
    renderTexture = Picture::Create(side, side, 4);
    killCamera->aspect = 1;
    killCamera->target = renderTexture;
    // Stays off between pictures; RenderKillCamera calls Render itself.
    killCamera->SetEnabled(false);
    killcamImage->texture = renderTexture;
    Hide();
}

void KillCamera::OnDestroy()
{
    Destroy(*renderTexture);
}

void KillCamera::RenderKillCamera(Actor& target)
{
    if (!instance)
        return;
    // The weapon of a soldier culled for distance is shown just for the picture and hidden again
    // below.
    const bool showsWeapon = target.distanceCull && target.activeWeapon;
    if (showsWeapon)
        target.activeWeapon->Show();
    const GameObject& subject =
        target.IsSeated() ? target.seat->vehicle->GetGameObject() : target.GetGameObject();
    {
        // Lives only in this block, so the layers are back as soon as the picture is taken.
        const Stage stage(subject);
        const bool hasFallen = !target.IsSeated() && target.ragdoll->IsRagdoll();
        instance->Place(target, Measure(hasFallen ? *target.ragdoll->ragdollObject : subject));
        instance->killCamera->Render();
    }
    if (showsWeapon)
        target.activeWeapon->Hide();
}

/// As the player would have seen him, from a little above.
void KillCamera::Place(const Actor& target, const Bounds& bounds)
{
    const Vector3 way = Normalize(bounds.center - ActorManager::instance->player->CenterPosition()),
                  level = Normalize(ToGround(way)), size = bounds.GetSize();
    const float side = 2 * std::max({size.x, size.y, size.z});
    // The level part weighs more and flattens the view: if the way falls at 45 degrees, the camera
    // looks down at only about 12.
    Vector3 view = Normalize(level * 2.5f + way), offset{0, 0.1f * side, 0};
    float distance = 0.35f * side;
    if (target.IsSeated() || target.ragdoll->IsRagdoll())
        offset.y += 0.25f * distance;
    else if (target.parachuteDeployed)
    {
        // The view points upwards here: the camera hangs below the parachute and looks up at about
        // 63 degrees.
        view = Normalize(Vector3{level.x, 2, level.z});
        offset.y += 4;
        distance = 0.7f * side;
    }
    else
        offset.y += 0.5f * distance;
    const float half = killCamera->fieldOfView / 2 / degreesPerRadian;
    Transform& eye = killCamera->GetTransform();
    eye.SetParent(nullptr);
    // A ball of radius distance just fits into the view: with a field of 60 degrees the sine of
    // the half is 0.5, and the eye stands 2 * distance away.
    eye.SetPositionAndRotation(bounds.center + offset - view * (distance / std::sin(half)),
                               Quaternion::LookRotation(view));
}

void KillCamera::Show(const Actor& killer, const std::string& info)
{
    if (!instance)
        return;
    const auto say = [](const std::string& text) { return Texts::GetValue(text); };
    // Each piece is looked up for itself, the name too; together they say by whom the player was
    // beaten.
    instance->Open(say("被 ") + say(killer.name) + say(" 击败"), info, true);
    Image& splat = *instance->splatImage;
    splat.GetTransform().SetLocalRotation(Quaternion::Euler({0, 0, Random::Range(0, 360)}));
    splat.color = Lerp(ColorScheme::TeamColor(killer.team), Color{1, 1, 1, 1}, 0.2f);
    // Set after the Lerp, which mixes the alpha too.
    splat.color.a = 0.95f;
    instance->splatAnimationAction.Start();
}

void KillCamera::ShowSuicide()
{
    if (instance)
        instance->Open(Texts::GetValue("哎呦..."), {}, false);
}

void KillCamera::Open(const std::string& text, const std::string& info, bool showsPicture)
{
    killerText->text = text;
    infoText->text = info;
    infoText->GetGameObject().SetActive(!info.empty());
    canvas->SetEnabled(true);
    killcamImage->SetEnabled(showsPicture);
    splatImage->SetEnabled(showsPicture);
}

void KillCamera::Hide()
{
    if (instance)
        instance->canvas->SetEnabled(false);
}

void KillCamera::LateUpdate()
{
    if (splatAnimationAction.TrueDone())
        return;
    // The picture shrinks first, from 1.5 to 1, between ratios 0.15 and 0.65; the splat grows only
    // from 0.5 on. At 0.75 the picture is done and the splat has a scale of 0.5 * 0.5 = 0.25.
    const float ratio = splatAnimationAction.Ratio(), picture = Clamp01(2 * ratio - 0.3f),
                splat = Clamp01(2 * ratio - 1);
    killcamImage->GetTransform().SetLocalScale(Vector3::one * (1.5f - 0.5f * picture * picture));
    Transform& shape = splatImage->GetTransform();
    if (splat < 1)
        shape.SetLocalRotation(shape.GetLocalRotation() * Quaternion::Euler({0, 0, 200 * Time::delta}));
    shape.SetLocalScale(Vector3::one * (splat * splat));
}
