// Triangles that tilt with time, foam along the shore, colour by depth.
uniform vec4 land; // the middle and size of the terrain; w: corners a side

#ifdef CORNERS
layout(location = 0) in vec3 position;
out vec3 world;
uniform mat4 surface; // places the corners
uniform float isSea;  // the sea follows the eye

void main()
{
    handOn();
    world = (surface * vec4(position, 1.0)).xyz + isSea * vec3(floor(eye.x / 100.0) * 100.0, 0.0, floor(eye.z / 100.0) * 100.0);
    gl_Position = project(world);
}

#else
in vec3 world;
out vec4 result;
uniform sampler2D heights, grain;
uniform vec3 shallow, deep;

float chance(vec2 cell) { return fract(sin(dot(cell, vec2(12.99, 78.23))) * 43758.5); }

float depthAt(vec3 place)
{
    vec2 uv = ((place.xz - land.xy) / land.z + 0.5) * ((land.w - 1.0) / land.w) + 0.5 / land.w;
    vec2 outside = max(abs(place.xz - land.xy) - land.z * 0.499, 0.0);
    return max(place.y - texture(heights, uv).r, (outside.x + outside.y) * 0.5);
}

// One of the facets' normals: a grid of triangles, each of which rocks in its own time.
vec3 wave(vec3 place, float away)
{
    vec2 q = place.xz / 2.4;
    q += (q.x + q.y) * 0.366;
    q += (abs(fract(q.yx * 0.23) - 0.5) + abs(fract(q.yx * 0.61) - 0.5)) * 1.7; // or they would lie in rows
    vec2 cell = floor(q), inside = q - cell;
    cell.x += inside.x > inside.y ? 0.5 : 0.0;
    float phase = chance(cell) * 6.28, tilt = 0.12 / (1.0 + away * (0.012 + away * 0.0001));
    return normalize(vec3(cos(phase + eye.w * 0.9) * tilt, 1.0, sin(phase * 1.7 + eye.w * 1.1) * tilt));
}

float foamAt(float depth, float noise)
{
    float line = fract(depth * 1.1 + eye.w * 0.22 + noise * 0.9);
    float bands = smoothstep(0.62, 0.7, line) * (1.0 - smoothstep(0.9, 0.99, line)) * smoothstep(1.7, 0.5, depth);
    return max(bands, smoothstep(0.34, 0.22, depth + (noise - 0.5) * 0.35 + sin(eye.w * 0.7) * 0.05));
}

void main()
{
    float depth = depthAt(world), away = length(eye.xyz - world);
    vec3 view = (eye.xyz - world) / away, normal = wave(world, away), mirrored = reflect(-view, normal);
    float across = 1.0 - max(dot(normal, view), 0.0);
    across *= across;
    float fresnel = 0.04 + 0.7 * across * across;
    vec3 sunwards = towardsSun(world), sunny = sunAt(world);

    vec3 body = mix(shallow, deep, smoothstep(0.0, 7.0, depth)) * (ambient(normal) + sunny * (max(sunwards.y, 0.0) * 0.8) + lampsAt(world, normal));
    vec3 tone = mix(body, mix(horizon.rgb, zenith.rgb, clamp(mirrored.y * 1.6, 0.0, 1.0)), fresnel);
    float glint = max(dot(mirrored, sunwards), 0.0), wide = glint * glint * glint;
    float height = eye.y - world.y, near = 1.0 - smoothstep(150.0, 300.0, height); // on maps the sun doesn't lie in the sea
    tone += sunny * near * (smoothstep(0.965, 0.99, glint - height * 0.0002) * 0.8 + wide * wide * 0.05);

    float foam = foamAt(depth, texture(grain, world.xz * 0.05 + eye.w * 0.004).r);
    tone = mix(tone, vec3(0.86, 0.93, 0.92) * (ambient(vec3(0.0, 1.0, 0.0)) + sunny * max(sunwards.y, 0.15)), foam * 0.9);
    float cover = max(max(smoothstep(-0.05, 3.2, depth) * 0.5 + 0.5, fresnel), foam) * smoothstep(-0.12, 0.03, depth);
    vec4 air = hazeAt(world);
    result = vec4(film(mix(tone, air.rgb, air.a)), cover);
}
#endif
