/*
 * Declares the call through which the battle's classes get registered.
 */
#pragma once

void RegisterBattle();
