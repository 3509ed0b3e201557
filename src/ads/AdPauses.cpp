/*
 * Keeps named flags that change when a pause ends. Begin finds a pause by name in the table and
 * starts Run, which may set the flag to the opposite, waits, and then gives it its final value. Is
 * reads the flags for others, and Update uses one of the pauses itself to space out the adverts of
 * the main menu.
 */
#include "ads/AdPauses.h"

#include "ads/AdMgrHelper.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "game/GameManager.h"
#include "services/PublisherSettings.h"
#include "services/WallClock.h"

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

struct AdPauses::Pause
{
    const char *name, *flag;
    bool isOver; // what the flag says after the pause
    float seconds;
    int PublisherSettings::*setting = nullptr;    // in place of the seconds
    bool isSetBefore = true;                      // to the opposite, until it is over
    const char *first = nullptr, *last = nullptr; // lines of the log
};

// A row with a setting leaves its seconds at 0, since Run takes the setting instead.
// "StartNatived" makes IsNatived true for 10 seconds and then false; "ChaPingDaoJiShi" makes
// IsChaPing false for 30 seconds and then true.
constexpr AdPauses::Pause AdPauses::pauses[]{
    {"ChaPingDaoJiShi", "IsChaPing", true, 30},
    {"ChaPingDaoJiShi2", "IsChaPing2", true, 60},
    {"ChaPingDaoJiShi3", "IsChaPing3", true, 0, &PublisherSettings::ChaPingTime},
    {"BannerDaoJiShi", "IsBanner", true, 0, &PublisherSettings::ChaPingTime, false},
    {"FullDaoJiShi", "IsDeadFull", true, 0, &PublisherSettings::FirstFullDjsTime, false, "22222", "333333"},
    {"StartFullTime", "StartFull", false, 0, &PublisherSettings::FullDJS},
    {"StartInterTime", "StartInter", false, 0, &PublisherSettings::ChaPingTime},
    {"StartNatived", "IsNatived", false, 10},
    {"StartNatived1", "IsNatived1", false, 20},
    {"Native4JsTime", "Native4", false, 180},
    {"NativeRunJsTime", "NativeRun", false, 15},
    {"BannerDaoJsTime", "Banner", false, 30},
    {"DaoJsTime", "DsjTime", false, 30}};

void AdPauses::Describe(Class<AdPauses>& type)
{
    type.Method("Begin", &AdPauses::Begin);
}

void AdPauses::Awake()
{
    Instance = *this;
}

/// One after the other for as long as the main menu is open.
void AdPauses::Update()
{
    // Is answers false for a flag that nobody has set yet, which would look like a running pause.
    // Asking `contains` first lets the very first advert through.
    if (!GameManager::IsInMainMenu() || (flags.contains("IsChaPing") && !Is("IsChaPing")))
        return;
    AdMgrHelper::ShowNative(0);
    Begin("ChaPingDaoJiShi");
}

bool AdPauses::CanShowAD(std::time_t& lastTime, int interval)
{
    const std::time_t now = WallClock::Now();
    // The distance counts in both directions, so a clock that was put back by more than the
    // interval doesn't block. With an interval of 10 and a last time of 100, 110 is still refused
    // and 111 is accepted. A refusal leaves lastTime as it was.
    if (std::abs(now - lastTime) <= interval)
        return false;
    lastTime = now;
    return true;
}

bool AdPauses::Is(const std::string& flag) const
{
    // Looks without adding the flag, because Update tells an unset flag from a false one.
    const auto found = flags.find(flag);
    return found != flags.end() && found->second;
}

void AdPauses::Begin(const std::string& pause)
{
    const auto* const found = std::ranges::find(pauses, pause, &Pause::name);
    if (found == std::end(pauses))
        throw std::invalid_argument("there is no pause called " + pause);
    // The routine gets a pointer into the static table and not the caller's string, which may be
    // gone before the wait is over.
    StartRoutine(Run(found));
}

Routine AdPauses::Run(const Pause* pause)
{
    if (pause->first)
        Log(pause->first);
    if (pause->isSetBefore)
        flags[pause->flag] = !pause->isOver;
    // Read once at the start, so a setting that changes later counts from the next pause on.
    const float seconds =
        pause->setting ? static_cast<float>(PublisherSettings::ins.*pause->setting) : pause->seconds;
    co_await Seconds(seconds);
    if (pause->last)
        Log(pause->last);
    flags[pause->flag] = pause->isOver;
}
