/*
 * Declares the one call that registers the map code's types.
 */
#pragma once

void RegisterMaps();
