/*
 * Declares the call that registers the components of the game modes.
 */
#pragma once

void RegisterModes();
