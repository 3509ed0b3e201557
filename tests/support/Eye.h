#pragma once

#include "support/OffScreen.h"

#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/render/painters/Painter.h"

/// A camera that looks ahead into a small picture whose colours can be asked for. There is one at a time, and
/// when it goes, so does all that exists.
class Eye
{
public:
    explicit Eye(const Vector3& position);
    ~Eye();
    Eye(const Eye&) = delete;

    void Look(); // draws the picture anew
    Color GetColor(const Vector3& where) const;

    static constexpr int side = 64;

private:
    OffScreen screen{side, side};

public:
    Painter painter;
    Picture& picture;
    Camera& camera;
};
