#pragma once

#include <string>

/// Has a method called on the oldest active object of this name when the next frame begins. Whoever calls the
/// game from outside does it this way, also from other threads. The method takes the text or nothing.
void PostMessage(const std::string& object, const std::string& method, const std::string& text = "");

void DeliverMessages();
