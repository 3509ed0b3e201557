/*
 * Reads an animator controller from JSON and finds its parameters and states by hashed name.
 * IndexParameters fills an open hash table, which both forms of FindValue then search, so it has
 * to run before them. States are few enough in code terms to be searched one by one.
 */
#include "engine/animation/AnimatorController.h"

#include "engine/animation/ControllerReader.h"
#include "engine/content/Blueprints.h"
#include "engine/content/Content.h"
#include "engine/files/ContentError.h"
#include "engine/scene/Class.h"

#include <algorithm>

/// A small table in which nearly every name is found at the first look.
void AnimatorController::IndexParameters()
{
    // At most a quarter of the places is taken, so a search soon meets a free one and ends. Ten
    // parameters need 40 places and get 64.
    std::size_t size = 16;
    while (size < parameters.size() * 4)
        size *= 2;
    places.assign(size, {});
    for (std::size_t i = 0; i < parameters.size(); ++i)
    {
        const int hash = NameHash(parameters[i].name).GetValue();
        // This also refuses two different names with the same hash, which couldn't be told apart
        // later.
        if (FindValue(NameHash(hash)) >= 0)
            throw ContentError("there are two parameters of this name").InField(parameters[i].name);
        std::size_t place = static_cast<unsigned>(hash) % size;
        while (places[place].value >= 0)
            place = (place + 1) % size;
        // Parameter numbers begin at StateValueCount, so lower ones never mean a parameter.
        places[place] = {hash, static_cast<int>(i) + StateValueCount};
        if (parameters[i].type == ParameterType::Trigger)
            triggers.push_back(places[place].value);
    }
}

int AnimatorController::FindValue(NameHash parameter) const
{
    const std::size_t last = places.size() - 1; // the size is a power of two
    // The mask does the same as % size above. The cast keeps negative hashes from giving a
    // negative place.
    for (std::size_t place = static_cast<unsigned>(parameter.GetValue()) & last; places[place].value >= 0;
         place = (place + 1) & last)
        if (places[place].hash == parameter.GetValue())
            return places[place].value;
    return -1;
}

int AnimatorController::FindValue(NameHash parameter, ParameterType type) const
{
    const int value = FindValue(parameter);
    // A parameter of another type is treated like an unknown one.
    return value >= 0 && GetType(value) == type ? value : -1;
}

int AnimatorController::Layer::FindState(NameHash wanted) const
{
    const auto found = std::ranges::find(states, wanted, &State::hash);
    return found == states.end() ? -1 : static_cast<int>(found - states.begin());
}

AnimatorController& AnimatorController::Read(const std::string& json, const std::string& file)
{
    // The caller receives the new object; if its content is refused, it is deleted here and the
    // error goes on with the file's name.
    AnimatorController& controller = *new AnimatorController;
    try
    {
        ControllerText text;
        TypeFor(TypeTag<ControllerText>()).Read(&text, {Blueprints::Read(json, file)});
        ControllerReader(text, Content::GetOrigin(file), controller).Read();
        return controller;
    }
    catch (ContentError& error)
    {
        delete &controller;
        throw error.InFile(file);
    }
}
