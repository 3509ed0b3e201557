/*
 * Registers the battle's classes with the engine in one call to RegisterBattle, CurrentBattle
 * first and BattleMusic last.
 */
#include "battle/Register.h"

#include "battle/ActorManager.h"
#include "battle/AirdropAnimation.h"
#include "battle/BattleMusic.h"
#include "battle/CurrentBattle.h"
#include "battle/SoundRouting.h"
#include "engine/scene/Register.h"

void RegisterBattle()
{
    Register<CurrentBattle>();
    Register<AirdropAnimation>();
    Register<ActorManager>();
    Register<SoundRouting>();
    Register<BattleMusic>();
}
