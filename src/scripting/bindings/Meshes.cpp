/*
 * Gives scripts a Mesh type whose lists they can read, replace and recalculate. The rows work on
 * the MeshData kept for a mesh; a list setter stores the new values and then calls Show, which
 * rebuilds the engine mesh. Read guards the lists and throws once UploadMeshData has given them
 * away, while the counts, bounds and isReadable go to MeshData::Of directly and still answer.
 * Order matters to scripts: vertices come before the triangles and blend shape frames that are
 * checked against them, and a submesh must exist before it can be filled.
 */
#include "scripting/Creations.h"
#include "scripting/Expose.h"
#include "scripting/ScriptError.h"
#include "scripting/bindings/Arithmetic.h"
#include "scripting/bindings/Bindings.h"
#include "scripting/bindings/MeshData.h"

#include <algorithm>

namespace
{
// Holds for each list by itself, index lists included: one submesh can have at most 100,000
// triangles.
constexpr std::size_t mostCorners = 300'000;

// The way to the lists for anything that needs them readable. UploadMeshData itself comes through
// here, so once the data is given away, a second call with false throws too and can't bring it
// back.
MeshData& Read(const Mesh& mesh)
{
    MeshData& data = MeshData::Of(mesh);
    if (!data.isReadable)
        throw ScriptError("the data of this mesh has been given away (UploadMeshData)");
    return data;
}

// The size is tested before the move, so a refused list leaves the old one as it was.
template <class T>
void Replace(std::vector<T>& list, std::vector<T> value)
{
    if (value.size() > mostCorners)
        throw ScriptError("a mesh may have " + std::to_string(mostCorners) + " corners");
    list = std::move(value);
}

// The lists of a mesh, each as a property, and as a method that reads or writes it.

template <auto list>
const auto& GetList(const Mesh& mesh)
{
    return Read(mesh).*list;
}
// For lists that no other list depends on. The length isn't compared with the vertices: normals or
// colors that don't fit are stored all the same, and Show leaves them out.
template <class T, std::vector<T> MeshData::*list>
void SetList(Mesh& mesh, const std::vector<T>& value)
{
    Replace(Read(mesh).*list, value);
    Read(mesh).Show(mesh);
}
// Copies into a list that the script brought along, where GetList answers with the list itself.
template <class T, std::vector<T> MeshData::*list>
void FillList(const Mesh& mesh, const Filled<T>& values)
{
    values = Read(mesh).*list;
}

/// A mesh can't have triangles between corners that it has lost.
void SetVertices(Mesh& mesh, const std::vector<Vector3>& value)
{
    MeshData& data = Read(mesh);
    Replace(data.vertices, value);
    // One lost corner empties the whole submesh. When 24 vertices shrink to 8, a submesh that
    // names vertex 8 is cleared, and one that stays below 8 survives. This has to happen before
    // Show builds triangles from the indices.
    for (std::vector<int>& submesh : data.submeshes)
        if (std::ranges::any_of(submesh, [&](int index) { return index >= static_cast<int>(value.size()); }))
            submesh.clear();
    data.Show(mesh);
}

// The check must come before the array access, as uvs has exactly four entries. The result can be
// written to, which SetUvs relies on.
std::vector<Vector2>& GetUvs(const Mesh& mesh, int channel)
{
    if (channel < 0 || channel > 3)
        throw ScriptError("a mesh has no texture coordinates " + std::to_string(channel));
    return Read(mesh).uvs[channel];
}
void SetUvs(Mesh& mesh, int channel, const std::vector<Vector2>& value)
{
    Replace(GetUvs(mesh, channel), value);
    Read(mesh).Show(mesh);
}
template <int channel>
const std::vector<Vector2>& GetChannel(const Mesh& mesh)
{
    return GetUvs(mesh, channel);
}
template <int channel>
void SetChannel(Mesh& mesh, const std::vector<Vector2>& value)
{
    SetUvs(mesh, channel, value);
}

// Replaces one submesh or leaves it unchanged. The count is tested first, so 7 indices are refused
// before anything is touched, and GetSubmesh throws for a number that doesn't exist.
void SetIndices(Mesh& mesh, const std::vector<int>& indices, int submesh)
{
    MeshData& data = Read(mesh);
    if (indices.size() % 3 != 0)
        throw ScriptError("each triangle takes three numbers");
    // A copy and not a reference, since the next line overwrites the original.
    const std::vector<int> old = data.GetSubmesh(submesh);
    Replace(data.GetSubmesh(submesh), indices);
    try
    {
        // CheckIndices looks at the stored submeshes, so the new indices have to be in place
        // before they can be tested. If one names no vertex, the old list goes back and the script
        // gets the error.
        data.CheckIndices();
    }
    catch (const ScriptError&)
    {
        data.GetSubmesh(submesh) = old;
        throw;
    }
    data.Show(mesh);
}
// Joins the submeshes in order. Writing the result back through SetTriangles therefore merges them
// into one.
std::vector<int> GetTriangles(const Mesh& mesh)
{
    std::vector<int> all;
    for (const std::vector<int>& submesh : Read(mesh).submeshes)
        all.insert(all.end(), submesh.begin(), submesh.end());
    return all;
}
// Setting the triangles as a whole leaves a single submesh, number 0.
void SetTriangles(Mesh& mesh, const std::vector<int>& indices)
{
    Read(mesh).submeshes.resize(1);
    SetIndices(mesh, indices, 0);
}
const std::vector<int>& GetSubmesh(const Mesh& mesh, int submesh)
{
    return Read(mesh).GetSubmesh(submesh);
}
void FillSubmesh(const Mesh& mesh, const Filled<int>& indices, int submesh)
{
    indices = GetSubmesh(mesh, submesh);
}
int GetIndexStart(const Mesh& mesh, int submesh)
{
    // Called only for its check. A negative number would otherwise skip the loop and answer 0.
    GetSubmesh(mesh, submesh);
    std::size_t start = 0;
    // Adds up the submeshes before this one, in the order GetTriangles joins them: with sizes 6, 9
    // and 3, submesh 2 starts at 15.
    for (int i = 0; i < submesh; ++i)
        start += GetSubmesh(mesh, i).size();
    return static_cast<int>(start);
}
// The count is forced into 1 to 32, so 0 still leaves one submesh. Shrinking drops the last ones
// with their triangles; growing adds empty ones, which SetIndices can then fill.
void SetSubmeshCount(Mesh& mesh, int count)
{
    Read(mesh).submeshes.resize(std::clamp(count, 1, 32));
    Read(mesh).Show(mesh);
}

// Assigns a fresh value to the same kept object, so later calls find the emptied lists. Bounds set
// by a script and blend shapes go too, and one empty submesh remains. The flag makes no
// difference.
void Clear(Mesh& mesh, bool)
{
    MeshData& data = Read(mesh);
    data = {};
    data.Show(mesh);
}

// Frames with the same name gather in one shape, in the order of the calls; a new name adds a
// shape at the end. The vertex count is compared at the time of the call, so the vertices have to
// be set first.
void AddShapeFrame(Mesh& mesh, const std::string& name, float weight, const std::vector<Vector3>& vertices,
                   const std::vector<Vector3>& normals, const std::vector<Vector3>& tangents)
{
    MeshData& data = Read(mesh);
    if (vertices.size() != data.vertices.size())
        throw ScriptError("a blend shape moves as many vertices as the mesh has");
    auto shape = std::ranges::find(data.shapes, name, &MeshData::Shape::name);
    // Adding a shape may move the whole list in memory, so the iterator is taken anew from insert.
    if (shape == data.shapes.end())
        shape = data.shapes.insert(shape, {name, {}});
    shape->frames.push_back({weight, vertices, normals, tangents});
    data.Show(mesh);
}
// Both at() calls throw for a number out of range. A negative one turns into a huge unsigned
// number and throws as well.
const MeshData::Frame& GetFrame(const Mesh& mesh, int shape, int frame)
{
    return Read(mesh).shapes.at(shape).frames.at(frame);
}
void FillFrame(const Mesh& mesh, int shape, int frame, const Filled<Vector3>& vertices,
               const Filled<Vector3>& normals, const Filled<Vector3>& tangents)
{
    vertices = GetFrame(mesh, shape, frame).vertices;
    normals = GetFrame(mesh, shape, frame).normals;
    tangents = GetFrame(mesh, shape, frame).tangents;
}
// Gives the place in the list, which is the number the other blend shape rows take, or -1 for an
// unknown name.
int FindShape(const Mesh& mesh, const std::string& name)
{
    const std::vector<MeshData::Shape>& shapes = Read(mesh).shapes;
    const auto found = std::ranges::find(shapes, name, &MeshData::Shape::name);
    return found == shapes.end() ? -1 : static_cast<int>(found - shapes.begin());
}

// Runs one of the MeshData calculations, chosen as a template argument, and shows the result. The
// calculation alone would change only the lists.
template <void (MeshData::*work)()>
void Recalculate(Mesh& mesh)
{
    (Read(mesh).*work)();
    Read(mesh).Show(mesh);
}
} // namespace

void ExposeMeshes()
{
    // Bounds set by a script hold until RecalculateBounds drops them; from then on they are worked
    // out from the vertices at each request. Setting them changes no triangles, so that row
    // doesn't call Show. GetIndices and GetTriangles with a submesh share their functions, as
    // triangles are the only kind of index list here.
    Expose<Mesh>("Mesh") = {
        {"Mesh()", []() -> Mesh& { return Made(*new Mesh); }},
        {"name", Kept<std::string>()},
        {"bounds", [](const Mesh& mesh) { return MeshData::Of(mesh).GetBounds(); },
         [](Mesh& mesh, const Bounds& value) { MeshData::Of(mesh).ownBounds = value; }},
        {"vertexCount",
         [](const Mesh& mesh) { return static_cast<int>(MeshData::Of(mesh).vertices.size()); }},
        {"vertexBufferCount", [](const Mesh&) { return 1; }},
        {"blendShapeCount",
         [](const Mesh& mesh) { return static_cast<int>(MeshData::Of(mesh).shapes.size()); }},
        {"isReadable", [](const Mesh& mesh) { return MeshData::Of(mesh).isReadable; }},
        {"subMeshCount",
         [](const Mesh& mesh) { return static_cast<int>(MeshData::Of(mesh).submeshes.size()); },
         SetSubmeshCount},
        {"vertices", GetList<&MeshData::vertices>, SetVertices},
        {"normals", GetList<&MeshData::normals>, SetList<Vector3, &MeshData::normals>},
        {"tangents", GetList<&MeshData::tangents>, SetList<Vector4, &MeshData::tangents>},
        {"colors", GetList<&MeshData::colors>, SetList<Color, &MeshData::colors>},
        {"uv", GetChannel<0>, SetChannel<0>},
        {"uv2", GetChannel<1>, SetChannel<1>},
        {"uv3", GetChannel<2>, SetChannel<2>},
        {"uv4", GetChannel<3>, SetChannel<3>},
        {"triangles", GetTriangles, SetTriangles},
        {"bindposes", GetList<&MeshData::bindposes>, SetList<Matrix4, &MeshData::bindposes>},

        {"Clear(keepVertexLayout = true)", Clear},
        {"SetVertices(inVertices)", SetVertices},
        {"SetNormals(inNormals)", SetList<Vector3, &MeshData::normals>},
        {"SetTangents(inTangents)", SetList<Vector4, &MeshData::tangents>},
        {"SetColors(inColors)", SetList<Color, &MeshData::colors>},
        {"SetUVs(channel, uvs)", SetUvs},
        {"SetTriangles(triangles, submesh)", SetIndices},
        {"SetTriangles(triangles, submesh, calculateBounds)",
         [](Mesh& mesh, const std::vector<int>& indices, int submesh, bool) {
             // The flag can be ignored, because bounds not set by a script are worked out from the
             // vertices whenever they are asked for.
             SetIndices(mesh, indices, submesh);
         }},
        {"RecalculateBounds()", [](Mesh& mesh) { MeshData::Of(mesh).ownBounds.reset(); }},
        {"RecalculateNormals()", Recalculate<&MeshData::RecalculateNormals>},
        {"RecalculateTangents()", Recalculate<&MeshData::RecalculateTangents>},
        {"MarkDynamic()", [](Mesh&) {}}, // every mesh may change
        {"UploadMeshData(markNoLogerReadable)",
         [](Mesh& mesh, bool givesAway) { Read(mesh).isReadable = !givesAway; }},

        {"GetVertices(vertices)", FillList<Vector3, &MeshData::vertices>},
        {"GetNormals(normals)", FillList<Vector3, &MeshData::normals>},
        {"GetTangents(tangents)", FillList<Vector4, &MeshData::tangents>},
        {"GetColors(colors)", FillList<Color, &MeshData::colors>},
        {"GetBindposes(bindposes)", FillList<Matrix4, &MeshData::bindposes>},
        {"GetUVs(channel, uvs)",
         [](const Mesh& mesh, int channel, const Filled<Vector2>& uvs) { uvs = GetUvs(mesh, channel); }},
        {"GetTriangles(submesh)", GetSubmesh},
        {"GetTriangles(triangles, submesh)", FillSubmesh},
        {"GetIndices(submesh)", GetSubmesh},
        {"GetIndices(indices, submesh)", FillSubmesh},
        {"GetIndexCount(submesh)",
         [](const Mesh& mesh, int submesh) { return static_cast<int>(GetSubmesh(mesh, submesh).size()); }},
        {"GetIndexStart(submesh)", GetIndexStart},

        {"AddBlendShapeFrame(shapeName, frameWeight, deltaVertices, deltaNormals, deltaTangents)",
         AddShapeFrame},
        {"ClearBlendShapes()",
         [](Mesh& mesh) {
             Read(mesh).shapes.clear();
             // Clearing the list alone would leave the engine mesh with its old shapes until the
             // next change.
             Read(mesh).Show(mesh);
         }},
        {"GetBlendShapeFrameCount(shapeIndex)",
         [](const Mesh& mesh, int shape) {
             return static_cast<int>(Read(mesh).shapes.at(shape).frames.size());
         }},
        {"GetBlendShapeFrameWeight(shapeIndex, frameIndex)",
         [](const Mesh& mesh, int shape, int frame) { return GetFrame(mesh, shape, frame).weight; }},
        {"GetBlendShapeFrameVertices(shapeIndex, frameIndex, deltaVertices, deltaNormals, deltaTangents)",
         FillFrame},
        {"GetBlendShapeIndex(blendShapeName)", FindShape},
        {"GetBlendShapeName(shapeIndex)",
         [](const Mesh& mesh, int shape) { return Read(mesh).shapes.at(shape).name; }},
        {"GetHashCode()", [](const Mesh& mesh) { return mesh.GetId(); }},
        {"Equals(other)", AreSame},
        {"ToString()", [](const Mesh&) { return "Mesh"; }},
    };
}
