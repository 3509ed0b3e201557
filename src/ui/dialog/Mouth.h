#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/Behaviour.h"

class MeshRenderer;

/// The mouth of a portrait: one of eight pictures on a sheet, from top to bottom.
class Mouth : public Behaviour
{
public:
    static constexpr int PHONEMES_PER_SHEET = 8, IDLE_PHONEME = 7;
    static constexpr float PHONEME_SHEET_OFFSET = 0.125f;

    static void Describe(Class<Mouth>& type);

    void Awake() override;

    void ShowPhoneme(int phoneme);
    void Idle() { ShowPhoneme(IDLE_PHONEME); }
    void RandomPhoneme(); // never the same twice in a row

    int mouthMaterialIndex = 0;
    Vector2 uvOffset;
    int lastPhoneme = 0;

private:
    Ref<MeshRenderer> renderer;
};
