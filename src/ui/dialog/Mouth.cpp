/*
 * Shows one picture of a sheet by shifting the material's texture. Awake narrows the view to an
 * eighth of the height; after that ShowPhoneme only moves it, by 0.375 for phoneme 3.
 */
#include "ui/dialog/Mouth.h"

#include "engine/math/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"

void Mouth::Describe(Class<Mouth>& type)
{
    type.Field("mouthMaterialIndex", &Mouth::mouthMaterialIndex);
    type.Field("uvOffset", &Mouth::uvOffset);
}

void Mouth::Awake()
{
    renderer = FindComponent<MeshRenderer>();
    renderer->GetOwnMaterial(mouthMaterialIndex).textureScale = {1, PHONEME_SHEET_OFFSET};
    Idle();
}

void Mouth::ShowPhoneme(int phoneme)
{
    Material& sheet = renderer->GetOwnMaterial(mouthMaterialIndex);
    sheet.textureOffset = Vector2{0, static_cast<float>(phoneme) * PHONEME_SHEET_OFFSET} + uvOffset;
    sheet.Refresh();
}

void Mouth::RandomPhoneme()
{
    // A step of 3 to 7 around 8 pictures cannot end where it began: from 6, a step of 5 gives 11,
    // hence 3.
    lastPhoneme = (lastPhoneme + Random::RangeInt(3, PHONEMES_PER_SHEET)) % PHONEMES_PER_SHEET;
    ShowPhoneme(lastPhoneme);
}
