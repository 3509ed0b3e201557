// Lays another camera's picture over this one, where nothing stands before it.
uniform sampler2D _PreviewTex, _DepthTex;
uniform vec4 _Alpha;

void main()
{
    vec4 above = texture(_PreviewTex, at);
    float isSeen = step(texture(_DepthTex, at).r, texture(depth, at).r);
    result = vec4(mix(texture(picture, at).rgb, above.rgb, above.a * _Alpha.x * isSeen), 1.0);
}
