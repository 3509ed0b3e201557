#pragma once

#include "ai/ways/PathfindingBoxType.h"
#include "engine/math/Color.h"
#include "engine/scene/Behaviour.h"

#include <map>
#include <string>
#include <vector>

class CoverPoint;
class NavNode;

/// Shows the ways of a level and the places to take cover. Arrow keys choose a kind of traveller, and single
/// graphs.
class NavmeshView : public Behaviour
{
public:
    void Start() override;
    void Update() override;

    void ShowNextType(int direction);
    void ShowNextGraph(int direction);

    std::string message; // below what is shown
    bool isError = false;

private:
    void AddGraph(int graph);
    static void AddRelevantPoint(GameObject& view, const Vector3& place, const Vector3& kept);
    void AddLinks();
    void AddCover(const CoverPoint& point);
    Color GetColor(const NavNode& node, PathfindingBoxType type);
    void Show(const std::vector<Ref<GameObject>>& shown, const std::string& title);

    std::vector<Ref<GameObject>> views[3]; // by type; links belong to all
    PathfindingBoxType type = PathfindingBoxType::Infantry;
    int index = 0;
    std::string title;
    std::map<std::uint32_t, Color> areaColors;
    int nextColors[3] = {};
};
