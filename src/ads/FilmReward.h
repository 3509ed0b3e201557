#pragma once

#include "engine/scene/Behaviour.h"

/// Pays for watching a film. Its row is there only while one is ready.
class FilmReward : public Behaviour
{
public:
    static void Describe(Class<FilmReward>& type);

    void Update() override;
    void Watch();

    Ref<GameObject> row;
    int experience = 50; // for matches
};
