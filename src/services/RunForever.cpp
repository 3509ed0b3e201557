/*
 * Brings the publisher's settings into force and tells the listeners, probes the network, and
 * notes whether the player has been here today. CheckWeapon reads a local copy and then, if it
 * can, the server's; both go through Take, which replaces the settings, and Apply, which also
 * raises onConfigured. The static calls that start routines need the instance that Awake puts into
 * ins, and do nothing before that.
 */
#include "services/RunForever.h"

#include "engine/files/ContentError.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/files/WebRequest.h"
#include "engine/platform/CommandLine.h"
#include "engine/platform/Log.h"
#include "engine/platform/Network.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "services/PublisherSettings.h"
#include "services/WallClock.h"

namespace
{
constexpr const char* settingsFile = "/GameDate_TOLBAWEN_Gai3_XM.json";

/// Whoever starts the game may name another one.
std::string GetOwnCopy()
{
    for (const std::string& argument : CommandLine::arguments)
        if (argument.starts_with(RunForever::SETTINGS_OPTION))
            return "file://" + argument.substr(std::string(RunForever::SETTINGS_OPTION).size() + 1);
    return "file://" + Folders::GetStreamingAssets() + settingsFile;
}
} // namespace

void RunForever::Describe(Class<RunForever>& type)
{
    type.Field("resourceHost", &RunForever::resourceHost);
    type.Field("probeHost", &RunForever::probeHost);
    type.Field("TipWord", &RunForever::TipWord);
    type.Field("Url", &RunForever::Url);
}

void RunForever::Awake()
{
    ins = *this;
    StartRoutine(CheckWeapon());
}

void RunForever::Start()
{
    char today[32];
    const std::tm date = WallClock::GetDate();
    std::strftime(today, sizeof today, "%m/%d/%Y 00:00:00", &date);
    // Has to be asked before the next line stores the same key, or every start would look like a
    // second one. The key is the local date, so a new day finds none.
    logged = Preferences::Has(today);
    Preferences::SetText(today, "logged");
}

void RunForever::CheckWeaponConfig()
{
    if (ins)
        ins->StartRoutine(ins->CheckWeapon());
}

bool RunForever::HasConsent()
{
    // YesButon in PrivacyurlPanel stores "Privacy". While OpenDL is off, its absence doesn't
    // matter.
    return !PublisherSettings::ins.OpenDL || Preferences::Has("Privacy");
}

void RunForever::CheckNetCondition()
{
    if (ins && !ins->probeHost.empty())
        ins->StartRoutine(ins->CheckNetError());
}

/// Plain text may only come from this machine itself.
std::string RunForever::GetScheme(const std::string& host)
{
    // The port is cut off before comparing: "localhost:8080" becomes "localhost" and gets plain
    // http. The whole name must match, so a longer one that merely begins this way gets https.
    const std::string name = host.substr(0, host.find(':'));
    return name == "127.0.0.1" || name == "localhost" ? "http://" : "https://";
}

std::string RunForever::GetServerCopy() const
{
    return GetScheme(resourceHost) + resourceHost + "/vrek/XM" + settingsFile;
}

/// The game's own copy counts at once, so that nothing has to wait. Others hear of the server's if it comes.
Routine RunForever::CheckWeapon()
{
    const std::string own = WebRequest(GetOwnCopy()).GetBody();
    // isFirst must be settled before Take fills the version. In later rounds it is false, and a
    // server that fails then can't put the local copy back over newer settings.
    const bool asksServer = HasServer() && Network::GetReachability() != Reachability::None,
               isFirst = PublisherSettings::ins.version.empty();
    if (HasServer())
        Log(asksServer ? "已经连接到互联网" : "没有连接到互联网");
    if (!asksServer)
    {
        Apply(own);
        co_return;
    }
    // Take and not Apply: the values count, but onConfigured waits until it is clear which copy
    // stays.
    if (isFirst)
        Take(own);
    WebRequest request(GetServerCopy());
    while (!request.IsDone())
        co_await NextFrame();
    if (request.HasFailed())
        Log(LogKind::Warning, "the settings can't be fetched: " + request.GetError());
    // A failed request comes through here too. If its body can't be used, the first round applies
    // the local copy, so that listeners are still told; later rounds leave everything as it is.
    if (!Apply(request.GetBody()) && isFirst)
        Apply(own);
}

bool RunForever::Take(const std::string& settings)
try
{
    // Read either returns a whole record or throws before the assignment, so ins never holds half
    // of one.
    PublisherSettings::ins = PublisherSettings::Read(settings);
    return true;
}
catch (const ContentError& error)
{
    NetError = true;
    Log(LogKind::Warning, std::string("the settings stay as they are: ") + error.what());
    return false;
}

bool RunForever::Apply(const std::string& settings)
{
    if (!Take(settings))
        return false;
    // Only the first character counts: "3.0" is newer than '2', "2.9" is not. Read has refused an
    // empty version, which front() could not take. The flag is set before the event, so listeners
    // find it up to date.
    VersionOut = PublisherSettings::ins.version.front() > VERSION;
    onConfigured.Raise(settings);
    Log("SyncWeaponConfig");
    return true;
}

/// Some networks answer everything with next to nothing.
Routine RunForever::CheckNetError()
{
    constexpr std::size_t shortest = 3; // characters
    for (const std::string prefix : {"", "www."})
    {
        WebRequest request("http://" + prefix + probeHost);
        while (!request.IsDone())
            co_await NextFrame();
        if (request.GetBody().size() > shortest)
            co_return;
    }
    NetError = true;
    onNetLost.Raise();
}
