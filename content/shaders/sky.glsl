// The sky on a grid over the picture, since its colours change slowly.
#ifdef CORNERS
const ivec2 cells = ivec2(COLUMNS, 28);
out vec3 tone;
out vec3 ray;

vec3 skyAt(vec3 way)
{
    float up = max(way.y, 0.0), sunny = max(dot(way, normalize(sun.xyz - eye.xyz * sun.w)), 0.0) * (1.0 - sun.w);
    vec3 low = mix(haze.rgb, hazeSun.rgb, sunny * sunny * sunny);
    vec3 light = mix(low, horizon.rgb, smoothstep(0.0, 0.1, up));
    light = mix(light, zenith.rgb, smoothstep(0.04, 0.62, up));
    light = mix(light, underfoot.rgb * fromSides.rgb, smoothstep(-0.02, -0.3, way.y));
    float near = sunny * sunny;
    near *= near;
    near *= near;
    return light + hazeSun.rgb * (near * 0.25 + pow(near, 12.0) * 0.4);
}

void main()
{
    handOn();
    vec2 at = vec2(gl_VertexID / 2, gl_InstanceID + gl_VertexID % 2) / vec2(cells) * 2.0 - 1.0; // a strip for each row
    ray = rays[0].xyz * at.x + rays[1].xyz * at.y + rays[2].xyz;
    tone = film(skyAt(normalize(ray)));
    gl_Position = vec4(at, 1.0, 1.0);
}

#else
in vec3 tone;
in vec3 ray;
out vec4 result;

void main()
{
    result = vec4(tone, 1.0);
#if STARS
    vec3 way = normalize(ray), cell = floor(way * 210.0), inside = fract(way * 210.0) - 0.5;
    float chance = fract(sin(dot(cell, vec3(12.9, 78.2, 37.7))) * 43758.5);
    result.rgb += zenith.w * 1.5 * smoothstep(0.992, 1.0, chance) * smoothstep(0.2, 0.0, dot(inside, inside)) * smoothstep(0.02, 0.3, way.y);
#endif
}
#endif
