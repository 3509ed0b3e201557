/*
 * Declares the call that registers the player's component types.
 */
#pragma once

void RegisterPlayer();
