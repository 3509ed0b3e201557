/*
 * Keeps the player's bindings in an XML file, as two parallel lists: the names of the actions and,
 * in the same order, what each is bound to. Loading builds a whole new set before it replaces the
 * one in use, and tells the caller by its result whether to fall back on a preset. Saving writes
 * out each action, bound or not.
 */
#include "engine/files/File.h"
#include "engine/files/Folders.h"
#include "engine/files/Xml.h"
#include "engine/platform/Log.h"
#include "engine/scene/types/EnumType.h"
#include "player/keys/TamberInput.h"

#include <filesystem>

namespace
{
std::string GetPath()
{
    return Folders::GetPersistent() + "/keybinds.xml";
}

template <class V>
V ReadValue(const pugi::xml_node& parent, const char* name, const V& otherwise)
{
    // A missing node reads as empty text in pugixml, so an absent entry and an empty one both give
    // the fallback.
    const std::string text = parent.child(name).text().get();
    V value = otherwise;
    if (!text.empty())
        TypeFor(TypeTag<V>()).FromText(&value, text);
    return value;
}

InputAxis ReadAxis(const pugi::xml_node& node)
{
    InputAxis axis;
    axis.posKeyCode = ReadValue(node, "posKeyCode", KeyCode::None);
    axis.negKeyCode = ReadValue(node, "negKeyCode", KeyCode::None);
    axis.corvelAxis = node.child("corvelAxis").text().get();
    axis.useCorvelAxis = node.child("useCorvelAxis").text().as_bool();
    axis.invertCorvelAxis = node.child("invertCorvelAxis").text().as_bool();
    // The deadzone and mouse flags in the file aren't read back: they and the index follow from
    // the axis name, so this must come after the name and useCorvelAxis are set.
    axis.ResolveAxis();
    return axis;
}

void WriteAxis(pugi::xml_node node, const InputAxis& axis)
{
    const auto add = [&](const char* name, const std::string& text) {
        node.append_child(name).text().set(text.c_str());
    };
    const auto addFlag = [&](const char* name, bool value) { add(name, value ? "true" : "false"); };
    add("posKeyCode", TypeFor(TypeTag<KeyCode>()).ToText(&axis.posKeyCode));
    add("negKeyCode", TypeFor(TypeTag<KeyCode>()).ToText(&axis.negKeyCode));
    if (!axis.corvelAxis.empty())
        add("corvelAxis", axis.corvelAxis);
    addFlag("useCorvelAxis", axis.useCorvelAxis);
    addFlag("invertCorvelAxis", axis.invertCorvelAxis);
    addFlag("applyDeadzone", axis.applyDeadzone);
    addFlag("isMouseAxis", axis.isMouseAxis);
}

std::vector<InputAxis> ReadActions(const pugi::xml_node& root)
{
    if (!root)
        throw std::runtime_error("it has no TamberInput");
    // Sized for all actions at once, so those the file doesn't list stay unbound instead of
    // missing.
    std::vector<InputAxis> actions(static_cast<std::size_t>(KeyBinds::Count));
    pugi::xml_node value = root.child("dictionaryValues").child("Axis");
    // Key and value belong together only by position. Surplus keys are dropped when the values run
    // out, and an action listed twice keeps its last value.
    for (const pugi::xml_node key : root.child("dictionaryKeys").children("KeyBinds"))
    {
        if (!value)
            break;
        KeyBinds action;
        TypeFor(TypeTag<KeyBinds>()).FromText(&action, key.text().get());
        actions.at(static_cast<std::size_t>(action)) = ReadAxis(value);
        value = value.next_sibling("Axis");
    }
    return actions;
}
} // namespace

bool TamberInput::LoadUserKeybinds()
{
    const std::string path = GetPath();
    if (!std::filesystem::exists(path))
        return false;
    try
    {
        // Whatever throws in here leaves the array as it was, since the assignment comes last.
        inputAxisArray = ReadActions(ParseXml(ReadFile(path)).child("TamberInput"));
        return true;
    }
    catch (const std::exception& error)
    {
        Log(LogKind::Warning,
            "Could not deserialize TamberInput configuration file at " + path + ": " + error.what());
        SetAside(path);
        return false;
    }
}

void TamberInput::SaveConfiguration()
{
    // An empty array means that Initialize hasn't run; writing it would replace the player's file
    // with empty lists.
    if (!IsInitialized())
        return Log(LogKind::Error,
                   "TamberInput: Tried to save configuration without first initializing TamberInput.");
    pugi::xml_document document = MakeXml("TamberInput");
    pugi::xml_node keys = document.child("TamberInput").append_child("dictionaryKeys"),
                   values = document.child("TamberInput").append_child("dictionaryValues");
    for (int i = 0; i < static_cast<int>(inputAxisArray.size()); ++i)
    {
        // The index serves as the action itself: the array is ordered by KeyBinds, whose
        // underlying type is int.
        keys.append_child("KeyBinds").text().set(TypeFor(TypeTag<KeyBinds>()).ToText(&i).c_str());
        WriteAxis(values.append_child("Axis"), inputAxisArray[i]);
    }
    try
    {
        WriteFile(GetPath(), PrintXml(document, XmlEncoding::Utf16));
    }
    catch (const std::exception& error)
    {
        Log(LogKind::Error,
            std::string("Could not serialize TamberInput configuration data: ") + error.what());
    }
}
