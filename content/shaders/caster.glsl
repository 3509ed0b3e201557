// What throws shadows, seen from the light.
#ifdef CORNERS
layout(location = 0) in vec3 position;
layout(location = 2) in vec4 inset;
layout(location = 3) in vec4 row0;
layout(location = 4) in vec4 row1;
layout(location = 5) in vec4 row2;
uniform bool isRound;

void main()
{
    vec3 at = position;
    if (isRound)
    {
        vec3 size = vec3(length(vec3(row0.x, row1.x, row2.x)), length(vec3(row0.y, row1.y, row2.y)),
                         length(vec3(row0.z, row1.z, row2.z)));
        at += inset.xyz * size.x / size;
    }
    vec4 corner = vec4(at, 1.0);
    corner.xyz = vec3(dot(row0, corner), dot(row1, corner), dot(row2, corner));
#if BENT
    corner.xyz = corner * bend();
#endif
    gl_Position = toShadow * corner;
}

#else
void main() {}
#endif
