#pragma once

#include "engine/scene/Behaviour.h"

/// What an open thing belongs to. Escape ends the last of these first.
enum class EscapeOrder
{
    Game,
    Page,
    Widget // an open list, a text that is being typed
};

/// Something that Escape can end. One press ends one thing, whatever else is open.
class EscapeHandler
{
public:
    static void ReadKey(); // once a frame, after everybody has seen the keys

protected:
    ~EscapeHandler() = default;

    virtual EscapeOrder GetEscapeOrder() const { return EscapeOrder::Widget; }
    virtual bool CanEscape() const = 0; // it is open
    virtual void Escape() = 0;
};

/// Beside a button that leads back: Escape presses it as long as nothing lies over it.
class EscapeButton : public Behaviour, public EscapeHandler
{
protected:
    EscapeOrder GetEscapeOrder() const override { return EscapeOrder::Page; }
    bool CanEscape() const override;
    void Escape() override;
};
