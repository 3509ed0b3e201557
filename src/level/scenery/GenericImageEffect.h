/*
 * Declares an image effect whose material values are data: lists of name and value pairs, one list
 * for each kind of value. The pair is a template, so that each kind gets its own described type
 * from one piece of code.
 */
#pragma once

#include "engine/math/Color.h"
#include "engine/math/Vector4.h"
#include "engine/render/ImageEffect.h"
#include "engine/scene/Class.h"

class Texture;

/// Hands any values to its program: { "program": "gray", "floats": [{ "name": "_Amount", "value": 1 }] }
class GenericImageEffect : public ImageEffect
{
public:
    template <class Value>
    struct Map
    {
        static void Describe(Class<Map>& type)
        {
            type.Field("name", &Map::name);
            type.Field("value", &Map::value);
        }

        std::string name;
        // The braces make numbers 0 when the data gives no value.
        Value value{};
    };
    using TextureMap = Map<Ref<Texture>>;
    using FloatMap = Map<float>;
    using IntMap = Map<int>;
    using ColorMap = Map<Color>;
    using VectorMap = Map<Vector4>;

    static void Describe(Class<GenericImageEffect>& type);

    void OnEnable() override;
    void OnDestroy() override;
    void PreparePicture() override;
    void ApplyParameters();

    std::vector<TextureMap> textures;
    std::vector<FloatMap> floats;
    std::vector<IntMap> integers;
    std::vector<ColorMap> colors;
    std::vector<VectorMap> vectors;
    bool updateParametersEveryFrame = false;

private:
    // Made in OnEnable and destroyed with this effect. The inherited material refers to the same
    // one, but this tells what is ours to destroy.
    Ref<Material> own;
};
