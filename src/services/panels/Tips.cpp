/*
 * Puts up two notices about the state that RunForever keeps. Tip follows its version flag and
 * text, and its button quits the game. Tips has the network checked and, when it is lost in
 * battle, starts two routines side by side: ShowTipWord counts down to the menu, and StopTipWord
 * calls that off if the network returns.
 */
#include "services/panels/Tips.h"

#include "core/PlayerMoments.h"
#include "engine/Engine.h"
#include "engine/platform/Browser.h"
#include "engine/platform/Log.h"
#include "engine/platform/Network.h"
#include "engine/scene/Class.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "localisation/Texts.h"
#include "services/RunForever.h"

void Tip::Describe(Class<Tip>& type)
{
    type.Field("bg", &Tip::bg);
    type.Field("TipWord", &Tip::TipWord);
    type.Method("SureBtn", &Tip::SureBtn);
}

void Tip::Update()
{
    bg->SetActive(RunForever::VersionOut);
    TipWord->text = RunForever::ins->TipWord;
}

void Tip::SureBtn()
{
    if (!RunForever::ins->Url.empty())
        OpenInBrowser(RunForever::ins->Url);
    // Quits with or without an address to open, so an outdated version cannot be played on from
    // here.
    Engine::Quit();
}

void Tips::Describe(Class<Tips>& type)
{
    type.Field("bg", &Tips::bg);
    type.Field("TipWord", &Tips::TipWord);
    type.Method("ShowTipWord", &Tips::ShowTipWord);
    type.Method("StopTipWord", &Tips::StopTipWord);
    type.Method("Hide", &Tips::Hide);
}

void Tips::Awake()
{
    const auto check = [] { RunForever::CheckNetCondition(); };
    playerMoments.onWeaponChosen.AddListener(*this, check);
    Scene::OnLoaded().AddListener(*this, [check](const Ref<Scene>&) {
        if (GameManager::IsIngame())
            check();
    });
    RunForever::onNetLost.AddListener(*this, [this] {
        // An active bg means that a countdown is running; a second pair of routines would share
        // Num and upset it.
        if (!GameManager::IsIngame() || bg->IsActive())
            return;
        StartRoutine(ShowTipWord());
        StartRoutine(StopTipWord());
    });
}

void Tips::Hide()
{
    TipWord->text.clear();
    bg->SetActive(false);
}

Routine Tips::ShowTipWord()
{
    constexpr int patience = 10; // seconds
    TipWord->text.clear();
    bg->SetActive(true);
    // The first second passes without words. Then the text counts from 10 - 1 - 0 = 9 down to 0,
    // and the menu follows at once.
    for (Num = 0; Num < patience; ++Num)
    {
        co_await RealSeconds(1);
        TipWord->text = Texts::GetValue("当前网络异常") + " (" + std::to_string(patience - 1 - Num) + "s)...";
    }
    Hide();
    GameManager::ReturnToMenu();
}

Routine Tips::StopTipWord()
{
    // Five checks two seconds apart last as long as the ten seconds of the countdown.
    constexpr int checks = 5;
    for (int i = 0; i < checks; ++i)
    {
        co_await RealSeconds(2);
        const Reachability network = Network::GetReachability();
        Log(network == Reachability::None      ? "当前没有联网，请您先联网后进行操作！"
            : network == Reachability::Carrier ? "当前使用的是移动网络,是否继续更新！"
                                               : "当前使用的是WIFI,请放心使用!");
        if (network == Reachability::None)
            continue;
        // The countdown must be stopped before it reaches ReturnToMenu. It no longer gets to its
        // own Hide, so that is done here.
        StopRoutine("ShowTipWord");
        Hide();
        co_return;
    }
}
