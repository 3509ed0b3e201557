/*
 * Offers the single call that registers the services and their panels.
 */
#pragma once

void RegisterServices();
