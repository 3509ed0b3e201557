/*
 * Runs the fuzzer's seed files through UseAnyFile, with the name of their folder as the kind; an
 * exception or a crash fails it.
 */
#include "support/AnyFile.h"
#include "support/Project.h"

#include "engine/files/File.h"

#include <gtest/gtest.h>

#include <filesystem>

TEST(AnyFile, WhatOnceDidHarmIsHarmless)
{
    for (const auto& folder : std::filesystem::directory_iterator(InProject("tests/fuzz/seeds")))
        for (const auto& seed : std::filesystem::directory_iterator(folder))
            UseAnyFile(folder.path().filename(), ReadFile(seed.path()));
}
