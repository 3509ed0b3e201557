#include "BattlePhotographer.h"

#include "ai/BotLabels.h"
#include "core/ActorManager.h"
#include "core/soldier/Actor.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Painter.h"
#include "engine/render/Picture.h"
#include "engine/scene/World.h"
#include "engine/ui/Overlay.h"

BattlePhotographer::BattlePhotographer(const std::string& file, std::optional<Vector3> eye,
                                       std::optional<Vector3> look, bool showLabels)
    : painter(std::make_unique<Painter>()), file(file), eye(eye), look(look), showLabels(showLabels)
{
}

BattlePhotographer::~BattlePhotographer() = default;

void BattlePhotographer::Shoot()
{
    Save(file);
}

void BattlePhotographer::Shoot(int seconds)
{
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
    if (showLabels)
        Write(camera, picture);
    picture.Save(path);
    DestroyNow(picture);
    DestroyNow(camera.GetGameObject());
}

void BattlePhotographer::Write(const Camera& camera, Picture& picture)
{
    Overlay::Clear();
    ShowBotLabels(camera);
    DrawList list;
    Overlay::Draw(list);
    Overlay::Clear();
    picture.Begin();
    canvasPainter.Paint(list);
    picture.End();
}

namespace
{
/// Where something is about to happen.
Vector3 FindFight()
{
    Vector3 place;
    float closest = infinity;
    ActorManager::instance->EachActor([&](const Actor& actor) {
        if (!actor.dead && actor.closestEnemyDistance < closest)
        {
            closest = actor.closestEnemyDistance;
            place = actor.Position();
        }
    });
    return place;
}
} // namespace

void BattlePhotographer::Aim(Camera& camera) const
{
    constexpr Vector3 usual{-10, 7, -16}; // from the fight to the eye
    const Vector3 middle = look ? *look : FindFight() + Vector3::up;
    Vector3 from = eye ? *eye : middle + usual;
    if (const auto wall = Physics::Linecast(middle, from, 1); wall && !eye)
        from = wall->point + Normalize(middle - from);
    camera.GetTransform().SetPosition(from);
    camera.GetTransform().LookAt(middle);
}
