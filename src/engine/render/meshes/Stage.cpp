/*
 * Renderers keep their instances here in groups, each a block of near parts followed by distant
 * ones; parts and instances share their indices. Refresh brings light, colours and places up to
 * date. Collect then goes through the groups of a view from near to far, lets large boxes hide
 * what lies behind them, and sorts the rest into batches and specials. CollectCasters does the
 * same for a shadow with simpler solids and no hiding. Both note the frame in which a group was
 * used, which IsSeen reads.
 */
#include "engine/render/meshes/Stage.h"

#include "engine/render/Daylight.h"
#include "engine/render/Effects.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Terrain.h"
#include "engine/render/meshes/Blinds.h"
#include "engine/render/meshes/Solid.h"
#include "engine/scene/Active.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/ui/Screen.h"

#include <algorithm>
#include <unordered_map>
#include <utility>

namespace
{
constexpr float keptFullAbove = 11, goneBelow = 1, leastBlind = 30; // pixels of radius
constexpr float thinBelow = 0.8f; // pixels of breadth; without a graphics card
constexpr int shadeSteps = 32;    // frames until every group has its new shade

std::unordered_map<int, std::vector<int>> freeBlocks; // by size: copies of one template fit exactly

/// Halfway to the colour of what is chosen.
std::uint32_t Highlight(std::uint32_t color)
{
    static const std::uint32_t signal = PackColor({1, 0.73f, 0, 1});
    // Shifting three bytes at once lets a bit of each slip into its neighbour, and the mask
    // removes it. Each half is at most 0x7f, so that two add up to 0xfe without a carry. The
    // opacity stays as it was.
    constexpr std::uint32_t halves = 0x7f7f7f, opacity = 0xff000000; // of three bytes at once
    return (color >> 1 & halves) + (signal >> 1 & halves) + (color & opacity);
}
} // namespace

void Stage::Open(bool value)
{
    isOpen = value;
    for (const Ref<MeshRenderer>& renderer : World::FindAll<MeshRenderer>())
        renderer->Refresh();
}

int Stage::Add(int nearCount, int distantCount)
{
    const int count = nearCount + distantCount;
    int first = static_cast<int>(instances.size());
    if (std::vector<int>& blocks = freeBlocks[count]; !blocks.empty())
    {
        // The block still holds what its last owner left there, so the caller has to fill it.
        first = blocks.back();
        blocks.pop_back();
    }
    else
    {
        // Both lists may move when they grow, so references to instances or parts don't outlast
        // this.
        instances.resize(instances.size() + count);
        parts.resize(instances.size());
    }
    if (freeGroups.empty())
    {
        // A new group goes through the free list as well, so both cases continue alike.
        freeGroups.push_back(static_cast<int>(groups.size()));
        groups.emplace_back();
    }
    const int group = freeGroups.back();
    freeGroups.pop_back();
    groups[group] = {
        .first = first, .nearCount = nearCount, .distantCount = distantCount, .layer = Layer::Scenery};
    return group;
}

void Stage::Remove(int group)
{
    const Group& old = groups[group];
    // The reference points into the group, so its block has to be given back before the group is
    // emptied.
    freeBlocks[old.nearCount + old.distantCount].push_back(old.first);
    groups[group] = {};
    freeGroups.push_back(group);
}

/// Numbers of materials that are gone are used again.
int Stage::FindSurface(Material& material)
{
    auto place = std::ranges::find(surfaces, Ref(material));
    // The search starts at 1, so that number 0 is never given to a material whose predecessor is
    // gone: to Collect, 0 means that a part needs no surface of its own.
    if (place == surfaces.end())
        place = std::find(surfaces.begin() + 1, surfaces.end(), Ref<Material>());
    if (place == surfaces.end())
        place = surfaces.emplace(surfaces.end());
    *place = material;
    return static_cast<int>(place - surfaces.begin());
}

const Material& Stage::GetSurface(int number)
{
    const Object* const found = surfaces[number].Find();
    // A material may be gone while parts still have its number; they get the default one.
    return found ? *surfaces[number] : Material::GetDefault();
}

void Stage::HasMoved(MeshRenderer& renderer)
{
    moved.emplace_back(renderer);
}

void Stage::HasChanged(Material& material)
{
    // A material that changes several times between two refreshes is listed once.
    if (isOpen && std::ranges::find(changed, Ref(material)) == changed.end())
        changed.emplace_back(material);
}

/// Renderers whose material has changed; and all of them at dusk, when windows and lamps are lit.
void Stage::Repaint()
{
    static bool wasDark = false;
    // This is true whenever darkness begins or ends, so at dawn as well.
    const bool isDark = Daylight::GetNow().isDark, isDusk = std::exchange(wasDark, isDark) != isDark;
    std::vector<Ref<Material>> shared;
    // The list is taken away first, so changes reported during painting wait for the next Refresh.
    // A material with an owner concerns that renderer alone; the others are gathered for one pass
    // over all active renderers.
    for (const Ref<Material>& material : std::exchange(changed, {}))
        if (material && material->owner)
            material->owner->Paint();
        else if (material)
            shared.push_back(material);
    if (isDusk || !shared.empty())
        EachActive<MeshRenderer>([&](MeshRenderer& renderer) {
            if (isDusk ||
                std::ranges::any_of(shared, [&](const Ref<Material>& m) { return renderer.Uses(*m); }))
                renderer.Paint();
        });
}

void Stage::Refresh()
{
    // Comes first, because the terrain and the painting below ask for the present light.
    Daylight::Update();
    EachActive<Terrain>(
        [](Terrain& terrain) { terrain.UpdateSunlight(Daylight::GetNow().sunlightDirection); });
    Repaint();
    for (const Ref<MeshRenderer>& renderer : std::exchange(moved, {}))
        if (renderer)
            renderer->Place();

    static int step = 0;
    step = (step + 1) % shadeSteps;
    // Each call serves every 32nd group: number 40 has its turn when step is 8. Places are updated
    // before this, since the shade is taken at the group's middle.
    for (std::size_t i = step; i < groups.size(); i += shadeSteps)
        groups[i].sunny = Daylight::GetSunlight(groups[i].middle);
}

int Stage::ChooseSolid(int number, float pixels, bool isKept)
{
    const Solid& solid = Solid::GetAll()[number];
    if (pixels < solid.smallestBelow)
        return solid.smallest;
    // Kept parts stay detailed for longer. At 20 pixels a sphere with a limit of 42 is replaced,
    // but a kept one is not until it falls below 11. The smallest form, tested first, makes no
    // such exception.
    const float limit = isKept ? std::min(keptFullAbove, solid.cheaperBelow) : solid.cheaperBelow;
    return pixels < limit ? solid.cheaper : number;
}

Stage::Range Stage::Choose(const Group& group, const View& view)
{
    // Relies on near parts coming first in the block, the order that Mesh::AddPart keeps. The
    // distant ones replace them all at once.
    const int behind = group.first + group.nearCount;
    if (group.distantCount && view.GetPixels(group.middle, group.radius) < group.distantBelow)
        return {behind, behind + group.distantCount};
    return {group.first, behind};
}

bool Stage::IsSeen(int group)
{
    // If no view was collected in this frame or the last, nothing is known and the group counts as
    // seen.
    return drawnAt < Time::frame - 1 || groups[group].seenAt >= Time::frame - 1;
}

void Stage::Collect(const Group& group, const View& view, int lighting, Batches& batches, Blinds* blinds)
{
    const auto isHidden = [&](const Part& part, const Vector3& middle) {
        const float radius = part.radius * 1.1f; // leaves sway
        // Without blinds nothing is hidden, and bent parts are exempt from this test.
        return blinds && !part.isBent && (!view.Sees(middle, radius) || blinds->Hide(middle, radius));
    };
    const auto [first, end] = Choose(group, view);
    const Vector3 eye = view.GetViewpoint();
    // The tint lasts for the frame in which it was set. It goes onto a copy, so the instance keeps
    // its own colour.
    const bool isTinted = group.tintedAt == Time::frame;
    Instance tinted;
    for (int i = first; i < end; ++i)
    {
        const Part& part = parts[i];
        const float pixels = view.GetPixels(instances[i].GetMiddle(), part.radius);
        // The second test compares the breadth on the screen, multiplied out to avoid a division:
        // 5 pixels of radius with a breadth of a tenth of it make 0.5, which is below 0.8.
        const bool isGone =
            pixels < goneBelow || (!Screen::hasCard && pixels * part.breadth < thinBelow * part.radius);
        if ((isGone && !part.isKept) || isHidden(part, instances[i].GetMiddle()))
            continue;
        // A box is added after its own test, so that it isn't measured against itself, and then
        // serves for the parts and groups that follow.
        if (blinds && part.isBox && pixels > leastBlind)
            blinds->Add(instances[i]);
        instances[i].sunny = group.sunny;
        if (isTinted)
        {
            tinted = instances[i];
            tinted.color = Highlight(tinted.color);
        }
        const Instance& shown = isTinted ? tinted : instances[i];
        // Surfaces and skins are drawn one by one with their distance from the eye. The skin is a
        // pointer into the group, which must stay as it is until then.
        if (part.surface || part.isBent)
            batches.specials.push_back({&GetSurface(part.surface), part.isBent ? &group.skin : nullptr,
                                        part.solid, Length(shown.GetMiddle() - eye), shown});
        else
            batches.Add(ChooseSolid(part.solid, pixels, part.isKept), lighting, shown, eye);
    }
}

/// The nearest ones come first: what they hide costs no pixels.
void Stage::Collect(const View& view, const Lighting& lighting, Batches& batches)
{
    drawnAt = Time::frame;
    static std::vector<std::pair<float, const Group*>> seen;
    seen.clear();
    // Sorted by the nearest point: a middle 10 away with a radius of 3 counts as 7.
    for (const Group& group : groups)
        if (view.layers.Has(group.layer) && group.isSeen && view.Sees(group.middle, group.radius))
            seen.emplace_back(Length(group.middle - view.eye.position) - group.radius, &group);
    std::ranges::sort(seen);
    Blinds blinds(view.GetViewpoint());
    for (const auto& [distance, group] : seen)
    {
        if (blinds.Hide(group->middle, group->radius))
            continue;
        // Set after the test, so that a group behind blinds doesn't count as seen by this view.
        group->seenAt = Time::frame;
        Collect(*group, view, lighting.GetKind(group->middle, group->radius), batches, &blinds);
    }
}

void Stage::CollectCasters(const View& view, const ShadowView& shadow, Batches& batches)
{
    constexpr float leastPixels = 1.5f;
    const float fullAbove = static_cast<float>(shadow.size) * 0.03f; // pixels
    for (const Group& group : groups)
    {
        if (!view.layers.Has(group.layer) || !group.castsShadow)
            continue;
        const float whole = shadow.GetPixels(group.middle, group.radius);
        if (whole == 0)
            continue;
        // A group that shows no more than its shadow counts as seen too.
        group.seenAt = Time::frame;
        // The viewer's distance decides between near and distant parts, not the light's, so the
        // shadow fits the shape on the screen.
        const auto [first, end] = Choose(group, view);
        for (int i = first; i < end; ++i)
        {
            const Part& part = parts[i];
            // Scaled down from the group: if a radius of 5 covers 100 pixels, a part with a radius
            // of 1 covers 20.
            const float pixels = part.radius * whole / group.radius;
            if (pixels <= leastPixels || !GetSurface(part.surface).CastsShadow())
                continue;
            if (part.isBent)
            {
                batches.specials.push_back(
                    {&Material::GetDefault(), &group.skin, part.solid, 0, instances[i]});
                continue;
            }
            const Solid& solid = Solid::GetAll()[part.solid];
            // A bevel becomes a cube at any size, and a cube always becomes the small one, which
            // has just the three sides towards the light. A sphere of 20 pixels gets the shadow
            // sphere, one of 5 the smallest.
            int number = pixels < fullAbove || part.solid == Solid::Bevel ? solid.cheaper : part.solid;
            if (pixels < solid.smallestBelow || number == Solid::Cube)
                number = number == Solid::Cube ? Solid::SmallCube : solid.smallest;
            else if (part.solid == Solid::Sphere)
                number = Solid::ShadowSphere;
            batches.Add(number, Lighting::Plain, instances[i], shadow.source);
        }
    }
}
