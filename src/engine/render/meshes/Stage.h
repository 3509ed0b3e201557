#pragma once

#include "engine/render/painters/Batches.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Ref.h"

#include <cassert>

class Blinds;
class MeshRenderer;

/// The primitives of all renderers, side by side in memory. A renderer owns one group, and writes it only
/// when something about it has changed. Without a window the stage stays closed and keeps nothing.
class Stage
{
public:
    struct Group
    {
        Vector3 middle = {};
        float radius = 0;
        int first = 0, nearCount = 0, distantCount = 0; // the distant version lies behind the near one
        float distantBelow = 0;
        float sunny = 1;
        LayerMask layer;          // none: the group is free
        mutable long seenAt = -1; // the frame in which a camera last drew it or its shadow
        long tintedAt = -1;       // the frame in which it is highlighted
        bool isSeen = true, castsShadow = true;
        std::vector<Matrix> skin = {}; // places of the bones of a mesh that bends
    };
    struct Part
    {
        float radius, breadth;
        std::int16_t solid;
        std::int16_t surface; // 0: coloured triangles; else the number of its material
        bool isKept;          // however small
        bool isBent;          // by the group's skin
        bool isBox;           // and hides what lies behind it
    };

    static void Open(bool value = true); // all renderers come, or go
    static bool IsOpen() { return isOpen; }

    static int Add(int nearCount, int distantCount);
    static void Remove(int group);
    static Group& Get(int group)
    {
        assert(static_cast<std::size_t>(group) < groups.size());
        return groups[group];
    }
    static Instance* GetInstances(int group) { return instances.data() + Get(group).first; }
    static Part* GetParts(int group) { return parts.data() + Get(group).first; }
    static int FindSurface(Material& material); // the number under which parts refer to it

    static void HasMoved(MeshRenderer& renderer);
    static void HasChanged(Material& material);
    /// In the last picture, if there was one a frame ago; without pictures everything counts as seen.
    static bool IsSeen(int group);

    /// Brings everything that has moved to its new place, and a few groups a frame into the clouds' new
    /// shade.
    static void Refresh();

    /// What stands in for a solid that is drawn with so many pixels of radius.
    static int ChooseSolid(int number, float pixels, bool isKept = false);

    static void Collect(const View& view, const Lighting& lighting, Batches& batches);
    static void Collect(const Group& group, const View& view, int lighting, Batches& batches,
                        Blinds* blinds = nullptr); // none: also what is hidden
    static void CollectCasters(const View& view, const ShadowView& shadow, Batches& batches);

private:
    struct Range
    {
        int first, end;
    };
    static Range Choose(const Group& group, const View& view); // its near or its distant version
    static void Repaint();
    static const Material& GetSurface(int number);

    static inline bool isOpen = false;
    static inline long drawnAt = -1; // the frame of the last picture
    static inline std::vector<Group> groups;
    static inline std::vector<Instance> instances;
    static inline std::vector<Part> parts;
    static inline std::vector<int> freeGroups;
    static inline std::vector<Ref<MeshRenderer>> moved;
    static inline std::vector<Ref<Material>> changed;
    static inline std::vector<Ref<Material>> surfaces{{}}; // 0 is none
};
