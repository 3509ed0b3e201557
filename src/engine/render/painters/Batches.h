#pragma once

#include "engine/math/Matrix.h"
#include "engine/render/painters/View.h"

class Material;

/// One primitive as the graphics card reads it.
struct Instance
{
    void Place(const Matrix& place)
    {
        const float made[3][4] = {{place.x.x, place.y.x, place.z.x, place.position.x},
                                  {place.x.y, place.y.y, place.z.y, place.position.y},
                                  {place.x.z, place.y.z, place.z.z, place.position.z}};
        __builtin_memcpy(rows, made, sizeof rows);
    }
    Vector3 GetMiddle() const { return {rows[0][3], rows[1][3], rows[2][3]}; }

    /// Points all its axes towards the eye, for solids of which only the sides in front are drawn.
    void Face(const Vector3& eye);

    float rows[3][4] = {};       // half its size and its middle
    std::uint32_t color, traits; // traits: glow, softness, freedom from haze, rim; a byte each
    float ground;                // height of what it stands on
    float sunny;                 // share of the sunlight that clouds let through
};

/// Grows without clearing memory that is about to be written.
struct InstanceList
{
    Instance& Add()
    {
        if (count == items.size())
            items.resize(count * 2 + 256);
        return items[count++];
    }

    std::vector<Instance> items;
    std::size_t count = 0;
};

/// What one camera or the shadowed light sees, sorted into draw calls: whoever owns them, all instances of
/// one form and one kind of light are drawn at once.
class Batches
{
public:
    /// A part whose material takes more than colours, or whose form follows several bones.
    struct Special
    {
        const Material* material;
        const std::vector<Matrix>* skin; // none: it is rigid
        int solid;
        float distance;
        Instance instance;
    };

    void Clear();
    InstanceList& Get(int solid, int lighting = Lighting::Plain);
    /// Adds a solid that may be drawn by halves.
    void Add(int solid, int lighting, const Instance& instance, const Vector3& eye);

    template <class Visit>
    void Each(const Visit& visit) const // solid, kind of light, instances
    {
        for (std::size_t i = 0; i < lists.size(); ++i)
            if (lists[i].count)
                visit(static_cast<int>(i) / Lighting::KindCount, static_cast<int>(i) % Lighting::KindCount,
                      lists[i]);
    }

    std::vector<Special> specials;

private:
    std::vector<InstanceList> lists;
};
