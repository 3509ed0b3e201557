/*
 * Loads the values that set how well bots fight from a JSON text. A single table pairs the names
 * in the files with the members, and loading leans on it twice over: to fill the values in, and to
 * find the names that a file fails to give.
 */
#include "ai/bots/AiParameters.h"

#include "engine/content/Blueprints.h"
#include "engine/files/ContentError.h"
#include "engine/scene/Class.h"

// The strings are the keys in the files, so renaming one breaks every file that uses it. A member
// without a line here would keep its 0, and no error would tell.
void AiParameters::Describe(Class<AiParameters>& type)
{
    type.Field("REACTION_TIME", &AiParameters::REACTION_TIME);
    type.Field("LEAD_SWAY_MAGNITUDE", &AiParameters::LEAD_SWAY_MAGNITUDE);
    type.Field("LEAD_NOISE_MAGNITUDE", &AiParameters::LEAD_NOISE_MAGNITUDE);
    type.Field("ACQUIRE_TARGET_OFFSET_PER_METER", &AiParameters::ACQUIRE_TARGET_OFFSET_PER_METER);
    type.Field("ACQUIRE_TARGET_DEPTH_EXTRA_OFFSET_PER_METER",
               &AiParameters::ACQUIRE_TARGET_DEPTH_EXTRA_OFFSET_PER_METER);
    type.Field("ACQUIRE_TARGET_DURATION_BASE", &AiParameters::ACQUIRE_TARGET_DURATION_BASE);
    type.Field("ACQUIRE_TARGET_DURATION_PER_METER", &AiParameters::ACQUIRE_TARGET_DURATION_PER_METER);
    type.Field("AIM_BASE_SWAY", &AiParameters::AIM_BASE_SWAY);
    type.Field("HALT_LONG_RANGE_ENGAGEMENT_RANGE", &AiParameters::HALT_LONG_RANGE_ENGAGEMENT_RANGE);
    type.Field("AIM_SWING_PARACHUTING", &AiParameters::AIM_SWING_PARACHUTING);
    type.Field("VISIBILITY_MULTIPLIER", &AiParameters::VISIBILITY_MULTIPLIER);
    type.Field("FOCUS_DISTANCE_GAIN_INFANTRY", &AiParameters::FOCUS_DISTANCE_GAIN_INFANTRY);
    type.Field("FOCUS_DISTANCE_GAIN_VEHICLES", &AiParameters::FOCUS_DISTANCE_GAIN_VEHICLES);
    type.Field("FOCUS_DISTANCE_GAIN_HUGE_VEHICLES", &AiParameters::FOCUS_DISTANCE_GAIN_HUGE_VEHICLES);
    type.Field("AI_FIRE_RECTANGLE_BOUND", &AiParameters::AI_FIRE_RECTANGLE_BOUND);
    type.Field("TAKING_FIRE_REACTION_TIME", &AiParameters::TAKING_FIRE_REACTION_TIME);
    type.Field("MISSILE_LAUNCH_COUNTERMEASURE_TIME_MIN",
               &AiParameters::MISSILE_LAUNCH_COUNTERMEASURE_TIME_MIN);
    type.Field("MISSILE_LAUNCH_COUNTERMEASURE_TIME_MAX",
               &AiParameters::MISSILE_LAUNCH_COUNTERMEASURE_TIME_MAX);
    type.Field("RECOIL_MULTIPLIER", &AiParameters::RECOIL_MULTIPLIER);
    type.Field("LEAVE_BURNING_VEHICLE_TIME_MULTIPLIER", &AiParameters::LEAVE_BURNING_VEHICLE_TIME_MULTIPLIER);
    type.Field("ALERT_SQUAD_TIME", &AiParameters::ALERT_SQUAD_TIME);
}

AiParameters AiParameters::Read(const std::string& json, const std::string& file)
try
{
    const MemberType& type = TypeFor(TypeTag<AiParameters>());
    AiParameters parameters;
    Json all;
    // Writing out the still zeroed parameters only serves to list the described names; the zeros
    // themselves are not used.
    type.Write(&parameters, {all});
    const Json given = Blueprints::Read(json, file);
    type.Read(&parameters, {given});
    // A 0 left by an absent name would pass for a real setting, so the first absent one ends the
    // loading.
    for (const auto& [name, value] : all.items())
        if (!given.contains(name))
            throw ContentError("it is missing").InField(name);
    return parameters;
}
catch (ContentError& error)
{
    // The try spans the whole body, so content errors from reading the text or a field get the
    // file's name here too.
    throw error.InFile(file);
}
