#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"

#include <benchmark/benchmark.h>

#include <filesystem>

namespace
{
/// What a kill costs the frame: a counter changes among 200 values, and all are saved.
void SavePreferences(benchmark::State& state)
{
    const std::string folder = std::filesystem::temp_directory_path() / "brackmoor-bench";
    Folders::SetPersistent(folder);
    Preferences::Reload();
    for (int i = 0; i < 200; ++i)
        Preferences::SetInt("option" + std::to_string(i), i);
    int kills = 0;
    for (auto _ : state)
    {
        Preferences::SetInt("killNumber", ++kills);
        Preferences::Save();
    }
    Preferences::Reload();
    std::filesystem::remove_all(folder);
}
BENCHMARK(SavePreferences)->Unit(benchmark::kMicrosecond);
} // namespace
