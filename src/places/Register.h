/*
 * One call makes the place components known to the engine.
 */
#pragma once

void RegisterPlaces();
