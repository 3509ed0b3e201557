#pragma once

class Actor;
struct Matrix;
struct Matrix4;

/// All that scripts see, one function for each group of types. Base classes come first.
void ExposeAll();

void ExposeAnimators();
void ExposeBattle();
void ExposeBodies();
void ExposeCameras();
void ExposeColors();
void ExposeDataContainers();
void ExposeDisplay();
void ExposeFilters();
void ExposeGeometry();
void ExposeGraphics();
void ExposeKeys();
void ExposeLoadouts();
void ExposeMaterials();
void ExposeMathf();
void ExposeMeshes();
void ExposeModeArguments();
void ExposeMutators();
void ExposePlaces();
void ExposeQuestions();
void ExposeRenderers();
void ExposeScene();
void ExposeScripting();
void ExposeSkins();
void ExposeSoldiers();
void ExposeSounds();
void ExposeSquads();
void ExposeTransforms();
void ExposeVectors();
void ExposeVehicles();
void ExposeWeapons();
void ExposeWidgets();

Matrix4 ToMatrix4(const Matrix& place);  // scripts know one kind only
int NumberName(const std::string& name); // so that a number finds the same value as its name
