#pragma once

// For .cpp files that read or write XML.
#include <pugixml.hpp>

#include <string>

enum class XmlEncoding
{
    Utf8,
    Utf16 // little-endian
};

/// In whatever encoding it is written. Throws ContentError.
pugi::xml_document ParseXml(const std::string& bytes);

/// A document with a root element that carries the namespaces of XML Schema.
pugi::xml_document MakeXml(const char* root);

/// On one line, with a byte-order mark.
std::string PrintXml(const pugi::xml_document& document, XmlEncoding encoding);
