/*
 * Model files become two things here: a mesh with all their parts, and a blueprint of the objects
 * that carry it. ReadNode walks the tree, moves each node's parts into the mesh under the number
 * of its bone, and returns the node without them. LoadModel then registers the mesh and gives the
 * blueprint's root a MeshRenderer that refers to it by path. LoadModels chooses the loader by file
 * extension and adds the file's name to content errors.
 */
#include "engine/render/meshes/Model.h"

#include "engine/content/Blueprints.h"
#include "engine/content/Content.h"
#include "engine/files/ContentError.h"
#include "engine/files/Suggestion.h"
#include "engine/math/Quaternion.h"
#include "engine/render/Palette.h"
#include "engine/render/meshes/Gltf.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/render/meshes/Solid.h"

#include <algorithm>
#include <filesystem>

namespace
{
// An array of fewer than three numbers throws a Json exception, which ReadPart turns into a
// ContentError; numbers after the third are ignored.
Vector3 ReadVector(const Json& json, const char* key, const Vector3& usual)
{
    if (!json.contains(key))
        return usual;
    const Json& v = json[key];
    return {v.at(0), v.at(1), v.at(2)};
}

// A mistyped field stops the load instead of being passed over in silence.
void RefuseAllBut(const std::vector<std::string>& known, const Json& json)
{
    for (const auto& [name, value] : json.items())
        if (std::ranges::find(known, name) == known.end())
            throw ContentError("there is no such field" + SuggestName(name, known)).InField(name);
}

// The mesh and the colour are required, the rest has defaults. Json exceptions leave as
// ContentError, so that callers meet one kind of error.
Mesh::Part ReadPart(const Json& json, int bone)
try
{
    static const std::vector<std::string> fields{"mesh", "position", "rotation", "size",   "color",
                                                 "only", "glow",     "sway",     "isWall", "detail"};
    RefuseAllBut(fields, json);
    const std::string solid = json.at("mesh");
    const Quaternion turn = Quaternion::Euler(ReadVector(json, "rotation", {}));
    // Halved because primitives reach from -1 to 1: a size of 2 needs an axis of length 1.
    const Vector3 half = ReadVector(json, "size", {1, 1, 1}) * 0.5f;
    const std::string color = json.at("color");
    if (Solid::Find(solid) < 0)
        throw ContentError("there is no primitive " + solid).InField("mesh");
    if (!Palette::Knows(color))
        throw ContentError("there is no colour " + color).InField("color");
    // The axes are scaled first and turned afterwards, so the size is measured along the part's
    // own axes. A detail other than "far" leaves the part among the near ones.
    return {.solid = Solid::Find(solid),
            .bone = bone,
            .place = {turn * Vector3{half.x, 0, 0}, turn * Vector3{0, half.y, 0},
                      turn * Vector3{0, 0, half.z}, ReadVector(json, "position", {})},
            .color = color,
            .only = json.value("only", ""),
            .glow = json.value("glow", 0.0f),
            .sway = json.value("sway", 0.0f),
            .isWall = json.value("isWall", false),
            .isDistant = json.value("detail", "") == "far"};
}
catch (const Json::exception& error)
{
    throw ContentError(error.what());
}

/// Adds the node's parts to the mesh, and gives the node without them.
Json ReadNode(const Json& json, const std::string& path, Mesh& mesh)
{
    static const std::vector<std::string> fields{"name",       "position",     "rotation",
                                                 "components", "children",     "parts",
                                                 "material",   "distantBelow", "lift"};
    RefuseAllBut(fields, json);
    // The caller adds a node's path just before reading it, so the last bone is this node; for the
    // root it is 0, the empty path that a mesh starts with. It has to be taken before children add
    // theirs.
    const int bone = static_cast<int>(mesh.bones.size()) - 1;
    if (json.contains("parts"))
        for (std::size_t i = 0; i < json["parts"].size(); ++i)
        {
            constexpr std::size_t most = 10'000; // a house has 130
            // The mesh is shared by the whole tree, so this counts the parts of all nodes
            // together.
            if (mesh.parts.size() == most)
                throw ContentError("it has more than " + std::to_string(most) + " parts");
            InField("parts[" + std::to_string(i) + "]",
                    [&] { mesh.AddPart(ReadPart(json["parts"][i], bone)); });
        }
    // Just what the blueprint needs is copied. The material, distantBelow and lift are read by
    // LoadModel, from the root.
    Json node{{"name", json.at("name")}};
    for (const char* key : {"position", "rotation", "components"})
        if (json.contains(key))
            node[key] = json[key];
    if (json.contains("children"))
        for (const Json& child : json["children"])
        {
            constexpr std::size_t most = 10'000, longest = 1000; // each holds the names of all above it
            // The root's name is left out: a "hand" in an "arm" below the root gets the path
            // "arm/hand".
            const std::string place = (path.empty() ? "" : path + "/") + child.at("name").get<std::string>();
            // The root is counted too, so ten thousand children still fit.
            if (mesh.bones.size() > most || place.size() > longest)
                throw ContentError("it has too many children, or too long names");
            mesh.bones.push_back(place);
            InField(child.at("name"), [&] { node["children"].push_back(ReadNode(child, place, mesh)); });
        }
    return node;
}
} // namespace

void LoadModel(const std::string& name, const std::string& text, const std::string& below)
try
{
    const Json json = ParseJson(text);
    const std::string path = below + "meshes/" + name;
    if (Content::Find(path))
        throw ContentError("there is another model of this name");
    Mesh& mesh = *new Mesh;
    mesh.distantBelow = json.value("distantBelow", mesh.distantBelow);
    Json blueprint = ReadNode(json, "", mesh);
    // The mesh is registered after the whole tree has been read, so a faulty model leaves nothing
    // under this path.
    Content::Add(path, mesh);

    // Makes the components if the file has none, and replaces a MeshRenderer that it brought
    // along.
    Json& renderer = blueprint["components"]["MeshRenderer"] = {{"mesh", "content:" + path}};
    if (json.contains("material"))
    {
        const std::string material = "materials/" + json["material"].get<std::string>();
        // A material beside the model goes before a common one: with "a/" below and the name
        // "wood", "a/materials/wood" is tried first, then "materials/wood" is taken.
        renderer["materials"] = {"content:" + (Content::Exists(below + material) ? below : "") + material};
    }
    if (json.contains("lift"))
        renderer["lift"] = json["lift"];
    Blueprints::Add(below + "models/" + name, blueprint);
}
catch (const Json::exception& error)
{
    throw ContentError(error.what());
}

void LoadModels(const std::string& below)
{
    // The first faulty file ends the loading; files with other extensions are skipped.
    for (const std::string& file : Content::ListFiles(below + "models"))
        try
        {
            const std::filesystem::path path = file;
            if (path.extension() == ".json")
                LoadModel(path.stem(), Content::Read(file), below);
            else if (path.extension() == ".glb" || path.extension() == ".gltf")
                LoadGltf(path.stem(), Content::Read(file), below);
        }
        catch (ContentError& error)
        {
            throw error.InFile(file);
        }
}
