/*
 * Declares the one call that registers the scripting types and content.
 */
#pragma once

void RegisterScripting();
