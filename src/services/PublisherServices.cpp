/*
 * Passes what happens in the game on to the publisher's libraries through the Bridge. Both classes
 * wait for RunForever::onConfigured, then start once, provided that there is a key and the player
 * has consented. Whatever they report later depends on hasRun, so nothing is sent before that.
 * UmengSDKHost reports levels by itself from the battle news, while TalkingDateMangger reports
 * when it is called.
 */
#include "services/PublisherServices.h"

#include "battle/BattleNews.h"
#include "core/PlayerMoments.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "game/GameManager.h"
#include "services/Bridge.h"
#include "services/RunForever.h"

namespace
{
const std::string counter = "Umeng";
}

void UmengSDKHost::Describe(Class<UmengSDKHost>& type)
{
    type.Field("appKey", &UmengSDKHost::appKey);
}

void UmengSDKHost::Awake()
{
    ins = *this;
    RunForever::onConfigured.AddListener(*this, [this](const std::string&) { Run(); });
    playerMoments.onLeagueReward.AddListener(*this, [this] { Event("LeagueReward"); });
    battleNews.onStartNear.AddListener(*this, [this] { StartLevel(GetLevelName()); });
    battleNews.onWin.AddListener(*this, [this](int team) {
        team == GameManager::PlayerTeam() ? FinishLevel(GetLevelName()) : FailLevel(GetLevelName());
    });
}

void UmengSDKHost::Run()
{
    // As long as one of these is lacking, hasRun stays false and the next onConfigured tries
    // again.
    if (hasRun || appKey.empty() || !RunForever::HasConsent() || !Bridge::Has(counter))
        return;
    // Set before the calls, which may throw: a failed start is not repeated.
    hasRun = true;
    Bridge::installed->Call(counter, "StartWithAppKeyAndChannelId", {appKey, std::string("App_Android")});
    Bridge::installed->Call(counter, "SetLogEnabled", {false});
}

void UmengSDKHost::Event(const std::string& id, const std::string& label) const
{
    if (!hasRun)
        return;
    // An empty label is left out altogether, so the library gets either one value or two.
    std::vector<BridgeValue> values{id};
    if (!label.empty())
        values.emplace_back(label);
    Bridge::installed->Call(counter, "Event", values);
}

void UmengSDKHost::Count(const std::string& method, const std::string& name) const
{
    if (hasRun && !name.empty())
        Bridge::installed->Call(counter, method, {name});
}

void UmengSDKHost::SetUserLevel(int lv) const
{
    if (!hasRun)
        return;
    Bridge::installed->Call(counter, "SetUserLevel", {lv});
    UseItem("测试道具", 1, 1);
}

void UmengSDKHost::UseItem(const std::string& itemId, int itemCount, int price) const
{
    if (hasRun)
        Bridge::installed->Call(counter, "Use", {itemId, itemCount, price});
}

std::string UmengSDKHost::GetLevelName()
{
    // A custom map has no name here, and Count drops empty names, so such maps aren't reported.
    return GameManager::instance->lastMapEntry.isCustomMap ? ""
                                                           : GameManager::instance->lastMapEntry.sceneName;
}

void TalkingDateMangger::Describe(Class<TalkingDateMangger>& type)
{
    type.Field("appId", &TalkingDateMangger::appId);
    type.Field("gameId", &TalkingDateMangger::gameId);
}

void TalkingDateMangger::Awake()
{
    RunForever::onConfigured.AddListener(*this, [this](const std::string&) { Run(); });
}

void TalkingDateMangger::Run()
{
    // One of the two keys is enough. The libraries are not checked until the loop, so hasRun
    // becomes true even if neither is there.
    if (hasRun || (appId + gameId).empty() || !RunForever::HasConsent())
        return;
    hasRun = true;
    const struct
    {
        const char* library;
        const std::string& key;
        std::vector<BridgeValue> values;
    } services[]{
        {"TalkingData", appId, {appId, std::string("XiaoMi"), std::string("Init")}},
        {"com.zvk.hykblogin.HYKBLoginBridge", gameId, {Activity(), gameId}},
    };
    // A service without a key is passed over in silence; one with a key but no library is logged
    // as an error.
    for (const auto& [library, key, values] : services)
        if (!key.empty() && Bridge::Has(library))
            Bridge::installed->Call(library, "Init", values);
        else if (!key.empty())
            Log(LogKind::Error, std::string("Can't find ") + library);
}

/// Nothing that could tell who he is.
void TalkingDateMangger::Send(const std::string& method) const
{
    // hasRun alone isn't enough, since Run also sets it when only gameId is given or the library
    // is absent. Each player is reported under the same two names.
    if (hasRun && !appId.empty() && Bridge::Has("TalkingData"))
        Bridge::installed->Call("TalkingData", method, {std::string("user01"), std::string("name01")});
}
