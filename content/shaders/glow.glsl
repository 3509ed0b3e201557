// Discs that face the eye and add their light.
#ifdef CORNERS
layout(location = 3) in vec4 middle; // w: radius
layout(location = 4) in vec4 light;
out vec2 at;
out vec3 tint;

void main()
{
    at = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0 - 1.0;
    vec3 ahead = normalize(middle.xyz - eye.xyz), side = normalize(cross(vec3(0.0, 1.0, 0.0), ahead));
    tint = light.rgb * (hazeCurve.w * (1.0 - hazeAt(middle.xyz).a * 0.6));
    gl_Position = project(middle.xyz + (side * at.x + cross(ahead, side) * at.y) * middle.w);
    float lean = at.y < 0.0 ? max(middle.w - 1.0, 0.0) * 0.6 : 0.0; // or the ground would cut large ones off
    vec4 nearer = project(mix(eye.xyz, middle.xyz, 1.0 / (1.0 + lean)));
    gl_Position.z = nearer.z / nearer.w * gl_Position.w;
}

#else
in vec2 at;
in vec3 tint;
out vec4 result;

void main()
{
    float inside = max(1.0 - dot(at, at), 0.0);
    result = vec4(tint * inside * inside * inside, 1.0);
}
#endif
