// The frame of all image effects: one triangle over the whole picture. The effect itself follows below.
#ifdef CORNERS
out vec2 at; // from 0 to 1

void main()
{
    at = vec2(gl_VertexID == 1 ? 2 : 0, gl_VertexID == 2 ? 2 : 0);
    gl_Position = vec4(at * 2.0 - 1.0, 0.0, 1.0);
}

#else
in vec2 at;
out vec4 result;
uniform sampler2D picture, depth;
uniform vec2 clip; // the camera's nearest and farthest distance

float distanceAt(vec2 place)
{
    float value = texture(depth, place).r * 2.0 - 1.0;
    return 2.0 * clip.x * clip.y / (clip.y + clip.x - value * (clip.y - clip.x));
}
#endif
