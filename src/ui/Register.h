/*
 * Declares the one call that registers the user interface's classes.
 */
#pragma once

void RegisterUi();
