/*
 * Converts between bytes and pugixml documents, and starts new documents for others to fill.
 * Parsing leaves the encoding to pugixml, while printing writes the one that is asked for.
 */
#include "engine/files/Xml.h"

#include "engine/files/ContentError.h"

#include <sstream>

pugi::xml_document ParseXml(const std::string& bytes)
{
    pugi::xml_document document;
    // Blank text survives only where it is all that an element holds: the space in <a> </a> stays,
    // the indentation between elements goes.
    const pugi::xml_parse_result result =
        document.load_buffer(bytes.data(), bytes.size(), pugi::parse_default | pugi::parse_ws_pcdata_single);
    if (!result)
        throw ContentError(std::string(result.description()) + " at byte " + std::to_string(result.offset));
    return document;
}

pugi::xml_document MakeXml(const char* root)
{
    pugi::xml_document document;
    pugi::xml_node element = document.append_child(root);
    element.append_attribute("xmlns:xsi") = "http://www.w3.org/2001/XMLSchema-instance";
    element.append_attribute("xmlns:xsd") = "http://www.w3.org/2001/XMLSchema";
    return document;
}

std::string PrintXml(const pugi::xml_document& document, XmlEncoding encoding)
{
    const bool isWide = encoding == XmlEncoding::Utf16;
    pugi::xml_document whole;
    pugi::xml_node declaration = whole.append_child(pugi::node_declaration);
    declaration.append_attribute("version") = "1.0";
    declaration.append_attribute("encoding") = isWide ? "utf-16" : "utf-8";
    // Only the root element is taken over, so a declaration that the document already has doesn't
    // appear twice. Comments beside the root are left out as well.
    whole.append_copy(document.document_element());

    std::ostringstream text;
    whole.save(text, "", pugi::format_raw | pugi::format_write_bom,
               isWide ? pugi::encoding_utf16_le : pugi::encoding_utf8);
    return text.str();
}
