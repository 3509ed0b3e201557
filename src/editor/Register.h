/*
 * Declares the single entry point that registers the editor's components.
 */
#pragma once

void RegisterEditor();
