// Primitives in one colour, made larger by some pixels on all sides.
uniform vec4 tone;

#ifdef CORNERS
layout(location = 0) in vec3 position;
layout(location = 2) in vec4 inset;
layout(location = 3) in vec4 row0;
layout(location = 4) in vec4 row1;
layout(location = 5) in vec4 row2;
uniform bool isRound;
uniform float width; // metres, at a metre's distance

void main()
{
    mat3 axes = transpose(mat3(row0.xyz, row1.xyz, row2.xyz));
    vec3 size = vec3(length(axes[0]), length(axes[1]), length(axes[2])), middle = vec3(row0.w, row1.w, row2.w);
    vec3 at = isRound ? position + inset.xyz * size.x / size : position;
    gl_Position = project(middle + axes * (at * (1.0 + width * length(middle - eye.xyz) / size)));
}

#else
out vec4 result;

void main() { result = tone; }
#endif
