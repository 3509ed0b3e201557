#pragma once

class GameObject;

/// Puts whatever is written below an object into the player's language, on canvases and in the scene.
void Translate(const GameObject& tree);
