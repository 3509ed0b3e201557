// Lines, trails and whatever else isn't lit.
#ifdef CORNERS
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 color;
layout(location = 2) in vec2 glow;
out vec4 tone;

void main()
{
    handOn();
    vec4 air = hazeAt(position);
    tone = vec4(mix(toLight(color.rgb) * (1.0 + glow.x), air.rgb, air.a * 0.5), color.a);
    gl_Position = project(position);
}

#else
in vec4 tone;
out vec4 result;

void main() { result = vec4(film(tone.rgb), tone.a); }
#endif
