#pragma once

#include <string>

/// Reads a glTF file of a mod, as LoadModel does with our own: nodes become bones, skins bend, materials keep
/// colours and pictures. Only what can be drawn is read; what can't be is refused.
void LoadGltf(const std::string& name, const std::string& bytes, const std::string& below = "");
