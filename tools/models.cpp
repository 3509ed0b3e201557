/*
 * Draws one sheet for each kind of model, with the models in a grid and their names below.
 * DrawSheet sets up the camera and the canvas first, because AddCard hangs its label on the first
 * canvas it finds. AddCard then measures each turned model and fits it into its cell. The world is
 * cleared after each sheet, so that the next starts without the last one's models, labels and
 * camera.
 */
#include "support/OffScreen.h"
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/platform/CommandLine.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Picture.h"
#include "engine/render/painters/Painter.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr int width = 1600, height = 1200;
// Tied to the orthographicSize of 6 in DrawSheet, which is half of this height; the width comes to
// 16.
constexpr float sheetHeight = 12, sheetWidth = sheetHeight * width / height; // metres

struct Box
{
    // Starts inside out, so that the first point added sets both ends. low has to be declared
    // before high, which is made from it.
    Vector3 low{1e9f, 1e9f, 1e9f}, high = -low;

    void Add(const Vector3& p)
    {
        low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
    }
};

void Measure(const MeshRenderer& renderer, Box& box)
{
    for (const Mesh::Part& part : renderer.mesh->parts)
    {
        const Transform& root = renderer.GetTransform();
        const std::string& bone = renderer.mesh->bones.at(part.bone);
        // A part without a bone hangs on the root. A bone that is named must exist among the
        // children, as the result is dereferenced.
        const Matrix place = (bone.empty() ? root : *root.FindChild(bone)).GetWorld() * part.place;
        // The three bits of corner choose the signs: 5 gives x 1, y -1 and z 1. Distant parts add
        // nothing to the box.
        for (int corner = 0; corner < 8 && !part.isDistant; ++corner)
            box.Add(place *
                    Vector3{corner & 1 ? 1.0f : -1.0f, corner & 2 ? 1.0f : -1.0f, corner & 4 ? 1.0f : -1.0f});
    }
}

/// Turned towards the eye and fitted into its cell, with its name below.
void AddCard(const std::string& kind, const std::string& name, const Vector3& middle, const Vector2& cell)
{
    const auto read = [&](std::string json) {
        // Replaces the first $ only, and the text must contain one, or replace throws.
        return &Instantiate(ReadTemplate(json.replace(json.find('$'), 1, name), name));
    };
    GameObject& model =
        *read(R"({"use":"models/$","components":{"MeshRenderer":{"palette":"content:palettes/blue"}}})");
    Transform& place = model.GetTransform();
    const bool isHeld = kind == "weapons";
    place.SetRotation(Quaternion::Euler({isHeld ? -8.0f : -16.0f, 0, 0}) *
                      Quaternion::Euler({0, isHeld ? 62.0f : 145.0f, 0}));
    // Measured after turning, since a turned model fills a different box, and before scaling and
    // moving, since both are worked out from it.
    Box box;
    for (const Ref<MeshRenderer>& renderer : model.FindAllInChildren<MeshRenderer>())
        Measure(*renderer, box);
    const Vector3 size = box.high - box.low;
    // The 0.3 metres are left for the name. In a cell of 4 by 3, a model of 2 by 3 gets 0.86 *
    // min(2, 0.9), or 0.774.
    const float scale = 0.86f * std::min(cell.x / size.x, (cell.y - 0.3f) / size.y);
    place.SetLocalScale({scale, scale, scale});
    // The middle of the box, not the model's origin, goes to the middle of the cell, a little
    // raised to clear the name.
    place.SetPosition(middle + Vector3{0, 0.12f, 0} - (box.low + box.high) * (scale / 2));

    // Turns metres from the middle of the sheet into an anchor from 0 to 1: -8 of 16 becomes 0,
    // and 0 becomes 0.5.
    const auto share = [](float place, float whole) { return std::to_string(place / whole + 0.5f); };
    GameObject& label =
        *read(R"({"use":"text","transform":"RectTransform","pivot":"B","size":[200,20],"anchor":[)" +
              share(middle.x, sheetWidth) + "," + share(middle.y - cell.y / 2, sheetHeight) +
              R"(],"components":{"Text":{"text":"$","fontSize":14,"color":"#33302e","align":"C"}}})");
    label.GetTransform().SetParent(&World::FindAll<Canvas>().at(0)->GetTransform(), false);
}

void AddCards(const std::string& kind)
{
    const std::vector<std::string> names = Content::List("models/" + kind);
    // Ten names give a root of 12, or 3.46, so 4 columns and 3 rows. There must be at least one
    // name, because rows are divided by columns.
    const int columns = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(names.size()) * 1.2f))),
              rows = (static_cast<int>(names.size()) + columns - 1) / columns;
    const Vector2 cell{sheetWidth / static_cast<float>(columns), sheetHeight / static_cast<float>(rows)};
    for (int i = 0; i < static_cast<int>(names.size()); ++i)
    {
        const float x = static_cast<float>(i % columns) + 0.5f, y = static_cast<float>(i / columns) + 0.5f;
        // Rows count downwards from the top: with 4 columns and 3 rows, the first card is at x -6
        // and y 4.
        AddCard(kind, names[i], {x * cell.x - sheetWidth / 2, sheetHeight / 2 - y * cell.y, 0}, cell);
    }
}

void DrawSheet(const std::string& kind, Painter& painter, const std::string& folder)
{
    Camera& camera = Instantiate(ReadTemplate(R"({"name":"Eye","position":[0,0,-100],"components":{"Camera":{
        "orthographic":true,"orthographicSize":6,"clear":"color","backgroundColor":"#e9e0cc","shadowRange":0}},"children":[
        {"name":"Sun","rotation":[45,30,0],"components":{"Light":{"kind":"sun","color":"#ffecc9","intensity":1.85,"shadows":true}}},
        {"name":"Air","components":{"RenderSettings":{"fog":false}}}]})",
                                              kind))
                         .GetComponent<Camera>();
    Instantiate(
        ReadTemplate(R"({"name":"Labels","transform":"RectTransform","components":{"Canvas":{}}})", kind));
    AddCards(kind);
    Picture& picture = Picture::Create(width, height, 4);
    camera.target = picture;
    painter.Draw(camera);
    // Comes after the camera's drawing, so that the names lie on top, and before the picture is
    // saved.
    AddCanvases(picture);
    picture.Save(folder + "/" + kind + ".png");
    DestroyNow(picture);
    World::Clear();
}
} // namespace

int main(int count, char** arguments)
{
    std::string folder;
    CommandLine line("Draws a sheet of all models of each kind, to look at.");
    line.AddWord("FOLDER", folder, "where the pictures go");
    return line.Run(count, arguments, [&] {
        const OffScreen screen(width, height);
        Engine::Start(InProject("content"));
        Painter painter;
        for (const std::string& kind : Content::List("models"))
            DrawSheet(kind, painter, folder);
    });
}
