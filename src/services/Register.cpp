/*
 * Hands the behaviours of the services, and then those of their panels, to the engine's Register,
 * one line for each class. The list is kept by hand: a new behaviour needs its own line here and
 * its header above. Plain records such as Task and PublisherSettings have a Describe too, but are
 * not in it.
 */
#include "services/Register.h"

#include "engine/scene/Register.h"
#include "services/DailyMgr.h"
#include "services/KillCount.h"
#include "services/MyTask.h"
#include "services/PublisherServices.h"
#include "services/RunForever.h"
#include "services/SuperMacthMangger.h"
#include "services/TaskSystem.h"
#include "services/XiaoMiLoginMgr.h"
#include "services/panels/ChangePic.h"
#include "services/panels/PrivacyurlPanel.h"
#include "services/panels/SceneGameLogin.h"
#include "services/panels/ShortTip.h"
#include "services/panels/SuperKeyPanel.h"
#include "services/panels/SuperLeague.h"
#include "services/panels/SuperLeagueEntry.h"
#include "services/panels/SuperMatch.h"
#include "services/panels/TaskItem.h"
#include "services/panels/Tips.h"
#include "services/panels/UIManager.h"
#include "services/panels/WelcomePanels.h"

// Takes nothing and returns nothing; the whole effect lies in the calls to Register.
void RegisterServices()
{
    Register<RunForever>();
    Register<TaskSystem>();
    Register<DailyMgr>();
    Register<SuperMacthMangger>();
    Register<KillCount>();
    Register<MyTaskManager>();
    Register<UseTask>();
    Register<XiaoMiLoginMgr>();
    Register<UmengSDKHost>();
    Register<TalkingDateMangger>();

    Register<Dialog>();
    Register<UIManager>();
    Register<UIBase>();
    Register<ChangePic>();
    Register<ShortTip>();
    Register<Tip>();
    Register<Tips>();
    Register<SceneSplash>();
    Register<SceneGameLogin>();
    Register<PrivacyurlPanel>();
    Register<NoticePanel>();
    Register<ChangeNemePanel>();
    Register<PanelOpener>();
    Register<LevelTitle>();
    Register<DailyTask>();
    // Its Pay is pure virtual, so there can be no object of this very class. Register has to
    // accept such a class as well.
    Register<DailyTaskScreen>();
    Register<TaskItem>();
    Register<SuperLeagueEntry>();
    Register<SuperLeague>();
    Register<PassPicture>();
    Register<SuperMatch>();
    Register<SuperKeyPanel>();
}
