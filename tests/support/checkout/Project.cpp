/*
 * Puts a path behind PROJECT_FOLDER, which must be a string literal.
 */
#include "support/Project.h"

std::string InProject(const std::string& path)
{
    return PROJECT_FOLDER "/" + path;
}
