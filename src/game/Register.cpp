/*
 * Registers the game folder's components with the scene system, from its manager to the
 * developers' trials. A new component needs its own line here. GameManager asks for the first
 * turn; the others take the default one.
 */
#include "game/Register.h"

#include "engine/scene/Register.h"
#include "game/GameManager.h"
#include "game/LevelTester.h"
#include "game/ParticlesAmbientColor.h"
#include "game/StrandedUfo.h"
#include "game/Trials.h"

void RegisterGame()
{
    Register<GameManager>(Turn::First); // reads the keys before anybody acts on them
    Register<LevelTester>();
    Register<StrandedUfo>();
    Register<ParticlesAmbientColor>();
    Register<TestAnimation>();
    Register<TestCanAimAt>();
    Register<TestCapturePointIsFrontline>();
    Register<TestCase>();
    Register<TestObjective>();
    Register<TestOverrideSpawnUI>();
    Register<TestSMath>();
    Register<TestShouldEject>();
    Register<TestDisableFpsPlayerHand>();
    Register<TestPostProcessing>();
}
