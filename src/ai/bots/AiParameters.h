#pragma once

#include <string>

template <class T>
class Class;

/// How well all bots fight. Times in seconds, distances in metres.
struct AiParameters
{
    static void Describe(Class<AiParameters>& type);
    /// A difficulty's file. It has to name them all, be it through another file that it starts from.
    static AiParameters Read(const std::string& json, const std::string& file);

    float REACTION_TIME = 0, LEAD_SWAY_MAGNITUDE = 0, LEAD_NOISE_MAGNITUDE = 0;
    float ACQUIRE_TARGET_OFFSET_PER_METER = 0, ACQUIRE_TARGET_DEPTH_EXTRA_OFFSET_PER_METER = 0;
    float ACQUIRE_TARGET_DURATION_BASE = 0, ACQUIRE_TARGET_DURATION_PER_METER = 0;
    float AIM_BASE_SWAY = 0, HALT_LONG_RANGE_ENGAGEMENT_RANGE = 0, AIM_SWING_PARACHUTING = 0,
          VISIBILITY_MULTIPLIER = 0;
    float FOCUS_DISTANCE_GAIN_INFANTRY = 0, FOCUS_DISTANCE_GAIN_VEHICLES = 0,
          FOCUS_DISTANCE_GAIN_HUGE_VEHICLES = 0;
    float AI_FIRE_RECTANGLE_BOUND = 0, TAKING_FIRE_REACTION_TIME = 0;
    float MISSILE_LAUNCH_COUNTERMEASURE_TIME_MIN = 0, MISSILE_LAUNCH_COUNTERMEASURE_TIME_MAX = 0;
    float RECOIL_MULTIPLIER = 0, LEAVE_BURNING_VEHICLE_TIME_MULTIPLIER = 0, ALERT_SQUAD_TIME = 0;
};
