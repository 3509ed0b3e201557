/*
 * Turns a glTF model into a mesh, its materials and a blueprint. The constructor of GltfModel
 * walks the nodes first and gives each a bone, then reads their meshes with skins and shapes; Make
 * adds the results to Content and Blueprints. The lists triangles and looks run in step, and their
 * index is the slot of the material. Places and corners are mirrored along x on the way in, which
 * is why the triangles are reversed too.
 */
#include "engine/render/meshes/Gltf.h"

#include "engine/content/Blueprints.h"
#include "engine/content/Content.h"
#include "engine/files/ContentError.h"
#include "engine/math/Quaternion.h"
#include "engine/render/Material.h"
#include "engine/render/meshes/GltfFile.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/ui/drawing/Texture.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

namespace
{
/// The format's x axis points to the left.
Vector3 Mirror(float x, float y, float z)
{
    return {-x, y, z};
}

Json Write(const Vector3& v)
{
    return {v.x, v.y, v.z};
}

/// Reads everything before anything is made.
class GltfModel
{
public:
    GltfModel(const std::string& name, const std::string& bytes, const std::string& below)
        : file(bytes), name(name), below(below)
    {
        root["name"] = name;
        const Json& scene = file.Get("scenes", file.json.value("scene", Json(0)));
        for (const Json& node : scene.at("nodes"))
            root["children"].push_back(ReadNode(node, ""));
        // Meshes wait until the whole tree is read: a skin may name joints anywhere in it, and
        // ReadSkin looks them up in boneOf and sizes unbent by the number of bones.
        for (const auto& [node, bone] : boneOf)
            if (const Json& json = file.Get("nodes", node); json.contains("mesh"))
                ReadMesh(json, bone);
    }

    void Make()
    {
        Json materials = Json::array();
        for (const Json& look : looks) // their pictures may be unreadable, so they come first
            materials.push_back(MakeMaterial(look));
        Mesh& mesh = *new Mesh;
        mesh.bones = bones;
        mesh.unbent = unbent;
        // The index becomes the slot, so the triangles must stay in the order in which their looks
        // filled the materials.
        for (std::size_t i = 0; i < triangles.size(); ++i)
            mesh.SetTriangles(triangles[i], static_cast<int>(i));
        if (!shapes.empty())
        {
            mesh.shapes = shapes;
            mesh.upright = triangles;
            root["components"]["BlendShapes"]["shapes"] = shapeWeights;
        }
        Content::Add(below + "meshes/" + name, mesh);
        root["components"]["MeshRenderer"] = {{"mesh", "content:" + below + "meshes/" + name},
                                              {"materials", materials}};
        // The blueprint comes last, since it names the mesh and the materials by the paths under
        // which they were added.
        Blueprints::Add(below + "models/" + name, root);
    }

private:
    Json ReadNode(const Json& index, const std::string& path)
    {
        const Json& node = file.Get("nodes", index);
        // The node is noted in boneOf before its children are read, so a loop in the tree ends
        // here instead of recursing forever.
        if (boneOf.contains(index.get<int>()))
            throw ContentError("node " + index.dump() + " hangs on itself or on two others");
        if (bones.size() == Mesh::mostBones)
            throw ContentError("it has more than " + std::to_string(Mesh::mostBones) + " nodes");
        std::string title = node.value("name", "Node");
        // A slash separates the levels of a bone's path, so a name must not contain one:
        // "arm/left" becomes "arm-left".
        std::ranges::replace(title, '/', '-');
        // Bones are told apart by their paths. A second "Leg" under the same parent becomes
        // "Leg'", a third one "Leg''".
        while (std::ranges::find(bones, path + title) != bones.end())
            title += "'";
        boneOf[index] = static_cast<int>(bones.size());
        bones.push_back(path + title);

        Json made{{"name", title}};
        ReadPlace(node, made);
        if (node.contains("children"))
            for (const Json& child : node["children"])
                made["children"].push_back(ReadNode(child, path + title + "/"));
        return made;
    }

    static void ReadPlace(const Json& node, Json& made)
    {
        if (node.contains("matrix"))
        {
            const std::vector<float> m = node["matrix"];
            // The matrix is stored column by column. Mirroring the space changes the x of each
            // column, and the x axis itself is turned round once more, so an identity matrix stays
            // one: (1, 0, 0) becomes (-1, 0, 0) and then (1, 0, 0) again.
            const Vector3 x = -Mirror(m.at(0), m.at(1), m.at(2)), y = Mirror(m.at(4), m.at(5), m.at(6)),
                          z = Mirror(m.at(8), m.at(9), m.at(10));
            made["position"] = Write(Mirror(m.at(12), m.at(13), m.at(14)));
            made["rotation"] = Write(Quaternion::LookRotation(z, y).GetEuler());
            made["scale"] = Write({Length(x), Length(y), Length(z)});
        }
        const auto read = [&](const char* key) { return node.contains(key) ? node[key] : Json(); };
        if (const Json at = read("translation"); !at.is_null())
            made["position"] = Write(Mirror(at.at(0), at.at(1), at.at(2)));
        if (const Json turn = read("rotation"); !turn.is_null())
            made["rotation"] =
                Write(Quaternion{turn.at(0), -turn.at(1).get<float>(), -turn.at(2).get<float>(), turn.at(3)}
                          .GetEuler());
        // A scale has no direction, so it is taken over without mirroring.
        if (const Json size = read("scale"); !size.is_null())
            made["scale"] = size;
    }

    void ReadMesh(const Json& node, int bone)
    {
        std::vector<int> joints;
        if (node.contains("skin"))
            joints = ReadSkin(file.Get("skins", node["skin"]));
        const Json& mesh = file.Get("meshes", node["mesh"]);
        for (const Json& primitive : mesh.at("primitives"))
        {
            // In the format 4 stands for separate triangles, and it is also what a primitive
            // without a mode means.
            if (primitive.value("mode", 4) != 4)
                throw ContentError("a mesh consists of other things than triangles");
            triangles.push_back(ReadTriangles(primitive, joints));
            // With a skin the corners follow their joints, and the place of the node that holds
            // the mesh doesn't count; the part then hangs on bone 0, the model's root.
            triangles.back().bone = joints.empty() ? bone : 0;
            looks.push_back(primitive.contains("material") ? primitive["material"] : Json());
            if (primitive.contains("targets"))
                for (std::size_t i = 0; i < primitive["targets"].size(); ++i)
                    ReadShape(mesh, primitive["targets"][i], i);
        }
    }

    /// Moves of the triangles that were read last. Meshes of one file share shapes of one name.
    void ReadShape(const Json& mesh, const Json& target, std::size_t number)
    {
        const Json names = mesh.value("extras", Json::object()).value("targetNames", Json::array()),
                   weights = mesh.value("weights", Json::array());
        const std::string title =
            number < names.size() ? names[number].get<std::string>() : "Shape " + std::to_string(number);
        auto shape = std::ranges::find(shapes, title, &Mesh::Shape::name);
        if (shape == shapes.end())
        {
            // The new shape goes to the end, as its weight does below, so both lists keep the same
            // order. Weights run to 100 here: 0.5 in the file becomes 50. The first mesh that
            // brings a name also sets its weight.
            shape = shapes.insert(shape, {title, {}});
            shapeWeights.push_back(
                {{"name", title},
                 {"weight", number < weights.size() ? weights[number].get<float>() * 100 : 0}});
        }
        // Moves are kept by slot. If slots 0 and 2 have the shape and slot 1 doesn't, the resize
        // leaves empty moves at 1.
        shape->moves.resize(triangles.size());
        const auto read = [&](const char* key) {
            std::vector<Vector3> moves;
            const std::vector<float> values =
                target.contains(key) ? file.ReadFloats(target[key], 3) : std::vector<float>();
            for (std::size_t i = 0; i + 2 < values.size(); i += 3)
                moves.push_back(Mirror(values[i], values[i + 1], values[i + 2]));
            // A target may leave out positions or normals. What it does have must match the
            // corners one to one, because moves are found by the number of the corner.
            if (!moves.empty() && moves.size() != triangles.back().positions.size())
                throw ContentError("the shape " + title + " doesn't move as many corners as there are");
            return moves;
        };
        shape->moves.back() = {read("POSITION"), read("NORMAL")};
    }

    /// The bones of its joints; their places at rest go into the mesh.
    std::vector<int> ReadSkin(const Json& skin)
    {
        const Json& joints = skin.at("joints");
        const std::vector<float> places = file.ReadFloats(skin.at("inverseBindMatrices"), 16);
        // Each joint needs a matrix of 16 numbers; the pointer below steps through them unchecked
        // and relies on this.
        if (places.size() != joints.size() * 16)
            throw ContentError("a skin has more joints than places for them");
        unbent.resize(bones.size());
        std::vector<int> found;
        for (std::size_t i = 0; i < joints.size(); ++i)
        {
            const float* const m = &places[i * 16];
            // Corners name a joint by its position in the skin and not by its node, so this list
            // must keep the order of the joints. With joints [7, 4], joint 1 is the bone of node
            // 4. A node outside the scene has no bone, and at() throws.
            found.push_back(boneOf.at(joints[i]));
            unbent[found.back()] = {-Mirror(m[0], m[1], m[2]), Mirror(m[4], m[5], m[6]),
                                    Mirror(m[8], m[9], m[10]), Mirror(m[12], m[13], m[14])};
        }
        return found;
    }

    Mesh::Triangles ReadTriangles(const Json& primitive, const std::vector<int>& joints) const
    {
        Mesh::Triangles made;
        const Json& attributes = primitive.at("attributes");
        const std::vector<float> at = file.ReadFloats(attributes.at("POSITION"), 3);
        const int count = static_cast<int>(at.size() / 3);
        // An attribute that is missing gives an empty list, which the loop below passes over. One
        // that is there must cover each corner, since it is read by the corner's index.
        const auto read = [&](const char* key, int numbers) {
            std::vector<float> values;
            if (attributes.contains(key))
                values = file.ReadFloats(attributes[key], numbers);
            if (!values.empty() && values.size() != static_cast<std::size_t>(count) * numbers)
                throw ContentError(std::string("there are not as many ") + key + " as corners");
            return values;
        };
        const std::vector<float> normals = read("NORMAL", 3), uvs = read("TEXCOORD_0", 2),
                                 colors = read("COLOR_0", 4);
        for (int i = 0; i < count; ++i)
        {
            made.positions.push_back(Mirror(at[i * 3], at[i * 3 + 1], at[i * 3 + 2]));
            if (!normals.empty())
                made.normals.push_back(Mirror(normals[i * 3], normals[i * 3 + 1], normals[i * 3 + 2]));
            if (!uvs.empty())
                made.uvs.push_back({uvs[i * 2], uvs[i * 2 + 1]});
            if (!colors.empty())
                made.colors.push_back(
                    {colors[i * 4], colors[i * 4 + 1], colors[i * 4 + 2], colors[i * 4 + 3]});
        }
        if (!joints.empty())
            made.weights = ReadWeights(read("JOINTS_0", 4), read("WEIGHTS_0", 4), joints);
        if (primitive.contains("indices"))
            made.corners = file.ReadIndices(primitive["indices"], count);
        else
            for (int i = 0; i < count; ++i)
                made.corners.push_back(i);
        // Reversing the whole list flips each triangle and also their order: 0 1 2 3 4 5 becomes 5
        // 4 3 2 1 0.
        std::ranges::reverse(made.corners); // what is counterclockwise there is clockwise here
        return made;
    }

    static std::vector<Solid::Weights> ReadWeights(const std::vector<float>& which,
                                                   const std::vector<float>& shares,
                                                   const std::vector<int>& joints)
    {
        // If only one of the two lists is there, their sizes differ; if both are missing, they are
        // equal but empty.
        if (which.size() != shares.size() || which.empty())
            throw ContentError("a mesh bends, but doesn't say how");
        std::vector<Solid::Weights> weights(which.size() / 4);
        for (std::size_t i = 0; i < which.size(); ++i)
        {
            // The joint becomes a bone by way of the skin's list. It is kept in one byte, so
            // Mesh::mostBones must not exceed 256.
            weights[i / 4].bones[i % 4] =
                static_cast<std::uint8_t>(joints.at(static_cast<std::size_t>(which[i])));
            // Adding 0.5 rounds to the nearest step: a share of 0.25 is 63.75 of 255 and is stored
            // as 64.
            weights[i / 4].shares[i % 4] =
                static_cast<std::uint8_t>(std::clamp(shares[i], 0.0f, 1.0f) * 255 + 0.5f);
        }
        return weights;
    }

    Ref<Texture> MakeTexture(const Json& owner, const char* key)
    {
        if (!owner.contains(key))
            return {};
        const Json& image = file.Get("images", file.Get("textures", owner[key].at("index")).at("source"));
        return Texture::Decode(file.ReadImage(image));
    }

    std::string MakeMaterial(const Json& index)
    {
        const std::string path =
            below + "materials/" + name + "-" + (index.is_null() ? "plain" : index.dump());
        // Slots with the same material share one object: the second use of material 3 finds the
        // path that ends in "-3" and makes nothing new.
        if (index.is_null() || Content::Find(path))
            return "content:" + path;
        const Json& json = file.Get("materials", index);
        const Json surface = json.value("pbrMetallicRoughness", Json::object()),
                   color = surface.value("baseColorFactor", Json{1, 1, 1, 1}),
                   light = json.value("emissiveFactor", Json{0, 0, 0});
        Material& material = *new Material;
        // The file holds linear light, and the root brings it close to the colours of a screen:
        // 0.25 becomes 0.5. Negative values count as 0. Opacity isn't light, so it is passed on as
        // it is.
        const auto shown = [](const Json& linear) { return std::sqrt(std::max(linear.get<float>(), 0.0f)); };
        material.name = json.value("name", "");
        // Only "BLEND" makes a material see-through; "MASK" is drawn like an opaque one.
        material.shader = json.value("alphaMode", "OPAQUE") == "BLEND" ? Shader::Clear : Shader::Standard;
        material.color = {shown(color.at(0)), shown(color.at(1)), shown(color.at(2)), color.at(3)};
        material.emission = {shown(light.at(0)), shown(light.at(1)), shown(light.at(2)), 1};
        material.texture = MakeTexture(surface, "baseColorTexture");
        material.normalMap = MakeTexture(json, "normalTexture");
        Content::Add(path, material);
        return "content:" + path;
    }

    GltfFile file;
    std::string name, below;
    Json root;
    std::vector<std::string> bones{""};
    std::map<int, int> boneOf; // a node
    std::vector<Matrix> unbent;
    std::vector<Mesh::Triangles> triangles;
    std::vector<Json> looks; // the number of the material of each
    std::vector<Mesh::Shape> shapes;
    Json shapeWeights = Json::array();
};
} // namespace

void LoadGltf(const std::string& name, const std::string& bytes, const std::string& below)
try
{
    GltfModel(name, bytes, below).Make();
}
catch (const Json::exception& error)
{
    // Entries that are missing or of the wrong type end up here; the handler below takes the
    // failed at() of vectors and maps. Callers thus get a ContentError for either.
    throw ContentError(error.what());
}
catch (const std::out_of_range&)
{
    throw ContentError("it speaks of things that it doesn't have");
}
