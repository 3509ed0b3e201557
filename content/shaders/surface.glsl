// Meshes that bring textures, bend with a skeleton, let light through or shine. Lit pixel by pixel.
#ifdef CORNERS
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 inset;
layout(location = 3) in vec4 row0;
layout(location = 4) in vec4 row1;
layout(location = 5) in vec4 row2;
layout(location = 6) in vec4 color;
layout(location = 7) in vec4 traits;
layout(location = 8) in vec2 ground;
layout(location = 9) in vec4 paint;
layout(location = 10) in vec2 uv;
uniform vec4 textureArea; // offset and scale
out vec3 world;
out vec3 outwards;
out vec3 place;
out vec2 at;
out vec4 tone;
out vec3 look; // glow, share of sunlight, rim

void main()
{
    handOn();
    mat3 axes = transpose(mat3(row0.xyz, row1.xyz, row2.xyz));
    vec3 size = vec3(length(axes[0]), length(axes[1]), length(axes[2])), middle = vec3(row0.w, row1.w, row2.w);
    float least = min(size.x, min(size.y, size.z));
    world = middle + axes * (position + inset.xyz * min(0.028, least * 0.32) / size);
    outwards = axes * (normal / (inset.w > 0.5 ? size : size * size));
#if BENT
    mat3x4 bent = bend();
    world = vec4(world, 1.0) * bent;
    outwards = vec4(outwards, 0.0) * bent;
#endif
    outwards = normalize(outwards);
    place = toShadowMap(world, outwards);
    at = uv;
    tone = vec4(toLight(color.rgb * paint.rgb), color.a * paint.a);
    look = vec3(traits.x, ground.y, traits.w);
    gl_Position = project(world);
}

#else
in vec3 world;
in vec3 outwards;
in vec3 place;
in vec2 at;
in vec4 tone;
in vec3 look;
out vec4 result;
uniform sampler2D picture, normalMap;
uniform vec4 textureArea;
uniform float visibleTo;
uniform bool hasNormals;

// Tilts the normal as its map says, whose green points up. The directions of the texture follow from the
// neighbouring pixels.
vec3 tilted(vec3 normal, vec2 uv)
{
    vec3 right = dFdx(world), up = dFdy(world);
    vec2 u = dFdx(uv), v = dFdy(uv);
    vec3 a = cross(normal, up) * u.x + cross(right, normal) * v.x, b = cross(up, normal) * u.y + cross(normal, right) * v.y;
    vec3 tilt = texture(normalMap, uv).xyz * 2.0 - 1.0;
    return normalize((a * tilt.x + b * tilt.y) * inversesqrt(max(max(dot(a, a), dot(b, b)), 1e-12)) + normal * tilt.z);
}

vec3 mirrored(vec3 way)
{
    vec3 share = way * way;
    return share.x * mirror[way.x > 0.0 ? 0 : 1].rgb + share.y * mirror[way.y > 0.0 ? 2 : 3].rgb +
           share.z * mirror[way.z > 0.0 ? 4 : 5].rgb;
}

void main()
{
    if (at.x > visibleTo)
        discard;
    vec2 uv = at * textureArea.zw + textureArea.xy;
    vec4 texel = texture(picture, uv), own = vec4(tone.rgb * toLight(texel.rgb), tone.a * texel.a);
#if SHINE
    result = vec4(film(own.rgb) * own.a, 1.0);
#else
    vec3 normal = normalize(outwards) * (gl_FrontFacing ? 1.0 : -1.0);
    if (hasNormals)
        normal = tilted(normal, uv);
    vec3 sunny = sunAt(world) * (max(dot(normal, towardsSun(world)), 0.0) * sunlit(place) * look.y);
    vec3 light = own.rgb * (ambient(normal) + lampsAt(world, normal) + sunny + look.x * 3.5);
    vec4 air = hazeAt(world);
#if CLEAR
    vec3 sight = normalize(world - eye.xyz);
    float edge = 1.0 - abs(dot(normal, sight)); // seen from the side, glass is less clear
    edge *= edge * edge * look.z;
    light = mix(light, mirrored(reflect(sight, normal)), look.z * 0.2 + edge * 0.6);
    result = vec4(film(mix(light, air.rgb, air.a)), mix(own.a, 1.0, edge * 0.5));
#else
    result = vec4(film(mix(light, air.rgb, air.a)), 1.0);
    if (own.a < 0.5)
        discard;
#endif
#endif
}
#endif
