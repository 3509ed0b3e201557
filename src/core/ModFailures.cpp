#include "core/ModFailures.h"

#include "engine/platform/Log.h"

void HandleModException(const std::exception& exception)
{
    Log(LogKind::Exception, exception.what());
}
