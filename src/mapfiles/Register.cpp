/*
 * Makes the types behind map construction known to the engine in a single call, among them
 * buildings, stairways and the scene constructor with its settings.
 */
#include "mapfiles/Register.h"

#include "engine/scene/Register.h"
#include "mapfiles/construction/Building.h"
#include "mapfiles/construction/PileTexturer.h"
#include "mapfiles/construction/SceneConstructor.h"
#include "mapfiles/construction/SceneConstructorSettings.h"
#include "mapfiles/construction/Stairways.h"

void RegisterMapFiles()
{
    Register<ProceduralObject>();
    Register<Building>();
    Register<PileTexturer>();
    Register<SceneConstructor>();
    Register<SceneConstructorSettings>();
    Register<Stairways>();
}
