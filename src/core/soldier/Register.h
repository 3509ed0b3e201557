/*
 * Declares the one call that registers the soldier components.
 */
#pragma once

void RegisterSoldiers();
