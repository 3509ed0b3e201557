#pragma once

#include "engine/scene/Transform.h"
#include "soldiers/Actor.h"

/// A dummy that bots always notice and fire at, and that nothing can kill.
class ForcedAiTarget : public Actor
{
public:
    static void Describe(Class<ForcedAiTarget>& type);

    void Awake() override;
    void Start() override;
    void FixedUpdate() override {}
    void Update() override { Highlight(4); }
    void LateUpdate() override {}

    Vector3 Position() const override { return GetTransform().GetPosition(); }
    Vector3 CenterPosition() const override { return Position(); }
    Vector3 Velocity() const override { return velocity; }
    TargetType GetTargetType() const override { return type; }
    bool CanBeDamagedBy(const Weapon& weapon) const override;
    bool Damage(Ref<Actor> source, const DamageInfo& info) override;
    void Register();

    ArmorRating armorRating = ArmorRating::SmallArms;
    TargetType type = TargetType::Infantry;
    Vector3 velocity; // what they lead their shots by
    int hits = 0;
};
