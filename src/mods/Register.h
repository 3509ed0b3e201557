/*
 * Declares the call that registers mod types and content kinds.
 */
#pragma once

void RegisterMods();
