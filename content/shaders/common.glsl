// What all programs share. Colours come in as the screen shows them and are squared to linear light; film()
// turns light back into the screen's colours.
layout(std140) uniform Frame
{
    mat4 toScreen, toShadow;
    vec4 eye;           // w: time in seconds
    vec4 sun;           // where its light comes from: a direction, or the place of a flare (w: 1)
    vec4 sunColor;      // w: reach of a flare
    vec4 fromSides;     // ambient light; w: contrast
    vec4 towardsAbove;  // what comes to it on surfaces that face up; w: exposure
    vec4 towardsBelow;  // and down
    vec4 haze;          // w: density per metre
    vec4 hazeSun;       // its colour towards the sun; w: more density at sea level
    vec4 hazeCurve;     // how it grows with distance: evenly, a little late, late; w: strength of shine
    vec4 hazeLine;      // growth per metre and beginning, instead of a curve; z: sea level; w: see toShadowMap
    vec4 zenith;        // w: stars
    vec4 horizon;       // w: 1 minus the cosine of the sun's half angle
    vec4 underfoot;     // w: darkness below clouds
    vec4 toRed, toGreen, toBlue; // rows of a matrix
    vec4 lamps[4];      // w: reach; dark if there are fewer
    vec4 lampColors[4]; // w: cosine of a spot's half angle, -1 for lamps
    vec4 lampAims[4];
    vec4 rays[3];       // from the eye to the right and upper edge of the picture, and ahead; w: no leaves so far
    vec4 mirror[6];     // what glass reflects from the right, the left, above, below, ahead and behind
    vec4 wind;          // where it blows, as long as it is strong
    vec4 rotor;         // one that blows down; w: how strongly
};

// Software renderers are slow at reading uniforms for pixels: the corners hand on what those need. Whoever lights
// pixels calls handOn() for each corner. Values that no pixel reads cost nothing.
#ifdef CORNERS
#define HANDED flat out vec4
#else
#define HANDED flat in vec4
#endif
HANDED handedEye, handedSun, handedSunColor, handedFromSides, handedTowardsAbove, handedTowardsBelow,
    handedHaze, handedHazeSun, handedHazeCurve, handedHazeLine, handedZenith, handedHorizon, handedToRed,
    handedToGreen, handedToBlue;

#ifdef CORNERS
void handOn()
{
    handedEye = eye;
    handedSun = sun;
    handedSunColor = sunColor;
    handedFromSides = fromSides;
    handedTowardsAbove = towardsAbove;
    handedTowardsBelow = towardsBelow;
    handedHaze = haze;
    handedHazeSun = hazeSun;
    handedHazeCurve = hazeCurve;
    handedHazeLine = hazeLine;
    handedZenith = zenith;
    handedHorizon = horizon;
    handedToRed = toRed;
    handedToGreen = toGreen;
    handedToBlue = toBlue;
}
#else
#define eye handedEye
#define sun handedSun
#define sunColor handedSunColor
#define fromSides handedFromSides
#define towardsAbove handedTowardsAbove
#define towardsBelow handedTowardsBelow
#define haze handedHaze
#define hazeSun handedHazeSun
#define hazeCurve handedHazeCurve
#define hazeLine handedHazeLine
#define zenith handedZenith
#define horizon handedHorizon
#define toRed handedToRed
#define toGreen handedToGreen
#define toBlue handedToBlue
#endif

vec4 project(vec3 place) { return toScreen * vec4(place, 1.0); }

vec3 toLight(vec3 color) { return color * color; }

vec3 towardsSun(vec3 place) { return normalize(sun.xyz - place * sun.w); }

vec3 sunAt(vec3 place)
{
    vec3 away = (sun.xyz - place) * sun.w / max(sunColor.w, 1.0);
    return sunColor.rgb / (1.0 + dot(away, away) * 3.0);
}

vec3 ambient(vec3 normal)
{
    return fromSides.rgb + max(normal.y, 0.0) * towardsAbove.rgb + max(-normal.y, 0.0) * towardsBelow.rgb;
}

vec3 lampsAt(vec3 place, vec3 normal)
{
    vec3 sum = vec3(0.0);
#if LAMPS
    for (int i = 0; i < 4; i++) // always all, as software is slow at finding a lamp whose number it doesn't know
    {
        vec3 way = lamps[i].xyz - place;
        float squared = dot(way, way), near = inversesqrt(squared + 1e-4);
        float share = squared / (lamps[i].w * lamps[i].w + 1e-4);
        float spot = lampColors[i].w;
        float inside = smoothstep(spot, spot + 0.08, dot(-way, lampAims[i].xyz) * near + 0.001);
        float lit = max(dot(normal, way) * near, 0.0) * 0.8 + 0.2;
        sum += lampColors[i].rgb * (inside * lit * max(1.0 - share, 0.0) / (1.0 + 12.0 * share));
    }
#endif
    return sum;
}

// The colour of the air between the eye and a place, and how much of it there is.
vec4 hazeAt(vec3 place)
{
    vec3 way = place - eye.xyz;
    float away = length(way), low = exp(max((place.y + eye.y) * 0.5 - hazeLine.z, 0.0) * -0.03);
    float thick = away * (haze.w + hazeSun.w * low);
    float curve = thick * (hazeCurve.x + hazeCurve.y * sqrt(thick) + hazeCurve.z * thick);
    float share = max(1.0 - exp(-curve), clamp(away * hazeLine.x + hazeLine.y, 0.0, 1.0));
    float sunny = max(dot(way, normalize(sun.xyz - eye.xyz * sun.w)) / away, 0.0) * (1.0 - sun.w);
    return vec4(mix(haze.rgb, hazeSun.rgb, sunny * sunny * sunny), share);
}

vec3 film(vec3 light)
{
    light *= towardsAbove.w;
    light = light * (1.0 + light * 0.12) / (1.0 + light * 0.82); // white only where it glows
    light = max(vec3(dot(toRed.rgb, light), dot(toGreen.rgb, light), dot(toBlue.rgb, light)), 0.0);
    vec3 color = sqrt(light);
    color = mix(color, light * (3.0 - 2.0 * color), fromSides.w);
    float bright = dot(color, vec3(0.3, 0.6, 0.1)); // cool darks, warm lights
    return color + mix(vec3(-0.012, 0.0, 0.03), vec3(0.02, 0.008, -0.02), bright);
}

uniform sampler2DShadow shadowMap;

// How much of the sun reaches a place on the shadow map. Nothing is dark beyond its edge.
float sunlit(vec3 place)
{
#if SHADOWS == 0
    return 1.0;
#elif SHADOWS == 1
    float lit = texture(shadowMap, place);
#else
    const vec3 a = vec3(0.3, 1.1, 0.0) / 2048.0, b = vec3(0.8, -0.8, 0.0) / 2048.0;
    float lit = (texture(shadowMap, place + a) + texture(shadowMap, place + b) + texture(shadowMap, place - a - b)) / 3.0;
#endif
#if SHADOWS
    vec2 away = abs(place.xy - 0.5);
    return mix(lit, 1.0, smoothstep(0.42, 0.5, max(away.x, away.y)));
#endif
}

// Asks a little above each surface, or it would shade itself in stripes.
vec3 toShadowMap(vec3 place, vec3 normal)
{
    vec4 at = toShadow * vec4(place + normal * hazeLine.w, 1.0);
    return at.w < 0.5 ? vec3(2.0, 0.0, 0.0) : at.xyz / at.w * 0.5 + 0.5;
}

#if BENT && defined(CORNERS)
layout(location = 11) in vec4 bones; // by which a corner is moved
layout(location = 12) in vec4 shares;
layout(std140) uniform Skin { vec4 skin[3 * MOST_BONES]; }; // rows of the bones' places

mat3x4 bend()
{
    mat3x4 sum = mat3x4(0.0);
    for (int i = 0; i < 4; i++)
    {
        int bone = int(bones[i] * 255.0 + 0.5) * 3;
        sum += mat3x4(skin[bone], skin[bone + 1], skin[bone + 2]) * shares[i];
    }
    return sum;
}
#endif
