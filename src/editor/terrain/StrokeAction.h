#pragma once

#include "editor/undo/UndoableAction.h"

#include <functional>
#include <map>
#include <utility>
#include <vector>

class TerrainRegion;

/// Remembers one of the terrain's grids where a brush has been, square by square.
class StrokeAction : public UndoableAction
{
public:
    struct Grid
    {
        std::vector<float>* values; // [x][z], once or for several layers
        int side;
        std::function<void(int x, int z, int width, int depth)> write; // goes on to the terrain
        std::function<void()> finish;                                  // after all is written
    };
    explicit StrokeAction(Grid grid) : grid(std::move(grid)) {}

    void Keep(const TerrainRegion& region); // before it changes
    void Undo() override { Exchange(); }
    void Redo() override { Exchange(); }
    std::size_t SizeInBytes() const override;

private:
    using Corner = std::pair<int, int>;

    template <class Visit>
    void EachColumn(const Corner& corner, const Visit& visit) const;
    void Exchange();

    Grid grid;
    std::map<Corner, std::vector<float>> squares;
};
