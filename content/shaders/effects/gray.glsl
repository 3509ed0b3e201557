// Takes out the colours, by the share that _Amount says.
uniform vec4 _Amount;

void main()
{
    vec4 color = texture(picture, at);
    result = vec4(mix(color.rgb, vec3(dot(color.rgb, vec3(0.3, 0.6, 0.1))), _Amount.x), color.a);
}
