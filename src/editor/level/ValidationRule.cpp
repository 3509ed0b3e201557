/*
 * Holds the table of rules that a level is checked against. Each row joins a message, a test and
 * an action as plain function pointers, which is why templates supply the spawner type or the
 * team. The tests look at the editor's present objects at each call and keep no results. The
 * actions open a window, choose a tool or select the objects concerned.
 */
#include "editor/level/ValidationRule.h"

#include "editor/MapEditor.h"
#include "editor/cameras/CameraBase.h"
#include "editor/objects/MeoCapturePoint.h"
#include "editor/objects/MeoSpawners.h"
#include "editor/tools/MeTools.h"
#include "editor/tools/PhotoTool.h"
#include "editor/windows/MapEditorUI.h"
#include "editor/windows/NeighboursUI.h"
#include "editor/windows/SaveMapUI.h"
#include "editor/windows/TabbedWindow.h"

#include <algorithm>

namespace
{
using CapturePoints = std::vector<Ref<MeoCapturePoint>>;

CapturePoints FindCapturePoints()
{
    return MapEditor::FindObjectsToSave<MeoCapturePoint>();
}

void OpenNeighbours()
{
    MapEditorUI& panels = *MapEditor::instance->editorUI;
    panels.HideAll();
    panels.levelDetailsWindow->ShowWithTab<NeighboursUI>();
}

/// A team would have to fight its way to them before it could use them.
template <class T>
Selection::Objects FindUnprotected()
{
    // An object counts as protected if one point is near enough, height included. With a range of
    // 20, a distance of exactly 20 is still inside. Without capture points none_of is true for
    // each object, so all of them are returned.
    const CapturePoints points = FindCapturePoints();
    Selection::Objects found;
    for (const Ref<T>& object : MapEditor::FindObjectsToSave<T>())
        if (std::ranges::none_of(points, [&](const Ref<MeoCapturePoint>& point) {
                return Distance(point->GetTransform().GetPosition(), object->GetTransform().GetPosition()) <=
                       point->protectRange;
            }))
            found.push_back(object->GetSelectableObject());
    return found;
}

template <class T>
bool AllWithinProtectRange()
{
    return FindUnprotected<T>().empty();
}

/// All of them are chosen, and the eye flies to the first.
template <class T>
void SelectUnprotected()
{
    // Searched again at the click, as objects may have been moved or removed since the problem was
    // listed. The result can therefore be empty.
    const Selection::Objects objects = FindUnprotected<T>();
    MapEditor& editor = *MapEditor::instance;
    editor.SetSelection(Selection(objects));
    MeTools::instance->SwitchToNoopTool();
    auto* const eye = dynamic_cast<FlyingCamera*>(&*editor.flyingCamera);
    // The selection is already made here, so with another kind of camera only the flight is left
    // out.
    if (objects.empty() || !eye)
        return;
    const Vector3 place = objects[0]->GetTransform().GetPosition();
    // The eye goes 15 up and 25 back along z: for an object at (100, 10, 50) it ends at (100, 25,
    // 25).
    eye->GoTo(place + Vector3{0, 15, -25}, place);
}

bool AtLeastTwoCapturePoints()
{
    return FindCapturePoints().size() > 1;
}

template <Team team>
bool HasCapturePoint()
{
    return std::ranges::any_of(FindCapturePoints(),
                               [](const Ref<MeoCapturePoint>& point) { return point->owner == team; });
}

void OpenSaveWindow()
{
    MapEditor::instance->editorUI->ShowOnlySaveDialog();
}

void TakePhotoTool()
{
    MeTools::instance->SetCurrent(MeTools::instance->photoTool);
}

// For rules with no place to lead to. It keeps openDetails from being null, so that it can be
// called for any row.
void StayHere() {}

// The order of the rows is the order in which problems are listed.
constexpr ValidationRule rules[] = {
    {"Some neighbours are unassigned", SaveMapUI::AreAllNeighboursAssigned, OpenNeighbours},
    {"Some turrent spawners are not inside the protection ring of any capture point",
     AllWithinProtectRange<MeoTurretSpawner>, SelectUnprotected<MeoTurretSpawner>},
    {"Some vehicle spawners are not inside the protection ring of any capture point",
     AllWithinProtectRange<MeoVehicleSpawner>, SelectUnprotected<MeoVehicleSpawner>},
    {"The level must contain at-least two capture points", AtLeastTwoCapturePoints, StayHere},
    {"A capture point must belong to the blue team", HasCapturePoint<Team::Blue>, StayHere},
    {"A name is required (save level to disk)", MapEditor::HasDescriptorFilePath, OpenSaveWindow},
    {"A photo is required (snap one with the Photo tool)", PhotoTool::DescriptorHasIconFile, TakePhotoTool},
    {"A capture point must belong to the red team", HasCapturePoint<Team::Red>, StayHere}};
} // namespace

std::span<const ValidationRule> ValidationRule::FindAll()
{
    // The span points into the constant table, which lives as long as the program, so callers may
    // keep it.
    return rules;
}
