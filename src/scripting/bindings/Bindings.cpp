#include "scripting/bindings/Bindings.h"

void ExposeAll()
{
    ExposeVectors();
    ExposeColors();
    ExposeGeometry();
    ExposeMathf();

    ExposeScene();
    ExposeTransforms();
    ExposeBodies();
    ExposeMeshes();
    ExposeMaterials();
    ExposeRenderers();
    ExposeCameras();
    ExposeAnimators();
    ExposeSounds();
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
}
