#pragma once

#include <string>

/// All that scripts see, with the types of whatever goes in and comes out, as a page to read.
std::string WriteReference();
