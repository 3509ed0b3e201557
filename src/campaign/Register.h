/*
 * Declares the one call that registers the campaign's component types with the engine.
 */
#pragma once

void RegisterCampaign();
