/*
 * Declares the one call that registers the advert components.
 */
#pragma once

void RegisterAds();
