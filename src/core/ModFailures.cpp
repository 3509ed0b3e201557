/*
 * Passes messages about mods to the log first and then to the listeners of onModderTold.
 */
#include "core/ModFailures.h"

void TellModder(LogKind kind, const std::string& text)
{
    Log(kind, text);
    onModderTold.Raise(std::pair(kind, text));
}

void HandleModException(const std::exception& exception)
{
    TellModder(LogKind::Exception, exception.what());
}
