/*
 * Decides at the start whether the player must agree first, and leads on to the next scene.
 * AskIfNeeded either opens the panel and ends there, or sets up the platform's library and loads
 * the scene itself. In the first case YesButon does that work once he agrees, and NoButon ends the
 * game. His consent is kept under "Privacy", which RunForever::HasConsent reads too.
 */
#include "services/panels/PrivacyurlPanel.h"

#include "engine/Engine.h"
#include "engine/files/ContentError.h"
#include "engine/files/Preferences.h"
#include "engine/files/WebRequest.h"
#include "engine/platform/Browser.h"
#include "engine/platform/Log.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"
#include "engine/ui/Button.h"
#include "services/PublisherSettings.h"
#include "services/RunForever.h"
#include "services/XiaoMiLoginMgr.h"

namespace
{
constexpr int intro = 1; // the scene that follows

/// Without an answer that can be used, what came with the game holds.
bool AsksForConsent(const std::string& answer)
try
{
    // Only this one value is used. The record is dropped, and PublisherSettings::ins stays as it
    // is.
    return PublisherSettings::Read(answer).OpenDL;
}
catch (const ContentError& error)
{
    Log(LogKind::Warning, std::string("nobody says whether to ask for consent: ") + error.what());
    return PublisherSettings::ins.OpenDL;
}
} // namespace

void PrivacyurlPanel::Describe(Class<PrivacyurlPanel>& type)
{
    type.Field("PrivacyPanel", &PrivacyurlPanel::PrivacyPanel);
    type.Field("YSZCWindows", &PrivacyurlPanel::YSZCWindows);
    type.Field("QDWindows", &PrivacyurlPanel::QDWindows);
    type.Field("YSZCBtn", &PrivacyurlPanel::YSZCBtn);
    type.Field("CloseYSZ", &PrivacyurlPanel::CloseYSZ);
    type.Field("QDBtn", &PrivacyurlPanel::QDBtn);
    type.Field("CloseQD", &PrivacyurlPanel::CloseQD);
    type.Field("agreementButton", &PrivacyurlPanel::agreementButton);
    type.Field("agreementAddress", &PrivacyurlPanel::agreementAddress);
    type.Method("YesButon", &PrivacyurlPanel::YesButon);
    type.Method("NoButon", &PrivacyurlPanel::NoButon);
    type.Method("OnAgreement", &PrivacyurlPanel::OnAgreement);
    type.Method("OnPrivacy", &PrivacyurlPanel::OnPrivacy);
    type.Method("OnQD", &PrivacyurlPanel::OnQD);
}

void PrivacyurlPanel::Awake()
{
    const auto close = [this](const Ref<Button>& button, const Ref<GameObject>& window) {
        // The inner function keeps its own reference to the window, because it runs long after
        // Awake and its parameters are gone.
        button->onClick.AddListener(*this, [window] { window->SetActive(false); });
    };
    // Each window has two buttons that close it; OnPrivacy and OnQD open them.
    close(YSZCBtn, YSZCWindows);
    close(CloseYSZ, YSZCWindows);
    close(QDBtn, QDWindows);
    close(CloseQD, QDWindows);
    agreementButton->SetActive(!agreementAddress.empty());
    PrivacyPanel->SetActive(false);
}

void PrivacyurlPanel::Start()
{
    StartRoutine(AskIfNeeded());
}

/// A slow server can't hold up the start.
Routine PrivacyurlPanel::AskIfNeeded()
{
    constexpr double patience = 0.5; // seconds
    // This holds if there is no server to ask. RunForever must be awake by now, as its ins is used
    // unchecked.
    bool asks = PublisherSettings::ins.OpenDL;
    if (RunForever::ins->HasServer())
    {
        WebRequest request(RunForever::ins->GetServerCopy());
        // Measured in real time: a wait begun at 12.0 ends at 12.5, whether or not the answer is
        // there.
        const double end = Time::realNow + patience;
        while (!request.IsDone() && Time::realNow < end)
            co_await NextFrame();
        // A request still running counts as an empty answer, and its body isn't touched.
        // AsksForConsent then falls back on the settings in force.
        asks = AsksForConsent(request.IsDone() ? request.GetBody() : "");
    }
    Log("StartPL");
    if (asks && !Preferences::Has("Privacy"))
    {
        PrivacyPanel->SetActive(true); // nobody hears of him before he has agreed
        co_return;
    }
    XiaoMiLoginMgr::ins->InitSDK();
    Scene::Load(intro);
    // Whoever gets here with asks set has agreed on an earlier start. Where no consent is asked
    // for, the library is set up but nobody is signed in.
    if (asks)
        XiaoMiLoginMgr::ins->Login();
}

void PrivacyurlPanel::YesButon()
{
    // Stored and saved before all else, so the answer outlasts a game that is killed, and
    // HasConsent is already true for whatever the steps below set off.
    Preferences::SetText("Privacy", "Agreement");
    Preferences::Save();
    // The panel is still used after this call, so the change of scene must not destroy it at once.
    Scene::Load(intro);
    PrivacyPanel->SetActive(false);
    XiaoMiLoginMgr::ins->InitSDK();
    XiaoMiLoginMgr::ins->Login();
    XiaoMiLoginMgr::ins->XiaoMiAgreeToPrivacy();
    // In this round the version is usually filled already; listeners then hear only if the
    // server's copy can be used.
    RunForever::CheckWeaponConfig(); // whoever has waited for his consent hears of the settings again
}

void PrivacyurlPanel::NoButon()
{
    Engine::Quit();
}

void PrivacyurlPanel::OnAgreement()
{
    OpenInBrowser(agreementAddress);
}
