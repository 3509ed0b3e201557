#pragma once

#include "support/OffScreen.h"

#include "engine/math/Vector3.h"

#include <memory>
#include <optional>

class Camera;
class Painter;
class Picture;

/// Takes pictures of a battle as players see it: from a given place, or where enemies are closest.
class BattlePhotographer
{
public:
    BattlePhotographer(const std::string& file, std::optional<Vector3> eye, std::optional<Vector3> look,
                       bool showLabels);
    ~BattlePhotographer();

    void Shoot();            // into the file
    void Shoot(int seconds); // into one beside it, "end-30.png"

private:
    void Save(const std::string& file);
    void Aim(Camera& camera) const;
    void Write(const Camera& camera, Picture& picture);

    OffScreen screen{width, height};
    std::unique_ptr<Painter> painter; // there from the start, so that it misses nothing
    std::string file;
    std::optional<Vector3> eye, look;
    bool showLabels; // what the squads are up to
    CanvasPainter canvasPainter;

    static constexpr int width = 1280, height = 720; // pixels
};
