#pragma once

#include <string>

/// Has a method called on the oldest active object of this name when the next frame begins. Whoever calls the
/// game from outside does it this way, also from other threads. The method takes the text or nothing.
void PostMessage(const std::string& object, const std::string& method, const std::string& text = "");

/// Hears messages for which its class has no method.
class MessageListener
{
public:
    virtual bool OnMessage(const std::string& method, const std::string& text) = 0; // false: not for it

protected:
    ~MessageListener() = default;
};

void DeliverMessages();
