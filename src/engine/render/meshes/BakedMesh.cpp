/*
 * Freezes a mesh in the pose that its bones have now, as a new mesh in the object's own space.
 * BakeMesh works out a matrix for each bone and then moves the parts: solids below KindCount stay
 * what they are and get a new place, while the others go through Bend corner by corner.
 */
#include "engine/render/MeshRenderer.h"
#include "engine/render/meshes/Solid.h"

namespace
{
Color UnpackColor(std::uint32_t packed)
{
    const auto channel = [&](int shift) { return static_cast<float>(packed >> shift & 255) / 255; };
    return {channel(0), channel(8), channel(16), channel(24)};
}

/// Its triangles where the bones have taken them. Those of a part that doesn't bend have one bone alone.
Mesh::Triangles Bend(const Mesh::Part& part, const std::vector<Matrix>& bones)
{
    const Solid& solid = Solid::GetAll()[part.solid];
    // Normals shrink where positions stretch: a half of 2 along x multiplies the normal's x by
    // 0.5, which keeps it at right angles to the surface. Just the diagonal of the place is read.
    const Vector3 half{part.place.x.x, part.place.y.y, part.place.z.z},
        grow{1 / half.x, 1 / half.y, 1 / half.z};
    Mesh::Triangles made;
    for (std::size_t i = 0; i < solid.corners.size(); ++i)
    {
        const Solid::Corner& corner = solid.corners[i];
        const Vector3 at = part.place * corner.position, normal = corner.normal * grow;
        Vector3 position, turned;
        const auto follow = [&](int bone, float share) {
            position += bones.at(bone) * at * share;
            turned += bones.at(bone).Turn(normal) * share;
        };
        if (solid.weights.empty())
            follow(part.bone, 1);
        // Shares are parts of 255, so 128 and 127 add up to a whole. Bones with a share of 0 are
        // skipped and needn't exist.
        for (int j = 0; j < 4 && !solid.weights.empty(); ++j)
            if (const int share = solid.weights[i].shares[j]; share > 0)
                follow(solid.weights[i].bones[j], static_cast<float>(share) / 255);
        made.positions.push_back(position);
        made.normals.push_back(Normalize(turned));
        made.colors.push_back(UnpackColor(corner.color));
        made.uvs.push_back(corner.uv);
    }
    made.corners.assign(solid.indices.begin(), solid.indices.end());
    return made;
}
} // namespace

Mesh& MeshRenderer::BakeMesh() const
{
    Mesh& baked = *new Mesh;
    if (!mesh)
        return baked;
    baked.distantBelow = mesh->distantBelow;
    const Matrix here = Inverse(GetTransform().GetWorld());
    std::vector<Matrix> places, bent; // of the bones; the latter for corners that hang on several
    for (std::size_t i = 0; i < mesh->bones.size(); ++i)
    {
        const Transform* const bone = FindBone(i);
        places.push_back(here * (bone ? *bone : GetTransform()).GetWorld());
        // The unbent matrix takes a corner from the mesh to its bone at rest, and the bone's place
        // takes it from there to the pose.
        bent.push_back(i < mesh->unbent.size() ? places[i] * mesh->unbent[i] : places[i]);
    }
    for (Mesh::Part part : mesh->parts)
        if (part.solid < Solid::KindCount)
        {
            part.place = places[part.bone] * part.place;
            // The new place already contains the bone's, so the part now hangs on the object
            // itself.
            part.bone = 0;
            baked.AddPart(part);
        }
        else
            baked.SetTriangles(Bend(part, Solid::GetAll()[part.solid].weights.empty() ? places : bent),
                               part.slot);
    return baked;
}
