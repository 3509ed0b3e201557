#pragma once

class Vehicle;

/// Metres between an aircraft and what lies below it: the ground, or else the water.
float GetAltitude(const Vehicle& aircraft);
