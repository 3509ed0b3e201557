#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Behaviour.h"

#include <vector>

class Light;
class Material;
enum class AmbientMode;

/// The light from all sides, the air and the sky.
struct Atmosphere
{
    static void Describe(Class<Atmosphere>& type);
    static Atmosphere FromRenderSettings(); // as the scene is now
    void InstantiateSkyboxMaterial();       // what is changed from now on is its own

    Color sky, equator, ground;
    float fogDensity = 0; // per metre
    Color fog;
    Ref<Material> skyboxMaterial; // none: the sky stays as it is
};

/// Day or night, for a whole battle. Its children "Day" and "Night" hold the lights of each.
class TimeOfDay : public Behaviour
{
public:
    static void Describe(Class<TimeOfDay>& type);

    void Awake() override;
    void OnDestroy() override;

    void InstantiateSkyboxes();
    /// None while it doesn't shine, unless that is no matter.
    Ref<Light> GetSunlight(bool alsoWhenOff = false) const { return FindLight("Day", alsoWhenOff); }
    Ref<Light> GetMoonlight(bool alsoWhenOff = false) const { return FindLight("Night", alsoWhenOff); }
    bool IsDay() const;

    void StartGame();
    void ApplyDay(const Atmosphere& dayAtmosphere);
    void ApplyMapEditorDay() { ApplyDay(editorDayAtmosphere); }
    void ApplyNight();
    void SetCurrentAtmosphere(const Atmosphere& value);
    static void ApplyAtmosphere(const Atmosphere& atmosphere);

    /// What the world looks like through goggles, until ResetAtmosphere.
    void ApplyNightvision();
    void BlendAtmosphereColor(const Color& target, float amount, float extraExposure);
    void ResetAtmosphere();

    static inline Ref<TimeOfDay> instance;

    Atmosphere editorDayAtmosphere, nightAtmosphere; // of the template, or of the map
    Atmosphere atmosphere;                           // that is in force
    bool isMapEditorScene = false; // the day too is as the map says, and not as the scene was made

private:
    Ref<Light> FindLight(const char* half, bool alsoWhenOff) const;
    void SwitchTo(bool day);

    struct KnownLight
    {
        Ref<Light> light;
        float intensity;
    };

    bool skyboxesInstantiated = false;
    AmbientMode defaultAmbience{};
    std::vector<KnownLight> lights; // when the battle began
};
