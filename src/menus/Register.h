/*
 * Declares the one function that registers the behaviours of the menus.
 */
#pragma once

void RegisterMenus();
