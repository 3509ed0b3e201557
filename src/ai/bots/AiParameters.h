#pragma once

/// How well all bots fight. Times in seconds, distances in metres.
struct AiParameters
{
    float REACTION_TIME, LEAD_SWAY_MAGNITUDE, LEAD_NOISE_MAGNITUDE;
    float ACQUIRE_TARGET_OFFSET_PER_METER, ACQUIRE_TARGET_DEPTH_EXTRA_OFFSET_PER_METER;
    float ACQUIRE_TARGET_DURATION_BASE, ACQUIRE_TARGET_DURATION_PER_METER;
    float AIM_BASE_SWAY, HALT_LONG_RANGE_ENGAGEMENT_RANGE, AIM_SWING_PARACHUTING, VISIBILITY_MULTIPLIER;
    float FOCUS_DISTANCE_GAIN_INFANTRY, FOCUS_DISTANCE_GAIN_VEHICLES, FOCUS_DISTANCE_GAIN_HUGE_VEHICLES;
    float AI_FIRE_RECTANGLE_BOUND, TAKING_FIRE_REACTION_TIME;
    float MISSILE_LAUNCH_COUNTERMEASURE_TIME_MIN, MISSILE_LAUNCH_COUNTERMEASURE_TIME_MAX;
    float RECOIL_MULTIPLIER, LEAVE_BURNING_VEHICLE_TIME_MULTIPLIER, ALERT_SQUAD_TIME;
};

inline constexpr AiParameters PARAMETERS_EASY{0.6f, 0.3f, 0.1f, 0.12f, 0.6f, 2,    0.015f, 0.01f, 50, 10, 1,
                                              40,   150,  1000, 2.5f,  0.5f, 1.5f, 8,      1.2f,  2,  3};
inline constexpr AiParameters PARAMETERS_NORMAL{0.4f,   0.15f, 0.08f, 0.06f, 0.5f, 1.5f, 0.01f,
                                                0.004f, 80,    8,     2,     80,   300,  2000,
                                                1.5f,   0.25f, 1,     3,     0.8f, 1.1f, 2};
inline constexpr AiParameters PARAMETERS_HARD{0.2f,   0.07f, 0.03f, 0.03f, 0.3f, 1,    0.01f,
                                              0.001f, 120,   5,     2.5f,  130,  600,  4000,
                                              1,      0.15f, 0.7f,  1.5f,  0.4f, 0.7f, 2};
