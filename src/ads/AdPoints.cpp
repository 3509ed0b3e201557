/*
 * Connects moments of the player with adverts. Awake goes through two tables and adds a listener
 * for each row; from then on the events do the work. A row of `points` asks AdMgrHelper for two
 * numbered points and then keeps quiet for its pause, while a row of `switches` passes on the type
 * that the publisher has set. A moment may stand in both tables, as onDied does, and then has a
 * listener from each.
 */
#include "ads/AdPoints.h"

#include "ads/AdMgrHelper.h"
#include "core/PlayerMoments.h"
#include "core/TimedAction.h"
#include "engine/scene/Scene.h"
#include "services/PublisherSettings.h"

namespace
{
// The table keeps the addresses of these numbers, so they have to be objects that last as long as
// it does.
constexpr int always = 0, seldom = 15, rarely = 150; // seconds until the next time

struct AdPoint
{
    Event<> PlayerMoments::*moment;
    int number;                 // the next one belongs to it as well
    // A pointer, so that a pause can also be a setting of the publisher. It is followed when the
    // moment comes, and a setting changed by then counts.
    const int* pause = &always; // seconds
};
// Numbers go up in twos because each row uses its own and the next: onDied stands for 12 and 13.
// Number 1 is left for onMapsSeen, so a new row would begin at 40.
constexpr AdPoint points[]{{&PlayerMoments::onMapTouched, 2},
                           {&PlayerMoments::onMenuSettingsOpened, 4},
                           {&PlayerMoments::onBattleChosen, 6},
                           {&PlayerMoments::onMapEnlarged, 8},
                           {&PlayerMoments::onSettingsOpened, 10},
                           {&PlayerMoments::onDied, 12},
                           {&PlayerMoments::onRunning, 14, &seldom},
                           {&PlayerMoments::onBattleSeen, 16, &rarely},
                           {&PlayerMoments::onKnockedOver, 18, &PublisherSettings::ins.BlanceTime},
                           {&PlayerMoments::onLoadoutOpened, 20},
                           {&PlayerMoments::onReloading, 22},
                           {&PlayerMoments::onFlagNear, 24, &seldom},
                           {&PlayerMoments::onResultShown, 26},
                           {&PlayerMoments::onMenuButton, 28},
                           {&PlayerMoments::onAutoFireSwitched, 30},
                           {&PlayerMoments::onWeaponChosen, 32, &seldom},
                           {&PlayerMoments::onAmmoBoxTaken, 34},
                           {&PlayerMoments::onLeagueReward, 36},
                           {&PlayerMoments::onTaskRewarded, 38}};

/// What the publisher has chosen for one moment.
struct AdSwitch
{
    Event<> PlayerMoments::*moment;
    // Names the setting without reading it; ShowChosen reads the value each time the event comes.
    int PublisherSettings::*type;
};
constexpr AdSwitch switches[]{{&PlayerMoments::onRunButton, &PublisherSettings::EnableADBattleUIRun},
                              {&PlayerMoments::onAimButton, &PublisherSettings::EnableADBattleUIAim},
                              {&PlayerMoments::onActionButton, &PublisherSettings::EnableADBattleUIJump},
                              {&PlayerMoments::onSettingsOpened, &PublisherSettings::EnableADBattleUISetting},
                              {&PlayerMoments::onDied, &PublisherSettings::EnableADBattleDie},
                              {&PlayerMoments::onLoginSeen, &PublisherSettings::EnableADMain},
                              {&PlayerMoments::onSinglePlayer, &PublisherSettings::EnableADMainSingle}};

void ShowChosen(int PublisherSettings::*type)
{
    AdMgrHelper::ShowADGeneral(PublisherSettings::ins.*type);
}
} // namespace

void AdPoints::Awake()
{
    // Every listener carries a timer of its own, so a pause after one moment doesn't hold up
    // another. The lambda is mutable because it restarts that timer. The captured reference leads
    // into the static table and stays valid after the loop.
    for (const AdPoint& point : points)
        (playerMoments.*point.moment).AddListener(*this, [&point, pause = TimedAction(0)]() mutable {
            // A moment within the pause is dropped and not made up for later.
            if (!pause.TrueDone())
                return;
            // The pause begins whether or not ShowADS finds anything to show. After onRunning the
            // next 15 seconds are quiet even if both points were empty.
            pause.StartLifetime(static_cast<float>(*point.pause));
            // The two points are independent: each reads its own text and throws its own dice, so
            // one moment can bring two adverts, one or none.
            AdMgrHelper::ShowADS(point.number);
            AdMgrHelper::ShowADS(point.number + 1);
        });
    playerMoments.onMapsSeen.AddListener(*this, [] { AdMgrHelper::ShowADS(1); }); // stands alone
    for (const AdSwitch& chosen : switches)
        (playerMoments.*chosen.moment).AddListener(*this, [&chosen] { ShowChosen(chosen.type); });
    Scene::OnLoaded().AddListener(
        *this, [](const Ref<Scene>&) { ShowChosen(&PublisherSettings::EnableADSceneLoading); });
}
