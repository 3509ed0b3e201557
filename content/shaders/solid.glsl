// Primitives and meshes without textures. Each corner finds its colours in the sun and in the shade; a pixel only
// asks whether the sun reaches it.
#if FLAT // a facet is lit from its last corner alone
#define LIGHT flat
#else
#define LIGHT
#endif

#ifdef CORNERS
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 inset; // w: how the normal follows when the solid is stretched
layout(location = 3) in vec4 row0;
layout(location = 4) in vec4 row1;
layout(location = 5) in vec4 row2;
layout(location = 6) in vec4 color;
layout(location = 7) in vec4 traits; // glow, softness, freedom from haze, rim
layout(location = 8) in vec2 ground; // its height, and the share of sunlight that clouds let through
layout(location = 9) in vec4 paint;
uniform bool isRound;
LIGHT out vec3 inSun;
#if SHADOWS
LIGHT out vec3 inShade;
out vec3 place;
#endif
#if PUFF
out float facing;
#endif

void main()
{
    mat3 axes = transpose(mat3(row0.xyz, row1.xyz, row2.xyz));
    vec3 size = vec3(length(axes[0]), length(axes[1]), length(axes[2])), middle = vec3(row0.w, row1.w, row2.w);
    float glow = traits.x, softness = traits.y, rim = traits.w;
    bool isLeaf = softness > 0.4 && softness < 0.6, isWall = softness > 0.0 && softness < 0.1;

    // A bevel is as wide as another, however the cube is stretched.
    float least = min(size.x, min(size.y, size.z)), away = length(middle - eye.xyz);
    float bevel = isRound ? size.x : min(max(0.028, away * 0.0011), least * 0.32);
    vec3 at = middle + axes * (position + inset.xyz * bevel / size);
    vec3 outwards = normalize(axes * (normal / (inset.w > 0.5 ? size : size * size)));
    if (isLeaf)
        at.xz += wind.xz * ((0.4 + sin(eye.w * 1.3 + middle.x * 0.3 + middle.z * 0.2)) * max(at.y - ground.x, 0.0) * 0.014);

    // Every form has a warm top and a cool foot, and darkens towards the ground. The parts of a wall count as one.
#if FLAT
    float height = dot(row1.xyz, normal);
#else
    float height = at.y - middle.y;
#endif
    float up = isWall ? (at.y - ground.x) * 0.2 : height / (abs(row1.x) + abs(row1.y) + abs(row1.z)) * 0.5 + 0.5;
    up = clamp(up, 0.0, 1.0);
    vec3 tone = toLight(color.rgb * paint.rgb) * mix(vec3(0.84, 0.97, 1.12), vec3(1.1, 1.03, 0.9), up);
#if PUFF
    float dark = mix(0.72, 1.0, up);
#else
    float dark = softness > 0.9 ? mix(0.9, 1.15, up)
                                : mix(0.72, 1.0, up) * mix(0.58, 1.0, smoothstep(-0.1, 1.3, at.y - ground.x));
#endif

    vec3 sunwards = towardsSun(at), view = normalize(eye.xyz - at), sunny = sunAt(at) * ground.y;
    float lit = max((dot(outwards, sunwards) + softness) / (1.0 + softness), 0.0);
    vec3 shade = tone * (ambient(outwards) * dark + lampsAt(at, outwards)), bright = tone * sunny * (lit * mix(dark, 1.0, 0.5));
    if (inset.w > 1.5) // bevels catch light
    {
        bright = bright * 1.3 + sunny * (0.05 * lit);
        shade *= 1.18;
    }

    // Looking into the light, outlines glow, and so do leaves.
    float edge = 1.0 - max(dot(outwards, view), 0.0), against = max(dot(view, -sunwards), 0.0);
    against *= against;
    shade += rim * edge * edge * edge * ((fromSides.rgb + towardsAbove.rgb) * 0.9 + sunny * (0.22 + 0.8 * against)) * (0.4 + 0.6 * tone);
    if (isLeaf)
        bright += tone * sunny * (against * 0.55);
    shade = max(shade, tone * rim * 0.2) + tone * glow * 3.5; // soldiers never sink into the dark

    vec4 air = hazeAt(at);
    air.a *= 1.0 - traits.z;
    inSun = film(mix(shade + bright, air.rgb, air.a));
#if SHADOWS
    inShade = film(mix(shade, air.rgb, air.a));
    place = softness > 0.6 ? vec3(2.0, 0.0, 0.0) : toShadowMap(at, outwards); // smoke and clouds shade themselves
#endif
#if PUFF
    facing = dot(normalize(axes * (position / (size * size))), view) *
             smoothstep(0.0, 0.3, (at.y - ground.x) / size.y); // or the ground would cut it off
#endif
    gl_Position = project(at);
#if !PUFF
    vec3 near = (eye.xyz - middle) * axes / size, reach = size + rays[2].w; // leaves that the eye touches vanish as a whole
    bool isTouched = isLeaf && length(near.xz / reach.xz) < 1.0 && abs(near.y) < reach.y;
    gl_ClipDistance[0] = isTouched ? -1.0 : 1.0;
#endif
}

#else
LIGHT in vec3 inSun;
#if SHADOWS
LIGHT in vec3 inShade;
in vec3 place;
#endif
#if PUFF
in float facing;
#endif
out vec4 result;

void main()
{
#if PUFF
    result = vec4(inSun, smoothstep(0.12, 0.85, facing) * 0.82);
#elif SHADOWS
    result = vec4(mix(inShade, inSun, sunlit(place)), 1.0);
#else
    result = vec4(inSun, 1.0);
#endif
}
#endif
