#pragma once

class Sprite;
class Transform;

/// Draws an icon of a model: its parts as seen from the right, in two tones.
class Silhouette
{
public:
    static Sprite& Draw(const Transform& model);
};
