/*
 * Declares the single entry point that registers the weapon components.
 */
#pragma once

void RegisterWeapons();
