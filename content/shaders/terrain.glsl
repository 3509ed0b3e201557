// The ground: grass and meadows, covered by layers whose borders are frayed by noise and then cut sharp.
#ifdef CORNERS
uniform vec4 land; // the middle and size of the terrain; w: corners a side
layout(location = 0) in float height;
layout(location = 1) in vec4 slope; // w: share of sunlight that hills let through
out vec3 world;
out vec3 bent;
out vec2 uv;
out vec3 sunny;
out vec4 air;
out float clear;     // how much of the finest noise is seen so far away
flat out float tint; // of this triangle
#if SHADOWS
out vec3 place;
#endif
#if LAMPS == 1
out vec3 lamplight;
#endif

float clouded(vec3 at)
{
    vec2 q = at.xz * 0.011 + eye.w * 0.012;
    return smoothstep(0.05, 0.5, sin(q.x + 1.7 * sin(q.y * 0.8)) * sin(q.y * 1.2 - 1.3 * sin(q.x * 0.7)));
}

void main()
{
    handOn();
    int side = int(land.w);
    vec2 corner = vec2(gl_VertexID % side, gl_VertexID / side);
    vec2 at = land.xy + (corner / (land.w - 1.0) - 0.5) * land.z;
    world = vec3(at.x, height, at.y);
    uv = corner / (land.w - 1.0);
    bent = slope.xyz;
    sunny = sunAt(world) * (slope.w * (1.0 - underfoot.w * clouded(world)));
    air = hazeAt(world);
    clear = smoothstep(FINE, 60.0, length(world - eye.xyz));
    tint = 0.9 + 0.12 * fract(sin(dot(corner, vec2(12.99, 78.23))) * 4375.85);
#if SHADOWS
    place = toShadowMap(world, bent);
#endif
#if LAMPS == 1
    lamplight = lampsAt(world, bent);
#endif
    gl_Position = project(world);
}

#else
in vec3 world;
in vec3 bent;
in vec2 uv;
in vec3 sunny;
in vec4 air;
#if FAR
const float clear = 0.0; // and whatever is multiplied by it costs nothing
#else
in float clear;
#endif
flat in float tint;
#if SHADOWS
in vec3 place;
#endif
#if LAMPS == 1
in vec3 lamplight;
#endif
out vec4 result;

uniform sampler2D splat; // three layers beside the contact darkness
uniform sampler2DArray moreSplats;
uniform sampler2D grain;
const vec3 wet = WET, colors[LAYERS + 1] = COLORS, patches[LAYERS + 1] = PATCHES; // first grass and meadow
const vec2 rough[LAYERS + 1] = ROUGH; // how far noise frays the border; how grainy it is

#if RELIEF
const vec3 reliefs[LAYERS + 1] = RELIEFS; // how often they repeat per metre; how steep they are

vec2 slope(vec3 relief, vec2 at)
{
    const float pixel = 1.0 / 256.0;
    vec2 place = at * relief.xy;
    return relief.z * (texture(grain, place).b - vec2(texture(grain, place + vec2(pixel, 0.0)).b, texture(grain, place + vec2(0.0, pixel)).b));
}
#endif

float cut(float value, float at) // an edge one pixel wide at any distance
{
    return clamp((value - at) / max(fwidth(value), 0.004) + 0.5, 0.0, 1.0);
}

// Cliffs consist of blocks, between three sets of planes: how bright each one is.
float hew(vec3 at)
{
    const mat3 planes = mat3(0.21, -0.1, 0.07, 0.06, 0.08, -0.15, 0.1, 0.23, 0.08);
    vec3 place = planes * at;
    vec3 block = floor(place + abs(fract(place.yzx * 0.37) - 0.5) * 1.3);
    return fract(sin(dot(block, vec3(12.99, 78.23, 37.72))) * 4375.85) - 0.5;
}

void main()
{
    vec4 near = texture(splat, uv), weights = near, wide = texture(grain, world.xz * 0.011);
    vec2 side = abs(bent.y) > 0.62 ? world.xz : abs(bent.x) > abs(bent.z) ? world.zy : world.xy; // cliffs are seen from there
    vec3 fine = mix(vec3(0.5), texture(grain, side * 0.093).rgb, clear);
    float fray = (fine.r - 0.5) * 0.5;
    float patchy = cut(wide.r * 0.87 + fine.g * 0.13, 0.5);

    // From the uppermost layer down: each reaches below the border of those above, or grass would show there.
    float left = 0.0, bare = 1.0;
    vec3 tone = vec3(0.0);
    vec2 tilt = vec2(0.0);
    for (int i = LAYERS - 1; i >= FIRST; i--)
    {
        if (i < 3)
            weights = near;
        else if (i == LAYERS - 1 || i % 4 == 2)
            weights = texture(moreSplats, vec3(uv, (i - 3) / 4));
        float weight = weights[i < 3 ? i : (i - 3) % 4];
        left += weight;
        vec3 cover = mix(colors[i + 1], patches[i + 1], patchy) * (1.0 + rough[i + 1].y * (fine.b - 0.5));
        float reach = mix(weight, left, smoothstep(0.0, 0.15, weight));
        float covered = bare * cut(reach + fray * rough[i + 1].x, 0.49);
        tone += cover * covered;
        bare -= covered;
#if RELIEF
        if (reliefs[i + 1].z > 0.0)
            tilt += covered * slope(reliefs[i + 1], world.xz);
#endif
    }
    tone += mix(colors[0], patches[0], patchy) * (1.0 + rough[0].y * (fine.b - 0.5)) * bare;
    tone = mix(tone, wet, smoothstep(0.55, 0.05, world.y - hazeLine.z) * 0.55) * (tint + 0.1 * fine.g);

    vec3 facet = normalize(cross(dFdx(world), dFdy(world)));
    float level = smoothstep(0.55, 0.85, bent.y);
    vec3 normal = mix(bent, facet * sign(facet.y), mix(0.15, 0.6, level)); // the grid's own would turn cliffs into saws
#if RELIEF
    if (reliefs[0].z > 0.0)
        tilt += bare * slope(reliefs[0], world.xz);
    normal.xz += tilt * clear * level;
#endif
    normal = normalize(normal);
    tone *= 1.0 + hew(world) * 0.4 * (1.0 - level);
    float open = 1.0 - near.a * 0.55;
#if LAMPS != 1
    vec3 lamplight = lampsAt(world, normal);
#endif
    vec3 light = ambient(normal) * open + lamplight;
    float lit = max(dot(normal, towardsSun(world)), 0.0) * mix(open, 1.0, 0.6);
#if SHADOWS
    lit *= sunlit(place);
#endif
    result = vec4(film(mix(tone * (light + lit * sunny), air.rgb, air.a)), 1.0);
}
#endif
