#pragma once

#include <stdexcept>

/// A map file can't be used. What went wrong below it is nested inside.
class MapDescriptorException : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;

    class NoHeader;
    class InvalidFormat;
    class InvalidTerrainData;
    class InvalidPathfinding;
    class InvalidCoverPoints;
};

class MapDescriptorException::NoHeader : public MapDescriptorException
{
public:
    NoHeader() : MapDescriptorException("No header found in map descriptor. Is it a valid JSON file?") {}
};

class MapDescriptorException::InvalidFormat : public MapDescriptorException
{
public:
    explicit InvalidFormat(int version)
        : MapDescriptorException("JSON does not represent a valid map descriptor of version " +
                                 std::to_string(version) + ".")
    {
    }
};

class MapDescriptorException::InvalidTerrainData : public MapDescriptorException
{
public:
    using MapDescriptorException::MapDescriptorException;
};

class MapDescriptorException::InvalidPathfinding : public MapDescriptorException
{
public:
    using MapDescriptorException::MapDescriptorException;
};

class MapDescriptorException::InvalidCoverPoints : public MapDescriptorException
{
public:
    using MapDescriptorException::MapDescriptorException;
};

/// The whole story: an error's message, and those of the errors inside it.
std::string GetFullMessage(const std::exception& error);
