#pragma once

#include "weapons/MeleeWeapon.h"

class Light;

/// A charge with it skewers the first soldier and rams the next ones aside.
class CalderSword : public MeleeWeapon
{
public:
    static void Describe(Class<CalderSword>& type);

    void Update() override;
    void Unholster() override;
    void Holster() override;
    void Drop() override;

    bool HasSkeweredActor() const { return static_cast<bool>(skeweredActor); }

    Ref<GameObject> skeweredSoldier; // where he hangs on the blade
    Ref<AudioClip> skewerSound, tossSound, ramSound;
    Ref<Light> light;

private:
    void UpdateSkewer();
    Ref<Actor> FindInFront() const;
    void Skewer(Actor& actor);
    void ShowOnBlade(const MeshRenderer& body);
    void Ram(Actor& actor);
    void Unskewer();
    Routine Relax();

    Ref<Actor> skeweredActor;
    TimedAction unholsterAction{1.5f}, prepareSkewerAction{0.65f}, shakeAction{0.5f};
};
