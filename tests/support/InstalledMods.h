/*
 * Packs sample mods of the checkout into archives in the persistent folder's Mods, and deletes
 * that whole folder when the object goes.
 */
#pragma once

#include "support/Project.h"

#include "engine/files/Archive.h"
#include "engine/files/File.h"
#include "engine/files/Folders.h"

#include <filesystem>

/// Where players put mods.
class InstalledMods
{
public:
    ~InstalledMods() { std::filesystem::remove_all(path); }

    void Add(const std::string& sample) const
    {
        const std::filesystem::path folder = InProject("mods/") + sample;
        ArchiveFiles files;
        // Keys are relative to the sample's folder: its maps/a.json is stored as maps/a.json,
        // without the sample's name before it.
        for (const std::filesystem::directory_entry& file :
             std::filesystem::recursive_directory_iterator(folder))
            if (file.is_regular_file())
                files[std::filesystem::relative(file.path(), folder)] = ReadFile(file.path());
        WriteFile(path + "/" + sample + "/" + sample + ".cwc", PackArchive(files));
    }

    // Fixed at construction, so the persistent folder must be chosen before that.
    const std::string path = Folders::GetPersistent() + "/Mods";
};
