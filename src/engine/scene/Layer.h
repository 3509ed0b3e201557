#pragma once

class MemberType;
template <class M>
struct TypeTag;

// What lies on which layer. Files know layers by these names, or by their numbers; those without a name are
// free.
// clang-format off
#define EACH_LAYER(LAYER) \
    LAYER(Scenery, 0)        /* land, houses and whatever isn't put elsewhere */ \
    LAYER(Ignored, 2)        /* no ray meets it unless it asks for it */ \
    LAYER(Water, 4) \
    LAYER(Hitbox, 8)         /* of whoever is on foot, on his animated bones */ \
    LAYER(Player, 9)         /* the body that walks for him */ \
    LAYER(Ragdoll, 10)       /* limbs that tumble */ \
    LAYER(Seat, 11)          /* what one looks at to get in */ \
    LAYER(Vehicle, 12) \
    LAYER(Loose, 15)         /* weapons in others' hands, and parts that have come off */ \
    LAYER(SeatedHitbox, 16) \
    LAYER(SoldierGround, 17) /* carries soldiers and stops nothing else */ \
    LAYER(FirstPerson, 18)   /* what only the player's own eyes see */ \
    LAYER(Background, 19)    /* the same, far away */ \
    LAYER(NoLanding, 20)     /* keeps helicopters from landing */ \
    LAYER(Penetrable, 21)    /* soldiers stand on it, shots go through */ \
    LAYER(Air, 22)           /* only aircraft avoid it */ \
    LAYER(SightBlocker, 23)  /* smoke and leaves: nobody sees through, everything else passes */ \
    LAYER(Kickable, 24) \
    LAYER(ShotBlocker, 25)   /* stops shots and looks, while everybody passes */ \
    LAYER(Selectable, 26)    /* with the mouse, in the editor */ \
    LAYER(GizmoPart, 27)     /* the editor's handles */ \
    LAYER(Terrain, 28)       /* the editor's */ \
    LAYER(Clickable, 29)     /* what the pointer meets in the command room, and what the editor highlights */ \
    LAYER(Picture, 30)       /* for a moment, while a camera shows nothing else */ \
    LAYER(Studio, 31)        /* stands before a camera of its own: portraits, miniatures */
// clang-format on

enum class Layer
{
#define LAYER(name, number) name = number,
    EACH_LAYER(LAYER)
#undef LAYER
};
const MemberType& TypeFor(TypeTag<Layer>);
Layer ToLayer(int number); // refuses all but 0 to 31

/// Several layers at once: what a ray meets, or what a camera sees. Files write it "Scenery, Vehicle" or "all
/// but FirstPerson".
class LayerMask
{
public:
    constexpr LayerMask() = default; // none
    constexpr LayerMask(Layer layer) : bits(1u << static_cast<int>(layer)) {}
    constexpr explicit LayerMask(int bits) : bits(static_cast<unsigned>(bits)) {} // as scripts hold it

    constexpr unsigned GetBits() const { return bits; }
    constexpr bool Has(LayerMask any) const { return bits & any.bits; }
    constexpr bool operator==(const LayerMask&) const = default;

private:
    unsigned bits = 0;
};
const MemberType& TypeFor(TypeTag<LayerMask>);
inline constexpr LayerMask allLayers(-1);

constexpr LayerMask operator~(LayerMask a)
{
    return LayerMask(static_cast<int>(~a.GetBits()));
}
constexpr LayerMask operator|(LayerMask a, LayerMask b)
{
    return LayerMask(static_cast<int>(a.GetBits() | b.GetBits()));
}
constexpr LayerMask operator&(LayerMask a, LayerMask b)
{
    return LayerMask(static_cast<int>(a.GetBits() & b.GetBits()));
}
constexpr LayerMask operator~(Layer a)
{
    return ~LayerMask(a);
}
constexpr LayerMask operator|(Layer a, Layer b)
{
    return LayerMask(a) | b;
}
