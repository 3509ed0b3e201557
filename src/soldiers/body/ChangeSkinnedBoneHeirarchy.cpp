/*
 * Binds the mesh beside it to the bones of its parent's tree, looking up each bone by the last
 * part of its path.
 */
#include "soldiers/body/ChangeSkinnedBoneHeirarchy.h"

#include "engine/platform/Log.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/scene/ParentOf.h"
#include "engine/scene/Transform.h"

#include <string>
#include <utility>
#include <vector>

namespace
{
Transform* FindDeepChild(const Transform& parent, const std::string& name)
{
    if (Transform* const child = parent.FindChild(name))
        return child;
    for (const Transform* child : parent.GetChildren())
        if (Transform* const found = FindDeepChild(*child, name))
            return found;
    return nullptr;
}
} // namespace

void ChangeSkinnedBoneHeirarchy::OnEnable()
{
    MeshRenderer& clothes = GetComponent<MeshRenderer>();
    Transform& body = ParentOf(*this);
    std::vector<Ref<Transform>> bones;
    for (const std::string& path : clothes.mesh->bones)
    {
        // "Hips/Spine" gives "Spine". Without a slash, rfind's npos plus one wraps to 0 and the
        // whole path stays.
        const std::string name = path.substr(path.rfind('/') + 1);
        Log("Matching " + name);
        Transform* const bone = name.empty() ? &body : FindDeepChild(body, name);
        // One missing bone ends it all, and the mesh keeps its former bones, as the list is handed
        // over only when complete.
        if (!bone)
            return Log(LogKind::Error, "Could not match bone " + name);
        bones.emplace_back(*bone);
    }
    Log("Bone references updated!");
    clothes.SetBones(std::move(bones));
}
