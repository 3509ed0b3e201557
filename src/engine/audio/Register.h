/*
 * Declares the one call that registers the audio classes.
 */
#pragma once

void RegisterAudioClasses();
