#pragma once

/// A child at the machine: clicks, pulls and types at random, and says what, so that it can be done again.
class Meddler
{
public:
    static void Meddle(float seconds);
};
