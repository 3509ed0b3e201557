#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Ref.h"
#include "player/PlayerSide.h"

class Actor;
enum class SquadPointOrderBaseType;

/// The call button. A tap calls whoever he looks at, or sends his squad there. Held, it shows what else the
/// squad can be sent to; while he looks at his feet, it calls them back. With the weapon raised it names a
/// target.
class SquadCall : public PlayerSide
{
public:
    using PlayerSide::PlayerSide;

    void Update();
    void Forget(); // what was to be ordered

private:
    void Start(SquadPointOrderBaseType type);
    void Cancel();
    void Point();
    void Issue();
    void IssueTarget();
    bool MayCall(const Actor& soldier) const;
    Ref<Actor> FindSomebody() const;
    bool CallSomebody();
    void SendThere();

    SquadPointOrderBaseType baseType{};
    bool isHeld = false, isCanceled = true, callsBack = false;
    TimedAction tapAction{0.2f};
};
