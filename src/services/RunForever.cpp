#include "services/RunForever.h"

#include "engine/files/Preferences.h"

#include <algorithm>

void RunForever::SetPrimaryKillCount(int count)
{
    Preferences::SetInt("PrimaryKill", std::min(Preferences::GetInt("PrimaryKill") + count, 20));
    Preferences::Save();
}
