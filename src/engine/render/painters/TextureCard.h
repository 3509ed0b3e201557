#pragma once

class Texture;

/// Which pictures the graphics card has. They outlive it: with each window it begins anew.
class TextureCard
{
public:
    ~TextureCard();

    void Bind(Texture& texture); // to the active unit; sends it there if need be

private:
    static void GiveBack(const Texture& texture);
};
