#pragma once

#include "scripting/ScriptType.h"

#include <deque>
#include <initializer_list>

class Component;
class MemberType;
struct Row;

void StartTypes(lua_State* lua);
void FinishTypes();                   // throws when a row can't be served
void PushTypeGlobals(lua_State* lua); // a table of the types by their names
const std::deque<ScriptType>& GetScriptTypes();

ScriptType& AddScriptType(const char* name, ScriptType** variable = nullptr, const ClassInfo* info = nullptr);
ScriptType& AddKind(const char* name, ScriptType& base, bool (*isOne)(const Component& component));
bool IsOfKind(const Component& component, const ScriptType& type);   // whose class it has
void MakeOfKind(const Component& component, const ScriptType& type); // it stays one, whatever happens to it
void AddRows(ScriptType& type, std::initializer_list<Row> rows);
void AddEnumValues(ScriptType& type, const MemberType& values);

void PushType(lua_State* lua, const ScriptType* type);
const ScriptType* ToType(lua_State* lua, int index); // of a type or its name; none for anything else
const ScriptType& GetSpecificType(const Component& component);
bool IsOneOf(const ScriptType& type, int value);    // of an enum's values
const ScriptType* FindTypeOf(const Object& object); // of a component, an asset or a game object
int GetEnumValue(lua_State* lua, const Binding& binding, int self, int first);
