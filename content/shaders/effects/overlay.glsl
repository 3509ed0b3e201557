// Lays another camera's picture over this one, where nothing stands before it.
uniform sampler2D _PreviewTex, _DepthTex;
uniform vec4 _Alpha;

void main()
{
    vec4 above = texture(_PreviewTex, at);
    float far = texture(_DepthTex, at).r;
    float isSeen = far == 1.0 ? 1.0 : step(far, texture(depth, at).r); // lines leave no depth
    result = vec4(mix(texture(picture, at).rgb, above.rgb, above.a * _Alpha.x * isSeen), 1.0);
}
