/*
 * Plays recorded traces against the ad managers and compares what they write to the log. The
 * networks are replaced by a Bridge that logs its calls, so calls, messages and answers come out
 * as one line of text joined by " | ". ReadTraces splits the trace file into parts, and Follow
 * turns each row into an action for Do and an expectation from Expect. The later tests drive
 * ADMgr, AdMgrHelper and AdPauses directly, most of them through the same log. Bridge::installed,
 * PublisherSettings::ins and AdManager::isDevelopment are static, so what a test changes there has
 * to be put back.
 */
#include "support/Project.h"
#include "support/TestLevel.h"

#include "ads/ADMgr.h"
#include "ads/AdManager.h"
#include "ads/AdMgrHelper.h"
#include "ads/AdPauses.h"
#include "engine/Engine.h"
#include "engine/files/File.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Scene.h"
#include "engine/scene/World.h"
#include "engine/ui/Screen.h"
#include "services/PublisherSettings.h"
#include "services/WallClock.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <sstream>

namespace
{
/// A library that writes to the log what it is asked for.
struct Recorder : Bridge
{
    // When the state is "missing" no library is known. The one named here is unknown in every
    // state.
    bool Knows(const std::string& library) const override
    {
        return state != "missing" && library != "com.zvk.xiaomi.XiaoMiBridge";
    }
    // The call is logged before anything can throw, so one that breaks still leaves its line. With
    // an empty state it returns false for whatever is asked.
    bool Call(const std::string&, const std::string& method, const std::vector<BridgeValue>& values) override
    {
        std::string call = "> " + method;
        // The index tells the type: a text is written as it is, an int with #, a bool as yes or
        // no. The text 2002 and true give "> LoadInter 2002 yes", while an int would be "#2002".
        for (const BridgeValue& value : values)
            call += value.index() == 0   ? " " + std::get<std::string>(value)
                    : value.index() == 1 ? " #" + std::to_string(std::get<int>(value))
                    : value.index() == 2 ? (std::get<bool>(value) ? " yes" : " no")
                                         : " activity";
        Log(call);
        // In the broken state these methods still answer yes and the others throw. So a manager
        // can be told that an advert is there and then fail to show it.
        const bool answers = method == "enableDebug" || (method.starts_with("has") && !failsAtOnce);
        if (state == "broken" && !answers)
            throw std::runtime_error("broken");
        return state == "broken" || state == "ready";
    }

    // Empty, "missing", "broken" or "ready". Empty means that the library is there but says no.
    std::string state; // as in the trace
    // Makes the "has" questions throw as well in the broken state. Otherwise asking for a cached
    // advert could not fail.
    bool failsAtOnce = false;
};

/// The game with networks that only take notes.
struct Networks
{
    // The log is a member and so records before this body runs. The final Take drops what starting
    // the game wrote, so a test begins with nothing unread.
    Networks()
    {
        Preferences::DeleteAll();
        TestLevel::StartGame();
        Bridge::installed.reset(bridge = new Recorder);
        Engine::Run(0.1f);
        Take();
    }
    // The Recorder is destroyed first, which leaves the bridge pointer dangling, so nothing may
    // use it from here on.
    ~Networks()
    {
        Bridge::installed.reset();
        World::Clear();
        PublisherSettings::ins = {};
    }

    /// What has been written since the last time.
    std::string Take()
    {
        // Moves the read mark to the end of the log, so a second call at once returns an empty
        // text. Calling it just to ignore the result is how tests skip lines.
        std::string all;
        for (; read < log.texts.size(); ++read)
            all += (all.empty() ? "" : " | ") + log.texts[read];
        return all;
    }

    // Owned by Bridge::installed.
    Recorder* bridge;
    LogRecorder log;
    // Index of the first log text that Take has not returned yet.
    std::size_t read = 0;
};

using Words = std::map<std::string, std::string>;

// Puts values in place of words in braces: with debug set to yes, "{debug}" becomes "yes". A word
// that isn't known becomes nothing.
std::string Fill(std::string text, const Words& words)
{
    // The search starts from the beginning each time, so a value may hold further words in braces.
    // It must not lead back to itself, or the loop would never end.
    for (std::size_t at; (at = text.find('{')) != std::string::npos;)
    {
        const std::size_t end = text.find('}', at);
        const auto found = words.find(text.substr(at + 1, end - at - 1));
        text.replace(at, end + 1 - at, found == words.end() ? "" : found->second);
    }
    return text;
}

/// Takes the word away if the text begins with it.
bool Cut(std::string& text, const std::string& word)
{
    // The text stays as it is when the answer is false. The answer can be added to a number, which
    // is how Expect counts.
    return text.starts_with(word) && (text.erase(0, word.size()), true);
}

/// One manager with one part of the trace.
struct Trace
{
    // The number is kept as text, since it is only compared with the manager's type.
    std::string manager, number, typeName, style;
    Words words;
    // Kept with their braces, because "debug" gets its value only when a round starts.
    std::vector<std::string> rows;
};

// Lines beginning with @ are headings, those with # are skipped, and the rest are rows. Headings
// that follow one another share the rows below them: three headings and two rows give three traces
// of two rows each.
std::vector<Trace> ReadTraces()
{
    std::vector<Trace> traces;
    std::size_t first = 0; // of the part
    std::istringstream file(ReadFile(InProject("tests/ads/adverts.trace")));
    bool isHeading = false;
    for (std::string line; std::getline(file, line);)
    {
        if (line.empty() || line[0] == '#')
            continue;
        // Takes the old value and stores the new one in a single step. Empty lines and notes are
        // skipped before this, so they don't separate headings that belong together.
        const bool wasHeading = std::exchange(isHeading, line[0] == '@');
        if (!isHeading)
        {
            for (std::size_t i = first; i < traces.size(); ++i)
                traces[i].rows.push_back(line);
            continue;
        }
        // A heading after a row opens a new part, so later rows no longer go to the traces before
        // it.
        if (!wasHeading)
            first = traces.size();
        std::istringstream heading(line.substr(1));
        // This reference is good only until the next emplace_back, which may move the traces.
        Trace& trace = traces.emplace_back();
        heading >> trace.manager >> trace.number >> trace.typeName >> trace.style;
        // Set before the heading's own words are read, so that one of them may replace it.
        trace.words["name"] = trace.manager;
        for (std::string word; heading >> word;)
        {
            // Words are split at spaces, so a value writes its own spaces as ~: "slot=a~b" stands
            // for "a b". A word without = becomes both the key and the value.
            std::ranges::replace(word, '~', ' ');
            trace.words[word.substr(0, word.find('='))] = word.substr(word.find('=') + 1);
        }
    }
    return traces;
}

/// What the game does, and what it is answered.
std::string Do(AdManager& manager, const std::string& action)
try
{
    const auto answer = [](bool isTrue) { return std::string(isTrue ? "yes" : "no"); };
    // Actions without an answer use the comma to give an empty text, which Follow leaves out. Only
    // "show" and "cached" say yes or no.
    const std::map<std::string, std::function<std::string()>> actions{
        {"SetAPPKEY", [&] { return manager.Configure("SetAPPKEY", "app"), ""; }},
        {"SetPOSID", [&] { return manager.Configure("SetPOSID", "slot"), ""; }},
        {"init", [&] { return manager.InitSDK(), ""; }},
        {"load", [&] { return manager.ADLoad("Mara", false), ""; }},
        {"retry", [&] { return manager.ADLoad("Mara", true), ""; }},
        {"elsewhere", [&] { return manager.ADLoadNew("other"), ""; }},
        {"show", [&] { return answer(manager.ADShow()); }},
        {"cached", [&] { return answer(manager.HasCached()); }},
        {"close", [&] { return manager.ADClose(), ""; }},
        {"turn", [&] { return manager.Turn(), ""; }},
        {"end", [&] { return DestroyNow(manager.GetGameObject()), ""; }}};
    const auto found = actions.find(action);
    // Whatever isn't in the table is handed to the manager as a message from its library, with
    // "why" as the text. One that it doesn't take gives "unknown".
    return found != actions.end() ? found->second() : manager.OnMessage(action, "why") ? "" : "unknown";
}
catch (const std::exception&)
{
    // An exception that leaves the manager is a result like the others, so a row can ask for it.
    return "fails";
}

/// What should follow, as the log would have it. Counts errors, warnings and rewards.
std::string Expect(const std::string& results, const Trace& trace, int& errors, int& warnings, int& rewards)
{
    std::string all;
    // Goes from piece to piece, and 3 is the length of " | ". In "a | b" the pieces start at 0 and
    // 4, and the next start, 8, lies past the end.
    for (std::size_t at = 0, end; at < results.size(); at = end + 3)
    {
        end = std::min(results.find(" | ", at), results.size());
        std::string result = results.substr(at, end - at);
        // The order matters: "debug " is cut before "reload ", so a piece with both must have them
        // in this order. Outside development such a piece is dropped whole and doesn't count as an
        // error or a warning either.
        const bool isDebug = Cut(result, "debug "), isReload = Cut(result, "reload ");
        if (result.empty() || ((isDebug || isReload) && !AdManager::isDevelopment))
            continue;
        // Rewards are not looked for in the log. They are added up here and compared with the
        // listener's count after all traces.
        if (result == "reward")
        {
            ++rewards;
            continue;
        }
        // The counters come in with the values from before the action, so they leave as the totals
        // that the log should then have.
        errors += Cut(result, "error ");
        warnings += Cut(result, "warning ");
        // Short for a manager's news: "!Close why" becomes "OnADClose:", the type name and "
        // Msg:why". Without a space the message is empty, and the two std::min keep substr within
        // the text.
        if (Cut(result, "!"))
        {
            const std::size_t space = std::min(result.find(' '), result.size());
            result = "OnAD" + result.substr(0, space) + ":" + trace.typeName +
                     " Msg:" + result.substr(std::min(space + 1, result.size()));
        }
        all += (all.empty() ? "" : " | ") + result;
    }
    return all;
}

// Runs the rows in order on one manager, so each starts from what the rows before it have left.
// The expected rewards are added to the caller's number.
void Follow(const Trace& trace, Networks& networks, int& rewards)
{
    AdManager& manager = AdManager::Get(trace.manager);
    // Tells at the end whether the manager still exists, since the action "end" destroys it.
    const Ref<AdManager> isThere = manager;
    // The place in this list is the value of the style, so the order has to be that of the
    // enumeration.
    constexpr const char* styles[]{"Banner", "Interstitial", "RewardVideo", "FullScreenVideo"};
    EXPECT_EQ(std::to_string(manager.GetKind().type), trace.number);
    EXPECT_EQ(styles[static_cast<int>(manager.GetKind().style)], trace.style);
    manager.m_WhenLoadFailIsReload = AdManager::isDevelopment; // the second time it wants none
    for (const std::string& row : trace.rows)
    {
        SCOPED_TRACE(row);
        std::string action = Fill(row.substr(0, row.find(':')), trace.words);
        Recorder& bridge = *networks.bridge;
        // Each row starts from the empty state. "broken show" then sets "broken" and leaves "show"
        // as the action.
        bridge.state.clear();
        for (const char* const state : {"missing", "broken", "ready"})
            if (Cut(action, state + std::string(" ")))
                bridge.state = state;
        bridge.failsAtOnce = action == "cached";
        // Taken before the action, because Expect adds to them what the row should bring.
        int errors = networks.log.Count(LogKind::Error), warnings = networks.log.Count(LogKind::Warning);
        // The results begin after the colon and one space. A row that ends with its colon expects
        // nothing, and std::min keeps that case inside the text.
        const std::string results = Fill(row.substr(std::min(row.find(':') + 2, row.size())), trace.words),
                          expected = Expect(results, trace, errors, warnings, rewards);
        const std::string answer = Do(manager, action);
        // The answer goes after the log lines, so a row has to name it last.
        std::string happened = networks.Take();
        if (!answer.empty())
            happened += (happened.empty() ? "" : " | ") + answer;
        EXPECT_EQ(happened, expected);
        EXPECT_EQ(networks.log.Count(LogKind::Error), errors);
        EXPECT_EQ(networks.log.Count(LogKind::Warning), warnings);
    }
    if (isThere)
        DestroyNow(isThere->GetGameObject());
    // Drops what the destruction wrote, or it would count for the next manager's first row.
    networks.Take();
}
} // namespace

TEST(AdManagers, DoWhatTheirTraceSays)
{
    const std::vector<Trace> traces = ReadTraces();
    std::set<std::string> managers;
    for (const bool isDevelopment : {true, false})
    {
        // Each round gets a game of its own, so no manager or reward is carried over.
        Networks networks;
        AdManager::isDevelopment = isDevelopment;
        int rewards = 0, expectedRewards = 0;
        ADMgrListener::Instance->onReward.AddListener(*ADMgrListener::Instance, [&](int) { ++rewards; });
        // A copy, because "debug" has another value in the second round.
        for (Trace trace : traces)
        {
            SCOPED_TRACE(trace.manager + (isDevelopment ? " in development" : " as players have it"));
            trace.words["debug"] = isDevelopment ? "yes" : "no";
            managers.insert(trace.manager);
            Follow(trace, networks, expectedRewards);
        }
        // One second for each is enough: ten rewards need about 7 of the 10 seconds.
        Engine::Run(static_cast<float>(expectedRewards)); // they come 0.7 seconds apart
        EXPECT_EQ(rewards, expectedRewards);
    }
    AdManager::isDevelopment = true;
    // A set, so a manager with several parts or in both rounds counts once. It guards against a
    // trace file that has lost some.
    EXPECT_EQ(managers.size(), 51u);
}

TEST(AdManagers, GiveUpAfterFiveTriesWhereTheyCount)
{
    const Networks networks;
    AdManager& manager = AdManager::Get("MetaAdBannerMgr");
    manager.InitSDK();
    const auto count = [&] { return std::ranges::count(networks.log.texts, "> adLoadBannerAd "); };
    // The first load is a fresh one and the other seven are retries. Five of the eight reach the
    // library and the last three are held back.
    for (int tries = 0; tries < 8; ++tries)
        manager.ADLoad("Mara", tries > 0);
    EXPECT_EQ(count(), 5) << "the first one and four more";
    // A load that isn't a retry starts the count again.
    manager.ADLoad("Mara", false);
    EXPECT_EQ(count(), 6);
}

TEST(ADMgr, ShowsWhatIsReadyInTheOrderOfTheSettings)
{
    Networks networks;
    ADMgr& adverts = *ADMgr::Instance;
    adverts.ADShowBase(EADStyle::Banner);
    adverts.ADLoad(-1);
    EXPECT_EQ(networks.Take(), "") << "there are no settings";
    adverts.InitSDK(R"({"version":"1","GDTBannerADMgr":{"SetPOSID":"g"},"CSJBannerADMgr":{"SetPOSID":"c"},)"
                    R"("XMVideoADMgr":{"SetPOSID":"x"}})");
    networks.Take();
    adverts.ADShowBase(EADStyle::Banner);
    // Neither has an advert, so both are asked in the order of the settings and each is told to
    // load.
    EXPECT_EQ(networks.Take(),
              "> hasBannerCachedFinished | > loadBanner g | > hasBannerCachedFinished | > loadBanner c");
    networks.bridge->state = "ready";
    Engine::Run(0.9f);
    EXPECT_EQ(networks.Take(), "") << "a second must pass";
    Engine::Run(0.2f);
    // The first one is ready and gets shown, so the second isn't even asked.
    EXPECT_EQ(networks.Take(), "> hasBannerCachedFinished | > showBanner");
    Engine::Run(2);
    EXPECT_EQ(networks.Take(), "");

    EXPECT_TRUE(adverts.HasCached(EADStyle::RewardVideo));
    EXPECT_FALSE(adverts.HasCached(EADStyle::Interstitial));
    EXPECT_EQ(adverts.GetADStyle(703), EADStyle::Banner);
    EXPECT_EQ(adverts.GetADStyle(9), EADStyle::RewardVideo);
    // HasCached asks the library too, and those lines don't belong to the next check.
    networks.Take();
    adverts.ADForceClose(703);
    adverts.ADForceClose(704);
    EXPECT_EQ(networks.Take(), "> closeBanner");
    // From here the library says no again, so the video has to be loaded.
    networks.bridge->state.clear();
    adverts.ADLoad(1103);
    EXPECT_EQ(networks.Take(), "> hasVideoCache | XMVideoADMgr loadAd | > LoadReward x");
    adverts.LoadADAutoAll();
    // Nobody is asked first this time, and the order is not that of the settings: c comes before
    // g.
    EXPECT_EQ(networks.Take(), "> loadBanner c | > loadBanner g | XMVideoADMgr loadAd | > LoadReward x");
}

TEST(ADMgr, KnowsManagersByTheirNumbers)
{
    const struct
    {
        int number;
        const char* manager;
    } cases[]{{501, "ADUnionInterstitialADMgr"},
              {803, "MetaAdBannerMgr"},
              {1105, "XMNativeADMgr1"},
              {1110, "XMKaiPingADMgr"},
              {1111, "XMHalfFullMrg"}};
    Networks networks;
    ADMgr& adverts = *ADMgr::Instance;
    for (const auto& [number, manager] : cases)
    {
        adverts.InitSDKByType(number);
        EXPECT_TRUE(std::ranges::any_of(World::FindAll<AdManager>(), [&](const Ref<AdManager>& made) {
            return made->GetKind().manager == manager;
        })) << number;
    }
    networks.Take();
    // Numbers for which no manager is made. Each leaves one line and makes no call to a library.
    for (const int number : {0, 101, 103, 301, 303, 601, 602, 801, 802, 804, 1003})
    {
        adverts.InitSDKByType(number);
        EXPECT_EQ(networks.Take(), "other ad sdk") << number;
    }
}

TEST(ADMgr, HasBannersMovedWhenTheScreenTurns)
{
    Networks networks;
    ADMgr::Instance->InitSDK(R"({"version":"1","FBBanner":{}})");
    ADMgr::Instance->LoadAD(303);
    networks.Take();
    Engine::Run(0.1f);
    EXPECT_EQ(networks.Take(), "");
    // Surroundings starts each test at 1280 by 720, so this is a turn to upright. The frame before
    // it shows that an unchanged size moves nothing.
    Screen::size = {720, 1280};
    Engine::Run(0.1f);
    EXPECT_EQ(networks.Take(), "> moveBanner top");
}

TEST(AdMgrHelper, KnowsOneSortOfEachType)
{
    // The last three rows belong to none of the sorts. 803 is the number of MetaAdBannerMgr and
    // still no banner here, so these functions can't replace a manager's own style.
    const struct
    {
        int type;
        bool isReward, isBanner, isFullScreen;
    } cases[]{{802, true, false, false},   {703, false, true, false},  {501, false, false, true},
              {1003, false, false, false}, {803, false, false, false}, {1103, false, false, false}};
    for (const auto& [type, isReward, isBanner, isFullScreen] : cases)
    {
        EXPECT_EQ(AdMgrHelper::IsRewardType(type), isReward) << type;
        EXPECT_EQ(AdMgrHelper::IsBannerType(type), isBanner) << type;
        EXPECT_EQ(AdMgrHelper::IsFullScreenType(type), isFullScreen) << type;
    }
}

TEST(AdMgrHelper, LoadsWhatItsFunctionsName)
{
    const struct
    {
        // The last two rows mark the border of the roll: 49 brings a banner before the native
        // advert, 50 only the native one.
        const char* function;
        int roll;
        const char* log;
    } cases[]{{"ShowInter3", 0, "显示插屏 | XMInterstitialADMgr3 LoadInter | > LoadInter 2002 yes"},
              {"ShowVideo6", 0, "显示激励 | XMVideoADMgr loadAd | > LoadReward6 2003"},
              {"ShowNative2", 50, "显示插屏 | XMNativeADMgr2 LoadNativeAd | > LoadNativeAd 2002"},
              {"ShowNative2", 49,
               "显示Bannner | XMBannerADMgr loadAd | > LoadBannerAd 2001 | 显示插屏 | "
               "XMNativeADMgr2 LoadNativeAd | > LoadNativeAd 2002"}};
    Networks networks;
    for (const int number : {1101, 1120, 1117, 1106, 1110})
        ADMgr::Instance->InitSDKByType(number);
    // Static, because a lambda without captures can reach it only then.
    static int rolled;
    AdMgrHelper::roll = [] { return rolled; };
    for (const auto& [function, roll, log] : cases)
    {
        rolled = roll;
        networks.Take();
        EXPECT_TRUE(AdMgrHelper::Load(function));
        EXPECT_EQ(networks.Take(), log);
    }
    AdMgrHelper::roll = nullptr;
    EXPECT_FALSE(AdMgrHelper::Load("ShowNative6"));
    networks.bridge->state = "ready";
    EXPECT_TRUE(AdMgrHelper::ShowSplash(0));
}

TEST(AdPauses, LetOneComeEveryHalfMinuteInTheMenu)
{
    const Networks networks;
    ADMgr::Instance->InitSDKByType(1102);
    Scene::Load("MainMenu");
    Engine::Run(65);
    // With thirty seconds between them, three fit into 65 only if the first comes within five
    // seconds.
    EXPECT_EQ(std::ranges::count(networks.log.texts, "XMInterstitialADMgr LoadInter"), 3);
}

TEST(AdPauses, LastAsLongAsTheyShould)
{
    const struct
    {
        const char *pause, *flag;
        // What the flag says during the pause and after it. The first two flags are down while
        // their pause runs, the other two are up.
        bool meanwhile, later;
        float seconds;
    } cases[]{{"ChaPingDaoJiShi", "IsChaPing", false, true, 30},
              {"ChaPingDaoJiShi3", "IsChaPing3", false, true, 7},
              {"StartInterTime", "StartInter", true, false, 7},
              {"NativeRunJsTime", "NativeRun", true, false, 15}};
    const Networks networks;
    // Two of the rows last these 7 seconds. The pauses of 30 and 15 seconds don't follow this
    // setting.
    PublisherSettings::ins = PublisherSettings::Read(R"({"version":"1","ChaPingTime":7})");
    AdPauses& pauses = *AdPauses::Instance;
    for (const auto& [pause, flag, meanwhile, later, seconds] : cases)
    {
        pauses.Begin(pause);
        // Looks half a second before the end and half a second after it: at 29.5 and 30.5 for the
        // first row.
        Engine::Run(seconds - 0.5f);
        EXPECT_EQ(pauses.Is(flag), meanwhile) << pause;
        Engine::Run(1);
        EXPECT_EQ(pauses.Is(flag), later) << pause;
    }
    EXPECT_THROW(pauses.Begin("StartNothing"), std::invalid_argument);

    // Changed by CanShowAD when it allows one. 1030 is just 30 seconds after 1000 and too soon,
    // 1031 passes and is stored, so 1061 is too soon again. A clock that was put back to 900
    // passes.
    std::time_t last = 1000;
    for (const auto& [now, allows] : {std::pair{1030, false}, {1031, true}, {1061, false}, {900, true}})
    {
        WallClock::set = now;
        EXPECT_EQ(AdPauses::CanShowAD(last, 30), allows) << now;
    }
    WallClock::set.reset();
}
