/*
 * Names the sets of layers that movement, sight and shots are tested against, combined from single
 * layers at compile time.
 */
#pragma once

#include "engine/scene/Layer.h"

/// What stops soldiers, shots and looks.
struct Layers
{
    // shootable lists what shots ignore and inverts it, so a new layer gets hit unless it is added
    // there.
    static constexpr LayerMask solid = Layer::Scenery | Layer::Vehicle,
                               walkable = solid | Layer::SoldierGround | Layer::Penetrable,
                               opaque = Layer::Scenery | Layer::ShotBlocker | Layer::SightBlocker,
                               soldiers = Layer::Hitbox | Layer::Ragdoll | Layer::SeatedHitbox,
                               shootable = ~(Layer::Ignored | Layer::Player | Layer::Seat | Layer::Loose |
                                             Layer::Air | Layer::SightBlocker),
                               lifeless = shootable & ~(soldiers | Layer::FirstPerson);
};
// The two masks differ in bits 8, 10, 16 and 18: the three soldier layers and FirstPerson.
static_assert(Layers::shootable.GetBits() == 0xFF3F75FB &&
              Layers::lifeless.GetBits() == 0xFF3A70FB); // scripts know these
