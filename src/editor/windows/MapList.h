#pragma once

#include <string>

class InputWithText;
class ListView;

/// Lists the maps that there are; a click on one writes its name into the field.
void ListMaps(ListView& list, const InputWithText& name, bool includeAutosaves, const char* purpose);
