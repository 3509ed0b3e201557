/*
 * Each shot builds a camera of its own, aims it by the wishes, draws the world into a picture and
 * saves that. A point to look at comes before a vehicle to follow, and without either the view is
 * searched for. Labels are painted over the finished image, so they come after the drawing and
 * before the saving. The camera and the picture are destroyed after each shot, while the painter
 * is kept for the next.
 */
#include "BattlePhotographer.h"

#include "Vantage.h"

#include "ai/bots/BotLabels.h"
#include "battle/ActorManager.h"
#include "core/Extensions.h"
#include "engine/content/Content.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/render/painters/Painter.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/ui/Overlay.h"
#include "mods/ModManager.h"
#include "vehicles/Vehicle.h"

namespace
{
/// The fullest one that is under way.
Ref<Vehicle> FindVehicle(const std::string& kind)
{
    const Ref<GameObject> named = ModManager::GetVehiclePrefabByName(kind); // mods have others
    const std::string& name = (named ? *named : Content::Get<GameObject>("vehicles/" + kind)).name;
    Ref<Vehicle> best;
    // The name is compared as a prefix, so an ending added to it doesn't matter. A vehicle at a
    // speed of 2 or less is passed over; among equally full ones the first stays, and the result
    // is null when none fits.
    for (const Ref<Vehicle>& vehicle : ActorManager::instance->vehicles)
        if (vehicle->GetGameObject().name.starts_with(name) && vehicle->HasDriver() &&
            Length(vehicle->Velocity()) > 2 && (!best || vehicle->EmptySeats() < best->EmptySeats()))
            best = vehicle;
    return best;
}

Vantage LookFromBehind(const Vehicle& vehicle)
{
    const Transform& body = vehicle.GetTransform();
    const Vector3 ahead = Normalize(ToGround(body.GetForward())), place = body.GetPosition();
    const float away = vehicle.avoidanceSize.y + 6;
    // With an avoidanceSize.y of 4, away is 10: the eye is 10 behind, 5 to the side and 4 up. For
    // a vehicle that faces +z, the side is +x.
    return {place - ahead * away + Vector3(ahead.z, 0, -ahead.x) * 5 + Vector3::up * (away * 0.4f),
            place + ahead * 12 + Vector3::up};
}
} // namespace

BattlePhotographer::BattlePhotographer(const PictureWishes& wishes)
    : painter(std::make_unique<Painter>()), wishes(wishes)
{
}

BattlePhotographer::~BattlePhotographer() = default;

void BattlePhotographer::Shoot()
{
    Save(wishes.file);
}

void BattlePhotographer::Shoot(int seconds)
{
    const std::string& file = wishes.file;
    const std::size_t ending = file.rfind('.');
    Save(file.substr(0, ending) + "-" + std::to_string(seconds) + file.substr(ending));
}

void BattlePhotographer::Save(const std::string& path)
{
    auto& camera = GameObject::Create("Photographer").AddComponent<Camera>();
    Aim(camera);
    Picture& picture = Picture::Create(width, height, 4);
    camera.target = picture;
    painter->Draw(camera);
    if (wishes.showLabels)
        Write(camera, picture);
    picture.Save(path);
    DestroyNow(picture);
    DestroyNow(camera.GetGameObject());
}

void BattlePhotographer::Write(const Camera& camera, Picture& picture)
{
    // Cleared before, so that the list holds nothing but labels, and again after, so that they
    // don't linger in the shared overlay.
    Overlay::Clear();
    ShowBotLabels(camera);
    DrawList list;
    Overlay::Draw(list);
    Overlay::Clear();
    picture.Begin();
    canvasPainter.Paint(list);
    picture.End();
}

void BattlePhotographer::Aim(Camera& camera) const
{
    const auto& [file, eye, look, follow, showLabels] = wishes;
    const Ref<Vehicle> followed = follow.empty() ? Ref<Vehicle>() : FindVehicle(follow);
    // A wished eye without a point to look at replaces just the position; the direction still aims
    // at the look point of the vehicle or of the search.
    const Vantage view = look       ? Vantage{eye.value_or(*look + Vector3{-10, 7, -16}), *look}
                         : followed ? LookFromBehind(*followed)
                                    : FindVantage();
    camera.GetTransform().SetPosition(eye.value_or(view.eye));
    camera.GetTransform().LookAt(view.look);
}
