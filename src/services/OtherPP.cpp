/*
 * Connects the buttons of the privacy panel with its windows. Describe registers fields and
 * methods by name, and Awake gives each of the two windows two buttons that close it. Of the
 * answers, yes merely hides the panel, while no ends the program.
 */
#include "services/OtherPP.h"

#include "engine/Engine.h"
#include "engine/platform/Browser.h"
#include "engine/scene/Class.h"
#include "engine/ui/Button.h"

void OtherPP::Describe(Class<OtherPP>& type)
{
    type.Field("PrivacyPanel", &OtherPP::PrivacyPanel);
    type.Field("YSZCWindows", &OtherPP::YSZCWindows);
    type.Field("QDWindows", &OtherPP::QDWindows);
    type.Field("YSZCBtn", &OtherPP::YSZCBtn);
    type.Field("CloseYSZ", &OtherPP::CloseYSZ);
    type.Field("QDBtn", &OtherPP::QDBtn);
    type.Field("CloseQD", &OtherPP::CloseQD);
    type.Field("agreementAddress", &OtherPP::agreementAddress);
    type.Method("YesButon", &OtherPP::YesButon);
    type.Method("NoButon", &OtherPP::NoButon);
    type.Method("OnPrivacy", &OtherPP::OnPrivacy);
    type.Method("OnQD", &OtherPP::OnQD);
    type.Method("OnAgreement", &OtherPP::OnAgreement);
}

void OtherPP::Awake()
{
    // All four buttons must be set before Awake, which uses them unchecked; the windows are needed
    // at the click. The listener takes its own copy of the window's reference, since it outlives
    // this call.
    const auto close = [this](const Ref<Button>& button, const Ref<GameObject>& window) {
        button->onClick.AddListener(*this, [window] { window->SetActive(false); });
    };
    close(YSZCBtn, YSZCWindows);
    close(CloseYSZ, YSZCWindows);
    close(QDBtn, QDWindows);
    close(CloseQD, QDWindows);
}

void OtherPP::NoButon()
{
    Engine::Quit();
}

void OtherPP::OnAgreement()
{
    if (!agreementAddress.empty())
        OpenInBrowser(agreementAddress);
}
