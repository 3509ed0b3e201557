/*
 * Declares the step by which Game::Start registers core's types.
 */
#pragma once

void RegisterCore();
