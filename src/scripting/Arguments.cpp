/*
 * Matches the arguments on the Lua stack with the forms of a C++ function and calls the one that
 * fits best. CallBestForm asks FindForm for a form; CallForm then fills in what was left out,
 * checks the numbers and makes the call. If no form fits, RaiseWrong looks for the most helpful
 * message and throws it. Names and default values come from the text of the signature, so that
 * text has to agree with the parameters.
 */
#include "scripting/Arguments.h"

#include "engine/scene/Class.h"
#include "scripting/Crossing.h"
#include "scripting/ScriptError.h"
#include "scripting/TypeRegistry.h"

#include <algorithm>
#include <cmath>
#include <string_view>

namespace
{
// Choose adds these up. Callers also test them as true or false, so wrong has to stay 0 and the
// others above it.
constexpr int exact = 4, close = 3, converted = 1, wrong = 0;

int FitObject(lua_State* lua, const ScriptType* wanted, int index)
{
    const ScriptType* const given = &TypeAt(lua, index);
    if (given == wanted)
        return exact;
    // Types are compared first, since that needs no look at the object itself.
    for (const ScriptType* type = given->base; type; type = type->base)
        if (type == wanted)
            return close;
    Object* const object = given->info && wanted->info ? ToObject(lua, index) : nullptr;
    return object && wanted->info->matches(object) ? converted : wrong; // a Vehicle that is a Car
}

int Fit(lua_State* lua, const Parameter& wanted, int index)
{
    const int given = lua_type(lua, index);
    switch (wanted.takes)
    {
    // lua_isnumber also accepts a string that reads as a number, such as "12", but at the lowest
    // score.
    case Takes::Number:
        return given == LUA_TNUMBER ? close : lua_isnumber(lua, index) ? converted : wrong;
    // With one form for whole numbers and one for any number, 2 scores 4 against 3 and 2.5 scores
    // 1 against 3, so each goes to its proper form.
    case Takes::WholeNumber:
        if (given == LUA_TNUMBER && std::trunc(lua_tonumber(lua, index)) == lua_tonumber(lua, index))
            return exact;
        return lua_isnumber(lua, index) ? converted : wrong;
    case Takes::Value:
        return given == LUA_TUSERDATA && &TypeAt(lua, index) == *wanted.type ? exact : wrong;
    case Takes::Object:
        return given == LUA_TUSERDATA ? FitObject(lua, *wanted.type, index) : wrong;
    // An argument that isn't there has a type below LUA_TNIL, so it counts as nil here.
    case Takes::ObjectOrNil:
        return given == LUA_TUSERDATA ? FitObject(lua, *wanted.type, index)
               : given <= LUA_TNIL    ? close
                                      : wrong;
    // A plain number has to be one of the enum's values, and even then scores less than it would
    // for a parameter that takes numbers.
    case Takes::Enum:
        if (given == LUA_TNUMBER)
            return IsOneOf(**wanted.type, ToWhole<int>(lua_tonumber(lua, index))) ? converted : wrong;
        return given == LUA_TUSERDATA && &TypeAt(lua, index) == *wanted.type ? exact : wrong;
    case Takes::Boolean:
        return given == LUA_TBOOLEAN ? exact : wrong;
    case Takes::Name:
        return given == LUA_TSTRING ? exact : given == LUA_TNUMBER ? close : wrong;
    case Takes::Text:
        return given == LUA_TSTRING ? exact : given == LUA_TNUMBER ? converted : wrong;
    case Takes::List:
    case Takes::Table:
        return given == LUA_TTABLE ? exact : wrong;
    // Fits even a missing argument, but scores lowest, so that a form naming the right type is
    // preferred.
    case Takes::Anything:
    case Takes::Result:
        return converted;
    case Takes::Event: // nobody takes one
        break;
    }
    return wrong;
}

std::string WithArticle(const std::string& name)
{
    return (std::string_view("AEIOU").find(name[0]) != std::string_view::npos ? "an " : "a ") + name;
}

std::string Expected(const Parameter& wanted)
{
    // Indexed by the value of Takes, so both must keep the same order. The empty entries belong to
    // kinds that name their own type.
    constexpr const char* names[] = {
        "anything", "true or false", "a number", "a number", "a string", "a string", "", "", "",
        "",         "a table",       "a table",  "a number"};
    return wanted.type ? WithArticle((*wanted.type)->name) : names[static_cast<int>(wanted.takes)];
}

bool CanBeMissing(const Parameter& parameter)
{
    return parameter.takes == Takes::ObjectOrNil || parameter.takes == Takes::Result ||
           parameter.takes == Takes::Anything;
}

int FewestOf(const Function& form)
{
    // With four parameters, one of them with a default value, this starts at 3; if the third can
    // be nil, it falls to 2.
    int fewest = form.count - static_cast<int>(form.defaults.size());
    while (fewest > 0 && CanBeMissing(form.parameters[fewest - 1]))
        --fewest;
    return fewest;
}

/// The first argument that doesn't fit; -1 when all do.
int FindWrong(lua_State* lua, const Function& form, int first, int given)
{
    // A nil that was passed doesn't stand for a default value; only an argument left off the end
    // does. Arguments beyond the last parameter aren't looked at.
    for (int i = 0; i < form.count; ++i)
        if (!Fit(lua, form.parameters[i], first + i) &&
            (i < given || i < form.count - static_cast<int>(form.defaults.size())))
            return i;
    return -1;
}

/// The i-th name with its default value, if it has one.
std::string_view NamedParameter(const char* signature, int position)
{
    // For "Move(target, speed = 5)" and position 1 this gives "speed = 5". Names have to be
    // separated by a comma and exactly one space, and position has to be below their number.
    std::string_view rest = signature;
    rest = rest.substr(rest.find('(') + 1);
    for (; position > 0; --position)
        rest = rest.substr(rest.find(',') + 2);
    return rest.substr(0, rest.find_first_of(",)"));
}

std::string NameArgument(const Function& form, int position)
{
    const std::string_view name = NamedParameter(form.signature, position);
    return "argument '" + std::string(name.substr(0, name.find(' '))) + "' ";
}

/// The first nil where there must be something; -1 when there is none, or something else is wrong as well.
int FindNil(lua_State* lua, const Function& form, int first, bool nothingElse)
{
    int found = -1;
    // Going backwards leaves the leftmost nil in found.
    for (int i = form.count - 1; i >= 0; --i)
        if (!Fit(lua, form.parameters[i], first + i))
        {
            if (lua_isnoneornil(lua, first + i))
                found = i;
            else if (nothingElse)
                return -1;
        }
    return found;
}

// Expects that FindForm has found nothing. A nil is reported first, because it is the likeliest
// mistake and has the shortest message.
[[noreturn]] void RaiseWrong(lua_State* lua, const Function& forms, int first)
{
    const int given = lua_gettop(lua) - first + 1;
    for (const bool hasAll : {true, false}) // forms that take as many arguments first
        for (const Function* form = &forms; form; form = form->next)
            if (hasAll ? form->count == given : form->count > given || !forms.next)
                if (const int i = FindNil(lua, *form, first, forms.next); i >= 0)
                    throw ScriptError(NameArgument(*form, i) + "is nil");

    // FindForm refused this one form because FindWrong found something, so the index here can't be
    // -1.
    if (!forms.next)
    {
        const int i = FindWrong(lua, forms, first, given);
        throw ScriptError(NameArgument(forms, i) + "should be " + Expected(forms.parameters[i]) + ", not " +
                          Describe(lua, first + i));
    }
    std::string text = "no form takes (";
    for (int i = 0; i < given; ++i)
        text += (i ? ", " : "") + Describe(lua, first + i);
    text += "):";
    for (const Function* form = &forms; form; form = form->next)
        text += std::string(" ") + form->signature;
    throw ScriptError(text);
}

const Function* Choose(lua_State* lua, const Function& forms, int first, int given)
{
    const Function* best = nullptr;
    int bestScore = 0;
    for (const Function* form = &forms; form; form = form->next)
    {
        if (given > form->count || given < FewestOf(*form))
            continue;
        // Starting at 1 lets a form without parameters beat the initial 0. One misfit sets the
        // score to 0 and ends the loop.
        int score = 1;
        for (int i = 0; i < given && score; ++i)
        {
            const int fit = Fit(lua, form->parameters[i], first + i);
            score = fit ? score + fit : 0;
        }
        // On a tie the earlier form stays, so the order of the forms matters.
        if (score > bestScore)
        {
            best = form;
            bestScore = score;
        }
    }
    return best;
}
} // namespace

const Function* FindForm(lua_State* lua, const Function& forms, int first)
{
    // The stack can end before first when nothing was passed, hence the lower bound.
    const int given = std::max(lua_gettop(lua) - first + 1, 0);
    return forms.next                                ? Choose(lua, forms, first, given)
           : FindWrong(lua, forms, first, given) < 0 ? &forms
                                                     : nullptr;
}

namespace
{
/// The game computes with it, and what isn't a number spreads like a disease.
bool IsSound(lua_State* lua, const Parameter& parameter, int index)
{
    // Infinity passes as a plain number, but not inside a value such as a vector, whose floats lie
    // one after another from the one Unbox returns.
    if (parameter.takes == Takes::Number)
        return !std::isnan(lua_tonumber(lua, index));
    if (parameter.takes == Takes::Value)
        for (int number = 0; number < (*parameter.type)->floats; ++number)
            if (!std::isfinite((&Unbox<float>(lua, index))[number]))
                return false;
    return true;
}
void CheckNumbers(lua_State* lua, const Function& form, int first)
{
    for (int i = 0; i < form.count; ++i)
        if (!IsSound(lua, form.parameters[i], first + i))
            throw ScriptError(NameArgument(form, i) + "contains something that is not a number");
}
} // namespace

// The form must already fit. What is missing is pushed on top, so self and first have to be
// absolute indices: negative ones would shift.
int CallForm(lua_State* lua, const Function& form, int self, int first)
{
    const int required = form.count - static_cast<int>(form.defaults.size());
    // With three parameters, a default of 5 for the last and one argument given, required is 2:
    // the second becomes nil and the third defaults[0], which is 5.
    for (int i = lua_gettop(lua) - first + 1; i < form.count; ++i)
        if (i < required)
            lua_pushnil(lua);
        else if (form.parameters[i].takes == Takes::Boolean)
            lua_pushboolean(lua, form.defaults[i - required] != 0);
        else
            lua_pushnumber(lua, form.defaults[i - required]);
    // Comes after the filling in, so that there is a value at each index it reads.
    if (form.isGame)
        CheckNumbers(lua, form, first);
    return form.call(lua, form, self, first);
}

int CallBestForm(lua_State* lua, const Function& forms, int self, int first)
{
    if (const Function* const form = FindForm(lua, forms, first)) [[likely]]
        return CallForm(lua, *form, self, first);
    // Throws, so nothing needs to be returned.
    RaiseWrong(lua, forms, first);
}

std::string Describe(lua_State* lua, int index)
{
    if (lua_type(lua, index) == LUA_TNIL || lua_type(lua, index) == LUA_TNONE)
        return "nil";
    if (lua_type(lua, index) != LUA_TUSERDATA)
        return std::string("a ") + luaL_typename(lua, index);
    const ScriptType& type = TypeAt(lua, index);
    // Here the userdata stands for a type itself, not for an object of it.
    if (type.instances)
        return std::string("the type ") + type.instances->name;
    return Exists(lua, index) ? WithArticle(type.name) : std::string("a destroyed ") + type.name;
}

int CountNames(const char* signature)
{
    const std::string_view text = signature;
    // Counts commas, so a default value can't contain one.
    return text.find("()") != std::string_view::npos ? 0
                                                     : static_cast<int>(std::ranges::count(text, ',')) + 1;
}

// Needs function.count, and appends, so it may run only once per function. Parameters with
// defaults have to come last, because other code finds them by counting from the end.
void ReadDefaults(Function& function)
{
    for (int i = 0; i < function.count; ++i)
    {
        const std::string_view parameter = NamedParameter(function.signature, i);
        if (const std::size_t equals = parameter.find("= "); equals != std::string_view::npos)
        {
            const std::string value(parameter.substr(equals + 2));
            // Everything is kept as a number; CallForm turns it back into a boolean where the
            // parameter takes one. std::stod throws on any other word.
            function.defaults.push_back(value == "true" ? 1 : value == "false" ? 0 : std::stod(value));
        }
    }
}

void CheckElement(lua_State* lua, const Parameter& wanted, int position)
{
    // The element is on top of the stack and stays there. Its numbers can be read only once it is
    // known to fit.
    if (Fit(lua, wanted, -1) && !IsSound(lua, wanted, -1))
        throw ScriptError("element " + std::to_string(position) + " contains something that is not a number");
    if (!Fit(lua, wanted, -1))
        throw ScriptError("element " + std::to_string(position) + " should be " + Expected(wanted) +
                          ", not " + Describe(lua, -1));
}
