#pragma once

#include <map>
#include <string>
#include <string_view>

/// The files of a zip archive by their paths: "textures/rust.png".
using ArchiveFiles = std::map<std::string, std::string>;

std::string PackArchive(const ArchiveFiles& files);

/// Throws ContentError for damaged archives, for paths that lead out of the archive, and when all files
/// together have more bytes than the limit.
ArchiveFiles UnpackArchive(std::string_view archive, std::size_t limit);
