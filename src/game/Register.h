/*
 * Declares the call that registers the game folder's components with the scene system.
 */
#pragma once

void RegisterGame();
