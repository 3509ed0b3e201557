/*
 * Turns JSON into a tree of objects in two passes. The constructor parses the text, and Build()
 * walks down it, making every object and adding the components without their fields. Each
 * component is noted in a waiting list, which ReadSome() works off in order, in portions of the
 * caller's choice. Take() finishes the rest and hands the tree over. The notes point into the
 * parsed JSON, so it must not change while the reader lives.
 */
#include "engine/content/TreeReader.h"

#include "engine/content/Blueprints.h"
#include "engine/content/Content.h"
#include "engine/content/PassedOver.h"
#include "engine/files/ContentError.h"
#include "engine/files/Suggestion.h"
#include "engine/scene/Class.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/scene/types/ValueType.h"

#include <algorithm>
#include <utility>

namespace
{
/// A child has its parent's kind, unless it names another: "transform": "RectTransform".
ClassInfo* TransformClass(const Json& node, ClassInfo* parents)
{
    // A node that is no object passes here, and Build() refuses it afterwards, when there is an
    // object whose path can be named.
    if (!node.is_object() || !node.contains("transform"))
        return parents;
    const Json& name = node["transform"];
    ClassInfo* const type = name.is_string() ? ClassInfo::Find(name.get<std::string>()) : nullptr;
    if (!type || !type->Inherits(classOf<Transform>))
        throw ContentError("there is no transform " + PrintJson(name));
    return type;
}

/// What isn't the object's own is its transform's.
void ReadMember(GameObject& object, const std::string& key, const Json& value)
{
    if (classOf<GameObject>->FindField(key))
        classOf<GameObject>->ReadField(&object, key, {value});
    else
        object.GetTransform().GetClass().ReadField(&object.GetTransform(), key, {value});
}

// ReadSome() runs after Build() has returned, so the path of the object has to be added to
// complaints here.
void ReadComponent(Component& component, const JsonSource& from)
try
{
    component.GetClass().ReadFields(&component, from);
}
catch (ContentError& error)
{
    throw error.InField(component.GetClass().name).InObject(component.GetGameObject().GetPath());
}
} // namespace

TreeReader::Tree::~Tree()
{
    // This also cleans up when the constructor throws halfway, because the member is complete by
    // then. After Take() there is nothing left to destroy.
    if (root)
        DestroyNow(*root);
}

// In the catch block, file means the parameter: the members no longer exist there.
TreeReader::TreeReader(const std::string& text, const std::string& file)
try : file(file), json(Blueprints::Read(text, file))
{
    tree.root = new GameObject(TransformClass(json, classOf<Transform>), nullptr);
    Build(*tree.root, json);
}
catch (ContentError& error)
{
    throw error.InFile(file);
}

/// Some take thousands of bytes each, and two letters in a file.
void TreeReader::CountPart()
{
    constexpr int most = 100'000;
    // Objects and components share one count for the whole file: the 100,000th passes, the next
    // one throws.
    if (++parts > most)
        throw ContentError("there are more than " + std::to_string(most) + " objects and components");
}

void TreeReader::Build(GameObject& object, const Json& node)
try
{
    CountPart();
    if (!node.is_object())
        Refuse("an object in braces", node);
    if (node.contains("name"))
        ReadMember(object, "name", node["name"]); // first, so that complaints can say where
    for (const auto& [key, value] : node.items())
        if (key == "children")
        {
            if (!value.is_array())
                Refuse("a list of children", value);
            // The child hangs on its parent's transform from the start, and nothing else here
            // keeps hold of it. It takes over the parent's kind of transform, so below a
            // RectTransform the children are RectTransforms too unless they say otherwise.
            for (const Json& child : value)
                Build(*new GameObject(TransformClass(child, &object.transform->GetClass()), object.transform),
                      child);
        }
        else if (key == "components")
        {
            if (!value.is_object())
                Refuse("components in braces", value);
            for (const auto& [type, fields] : value.items())
                AddComponents(object, type, fields);
        }
        else if (key != "transform")
            ReadMember(object, key, value);
}
catch (ContentError& error)
{
    throw error.InObject(object.GetPath());
}

namespace
{
std::string SuggestComponent(const std::string& wanted)
{
    // Classes that mods can't have are left out, so that no suggestion leads to the next
    // complaint.
    std::vector<std::string> names;
    for (const ClassInfo* type : ClassInfo::GetAll())
        if (type->create && type->isForMods)
            names.push_back(type->name);
    return SuggestName(wanted, names);
}
} // namespace

/// A list instead of a single set of fields makes several components of one class.
void TreeReader::AddComponents(GameObject& object, const std::string& name, const Json& fields)
{
    // These are skipped before anything else, so they need no class and don't count as parts.
    if (passedOver.contains(name))
        return;
    ClassInfo* const type = ClassInfo::Find(name);
    if (!type)
        throw ContentError("there is no component " + name + SuggestComponent(name));
    // A transform comes with its object and can't be added as a component.
    if (!type->create || type->Inherits(classOf<Transform>))
        throw ContentError("there is no component " + name);
    if (!type->isForMods && !Content::GetOrigin(file).empty())
        throw ContentError("mods can't have the component " + name);
    const auto add = [&](const Json& own) {
        CountPart();
        // The component exists from now on, so that others can refer to it, but its fields wait
        // for ReadSome(). A list of two sets makes two components, an empty list none.
        waiting.push_back({&object.AddComponent(type), &own});
    };
    if (fields.is_array())
        std::ranges::for_each(fields, add);
    else
        add(fields);
}

void TreeReader::ReadSome(std::size_t components)
try
{
    // A portion may be larger than what is left, as ReadAll() relies on. The count of done ones
    // moves on after a component has been read, so one that throws isn't counted.
    for (; components > 0 && done < waiting.size(); --components, ++done)
    {
        const auto& [component, fields] = waiting[done];
        ReadComponent(*component, {*fields, tree.root, &component->GetGameObject()});
    }
}
catch (ContentError& error)
{
    throw error.InFile(file);
}

float TreeReader::GetProgress() const
{
    // A tree without components is complete at once, and 0 is never divided by 0.
    return done == waiting.size() ? 1 : static_cast<float>(done) / static_cast<float>(waiting.size());
}

GameObject& TreeReader::Take()
{
    // If this throws, the tree still belongs to the reader. Afterwards it belongs to the caller.
    ReadAll();
    return *std::exchange(tree.root, nullptr);
}
