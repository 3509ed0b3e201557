#pragma once

/// Turns each skeleton of the content into two blueprints: "bodies/soldier" has all its bones, with hitboxes
/// for an animator to move, and "ragdolls/soldier" is the twin that tumbles, with rigid bodies and joints.
void AddFigures();
