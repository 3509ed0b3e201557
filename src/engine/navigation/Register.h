/*
 * Declares the call that registers the navigation component.
 */
#pragma once

void RegisterNavigationClasses();
