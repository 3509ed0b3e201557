/*
 * Lets scripts work with textures, sprites, materials, the render settings of the scene and
 * particle systems. A material's property can be given by name or by hash number, and Find turns
 * either into the name that the engine's getters and setters take, helped by a table that
 * NumberName fills. What a material has no field for goes into a MaterialNotes stored with it,
 * which copying has to carry along separately. Other values without use in the engine are kept
 * with their object or in variables of this file, so that scripts read back what they set.
 */
#include "engine/animation/NameHash.h"
#include "engine/math/Bounds.h"
#include "engine/math/Matrix4.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/Particles.h"
#include "engine/render/RenderSettings.h"
#include "engine/scene/Class.h"
#include "engine/ui/drawing/Sprite.h"
#include "engine/ui/drawing/Texture.h"
#include "scripting/Creations.h"
#include "scripting/Expose.h"
#include "scripting/ScriptError.h"
#include "scripting/bindings/Arithmetic.h"
#include "scripting/bindings/Bindings.h"

#include <algorithm>
#include <map>
#include <set>
#include <unordered_map>

/// How scripts name a value of a material: by its name, or by the number that Animator.StringToHash makes of
/// it.
struct PropertyName
{
    // Text decides: when it is empty the number counts, otherwise the number is 0 and is not
    // looked at.
    std::string text;
    int number;
};
template <>
struct Crossing<PropertyName>
{
    static constexpr Parameter parameter{Takes::Name};
    static PropertyName Get(lua_State* lua, int index)
    {
        // The type is compared rather than asked with lua_isnumber, which also accepts text that
        // reads as a number; so "12" stays a name here.
        if (lua_type(lua, index) == LUA_TNUMBER)
            return {"", ToWhole<int>(lua_tonumber(lua, index))};
        return {GetText(lua, index), 0};
    }
};

namespace
{
/// What scripts keep in a material and no shader reads.
struct MaterialNotes
{
    // Picks the map by its element type, so it compiles only for the types in the tuple, and each
    // of them may stand there just once.
    template <class T>
    auto& Of()
    {
        return std::get<std::map<std::string, std::vector<T>>>(lists);
    }

    std::map<std::string, Matrix4> matrices;
    std::map<std::string, Vector2> offsets, scales; // of textures beside the main one
    std::tuple<std::map<std::string, std::vector<float>>, std::map<std::string, std::vector<Color>>,
               std::map<std::string, std::vector<Vector4>>, std::map<std::string, std::vector<Matrix4>>>
        lists;
    // Passes are noted when they are switched off, so a material without notes has them all
    // enabled.
    std::set<std::string> keywords, disabledPasses;
    std::map<std::string, std::string> tags;
};
// Makes the notes on first use, even for a const material, so getters can call this without a
// check. The result refers to the stored notes, and changes to it last.
MaterialNotes& NotesOf(const Material& material)
{
    // The cast below is unchecked, so nothing but a MaterialNotes may ever be kept under this
    // name.
    constexpr const char* name = "notes";
    if (!FindKept(material, name))
        WriteKept(material, name, MaterialNotes());
    return *static_cast<MaterialNotes*>(const_cast<void*>(FindKept(material, name)));
}

std::unordered_map<int, std::string> named; // by the numbers that scripts have made of them

// Names are tried in order: the text itself, the names scripts have used before, then those known
// for this material. The same name is used for reading and writing, so both reach the same value.
std::string Find(const Material& material, const PropertyName& name)
{
    // NumberName is called for its side effect: it remembers the name, so that a script can later
    // use the number alone.
    if (!name.text.empty())
        return NumberName(name.text), name.text;
    if (const auto found = named.find(name.number); found != named.end())
        return found->second;
    // Covers numbers whose names no script has passed in yet: some common properties first, then
    // whatever this material already holds.
    std::vector<std::string> known{"_Color",    "_TintColor", "_EmissionColor", "_VisDistance",
                                   "_CutoffUV", "_Offset",    "_MainTex",       "_BumpMap"};
    for (const auto& [other, value] : material.GetOthers())
        known.push_back(other);
    for (const auto& [other, value] : material.GetTextures())
        known.push_back(other);
    const auto found = std::ranges::find(known, name.number,
                                         [](const std::string& text) { return NameHash(text).GetValue(); });
    // A number without a known name still gets a usable one: 123 becomes "#123", so a value set by
    // that number can be read by it again.
    return found == known.end() ? "#" + std::to_string(name.number) : *found;
}

// The member function is a template argument, so that each getter becomes a plain function to
// bind. SetValue does the same for setters.
template <class R, R (Material::*get)(const std::string&) const>
R GetValue(const Material& material, const PropertyName& name)
{
    return (material.*get)(Find(material, name));
}
template <class T, void (Material::*set)(const std::string&, const T&)>
void SetValue(Material& material, const PropertyName& name, const T& value)
{
    (material.*set)(Find(material, name), value);
}

bool IsMain(const std::string& texture)
{
    return texture == "_MainTex";
}
// Here own is a field of Material and others a map in MaterialNotes. Only the main texture has its
// placement in the material; for another texture that was never set, the lookup adds a default
// entry and returns it.
template <auto own, auto others>
Vector2 GetPlacement(const Material& material, const PropertyName& name)
{
    const std::string texture = Find(material, name);
    return IsMain(texture) ? material.*own : (NotesOf(material).*others)[texture];
}
template <auto own, auto others>
void SetPlacement(Material& material, const PropertyName& name, const Vector2& value)
{
    const std::string texture = Find(material, name);
    (IsMain(texture) ? material.*own : (NotesOf(material).*others)[texture]) = value;
    // The field was written directly, without a setter of the material, so Refresh has to follow.
    material.Refresh();
}

// Asking for a name that was never set adds an empty list under it, so the reference is valid in
// that case too.
template <class T>
const std::vector<T>& GetArray(const Material& material, const PropertyName& name)
{
    return NotesOf(material).Of<T>()[Find(material, name)];
}
template <class T>
void FillArray(const Material& material, const PropertyName& name, const Filled<T>& values)
{
    // Assigning to a Filled works through a const reference: it hands the stored values to the
    // list that the script passed in.
    values = GetArray<T>(material, name);
}
template <class T>
void SetArray(Material& material, const PropertyName& name, const std::vector<T>& values)
{
    // Checked before the notes are touched, so a list of 1024 values throws and the former one
    // stays.
    if (values.size() > 1023)
        throw ScriptError("an array of a material has 1023 values at most");
    NotesOf(material).Of<T>()[Find(material, name)] = values;
}

// For fields that a script could otherwise write directly; going through here makes sure that
// Refresh follows each change.
template <auto field, class T>
void Set(Material& material, const T& value)
{
    material.*field = value;
    material.Refresh();
}

Material& Copy(const Material& source)
{
    Material& copy = Made(source.Copy());
    // The notes are copied by value, so a keyword enabled on the copy later does not show up on
    // the source.
    NotesOf(copy) = NotesOf(source);
    return copy;
}
void CopyProperties(Material& material, const Material& from)
{
    // The name and the owner belong to this material and not to its look. They are saved because
    // CopyFields may overwrite them, and put back below.
    const std::string name = material.name;
    const Ref<Renderer> owner = material.owner;
    classOf<Material>->CopyFields(&material, &from);
    // Adds or overwrites property by property; this loop removes nothing that only the target has.
    for (const auto& [property, value] : from.GetOthers())
        material.SetVector(property, value);
    for (const auto& [property, value] : from.GetTextures())
        material.SetTexture(property, value);
    NotesOf(material) = NotesOf(from);
    material.name = name;
    material.owner = owner;
    // Comes last, so that it sees the fields, properties and textures in their final state.
    material.Refresh();
}
void Mix(Material& material, const Material& start, const Material& end, float share)
{
    material.color = Between(start.color, end.color, share);
    material.emission = Between(start.emission, end.emission, share);
    material.textureOffset = Between(start.textureOffset, end.textureOffset, share);
    material.textureScale = Between(start.textureScale, end.textureScale, share);
    // Walks a copy of the map, since material may be start itself and SetVector would then change
    // the map during the loop. Properties that only end has are left out.
    for (const auto& [property, value] : std::map(start.GetOthers()))
        material.SetVector(property, Between(value, end.GetVector(property), share));
    material.Refresh();
}

// The unnamed flag is accepted for the signature and ignored. Looking up with contains and at,
// rather than with brackets, keeps a mere question from adding an empty tag.
std::string GetTag(const Material& material, const std::string& tag, bool, const std::string& usual)
{
    const auto& tags = NotesOf(material).tags;
    return tags.contains(tag) ? tags.at(tag) : usual;
}

/// A setting of the scene, as a static member.
template <auto field>
auto& GetSetting()
{
    // The settings are asked for on every call, so no reference to them is held between calls.
    return RenderSettings::Get().*field;
}
// The expression in decltype is a reference to the field; stripping it gives the plain type of the
// value.
template <auto field>
void SetSetting(const std::remove_cvref_t<decltype(RenderSettings::Get().*field)>& value)
{
    RenderSettings::Get().*field = value;
}

// These the engine has no use for.
Color shadowColor{0.42f, 0.48f, 0.63f, 1};
float flareFadeSpeed = 3, flareStrength = 1, haloStrength = 0.5f, reflectionIntensity = 1;
// The texture limit is bound as a static member of Texture, the others as members of
// RenderSettings.
int reflectionResolution = 128, reflectionBounces = 1, textureLimit = 0;

// The body needs no side; the argument only gives width and height a setter each. Having one lets
// an assignment fail with this message.
template <int Texture::*side>
void RefuseSize(Texture&, int)
{
    throw ScriptError("the size of this texture can't be changed");
}
Vector2 GetTexelSize(const Texture& texture)
{
    // A side of 0 counts as 1, which avoids a division by zero: 256 by 0 gives 1/256 and 1.
    return {1 / static_cast<float>(std::max(texture.width, 1)),
            1 / static_cast<float>(std::max(texture.height, 1))};
}

Vector2 Half(const Sprite& sprite)
{
    return {sprite.size.x / 2, sprite.size.y / 2};
}
std::vector<Vector2> GetCorners(const Sprite& sprite)
{
    // Without an override the corners lie around the origin in the order top left, top right,
    // bottom left, bottom right: a size of 4 by 2 gives (-2, 1), (2, 1), (-2, -1), (2, -1). The
    // default triangles and the uv list count on this order.
    const Vector2 half = Half(sprite);
    return ReadKept(sprite, "vertices",
                    std::vector<Vector2>{{-half.x, half.y}, half, {-half.x, -half.y}, {half.x, -half.y}});
}
std::vector<int> GetSpriteTriangles(const Sprite& sprite)
{
    // Two triangles that share the edge between corners 1 and 2, top right and bottom left.
    return ReadKept(sprite, "triangles", std::vector{0, 1, 2, 2, 1, 3});
}
void OverrideGeometry(Sprite& sprite, const std::vector<Vector2>& vertices, const std::vector<int>& triangles)
{
    // Both lists are checked before either is written, so a refused call leaves the sprite as it
    // was. 30000 indices are 10000 triangles.
    if (vertices.size() > 10'000 || triangles.size() > 30'000)
        throw ScriptError("a sprite has 10000 vertices at most");
    // These names must be the same as those in GetCorners and GetSpriteTriangles, which read the
    // lists back.
    WriteKept(sprite, "vertices", vertices);
    WriteKept(sprite, "triangles", triangles);
}

void Emit(Particles& particles, int count)
{
    // Keeps the system at 10000 particles: with 9990 alive, a request for 50 emits 10, and a
    // negative one emits none. The inner min keeps the upper bound from dropping below 0, as clamp
    // requires its bounds in order.
    particles.Emit(std::clamp(count, 0, 10'000 - std::min(particles.GetParticleCount(), 10'000)));
}
void Simulate(Particles& particles, float seconds, bool withChildren, bool restarts, bool)
{
    // A single call advances 60 seconds at most, and negative times count as 0. The last flag, for
    // a fixed time step, is ignored.
    particles.Simulate(std::clamp(seconds, 0.0f, 60.0f), withChildren, restarts);
}
} // namespace

int NumberName(const std::string& name)
{
    // Bounds the memory that scripts can fill with names. Beyond it the number is still right, but
    // Find can turn it back only if the name is among those it knows for the material.
    constexpr std::size_t most = 10'000;
    const int number = NameHash(name).GetValue();
    // If two names have the same number, the first one stays.
    if (named.size() < most)
        named.try_emplace(number, name);
    return number;
}

void ExposeMaterials()
{
    // Members bound with Kept have no field in the engine's texture; their values are stored for
    // each object.
    Expose<Texture>("Texture") = {
        {"Texture()", MakeNowhere<Texture>},
        {"name", Kept<std::string>()},
        {"width", &Texture::width, RefuseSize<&Texture::width>},
        {"height", &Texture::height, RefuseSize<&Texture::height>},
        {"anisoLevel", Kept<int, 1>()},
        {"mipMapBias", Kept<float>()},
        {"texelSize", GetTexelSize},
        {"masterTextureLimit", &textureLimit},
        {"SetGlobalAnisotropicFilteringLimits(forcedMin, globalMax)", [](int, int) {}},
        {"GetHashCode()", [](const Texture& texture) { return texture.GetId(); }},
        {"Equals(other)", AreSame},
        {"ToString()", [](const Texture&) { return "Texture"; }},
    };

    Expose<Sprite>("Sprite") = {
        {"Sprite()", MakeNowhere<Sprite>},
        {"name", Kept<std::string>()},
        {"const texture", &Sprite::texture},
        {"associatedAlphaSplitTexture", [](const Sprite&) { return Ref<Texture>(); }},
        {"border",
         [](const Sprite& s) {
             // The order is left, bottom, right, top, as x, y, z and w.
             return Vector4{s.left, s.bottom, s.right, s.top};
         }},
        {"bounds",
         [](const Sprite& sprite) {
             // Built from half the size, around the origin like the default corners, and flat in
             // z.
             return Bounds{{}, {Half(sprite).x, Half(sprite).y, 0}};
         }},
        {"packed", [](const Sprite& sprite) { return !sprite.texture; }}, // into the atlas
        {"pivot", [](const Sprite& sprite) { return sprite.pivot * sprite.size; }},
        {"textureRectOffset", [](const Sprite&) { return Vector2(); }},
        {"pixelsPerUnit", [](const Sprite&) { return 1.0f; }},
        {"triangles", GetSpriteTriangles},
        {"vertices", GetCorners},
        {"uv",
         [](const Sprite& sprite) {
             // Goes through the corners in the same order as GetCorners, upper edge first: a
             // window at (0.5, 0) of size 0.5 by 0.25 gives (0.5, 0.25), (1, 0.25), (0.5, 0), (1,
             // 0).
             const Rect& w = sprite.window;
             return std::vector<Vector2>{
                 {w.x, w.y + w.height}, {w.x + w.width, w.y + w.height}, {w.x, w.y}, {w.x + w.width, w.y}};
         }},
        {"OverrideGeometry(vertices, triangles)", OverrideGeometry},
        {"GetHashCode()", [](const Sprite& sprite) { return sprite.GetId(); }},
        {"Equals(other)", AreSame},
        {"ToString()", [](const Sprite&) { return "Sprite"; }},
    };

    // Colour and main texture members are read straight from their fields but written through Set,
    // for the refresh. Methods that take a property name pass it through Find, so each of them
    // accepts a number as well.
    Expose<Material>("Material") = {
        {"Material(source)", Copy},
        {"name", &Material::name},
        {"color", &Material::color, Set<&Material::color, Color>},
        {"mainTexture", &Material::texture, Set<&Material::texture, Ref<Texture>>},
        {"mainTextureOffset", &Material::textureOffset, Set<&Material::textureOffset, Vector2>},
        {"mainTextureScale", &Material::textureScale, Set<&Material::textureScale, Vector2>},
        {"doubleSidedGI", Kept<bool>()},
        {"enableInstancing", Kept<bool, true>()},
        {"renderQueue", Kept<int, 2000>()},
        {"passCount", [](const Material&) { return 1; }},
        {"shaderKeywords",
         [](const Material& material) {
             // Keywords come from a set, so they are sorted and free of duplicates: after
             // assigning B, A, B a script reads A, B.
             const auto& keywords = NotesOf(material).keywords;
             return std::vector(keywords.begin(), keywords.end());
         },
         [](Material& material, const std::vector<std::string>& value) {
             // Replaces the whole set; keywords missing from the new list are thereby disabled.
             NotesOf(material).keywords = {value.begin(), value.end()};
         }},
        {"EnableKeyword(keyword)",
         [](Material& material, const std::string& keyword) { NotesOf(material).keywords.insert(keyword); }},
        {"DisableKeyword(keyword)",
         [](Material& material, const std::string& keyword) { NotesOf(material).keywords.erase(keyword); }},
        {"IsKeywordEnabled(keyword)",
         [](const Material& material, const std::string& keyword) {
             return NotesOf(material).keywords.contains(keyword);
         }},
        {"FindPass(passName)",
         [](const Material&, const std::string& name) { return name == "Forward" ? 0 : -1; }},
        {"GetPassName(pass)", [](const Material&, int pass) { return pass == 0 ? "Forward" : ""; }},
        {"SetPass(pass)", [](Material&, int pass) { return pass == 0; }},
        {"GetShaderPassEnabled(passName)",
         [](const Material& material, const std::string& name) {
             // A name that was never disabled counts as enabled, even if no pass is called that.
             return !NotesOf(material).disabledPasses.contains(name);
         }},
        {"SetShaderPassEnabled(passName, enabled)",
         [](Material& material, const std::string& name, bool enabled) {
             auto& disabled = NotesOf(material).disabledPasses;
             // The casts to void give both branches one type, as erase and insert return different
             // ones.
             enabled ? void(disabled.erase(name)) : void(disabled.insert(name));
         }},
        {"GetTag(tag, searchFallbacks)", [](const Material& material, const std::string& tag,
                                            bool fallbacks) { return GetTag(material, tag, fallbacks, ""); }},
        {"GetTag(tag, searchFallbacks, defaultValue)", GetTag},
        {"SetOverrideTag(tag, val)", [](Material& material, const std::string& tag,
                                        const std::string& value) { NotesOf(material).tags[tag] = value; }},
        {"CopyPropertiesFromMaterial(mat)", CopyProperties},
        {"Lerp(start, end, t)", Mix},

        {"HasProperty(propertyName)", GetValue<bool, &Material::HasProperty>},
        {"GetColor(name)", GetValue<Color, &Material::GetColor>},
        {"SetColor(name, value)", SetValue<Color, &Material::SetColor>},
        {"GetFloat(name)", GetValue<float, &Material::GetFloat>},
        {"SetFloat(name, value)",
         [](Material& m, const PropertyName& name, float value) { m.SetFloat(Find(m, name), value); }},
        {"GetInt(name)",
         [](const Material& m, const PropertyName& name) {
             // Whole numbers share their storage with floats. The cast drops the fraction, so 2.7
             // reads as 2 and -2.7 as -2, and numbers beyond 16777216 may come back rounded.
             return static_cast<int>(m.GetFloat(Find(m, name)));
         }},
        {"SetInt(name, value)", [](Material& m, const PropertyName& name,
                                   int value) { m.SetFloat(Find(m, name), static_cast<float>(value)); }},
        {"GetVector(name)", GetValue<Vector4, &Material::GetVector>},
        {"SetVector(name, value)", SetValue<Vector4, &Material::SetVector>},
        {"GetTexture(name)", GetValue<Ref<Texture>, &Material::GetTexture>},
        {"SetTexture(name, value)", SetValue<Ref<Texture>, &Material::SetTexture>},
        {"GetTextureOffset(name)", GetPlacement<&Material::textureOffset, &MaterialNotes::offsets>},
        {"SetTextureOffset(name, value)", SetPlacement<&Material::textureOffset, &MaterialNotes::offsets>},
        {"GetTextureScale(name)", GetPlacement<&Material::textureScale, &MaterialNotes::scales>},
        {"SetTextureScale(name, value)", SetPlacement<&Material::textureScale, &MaterialNotes::scales>},
        {"GetMatrix(name)",
         [](const Material& m, const PropertyName& name) { return NotesOf(m).matrices[Find(m, name)]; }},
        {"SetMatrix(name, value)", [](Material& m, const PropertyName& name,
                                      const Matrix4& value) { NotesOf(m).matrices[Find(m, name)] = value; }},
        {"GetFloatArray(name)", GetArray<float>},
        {"GetFloatArray(name, values)", FillArray<float>},
        {"SetFloatArray(name, values)", SetArray<float>},
        {"GetColorArray(name)", GetArray<Color>},
        {"GetColorArray(name, values)", FillArray<Color>},
        {"SetColorArray(name, values)", SetArray<Color>},
        {"GetVectorArray(name)", GetArray<Vector4>},
        {"GetVectorArray(name, values)", FillArray<Vector4>},
        {"SetVectorArray(name, values)", SetArray<Vector4>},
        {"GetMatrixArray(name)", GetArray<Matrix4>},
        {"GetMatrixArray(name, values)", FillArray<Matrix4>},
        {"SetMatrixArray(name, values)", SetArray<Matrix4>},
        {"GetHashCode()", [](const Material& material) { return material.GetId(); }},
        {"Equals(other)", AreSame},
        {"ToString()", [](const Material& material) { return material.name; }},
    };

    // Both ambientLight and ambientSkyColor lead to the same field, so writing one changes the
    // other. The members bound to variables of this file are not part of the scene's settings and
    // keep their values when those change.
    Expose<RenderSettings>("RenderSettings") = {
        {"RenderSettings()", MakeNowhere<RenderSettings>},
        {"ambientLight", GetSetting<&RenderSettings::ambientSkyColor>,
         SetSetting<&RenderSettings::ambientSkyColor>},
        {"ambientSkyColor", GetSetting<&RenderSettings::ambientSkyColor>,
         SetSetting<&RenderSettings::ambientSkyColor>},
        {"ambientEquatorColor", GetSetting<&RenderSettings::ambientEquatorColor>,
         SetSetting<&RenderSettings::ambientEquatorColor>},
        {"ambientGroundColor", GetSetting<&RenderSettings::ambientGroundColor>,
         SetSetting<&RenderSettings::ambientGroundColor>},
        {"ambientIntensity", GetSetting<&RenderSettings::ambientIntensity>,
         SetSetting<&RenderSettings::ambientIntensity>},
        {"fog", GetSetting<&RenderSettings::fog>, SetSetting<&RenderSettings::fog>},
        {"fogColor", GetSetting<&RenderSettings::fogColor>, SetSetting<&RenderSettings::fogColor>},
        {"fogDensity", GetSetting<&RenderSettings::fogDensity>, SetSetting<&RenderSettings::fogDensity>},
        {"fogStartDistance", GetSetting<&RenderSettings::fogStartDistance>,
         SetSetting<&RenderSettings::fogStartDistance>},
        {"fogEndDistance", GetSetting<&RenderSettings::fogEndDistance>,
         SetSetting<&RenderSettings::fogEndDistance>},
        {"skybox", GetSetting<&RenderSettings::skybox>, SetSetting<&RenderSettings::skybox>},
        {"sun", GetSetting<&RenderSettings::sun>, SetSetting<&RenderSettings::sun>},
        {"customReflection", [] { return Ref<Texture>(); }},
        {"subtractiveShadowColor", &shadowColor},
        {"flareFadeSpeed", &flareFadeSpeed},
        {"flareStrength", &flareStrength},
        {"haloStrength", &haloStrength},
        {"reflectionIntensity", &reflectionIntensity},
        {"defaultReflectionResolution", &reflectionResolution},
        {"reflectionBounces", &reflectionBounces},
    };

    // A seed of 0 stands for an automatic one. Switching useAutoRandomSeed off therefore turns 0
    // into 1 but keeps any other seed, and switching it on discards the seed. The limits of Emit
    // and Simulate apply to each call from a script.
    Expose<Particles>("ParticleSystem") = {
        {"ParticleSystem()", MakeNowhere<Particles>},
        {"isEmitting", &Particles::IsPlaying},
        {"isPlaying", &Particles::IsPlaying},
        {"isPaused", &Particles::IsPaused},
        {"isStopped", [](const Particles& p) { return !p.IsPlaying() && !p.IsPaused(); }},
        {"particleCount", &Particles::GetParticleCount},
        {"randomSeed", &Particles::seed},
        {"useAutoRandomSeed", [](const Particles& p) { return p.seed == 0; },
         [](Particles& p, bool value) { p.seed = value ? 0 : std::max(p.seed, 1u); }},
        {"time", &Particles::time},
        {"Play(withChildren = true)", [](Particles& p, bool all) { p.Play(all); }},
        {"Pause(withChildren = true)", &Particles::Pause},
        {"Stop(withChildren = true)", [](Particles& p, bool all) { p.Stop(all); }},
        {"Clear(withChildren = true)", &Particles::Clear},
        {"IsAlive(withChildren = true)", &Particles::IsAlive},
        {"Emit(count)", Emit},
        {"Simulate(t, withChildren = true, restart = true, fixedTimeStep = true)", Simulate},
    };
}
