/*
 * Handles capture points and spawn points as a map maker edits them: the flag and circles that
 * show a point's settings, its links to neighbours, and the records of both kinds. Values reach
 * the picture through OnPropertyChanged, which SetTurn calls as well. Spawn points are objects of
 * their own; DistributeSpawnPoints gives each to the nearest capture point and has to run before
 * Save, which writes them inside that point's record.
 */
#include "editor/objects/MeoCapturePoint.h"

#include "editor/MapEditor.h"
#include "editor/gizmos/CircleRenderer.h"
#include "editor/objects/Assistants.h"
#include "engine/platform/Log.h"
#include "engine/render/MeshRenderer.h"
#include "maps/EnumEncoder.h"
#include "maps/MapEditorAssistant.h"

#include <algorithm>

void MeoCapturePoint::Describe(Class<MeoCapturePoint>& type)
{
    type.Field("shortName", &MeoCapturePoint::shortName).Edit(2);
    type.Field("owner", &MeoCapturePoint::owner).Edit(3);
    type.Field("protectRange", &MeoCapturePoint::protectRange).Edit(4).Range(0, 150);
    type.Field("captureRange", &MeoCapturePoint::captureRange).Edit(5).Range(0, 64);
    type.Field("captureFloor", &MeoCapturePoint::captureFloor).Edit(6).Range(0, 64);
    type.Field("captureCeiling", &MeoCapturePoint::captureCeiling).Edit(7).Range(0, 64);
    type.Field("captureRate", &MeoCapturePoint::captureRate).Edit(8).Range(0, 64);
}

MeoCapturePoint& MeoCapturePoint::Create(Transform& parent)
{
    MeoCapturePoint& point = MapEditorObject::Create<MeoCapturePoint>(
        *MapEditorAssistant::instance->capturePointRenderingPrefab, "", parent, true);
    // Concerns the editor's actions only; Load still sets a rotation through SetPlace.
    point.selectableObject->DisableAction(EditorAction::Rotate);
    point.selectableObject->DisableAction(EditorAction::Scale);
    return point;
}

void MeoCapturePoint::OnPropertyChanged()
{
    // Without the assistant there are no known parts to adjust; the values are kept all the same.
    const Ref<MeoCapturePointAssistant> parts =
        prefabRenderer->GetRendering().FindInChildren<MeoCapturePointAssistant>(true);
    if (!parts)
        return;
    constexpr Color red{1, 0, 0, 1}, blue{0, 0, 1, 1}, gray{0.75f, 0.75f, 0.75f, 1};
    MeshRenderer& flag = parts->GetComponent<MeshRenderer>();
    // Any owner other than red and blue gives a gray flag.
    flag.GetOwnMaterial().color = owner == Team::Red ? red : owner == Team::Blue ? blue : gray;
    flag.Refresh();

    parts->protectionCircle->radius = protectRange;
    for (const Ref<CircleRenderer>& circle : {parts->captureCircle, parts->ceilingCircle, parts->floorCircle})
        circle->radius = captureRange;
    // Heights are measured in the world from the capture circle: if that is at height 10, with
    // captureCeiling 5 and captureFloor 3, the other circles go to 15 and 7.
    const Vector3 middle = parts->captureCircle->GetTransform().GetPosition();
    parts->ceilingCircle->GetTransform().SetPosition(middle + Vector3::up * captureCeiling);
    parts->floorCircle->GetTransform().SetPosition(middle - Vector3::up * captureFloor);
}

/// Its ceiling and floor stay above and below it.
void MeoCapturePoint::SetTurn(const Turn& turn)
{
    // Turned first, because OnPropertyChanged reads the circle's position as it is after the turn.
    MapEditorObject::SetTurn(turn);
    OnPropertyChanged();
}

void MeoCapturePoint::Destroy()
{
    // Links to this point lie in the lists of other points, so those have to drop them before the
    // object goes.
    for (const Ref<MeoCapturePoint>& point : MapEditor::FindObjectsToSave<MeoCapturePoint>())
        point->RemoveNeighbour(*this);
    MapEditorObject::Destroy();
}

void MeoCapturePoint::DistributeSpawnPoints()
{
    const std::vector<Ref<MeoCapturePoint>> points = MapEditor::FindObjectsToSave<MeoCapturePoint>();
    // Emptied first, or a second run would list the spawn points again.
    for (const Ref<MeoCapturePoint>& point : points)
        point->spawnPoints.clear();
    for (const Ref<MeoSpawnPoint>& spawn : MapEditor::FindObjectsToSave<MeoSpawnPoint>())
    {
        const auto nearest = std::ranges::min_element(points, {}, [&](const auto& point) {
            const Vector3 way = point->GetTransform().GetPosition() - spawn->GetTransform().GetPosition();
            // The squared distance gives the same order without a root: 3 and 4 units away compare
            // as 9 and 16. Of equally near points the first in the list wins.
            return Dot(way, way);
        });
        // Happens only when there are no capture points; the spawn point then gets into no capture
        // point's list.
        if (nearest == points.end())
            Log(LogKind::Error, spawn->GetName() + " belongs to no capture point, for there is none");
        else
            (*nearest)->spawnPoints.push_back(spawn);
    }
}

void MeoCapturePoint::AddNeighbour(MeoCapturePoint& cp, bool byLand, bool byWater, bool oneWay)
{
    if (NeighbourExists(cp))
        return Log(LogKind::Error, "This neighbour already exists!");
    neighbours.push_back({*this, cp, byLand, byWater, oneWay});
}

bool MeoCapturePoint::NeighbourExists(const MeoCapturePoint& cp) const
{
    // Looks only at the far end of the links kept here: a.AddNeighbour(b) adds a link to a, while
    // b gets none of its own.
    return std::ranges::any_of(neighbours,
                               [&](const Neighbour& link) { return link.capturePointB.Find() == &cp; });
}

void MeoCapturePoint::RemoveNeighbour(const MeoCapturePoint& capturePoint)
{
    std::erase_if(neighbours, [&](const Neighbour& link) {
        // Checks both ends. If a point is asked to remove itself, all links that AddNeighbour made
        // go, as they have that point as capturePointA.
        return link.capturePointA.Find() == &capturePoint || link.capturePointB.Find() == &capturePoint;
    });
}

void MeoCapturePoint::Load(const CapturePointDataV1& record)
{
    // The spawn points in the record aren't read here; DistributeSpawnPoints fills that list from
    // the objects on the map.
    SetPlace(record.transform);
    SetName(record.name);
    shortName = record.shortName;
    owner = record.GetOwner();
    protectRange = record.protectRange;
    captureRange = record.captureRange;
    captureCeiling = record.captureCeiling;
    captureFloor = record.captureFloor;
    captureRate = record.captureRate;
}

CapturePointDataV1 MeoCapturePoint::Save() const
{
    CapturePointDataV1 record{GetPlace(),   GetName(),    shortName,      EnumEncoder<Team>::Encode(owner),
                              protectRange, captureRange, captureCeiling, captureFloor,
                              captureRate};
    for (const Ref<MeoSpawnPoint>& spawn : spawnPoints)
        record.spawnPoints.push_back(spawn->Save());
    return record;
}

void MeoSpawnPoint::Describe(Class<MeoSpawnPoint>& type)
{
    type.Field("spawnType", &MeoSpawnPoint::spawnType).Edit(1);
}

MeoSpawnPoint& MeoSpawnPoint::Create(Transform& parent)
{
    // With true the template also becomes the navigationForm, as it does for a capture point.
    MeoSpawnPoint& point = MapEditorObject::Create<MeoSpawnPoint>(
        *MapEditorAssistant::instance->spawnPointRenderingPrefab, "", parent, true);
    point.selectableObject->DisableAction(EditorAction::Rotate);
    point.selectableObject->DisableAction(EditorAction::Scale);
    return point;
}

void MeoSpawnPoint::Load(const SpawnPointDataV1& record)
{
    SetName(record.name);
    spawnType = record.GetSpawnType();
    SetPlace(record.transform);
}

SpawnPointDataV1 MeoSpawnPoint::Save() const
{
    // The type is written in encoded form, and Load gets it back through GetSpawnType.
    return {GetName(), EnumEncoder<SpawnType>::Encode(spawnType), GetPlace()};
}
