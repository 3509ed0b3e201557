#include "engine/scene/Layer.h"

#include "engine/content/Content.h"
#include "engine/files/Json.h"

#include <stdexcept>

int GetLayer(const std::string& name)
{
    static const Json layers = ParseJson(Content::Read("layers.json"), "layers.json");
    if (!layers.contains(name))
        throw std::invalid_argument("there is no layer " + name);
    return layers[name];
}
