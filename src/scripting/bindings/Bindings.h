#pragma once

struct Matrix;
struct Matrix4;

/// All that scripts see, one function for each group of types. Base classes come first.
void ExposeAll();

void ExposeAnimators();
void ExposeBodies();
void ExposeCameras();
void ExposeColors();
void ExposeDataContainers();
void ExposeDisplay();
void ExposeGeometry();
void ExposeMaterials();
void ExposeMathf();
void ExposeMeshes();
void ExposeMutators();
void ExposeQuestions();
void ExposeRenderers();
void ExposeScene();
void ExposeScripting();
void ExposeSoldiers();
void ExposeSounds();
void ExposeTransforms();
void ExposeVectors();
void ExposeWeapons();
void ExposeWidgets();

Matrix4 ToMatrix4(const Matrix& place); // scripts know one kind only
