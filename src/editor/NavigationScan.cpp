/*
 * Scans the level for ways and shows or hides the result. ScanLevel makes the map solid with
 * temporary objects, runs the PathfindingManager's scan step by step and hands each progress to
 * its caller. GenerateNavMeshAsync takes one step a frame and shows a window, while
 * GenerateNavMesh takes all steps within one call. The preparations are local objects of the
 * sequence, so they last as long as it does and are undone when it ends, throws or is dropped.
 */
#include "ai/ways/Ladder.h"
#include "ai/ways/PathfindingBox.h"
#include "editor/MapEditor.h"
#include "editor/objects/Forms.h"
#include "editor/objects/MeoCapturePoint.h"
#include "editor/objects/MeoSpawners.h"
#include "editor/windows/MapEditorUI.h"
#include "editor/windows/Messages.h"
#include "engine/render/Terrain.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/PutInto.h"
#include "engine/scene/Routine.h"
#include "maps/ground/BiomeContainer.h"
#include "maps/ground/MapEditorTerrain.h"
#include "maps/properties/Utils.h"

#include <thread>

namespace
{
/// While it exists, the map is as solid as in a battle, and it is known who has to reach what.
class SolidMap
{
public:
    SolidMap()
    {
        std::vector<Ref<PathfindingBox>> blockers;
        for (const Ref<MapEditorObject>& object : MapEditor::FindObjectsToSave<MapEditorObject>())
        {
            if (object->navigationForm)
            {
                made.push_back(CopyForms(*object->navigationForm, object->GetTransform(), false, true));
                if (object->navigationForm->FindInChildren<Ladder>(true))
                    AddLadders(*object->navigationForm, object->GetTransform());
            }
            if (const auto own = object->GetGameObject().FindInChildren<PathfindingBox>())
                blockers.push_back(own);
        }
        // The list is replaced, not extended, so objects deleted since an earlier scan no longer
        // block anything.
        for (const Ref<PathfindingBox>& land :
             PathfindingManager::instance->GetGameObject().FindAllInChildren<PathfindingBox>())
            land->blockers = blockers;
        for (const Ref<MeoCapturePoint>& point : MapEditor::FindObjectsToSave<MeoCapturePoint>())
            AddRelevantPoint(*point, PathfindingRelevantPointType::Ground);
        // Of the vehicle spawners only those for the two kinds of boat get a point, as it is water
        // they have to reach.
        for (const Ref<MeoVehicleSpawner>& spawner : MapEditor::FindObjectsToSave<MeoVehicleSpawner>())
            if (spawner->vehicle == VehicleSpawnType::Rhib ||
                spawner->vehicle == VehicleSpawnType::AttackBoat)
                AddRelevantPoint(*spawner, PathfindingRelevantPointType::Water);
    }
    ~SolidMap()
    {
        // Frames pass between two steps of a scan. If an object is deleted meanwhile, the points
        // below it go as well, and their references are empty here.
        for (const Ref<GameObject>& each : made)
            if (each)
                DestroyNow(*each);
    }
    SolidMap(const SolidMap&) = delete;

private:
    /// They lead where they will in a battle.
    void AddLadders(const GameObject& form, Transform& parent)
    {
        // Only the ladders are copied, because only their two ends are wanted. Once stretched,
        // each gives a link, and the copy goes at once, so it never enters `made`.
        GameObject& copy = InstantiateOnly({IsA<Ladder>}, form, {.parent = &parent}, EmptyBranches::Drop);
        PutInto(parent, copy.GetTransform());
        copy.GetTransform().SetLocalScale(Vector3::one);
        for (const Ref<Ladder>& ladder : copy.FindAllInChildren<Ladder>(true))
        {
            ladder->Stretch();
            AddLink(ladder->StartPosition(), ladder->EndPosition());
        }
        DestroyNow(copy);
    }
    void AddLink(const Vector3& from, const Vector3& to)
    {
        GameObject &start = GameObject::Create("Link"),
                   &end = GameObject::Create("End", &start.GetTransform());
        // The start has to be placed first, as its child moves with it: shifting it by 5 metres
        // afterwards would carry the end 5 metres too far. Being the parent, it is also all that
        // `made` needs to hold.
        start.GetTransform().SetPosition(from);
        end.GetTransform().SetPosition(to);
        start.AddComponent<PathfindingLink>().end = end.GetTransform();
        made.push_back(start);
    }
    void AddRelevantPoint(const MapEditorObject& object, PathfindingRelevantPointType type)
    {
        GameObject& point = GameObject::Create("Relevant point", &object.GetTransform());
        point.AddComponent<PathfindingRelevantPoint>().type = type;
        made.push_back(point);
    }

    std::vector<Ref<GameObject>> made;
};

/// Ways are found on scenery, but brushes and whoever places something look for the terrain: so it is both in
/// turns.
class GroundIsScenery
{
public:
    GroundIsScenery() { Show(Layer::Scenery); }
    ~GroundIsScenery() { Show(Layer::Terrain); }
    GroundIsScenery(const GroundIsScenery&) = delete;

private:
    static void Show(Layer layer)
    {
        if (MapEditor::IsAvailable())
            Utils::MoveToLayer(MapEditor::instance->editorTerrain->biomeContainer->GetGameObject(), layer);
    }
};
} // namespace

Sequence<PathfindingManager::Progress> MapEditor::ScanLevel()
{
    PathfindingManager& ways = *PathfindingManager::instance;
    ways.EncloseGround(*editorTerrain->GetTerrain());
    // Declared before the scan and therefore destroyed after it, so the scan never outlives the
    // objects it works on.
    const SolidMap solid;
    for (auto scan = ways.ScanCustomLevelAsync();;)
    {
        {
            // The inner block ends before the co_yield, so that between two steps the ground is
            // terrain again and brushes find it.
            const GroundIsScenery meanwhile;
            if (!scan.Next())
                break;
        }
        co_yield scan.GetValue();
    }
}

Routine MapEditor::GenerateNavMeshAsync()
{
    // A loop and not a single check, since another one who waited may have begun a scan of its own
    // before this one's turn.
    while (isScanning) // for somebody else
        co_await NextFrame();
    isScanning = true;
    ProgressUI& progress = *editorUI->progressWindow;
    progress.SetTitle("GENERATING NAV-MESH");
    progress.Show();
    // Kept until the window is hidden and isScanning has fallen; if it were thrown at once, every
    // later call would wait for ever in the loop above.
    std::exception_ptr failure;
    for (auto scan = ScanLevel();;)
    {
        try
        {
            if (!scan.Next())
                break;
            progress.SetStatus(scan.GetValue().status);
            progress.SetProgress(scan.GetValue().share);
        }
        catch (...)
        {
            failure = std::current_exception();
            break;
        }
        co_await NextFrame();
    }
    progress.Hide();
    isScanning = false;
    if (failure)
        std::rethrow_exception(failure);
}

void MapEditor::GenerateNavMesh()
{
    // Blocks the caller until the scan is over. Progress goes unread, and the short sleep keeps
    // the loop from spinning without a pause.
    for (auto scan = ScanLevel(); scan.Next();)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

bool MapEditor::IsNavMeshVisible()
{
    return PathfindingManager::instance->IsShown();
}

void MapEditor::ShowNavMesh()
{
    PathfindingManager::instance->DisplayNavmeshes();
}

void MapEditor::HideNavMesh()
{
    PathfindingManager::instance->HideNavmeshes();
}
