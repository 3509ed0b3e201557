/*
 * Starts the game as a program would, at a scene of choice, and clears world and preferences when
 * the test is done. Exceptions logged in between become test failures. Preferences are global, so
 * they are emptied before the start as well as after it.
 */
#pragma once

#include "support/TestLevel.h"

#include "engine/Engine.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "game/Game.h"
#include "game/GameManager.h"

/// The program from its start on, without a window. What fails in it fails the test.
struct Program
{
    explicit Program(const std::string& scene = "MainMenu")
    {
        Preferences::DeleteAll();
        // Set before the game starts, so that it finds them from its first frame on.
        Preferences::SetText("Privacy", "Agreement"); // he has been here before
        Preferences::SetText("Greeted", "yes");
        TestLevel::StartGame();
        Open(scene);
    }
    ~Program()
    {
        World::Clear();
        Preferences::DeleteAll();
        for (const std::string& exception : log.exceptions)
            ADD_FAILURE() << exception;
    }

    static void Open(const std::string& scene)
    {
        Scene::Load(scene);
        Engine::Run(0.1f);
    }
    static void Restart()
    {
        // Preferences are left alone here, so they last from one start to the next.
        World::Clear();
        Game::CreateManagers();
        Engine::Run(0.1f);
        Open("MainMenu");
    }
    static void WaitForBattle()
    {
        // Gives up after 5000 frames, about 83 seconds of game time. The assertion then leaves
        // only this function, and the caller goes on.
        for (int frames = 0; !GameManager::instance->ingame && frames < 5000; ++frames)
            World::RunFrame(1 / 60.0f);
        ASSERT_TRUE(GameManager::instance->ingame);
        Engine::Run(2);
    }

    LogRecorder log;
};
