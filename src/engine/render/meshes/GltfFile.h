#pragma once

#include "engine/files/Json.h"

#include <string>
#include <vector>

/// A glTF file, alone (.glb) or as text with its data inside (.gltf). Whatever it claims about its data is
/// checked against the bytes that are there.
class GltfFile
{
public:
    explicit GltfFile(const std::string& bytes);

    /// The numbers of an accessor, so many for each item. Whole numbers become fractions if it says so.
    std::vector<float> ReadFloats(const Json& accessor, int numbers) const;
    std::vector<int> ReadIndices(const Json& accessor, int limit) const; // all below the limit
    std::string ReadImage(const Json& image) const;                      // the bytes of a PNG file

    const Json& Get(const char* list, const Json& index) const; // an item of "nodes", "meshes", ...

    Json json;

private:
    struct Layout
    {
        const unsigned char* first;
        int kind, size, stride, count;
    };

    void ReadBinary(const std::string& bytes);
    void ReadBuffers();
    Layout Find(const Json& accessor, int numbers) const;
    std::string_view GetView(const Json& index) const;

    std::string binary;
    std::vector<std::string> buffers;
    mutable std::size_t taken = 0; // numbers, by all who have asked
};
