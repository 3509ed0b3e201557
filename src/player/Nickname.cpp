/*
 * Makes up and saves a numbered name on first use, and translates its word on each reading.
 */
#include "player/Nickname.h"

#include "engine/files/Preferences.h"
#include "engine/math/Random.h"
#include "localisation/Texts.h"

std::string GetNickname()
{
    constexpr int mostNames = 999999;
    const std::string given = "玩家";
    if (!Preferences::Has("nickName"))
        Preferences::SetText("nickName", given + std::to_string(Random::RangeInt(0, mostNames)));
    const std::string name = Preferences::GetText("nickName");
    // For "Player42" this is 6. A name of digits alone gives 0, as npos + 1 wraps, and stays
    // untranslated.
    const std::size_t digits = name.find_last_not_of("0123456789") + 1;
    const bool isGiven =
        digits < name.size() && (name.substr(0, digits) == given || name.substr(0, digits) == "Player");
    return isGiven ? Texts::GetValue(given) + name.substr(digits) : name;
}
