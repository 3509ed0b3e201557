#pragma once

#include "engine/ui/EscapeHandler.h"

/// Lets Escape lead from a film to the main menu before it ends.
class SkippableFilm : public Behaviour, public EscapeHandler
{
protected:
    EscapeOrder GetEscapeOrder() const override { return EscapeOrder::Game; }
    bool CanEscape() const override { return true; }
    void Escape() override;
};
