// Blurs what is out of focus: the average of a spiral of points around each pixel.
uniform vec4 _FocalDistance, _FocalLength, _Aperture;

float blurOf(vec2 place)
{
    float away = distanceAt(place), gap = abs(away - _FocalDistance.x) / max(away, 0.1);
    return clamp(gap * _FocalLength.x * 2.0, 0.0, 1.0) * _Aperture.x * 0.012;
}

void main()
{
    const int points = 32;
    float radius = blurOf(at), weight = 1.0, aspect = float(textureSize(picture, 0).x) / float(textureSize(picture, 0).y);
    vec3 sum = texture(picture, at).rgb;
    for (int i = 1; i <= points; i++)
    {
        float turn = float(i) * 2.4, away = sqrt(float(i) / float(points));
        vec2 place = at + vec2(cos(turn), sin(turn) * aspect) * (radius * away);
        float share = clamp(blurOf(place) / max(radius * away, 1e-5), 0.0, 1.0); // sharp things stay within their edges
        sum += texture(picture, place).rgb * share;
        weight += share;
    }
    result = vec4(sum / weight, 1.0);
}
