#pragma once

#include "support/OffScreen.h"

#include "engine/math/Vector3.h"

#include <memory>
#include <optional>
#include <string>

class Camera;
class Painter;
class Picture;

/// Where pictures are taken. Without a wish, where enemies are closest.
struct PictureWishes
{
    std::string file;
    std::optional<Vector3> eye, look;
    std::string follow;      // a kind of vehicle, as rubber-boat: from behind the fullest one under way
    bool showLabels = false; // what the squads are up to
};

/// Takes pictures of a battle as players see it.
class BattlePhotographer
{
public:
    explicit BattlePhotographer(const PictureWishes& wishes);
    ~BattlePhotographer();

    void Shoot();            // into the file
    void Shoot(int seconds); // into one beside it, "end-30.png"

private:
    void Save(const std::string& file);
    void Aim(Camera& camera) const;
    void Write(const Camera& camera, Picture& picture);

    OffScreen screen{width, height};
    std::unique_ptr<Painter> painter; // there from the start, so that it misses nothing
    const PictureWishes wishes;
    CanvasPainter canvasPainter;

    static constexpr int width = 1280, height = 720; // pixels
};
