/*
 * Declares the blip that follows one soldier and may carry a sight cone.
 */
#pragma once

#include "ui/map/MinimapBlip.h"

class Fighter;

/// A soldier on the small map.
class ActorBlip : public MinimapBlip
{
public:
    static void Describe(Class<ActorBlip>& type);

    void LateUpdate() override;
    Vector3 GetWorldPosition() const override;
    float GetYAngle() const override;
    bool IsVisible() const override;

    void SetActor(Fighter& soldier, bool useSightCone);

    Ref<GameObject> sightConePrefab;

private:
    // When this is empty, LateUpdate destroys the blip.
    Ref<Fighter> actor;
    // Empty unless SetActor was asked for a cone.
    Ref<GameObject> sightCone;
};
