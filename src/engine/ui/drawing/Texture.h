#pragma once

#include "engine/scene/Object.h"

#include <string>
#include <vector>

/// A coloured picture.
class Texture : public Object
{
public:
    static Texture& Load(const std::string& file);  // PNG
    static Texture& Decode(const std::string& png); // the bytes of such a file

    ~Texture() override { Refresh(); }
    void Refresh();         // after its pixels have changed
    virtual void Paint() {} // the pixels of one that is seldom drawn, before it is

    int width = 0, height = 0;
    std::vector<unsigned char> pixels; // red, green, blue, opacity; the top row first
    bool isDrawn = false;              // by cameras: on the graphics card its lowest row comes first

    unsigned handle = 0;                                // the graphics card's, as soon as it has been drawn
    void (*giveBack)(const Texture& texture) = nullptr; // what frees it there
};
