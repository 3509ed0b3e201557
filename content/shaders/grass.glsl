// Blades, flowers and pebbles; their light is found for each corner.
#ifdef CORNERS
layout(location = 0) in vec3 position;
layout(location = 3) in vec4 root;  // w: turn and size
layout(location = 4) in vec4 color; // w: share of sunlight
uniform float reach;                // metres from the eye, within which they shrink to nothing
out vec3 inShade;
out vec3 inSun;
out vec3 place;

/// Outwards along the ground, in gusts.
vec2 blownAway()
{
    vec2 way = root.xz - rotor.xz;
    float far = length(way), gust = 0.75 + 0.25 * sin(eye.w * 19.0 - far * 1.7 + root.w * 3.0);
    return way * (rotor.w * gust * smoothstep(18.0, 6.0, far + 0.6 * abs(rotor.y - root.y)) / max(far, 1.0));
}

void main()
{
    float away = length(root.xyz - eye.xyz), turn = root.w * 6.283;
    vec3 at = position * ((0.6 + 0.7 * fract(root.w * 7.13)) * smoothstep(reach, reach * 0.6, away));
    at.xz = mat2(cos(turn), sin(turn), -sin(turn), cos(turn)) * at.xz;
    at.xz += wind.xz * ((0.6 + sin(eye.w * 1.7 + root.x * 0.35 + root.z * 0.25)) * 0.2 * position.y * position.y);
    at.xz += blownAway() * (6.0 * position.y * position.y);
    at += root.xyz;
    vec3 up = vec3(0.0, 1.0, 0.0), tone = toLight(color.rgb) * mix(0.78, 1.14, min(position.y * 3.0, 1.0));
    vec4 air = hazeAt(at);
    vec3 shade = tone * (ambient(up) + lampsAt(at, up));
    vec3 bright = tone * (0.35 + 0.65 * max(towardsSun(at).y, 0.0)) * sunAt(at) * color.a;
    inSun = film(mix(shade + bright, air.rgb, air.a));
    inShade = film(mix(shade, air.rgb, air.a));
    place = toShadowMap(at, up);
    gl_Position = project(at);
}

#else
in vec3 inShade;
in vec3 inSun;
in vec3 place;
out vec4 result;

void main() { result = vec4(mix(inShade, inSun, sunlit(place)), 1.0); }
#endif
