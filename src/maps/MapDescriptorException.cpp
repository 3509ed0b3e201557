/*
 * Joins the messages of nested exceptions into one line, from the outermost to the innermost.
 */
#include "maps/MapDescriptorException.h"

std::string GetFullMessage(const std::exception& error)
{
    const std::string message = error.what();
    try
    {
        std::rethrow_if_nested(error);
    }
    catch (const std::exception& inner)
    {
        return message + " " + GetFullMessage(inner);
    }
    return message;
}
