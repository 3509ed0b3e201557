/*
 * Declares the call that registers the physics classes and their step.
 */
#pragma once

void RegisterPhysicsClasses();
