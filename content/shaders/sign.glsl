// Letters and pictures that stand in the scene; nothing but the haze changes their colours.
#ifdef CORNERS
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 color;
layout(location = 2) in vec2 art;
out vec2 at;
out vec4 tone;

void main()
{
    vec4 air = hazeAt(position);
    tone = vec4(mix(color.rgb, film(air.rgb), air.a * 0.5), color.a);
    at = art;
    gl_Position = project(position);
}

#else
in vec2 at;
in vec4 tone;
out vec4 result;
uniform sampler2D picture;

void main()
{
#if PICTURE
    result = texture(picture, at) * tone;
#else
    result = vec4(tone.rgb, tone.a * texture(picture, at / vec2(textureSize(picture, 0))).r);
#endif
}
#endif
