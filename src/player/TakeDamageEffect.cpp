/*
 * Fades an image out after a hit. Play is static and needs no instance: it sets the shared colour
 * and time left, which Update turns into the image's alpha.
 */
#include "player/TakeDamageEffect.h"

#include "engine/scene/Class.h"
#include "engine/scene/Time.h"
#include "engine/ui/Graphic.h"

void TakeDamageEffect::Describe(Class<TakeDamageEffect>& type)
{
    type.Field("m_fMaxTime", &TakeDamageEffect::m_fMaxTime);
    type.Field("m_pImage", &TakeDamageEffect::m_pImage);
}

void TakeDamageEffect::Start()
{
    m_fTime = m_fMaxTime;
    m_pImage->SetEnabled(false);
}

void TakeDamageEffect::Play(int team)
{
    m_vColor = team == 0 ? Color{0, 0, 0.7f, 1} : Color{0.7f, 0, 0, 1};
    m_fTime = 1;
}

void TakeDamageEffect::Update()
{
    m_pImage->SetEnabled(m_fTime > 0);
    m_fTime -= Time::delta;
    m_pImage->color = m_vColor;
    // The time goes on sinking below 0, hence the clamp. With a maximum of 1, 0.25 seconds left
    // give an alpha of 0.25.
    m_pImage->color.a = Clamp01(m_fTime / m_fMaxTime);
}
