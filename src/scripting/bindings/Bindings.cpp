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
    ExposeWeapons();
    ExposeSoldiers();
    ExposeDataContainers();
    ExposeQuestions();
    ExposeDisplay();
}
