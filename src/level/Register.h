/*
 * Declares the one call that registers the level's components.
 */
#pragma once

void RegisterLevel();
