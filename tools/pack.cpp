// Packs the folder of a mod into the one file that players get.
#include "engine/files/Archive.h"
#include "engine/files/ContentError.h"
#include "engine/files/File.h"
#include "engine/files/Json.h"
#include "engine/platform/CommandLine.h"

#include <cstdio>
#include <filesystem>

namespace fs = std::filesystem;

namespace
{
ArchiveFiles ReadFolder(const fs::path& folder)
{
    if (!fs::is_directory(folder))
        throw ContentError("there is no folder " + folder.string());
    ArchiveFiles files;
    // Names are relative to the folder and use forward slashes on every platform, so the archive
    // doesn't depend on where it was packed.
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file())
            files[entry.path().lexically_relative(folder).generic_string()] = ReadFile(entry.path());
    // Checked here, so that main can read the file with at().
    if (!files.contains("bundle.json"))
        throw ContentError("there is no bundle.json in " + folder.string());
    return files;
}
} // namespace

int main(int count, char** arguments)
{
    std::string folder, target;
    CommandLine line("Packs the folder of a mod into one file.");
    line.AddWord("FOLDER", folder, "with its bundle.json, as mods/sample-weapon");
    line.Add("--out", target, "a file", "where it goes; otherwise beside the folder, by its name");
    return line.Run(count, arguments, [&] {
        // Adding "/." and taking the parent gives the same path with or without a slash at the
        // end, and turns "." into the folder's real name, which the target needs.
        const fs::path source = fs::absolute(folder + "/.").lexically_normal().parent_path();
        const ArchiveFiles files = ReadFolder(source);
        // A bundle with scenes is a map, which decides the ending when no target is given.
        const bool isMap = ParseJson(files.at("bundle.json"), "bundle.json").contains("scenes");
        if (target.empty())
            target = source.string() + (isMap ? ".cwl" : ".cwc");
        WriteFile(target, PackArchive(files));
        printf("%s: %zu files\n", target.c_str(), files.size());
    });
}
