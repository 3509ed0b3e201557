/*
 * Dims the Image beside it when enabled, keeping its alpha, and restores the remembered colour
 * when disabled.
 */
#include "services/panels/ChangePic.h"

#include "engine/ui/Image.h"

void ChangePic::OnEnable()
{
    constexpr float rest = 0.3f; // of its light
    Color& color = GetComponent<Image>().color;
    before = color;
    color = {color.r * rest, color.g * rest, color.b * rest, color.a};
}

void ChangePic::OnDisable()
{
    GetComponent<Image>().color = before;
}
