/*
 * Draws the navigation graphs, links and cover points over the level and lets the arrow keys leaf
 * through them. Start builds the objects once and files graphs and links in views by graph type;
 * afterwards only their active state changes. Left and right choose a type and show its whole
 * view, up and down a single entry of it. Cover markers are in no view, so Show leaves them alone.
 */
#include "ai/ways/NavmeshView.h"

#include "ai/ways/AvoidanceBox.h"
#include "ai/ways/CoverPoint.h"
#include "ai/ways/PathfindingManager.h"
#include "engine/content/Content.h"
#include "engine/input/Input.h"
#include "engine/navigation/Navigation.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/TextMesh.h"
#include "engine/scene/World.h"
#include "engine/scene/types/EnumNames.h"
#include "engine/ui/Overlay.h"
#include "engine/ui/Screen.h"

#include <algorithm>

namespace
{
constexpr Vector3 raised{0, 0.3f, 0};
constexpr Color black{0, 0, 0, 1}, white{1, 1, 1, 1}, red{1, 0, 0, 1}, blue{0, 0, 1, 1}, green{0, 1, 0, 1};
} // namespace

void NavmeshView::Start()
{
    const NavWorld& world = Navigation::GetWorld();
    for (int graph = 0; graph < world.GetGraphCount(); ++graph)
        AddGraph(graph);
    AddLinks();
    for (const Ref<CoverPoint>& point : World::FindAll<CoverPoint>())
        AddCover(*point);
    // A direction of 0 keeps the type but hides the graphs of the others, which nothing has hidden
    // so far.
    ShowNextType(0);
}

/// Areas differ in their colours; what is closed is black, what is avoided red.
Color NavmeshView::GetColor(const NavNode& node, PathfindingBoxType nodeType)
{
    constexpr Color colors[] = {white, blue, green, {1, 1, 0, 1}, {1, 0, 1, 1}, {0, 1, 1, 1}};
    if (!node.IsWalkable())
        return black;
    // Nodes of an area share the colour given at its first node. Each graph type counts for
    // itself, and its seventh new area starts again at white, since 6 % 6 is 0.
    const auto [found, isNew] = areaColors.try_emplace(node.GetArea());
    if (isNew)
        found->second = colors[nextColors[static_cast<int>(nodeType)]++ % std::size(colors)];
    return found->second;
}

void NavmeshView::AddGraph(int graph)
{
    NavWorld& world = Navigation::GetWorld();
    const PathfindingBoxType graphType = PathfindingManager::GetTypeFromGraphName(world.GetName(graph));
    const std::vector<Ref<AvoidanceBox>> boxes = World::FindAll<AvoidanceBox>();
    Mesh::Triangles triangles;
    for (const NavNode& node : world.GetNodes(graph))
    {
        // Closed nodes aren't tested, so they stay black even inside a box.
        const bool isAvoided = node.IsWalkable() && std::ranges::any_of(boxes, [&](const auto& box) {
                                   return box->IsAvoidedBy(graphType, node.GetPosition());
                               });
        const Color color = isAvoided ? red : GetColor(node, graphType);
        // Triangles don't share corners; otherwise a corner could have only one colour, and
        // neighbouring areas would run into each other.
        for (const Vector3& corner : node.GetCorners())
        {
            triangles.corners.push_back(static_cast<int>(triangles.positions.size()));
            triangles.positions.push_back(corner);
            triangles.colors.push_back(color);
        }
    }
    GameObject& object = GameObject::Create(world.GetName(graph), &GetTransform());
    object.GetTransform().SetPosition(raised);
    auto& renderer = object.AddComponent<MeshRenderer>();
    Mesh& mesh = *new Mesh;
    mesh.SetTriangles(triangles);
    renderer.mesh = mesh;
    renderer.shadows = ShadowMode::Off;
    renderer.Refresh();
    // The balls hang below this graph's object, so that they come and go with it. A point that
    // keeps no node of this graph gets none here.
    for (const Ref<PathfindingRelevantPoint>& point : World::FindAll<PathfindingRelevantPoint>())
        if (const NearestNode kept = PathfindingManager::FindKeptNode(*point, graph); kept.node)
            AddRelevantPoint(object, point->GetTransform().GetPosition(), kept.point);
    views[static_cast<int>(graphType)].push_back(object);
}

/// A ball, tied to the area that it keeps open.
void NavmeshView::AddRelevantPoint(GameObject& view, const Vector3& place, const Vector3& kept)
{
    GameObject& ball = GameObject::Create("Relevant Point", &view.GetTransform());
    ball.GetTransform().SetPosition(place);
    ball.GetTransform().SetLocalScale(Vector3::one * 3);
    auto& renderer = ball.AddComponent<MeshRenderer>();
    renderer.mesh = Content::Get<Mesh>("meshes/sphere");
    renderer.shadows = ShadowMode::Off;
    renderer.Refresh();
    ball.AddComponent<LineRenderer>().positions = {place, kept};
}

void NavmeshView::AddLinks()
{
    GameObject& object = GameObject::Create("Links", &GetTransform());
    for (const NavNode& node : Navigation::GetWorld().GetLinkNodes())
        for (const NavNode& other : node.GetConnections())
        {
            auto& line = GameObject::Create("Link", &object.GetTransform()).AddComponent<LineRenderer>();
            line.positions = {node.GetPosition() + raised, other.GetPosition() + raised};
        }
    // The same object goes into every view, so links show with each type. It also means that no
    // view is empty, which ShowNextGraph needs for its remainder by count.
    for (std::vector<Ref<GameObject>>& view : views)
        view.push_back(object);
}

void NavmeshView::AddCover(const CoverPoint& point)
{
    GameObject& marker = GameObject::Create("Cover", &GetTransform());
    const Transform& place = point.GetTransform();
    marker.GetTransform().SetPositionAndRotation(place.GetPosition() + raised, place.GetRotation());
    auto& line = marker.AddComponent<LineRenderer>();
    line.positions = {marker.GetTransform().GetPosition(),
                      marker.GetTransform().GetPosition() + place.GetForward() * 0.6f};
    // Blue is for crouching, green for leaning to either side.
    line.startColor = line.endColor = point.type == CoverPointType::Crouch ? blue : green;
    auto& text = marker.AddComponent<TextMesh>();
    text.text = std::to_string(point.coverage);
}

void NavmeshView::Show(const std::vector<Ref<GameObject>>& shown, const std::string& text)
{
    // What counts is whether an object is in shown, so the links, which occur in each view, get
    // the same answer each time.
    for (const std::vector<Ref<GameObject>>& view : views)
        for (const Ref<GameObject>& object : view)
            object->SetActive(std::ranges::find(shown, object) != shown.end());
    title = text;
}

void NavmeshView::ShowNextType(int direction)
{
    // Adding 3 keeps the remainder from going negative: from 0, a step of -1 gives 2.
    const int next = (static_cast<int>(type) + direction + 3) % 3;
    type = static_cast<PathfindingBoxType>(next);
    Show(views[next], "All " + NameOf(type) + " navmesh graphs");
}

void NavmeshView::ShowNextGraph(int direction)
{
    const std::vector<Ref<GameObject>>& all = views[static_cast<int>(type)];
    const int count = static_cast<int>(all.size());
    // The index outlasts a change of type and may be too large for the new one; the remainder
    // brings it back. Index 4, one step up and two entries give (4 + 1 + 2) % 2 = 1.
    index = (index + direction + count) % count;
    Show({all[index]}, all[index]->name);
}

void NavmeshView::Update()
{
    for (const auto& [key, direction] : {std::pair(KeyCode::UpArrow, 1), {KeyCode::DownArrow, -1}})
        if (Input::GetKeyDown(key))
            ShowNextGraph(direction);
    for (const auto& [key, direction] : {std::pair(KeyCode::RightArrow, 1), {KeyCode::LeftArrow, -1}})
        if (Input::GetKeyDown(key))
            ShowNextType(direction);
    const float bottom = Screen::size.y; // the editor's bar is at the top
    for (const auto& [text, color, y] :
         {std::tuple(title, white, bottom - 45), {message, isError ? red : white, bottom - 25}})
    {
        // The black copy is a shadow, one off to the right and down, and is written first so that
        // the text lies over it.
        Overlay::Write(6, y + 1, text, black);
        Overlay::Write(5, y, text, color);
    }
}
