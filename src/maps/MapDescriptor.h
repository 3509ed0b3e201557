#pragma once

#include "maps/DescriptorConstructorV1.h"
#include "maps/MapDescriptorException.h"

#include <memory>

class ISceneConstructor;
struct MapEntry;

struct MapDescriptorInfo
{
    MapDescriptorDataHeader header;
    std::string filePath, fileName; // the name without ending
};

/// The files in which maps are kept.
class MapDescriptor
{
public:
    static constexpr const char* FILE_EXTENSION = ".cwld";
    static constexpr const char* AUTOSAVE_PREFIX = "Autosave #";

    /// A file can become a map to edit or a level to play; whichever is run reads the same data.
    struct ParseResult
    {
        std::shared_ptr<ISceneConstructor> editorConstructor, gameConstructor;
    };
    using Constructor =
        std::shared_ptr<ISceneConstructor> (*)(const std::shared_ptr<const MapDescriptorDataV1>& data);
    static inline Constructor makeEditorConstructor = nullptr; // the editor brings it

    static std::string GetDataPath();
    static std::string GetFilePathToSave(const std::string& mapName);
    static std::string GetFilePathToLoad(const std::string& mapName);
    static std::string FindFile(const MapEntry& entry); // empty: it names a scene
    static std::vector<std::string> FindMapDescriptorsFast(bool includeAutosaves);
    static std::vector<MapDescriptorInfo> FindMapDescriptors(bool includeAutosaves);

    static void SaveScene(const std::string& filePath, const MapDescriptorSettings& settings = {});
    static void ReadAhead(const MapEntry& entry); // in a thread, for the next LoadFile
    static ParseResult LoadFile(const std::string& filePath);
    static ParseResult ParseDescriptor(const std::string& json);
    static MapDescriptorDataHeader ParseHeader(const std::string& json);
    static MapDescriptorDataV1 ParseData(const std::string& json);
    static std::string Print(const MapDescriptorDataV1& data); // as files have it
    static void Write(const std::string& filePath, const MapDescriptorDataV1& data);
};
