/*
 * Keeps what scripts see of C++ types and which binding answers to each name. StartTypes empties
 * it all and makes new registry tables; then types are added, a base class before those that
 * inherit from it, and given their rows. FinishTypes comes last, because class fields get their
 * bindings only there and parameter types are checked. Each type comes with a handle, a second
 * ScriptType that holds what needs no object: static members, constructors and enum values. From
 * an object the way to its type leads through its ClassInfo.
 */
#include "scripting/TypeRegistry.h"

#include "scripting/Arguments.h"
#include "scripting/Expose.h"
#include "scripting/Running.h"

#include <algorithm>
#include <deque>
#include <stdexcept>
#include <unordered_map>

namespace
{
// Deques, because other entries keep pointers to types, functions and references, and emplace_back
// at the end of a deque doesn't move what is there.
std::deque<ScriptType> types;
std::deque<Function> functions;
std::unordered_map<const ClassInfo*, ScriptType*> typeOfClass;
std::unordered_map<const MemberType*, FieldAccess> fieldAccess;
std::deque<Parameter> references;     // what fields refer to
std::vector<const ScriptType*> kinds; // some objects of a class have their own
int globals = 0, names = 0;           // registry indexes

struct PendingField // its type may be exposed later than the row that names it
{
    const FieldInfo* field;
    Function *get, *set;
    std::string where;
};
std::vector<PendingField> pendingFields;

int GetReference(lua_State* lua, const Binding& binding, int self, int)
{
    const auto& field = *static_cast<const AnyRef*>(FindField(lua, binding, self));
    PushObject(lua, *binding.parameters->type, field.Find());
    return 1;
}

int SetReference(lua_State* lua, const Binding& binding, int self, int first)
{
    *static_cast<AnyRef*>(FindField(lua, binding, self)) = AnyRef(ToObject(lua, first));
    return 0;
}

/// How scripts get at a field that a class table lists. References are all alike.
FieldAccess FindAccess(const MemberType& type)
{
    // The class that the reference names must be exposed itself; a known base isn't enough.
    // Otherwise fieldAccess is asked, and an empty answer makes FinishTypes throw.
    if (const auto* reference = dynamic_cast<const RefType*>(&type))
        if (const auto target = typeOfClass.find(reference->GetTarget()); target != typeOfClass.end())
        {
            // The parameter points at the map's own entry, which a std::unordered_map leaves in
            // place when it grows.
            const Parameter& parameter = references.emplace_back(Takes::ObjectOrNil, &target->second);
            return {{.call = &GetReference, .parameters = &parameter, .isFree = false, .result = &parameter},
                    {&SetReference, {}, &parameter, 1, false, false, true}};
        }
    const auto access = fieldAccess.find(&type);
    return access == fieldAccess.end() ? FieldAccess() : access->second;
}

const char* Intern(lua_State* lua, const std::string& text)
{
    // The text becomes both key and value in the names table. That keeps Lua from collecting it,
    // so the returned pointer outlives the pop.
    lua_rawgeti(lua, LUA_REGISTRYINDEX, names);
    lua_pushlstring(lua, text.data(), text.size());
    const char* const kept = lua_tostring(lua, -1);
    lua_pushvalue(lua, -1);
    lua_rawset(lua, -3);
    lua_pop(lua, 1);
    return kept;
}

/// Puts a form behind those that are there already, except inherited ones.
void AddForm(const Function*& forms, const Function& added, const Function* inherited)
{
    const Function* const made = &functions.emplace_back(added);
    // An inherited chain belongs to the base as well, and appending to it would give the base the
    // new form too. The first form of a type's own therefore starts a new chain, which hides the
    // inherited one.
    if (!forms || forms == inherited)
        forms = made;
    else
    {
        auto* last = const_cast<Function*>(forms);
        while (last->next)
            last = const_cast<Function*>(last->next);
        last->next = made;
    }
}

/// Settles whether the first parameter is the object, and reads the default values.
Function Complete(const ScriptType& type, const Binding& binding, const char* signature, int named)
{
    Function function{binding, signature};
    function.isGame = type.info || !type.variable; // structs may have any numbers
    // One C++ parameter more than the signature names means that the first is the object. With
    // three parameters and two names, parameters moves on by one and count becomes 2.
    if (function.isFree && function.count == named + 1)
    {
        function.hasSelf = true;
        ++function.parameters;
        --function.count;
    }
    if (function.count != named)
        throw std::logic_error(signature + std::string(": the function takes other parameters"));
    // Read only now that count is settled.
    ReadDefaults(function);
    return function;
}

ScriptType& SideOf(ScriptType& type, const Function& function)
{
    // What needs no object goes to the handle, and is reached through the type's global name.
    return function.isFree && !function.hasSelf ? *type.handle : type;
}

void AddProperty(ScriptType& type, std::string name, const Row& row, bool constant)
{
    const Function get = Complete(type, row.get, row.text, 0);
    ScriptType& side = SideOf(type, get);
    const char* const kept = Intern(Running::main, name);
    Member& member = side.members[kept];
    // The whole member is replaced, so that a setter taken over from the base doesn't remain
    // behind a constant.
    member = {kept, &functions.emplace_back(get)};
    if (row.set.call && !constant)
        member.set = &functions.emplace_back(Complete(type, row.set, "(value)", 1));
}

/// "health", or "textComponent=writing" for one that scripts know by another name.
void AddClassField(ScriptType& type, const std::string& text, bool constant)
{
    const std::size_t equals = text.find('=');
    const std::string name = text.substr(0, equals);
    // Without an equals sign, equals is npos and adding 1 wraps to 0, so the whole text is the
    // field's name. In textComponent=writing scripts say textComponent and the class table says
    // writing.
    const FieldInfo* const field = type.info ? type.info->FindField(text.substr(equals + 1)) : nullptr;
    const std::string where = type.name + std::string(".") + name;
    if (!field || field->IsProperty())
        throw std::logic_error(where + ": the class table has no such field");
    Function* const get = &functions.emplace_back();
    // Made for a constant too, because FinishTypes fills in both functions; the member just
    // doesn't get to know it.
    Function* const set = &functions.emplace_back();
    const char* const kept = Intern(Running::main, name);
    type.members[kept] = {kept, get, constant ? nullptr : set};
    pendingFields.push_back({field, get, set, where});
}

void AddClassFields(ScriptType& type, const std::string& names, bool constant)
{
    for (std::size_t start = 0, end = 0; end != std::string::npos; start = end + 1)
    {
        // For the last name end is npos; substr then stops at the end of the text, and so does the
        // loop.
        end = names.find(' ', start);
        AddClassField(type, names.substr(start, end - start), constant);
    }
}

// In the order of Operator up to Equal, whose values index it. Subtract and Negate share a sign.
constexpr const char* operatorSigns[] = {"+(", "-(", "*(", "/(", "-(", "=="};

void AddMethod(ScriptType& type, const std::string& name, const Row& row)
{
    const int named = CountNames(row.text);
    // A minus with a single name is turned away at 1, Subtract, and goes on to 4, Negate.
    for (int i = 0; i < static_cast<int>(Operator::Construct); ++i)
        if (std::string(row.text).starts_with(operatorSigns[i]) && (i != 1 || named == 2))
        {
            const Function function{row.get, row.text};
            const Function* const inherited = type.base ? type.base->operators[i] : nullptr;
            return AddForm(type.operators[i], function, inherited);
        }
    const Function function = Complete(type, row.get, row.text, named);
    // A method called like its type is a constructor, and its forms belong to the handle.
    if (name == type.name)
        return AddForm(type.handle->operators[static_cast<int>(Operator::Construct)], function, nullptr);

    ScriptType& side = SideOf(type, function);
    const char* const kept = Intern(Running::main, name);
    Member& member = side.members[kept];
    const Function* inherited = nullptr;
    if (side.base)
        if (const Member* const found = side.base->members.Find(kept))
            inherited = found->forms;
    AddForm(member.forms, function, inherited);
}
} // namespace

namespace
{
constexpr const char* madeAs = "made as";
}

bool IsOfKind(const Component& component, const ScriptType& type)
{
    // Without a test everything counts. Otherwise either the test says yes or MakeOfKind has left
    // this type's address on the component.
    return !type.isOne || type.isOne(component) ||
           ReadKept<const ScriptType*>(component, madeAs, nullptr) == &type;
}

void MakeOfKind(const Component& component, const ScriptType& type)
{
    if (type.isOne)
        WriteKept(component, madeAs, &type);
}

const ScriptType& GetSpecificType(const Component& component)
{
    // Climbs from the object's own class to the nearest exposed one. A kind built directly on that
    // type goes before it, and among several that fit the first one added wins.
    for (const ClassInfo* info = &component.GetClass(); info; info = info->base)
        if (const auto known = typeOfClass.find(info); known != typeOfClass.end())
        {
            for (const ScriptType* kind : kinds)
                if (kind->base == known->second && IsOfKind(component, *kind))
                    return *kind;
            return *known->second;
        }
    throw std::logic_error("scripts know no type for this object");
}

const ScriptType* FindTypeOf(const Object& object)
{
    if (const auto* const component = dynamic_cast<const Component*>(&object))
        return &GetSpecificType(*component);
    // The search goes on past a match, since a base is exposed before its subclasses and a later
    // match is closer. Null when no global type fits.
    const ScriptType* found = nullptr;
    for (const ScriptType& type : types) // the most specific one stands last
        if (type.info && type.isGlobal && type.info->matches(const_cast<Object*>(&object)))
            found = &type;
    return found;
}

bool IsOneOf(const ScriptType& type, int value)
{
    // An enum value lies in the offset of its getter's target. The call is compared first, because
    // other bindings use that union differently. A mask accepts any number, as combined values
    // have no name of their own.
    return type.isMask || std::ranges::any_of(type.handle->members, [&](const Member& member) {
               return member.get && member.get->call == &GetEnumValue && member.get->target.offset == value;
           });
}

int GetEnumValue(lua_State* lua, const Binding& binding, int self, int)
{
    PushEnum(lua, TypeAt(lua, self).instances, static_cast<int>(binding.target.offset));
    return 1;
}

const ScriptType* ToType(lua_State* lua, int index)
{
    if (lua_type(lua, index) == LUA_TUSERDATA)
        return TypeAt(lua, index).instances;
    if (lua_type(lua, index) != LUA_TSTRING)
        return nullptr;
    const std::string_view name = lua_tostring(lua, index);
    // Handles bear the same name as their types but have no handle themselves, which keeps them
    // out of the result.
    const auto found =
        std::ranges::find_if(types, [&](auto& type) { return type.handle && type.name == name; });
    return found == types.end() ? nullptr : &*found;
}

void PushType(lua_State* lua, const ScriptType* type)
{
    if (!type)
        return lua_pushnil(lua);
    lua_rawgeti(lua, LUA_REGISTRYINDEX, globals);
    // Gives nil for a type that isn't global.
    lua_getfield(lua, -1, type->name);
    lua_remove(lua, -2);
}

void StartTypes(lua_State* lua)
{
    // The variables have to be reset while the list still exists, as it tells where they are;
    // otherwise they would point at types that are gone.
    for (const ScriptType& type : types)
        if (type.variable)
            *type.variable = nullptr;
    types.clear();
    functions.clear();
    typeOfClass.clear();
    fieldAccess.clear();
    pendingFields.clear();
    references.clear();
    kinds.clear();

    MakeMetatable(lua);
    // Both tables must be there before the first type is added: Intern writes into names,
    // MakeGlobal into globals.
    lua_newtable(lua);
    names = luaL_ref(lua, LUA_REGISTRYINDEX);
    lua_newtable(lua);
    globals = luaL_ref(lua, LUA_REGISTRYINDEX);

    MakeKnown<bool>();
    MakeKnown<int>();
    MakeKnown<float>();
    MakeKnown<double>();
    MakeKnown<std::string>();
}

const std::deque<ScriptType>& GetScriptTypes()
{
    return types;
}

void PushTypeGlobals(lua_State* lua)
{
    lua_rawgeti(lua, LUA_REGISTRYINDEX, globals);
}

namespace
{
void Inherit(ScriptType& type, ScriptType& base)
{
    type.base = &base;
    type.members = base.members;
    // Taken over as they are at this moment; an operator that the base gets later doesn't arrive
    // here.
    std::ranges::copy(base.operators, type.operators);
}

void MakeCache(ScriptType& type)
{
    lua_State* const lua = Running::main;
    lua_newtable(lua);
    // Objects are cached with weak values, so Lua may collect a userdata that no script holds any
    // more. Types without a ClassInfo, such as enums, keep theirs.
    if (type.info)
    {
        lua_newtable(lua);
        lua_pushstring(lua, "v");
        lua_setfield(lua, -2, "__mode");
        lua_setmetatable(lua, -2);
    }
    type.cache = luaL_ref(lua, LUA_REGISTRYINDEX);
}

void MakeGlobal(ScriptType& type)
{
    type.isGlobal = true;
    lua_State* const lua = Running::main;
    lua_rawgeti(lua, LUA_REGISTRYINDEX, globals);
    PushBox(lua, type.handle, 0);
    lua_setfield(lua, -2, type.name);
    lua_pop(lua, 1);
}
} // namespace

ScriptType& AddKind(const char* name, ScriptType& base, bool (*isOne)(const Component& component))
{
    ScriptType& type = types.emplace_back(name);
    // The kind shares its base's ClassInfo but isn't entered in typeOfClass. The class goes on
    // leading to the base, and GetSpecificType tries the kinds from there.
    type.info = base.info;
    type.isComponent = base.isComponent;
    type.isOne = isOne;
    Inherit(type, base);
    MakeCache(type);
    type.handle = &types.emplace_back(name);
    type.handle->instances = &type;
    MakeGlobal(type);
    if (isOne)
        kinds.push_back(&type);
    return type;
}

ScriptType& AddScriptType(const char* name, ScriptType** variable, const ClassInfo* info)
{
    ScriptType& type = types.emplace_back(name, variable);
    if (variable)
        *variable = &type;
    type.info = info;
    type.isComponent = info && info->Inherits(classOf<Component>);
    // Inherits from the nearest class above that is exposed and skips those that aren't.
    for (const ClassInfo* above = info ? info->base : nullptr; above && !type.base; above = above->base)
        if (const auto known = typeOfClass.find(above); known != typeOfClass.end())
            Inherit(type, *known->second);
    // A subclass that was exposed first has missed what this type would have given it, so the
    // wrong order ends in an exception.
    for (const auto& [known, exposed] : typeOfClass)
        if (known->Inherits(info))
            throw std::logic_error(std::string("expose ") + name + " before " + exposed->name);
    if (info)
        typeOfClass[info] = &type;

    MakeCache(type);
    type.handle = &types.emplace_back(name);
    type.handle->instances = &type;
    if (!info || variable)
        MakeGlobal(type);
    return type;
}

void AddRows(ScriptType& type, std::initializer_list<Row> rows)
{
    for (const Row& row : rows)
    {
        const std::string text = row.text;
        const bool constant = text.starts_with("const ");
        // A row without a getter lists class fields, separated by spaces. With a bracket in its
        // text it is a method or operator, otherwise a property. The 6 is the length of const and
        // its space.
        if (!row.get.call)
            AddClassFields(type, text.substr(constant ? 6 : 0), constant);
        else if (const std::size_t bracket = text.find('('); bracket != std::string::npos)
            AddMethod(type, text.substr(0, bracket), row);
        else
            AddProperty(type, text.substr(constant ? 6 : 0), row, constant);
    }
}

void AddEnumValues(ScriptType& type, const MemberType& values)
{
    for (const EnumType::Value& value : static_cast<const EnumType&>(values).GetValues())
    {
        const Function get{{&GetEnumValue, {.offset = value.value}}};
        const char* const kept = Intern(Running::main, value.name);
        type.handle->members[kept] = {kept, &functions.emplace_back(get)};
    }
}

void AddFieldAccess(const MemberType& type, const FieldAccess& access)
{
    fieldAccess[&type] = access;
}

void FinishTypes()
{
    for (const PendingField& pending : pendingFields)
    {
        const FieldAccess access = FindAccess(*pending.field->type);
        if (!access.get.call)
            throw std::logic_error(pending.where + ": scripts don't know the type of this field");
        *pending.get = {access.get};
        *pending.set = {access.set, "(value)"};
        // Set after the assignment above, which replaces the whole function; the same goes for the
        // offsets.
        pending.set->isGame = true;
        pending.get->target.offset = pending.set->target.offset = pending.field->offset;
    }
    pendingFields.clear();
    // A parameter refers to the variable that holds its type, so it may be written down before
    // that type is exposed. By now the variable has to be filled, and a null stops the start
    // instead of a later call.
    for (const Function& function : functions)
        for (int i = 0; i < function.count; ++i)
            if (ScriptType* const* const type = function.parameters[i].type; type && !*type)
                throw std::logic_error(function.signature +
                                       std::string(": scripts don't know a parameter's type"));
}
