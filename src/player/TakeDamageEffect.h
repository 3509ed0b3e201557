#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Behaviour.h"

class Graphic;

/// Colours the screen for a moment after a hit.
class TakeDamageEffect : public Behaviour
{
public:
    static void Describe(Class<TakeDamageEffect>& type);

    void Start() override;
    void Update() override;

    static void Play(int team);

    float m_fMaxTime = 1; // seconds
    Ref<Graphic> m_pImage;

    static inline float m_fTime = 0; // that is left
    static inline Color m_vColor{0, 0, 0.7f, 1};
};
