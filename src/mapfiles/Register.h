/*
 * Declares the single call that registers the types of map construction.
 */
#pragma once

void RegisterMapFiles();
