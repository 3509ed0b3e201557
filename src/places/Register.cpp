/*
 * Passes the seven component classes for places in a level to the engine's Register template, so
 * that a single call at startup covers them all.
 */
#include "places/Register.h"

#include "engine/scene/Register.h"
#include "places/CapturePoint.h"
#include "places/CaptureRange.h"
#include "places/CaptureZone.h"
#include "places/DamageZone.h"
#include "places/DeathCollider.h"
#include "places/SpawnPoint.h"
#include "places/SpeedLimitZone.h"

void RegisterPlaces()
{
    Register<DamageZone>();
    Register<SpeedLimitZone>();
    Register<SpawnPoint>();
    Register<CapturePoint>();
    Register<CaptureRange>();
    Register<CaptureZone>();
    Register<DeathCollider>();
}
