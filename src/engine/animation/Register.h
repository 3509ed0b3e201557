/*
 * Declares the single call that sets up the animation classes.
 */
#pragma once

void RegisterAnimationClasses();
