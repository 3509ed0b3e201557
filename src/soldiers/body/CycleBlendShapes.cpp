/*
 * Fades between neighbouring blend shapes by the game time, and from the last back to the first.
 */
#include "soldiers/body/CycleBlendShapes.h"

#include "engine/animation/BlendShapes.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"

#include <cmath>

void CycleBlendShapes::Describe(Class<CycleBlendShapes>& type)
{
    type.Field("nBlendShapes", &CycleBlendShapes::nBlendShapes);
    type.Field("frequency", &CycleBlendShapes::frequency);
}

void CycleBlendShapes::Awake()
{
    shapes = GetComponent<BlendShapes>();
}

void CycleBlendShapes::Update()
{
    if (nBlendShapes < 1)
        return;
    const double passed = Time::now * frequency;
    // At 12.25 seconds, with 10 shapes and one a second, shape 2 gets 75 and shape 3 gets 25.
    const int now = static_cast<int>(std::floor(passed)) % nBlendShapes, next = (now + 1) % nBlendShapes;
    const auto share = static_cast<float>(passed - std::floor(passed));
    for (int i = 0; i < nBlendShapes; ++i)
        shapes->SetWeight(i, i == now ? (1 - share) * 100 : i == next ? share * 100 : 0);
}
