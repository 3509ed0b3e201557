#pragma once

class Camera;

/// Writes above every bot in front of the camera what his squad is up to.
void ShowBotLabels(const Camera& camera);
