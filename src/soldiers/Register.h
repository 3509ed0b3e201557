/*
 * Declares the one call that registers the soldier classes.
 */
#pragma once

void RegisterSoldiers();
