/*
 * Registers all groups of script types, one call after another. The order matters: a group whose
 * types derive from those of another has to come after it, so place a new call below whatever it
 * builds on.
 */
#include "scripting/bindings/Bindings.h"

void ExposeAll()
{
    ExposeVectors();
    ExposeColors();
    ExposeGeometry();
    ExposeMathf();
    ExposeFilters();
    ExposeKeys();

    ExposeScene();
    ExposeTransforms();
    ExposeBodies();
    ExposeMeshes();
    ExposeMaterials();
    ExposeRenderers();
    ExposeCameras();
    ExposeAnimators();
    ExposeSounds();
    ExposeGraphics();
    ExposeWidgets();

    ExposeMutators();
    ExposeScripting();
    ExposeSoldiers();
    ExposeSkins();
    ExposeWeapons();
    ExposeLoadouts();
    ExposeVehicles();
    ExposeSquads();
    ExposePlaces();
    ExposeBattle();
    ExposeDataContainers();
    ExposeQuestions();
    ExposeDisplay();
    ExposeModeArguments();
}
