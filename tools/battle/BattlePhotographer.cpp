#include "BattlePhotographer.h"

#include "Vantage.h"

#include "ai/bots/BotLabels.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/render/painters/Painter.h"
#include "engine/scene/Transform.h"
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

void BattlePhotographer::Aim(Camera& camera) const
{
    Vantage view;
    if (look)
        view = {eye.value_or(*look + Vector3{-10, 7, -16}), *look};
    else
        view = FindVantage();
    camera.GetTransform().SetPosition(eye.value_or(view.eye));
    camera.GetTransform().LookAt(view.look);
}
