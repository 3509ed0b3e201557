#pragma once

/// All that scripts see, one function for each group of types. Base classes come first.
void ExposeAll();

void ExposeMaths();
void ExposeScene();
void ExposeScripting();
void ExposeSoldiers();
void ExposeWidgets();
