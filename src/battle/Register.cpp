#include "battle/Register.h"

#include "battle/ActorManager.h"
#include "battle/AirdropAnimation.h"
#include "engine/scene/Register.h"

void RegisterBattle()
{
    Register<AirdropAnimation>();
    Register<ActorManager>();
}
