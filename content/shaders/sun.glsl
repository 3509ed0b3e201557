// The disc of the sun or the moon.
#ifdef CORNERS
out vec2 at;

void main()
{
    handOn();
    at = (vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0 - 1.0) * 1.05;
    vec3 ahead = normalize(sun.xyz), side = normalize(cross(vec3(0.0, 1.0, 0.0), ahead));
    float radius = sqrt(2.0 * horizon.w);
    vec4 corner = project(eye.xyz + ahead + (side * at.x + cross(ahead, side) * at.y) * radius);
    gl_Position = vec4(corner.xy, corner.w, corner.w); // behind everything
}

#else
in vec2 at;
out vec4 result;

void main()
{
    float inside = 1.0 - dot(at, at);
    vec3 light = hazeSun.rgb + sunColor.rgb * 2.0;
    result = vec4(film(light), clamp(inside / fwidth(inside) + 0.5, 0.0, 1.0));
}
#endif
