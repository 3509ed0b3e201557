/*
 * Fills a list with the map files found, where clicking an entry writes its name into a text
 * field; failures are reported to the user and do not reach the caller.
 */
#include "editor/windows/MapList.h"

#include "editor/widgets/Inputs.h"
#include "editor/widgets/Lists.h"
#include "editor/windows/Messages.h"
#include "maps/MapDescriptor.h"

#include <fmt/format.h>

#include <filesystem>

void ListMaps(ListView& list, const InputWithText& name, bool includeAutosaves, const char* purpose)
try
{
    list.Clear();
    // Each entry keeps a reference to the field, so the field must outlive the entries. The name
    // is copied and has no folder or extension.
    for (const std::filesystem::path file : MapDescriptor::FindMapDescriptorsFast(includeAutosaves))
        list.Add(file.stem(), [&name, map = file.stem().string()] { name.SetText(map); });
}
catch (const std::exception& error)
{
    MessageUI::ShowError(fmt::format("An error occurred while looking for map files. The map list will be "
                                     "empty. You can still enter a name and {} the map.",
                                     purpose),
                         error);
}
