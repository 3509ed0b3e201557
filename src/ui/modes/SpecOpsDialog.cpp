/*
 * Turns the reports of SpecOpsMode into radio talk. Hear chooses the lines for a report,
 * PlayDialog replaces the running talk with them, and the routine Play prints them one after
 * another. The poses depend on the side and the time of day and are chosen when the player assumes
 * control, so that report has to come before the others. Update adds two reports of its own,
 * enemies sighted at a post and the squad's first time under fire, by watching the squad's bots.
 */
#include "ui/modes/SpecOpsDialog.h"

#include "ai/bots/AiActorController.h"
#include "ai/squads/Order.h"
#include "ai/squads/Squad.h"
#include "battle/ActorManager.h"
#include "battle/CurrentBattle.h"
#include "battle/GameModeParameters.h"
#include "engine/math/Random.h"
#include "engine/scene/Class.h"
#include "game/GameManager.h"
#include "localisation/Texts.h"
#include "modes/specops/ExfilHelicopter.h"
#include "modes/specops/SpecOpsMode.h"
#include "modes/specops/SpecOpsPatrol.h"
#include "modes/specops/SpecOpsScenario.h"
#include "places/SpawnPoint.h"
#include "soldiers/Fighter.h"
#include "ui/dialog/IngameDialog.h"
#include "ui/dialog/RuntimePortraitGenerator.h"

#include <fmt/format.h>

#include <algorithm>

namespace
{
using Choice = std::initializer_list<const char*>;

std::string PickOne(Choice lines)
{
    // The list must not be empty. For three lines the index has to be 0, 1 or 2, so this relies on
    // RangeInt leaving out its upper bound.
    return lines.begin()[Random::RangeInt(0, static_cast<int>(lines.size()))];
}

/// Names a place, a vehicle or a soldier where the line has room for it.
std::string Fill(const std::string& line, const std::string& name)
{
    // The line is translated first and the name put into the result, so a translation may move {0}
    // but must stay a valid format string, or fmt throws. A line without {0} simply ignores the
    // name.
    return fmt::format(fmt::runtime(Texts::GetValue(line)), Texts::Translate(name));
}
} // namespace

void SpecOpsDialog::Awake()
{
    mode = GetComponent<SpecOpsMode>();
    mode->onReport.AddListener(*this, [this](const SpecOpsReport& report) { Hear(report); });
}

void SpecOpsDialog::ChooseVoices()
{
    // Read here and not in Awake, so that side, skin and night mode are those in force when the
    // player takes over.
    const bool isNight = CurrentBattle::GameParameters().nightMode;
    playerIsBlue = mode->attackingTeam == 0;
    eyes = isNight ? "p gal nvg" : "p gal";
    if (playerIsBlue)
    {
        actorNeutral = actorFrown = actorGrin = isNight ? "p talon nvg" : "p talon";
        hqNeutral = "p advisor";
        hqFrown = "p advisor tense";
        exfilActor = "p grunt";
    }
    else
    {
        actorNeutral = exfilActor = "p gruntred";
        actorFrown = "p gruntred frown";
        actorGrin = "p gruntred grin";
        hqNeutral = hqFrown = "p unknown";
    }
    // Has to come after the choice by side, since it replaces the squad's three poses.
    // Headquarters and the exfil crew keep theirs.
    if (!mode->attackersHaveDefaultSkin)
        actorNeutral = actorFrown = actorGrin =
            RuntimePortraitGenerator::POSE_NAMES.at(static_cast<std::size_t>(mode->attackingTeam));
}

std::string SpecOpsDialog::GetTalonName() const
{
    const auto& actors = mode->attackerActors;
    // The search skips the first attacker, so the list must hold at least one. The first living
    // one after it lends his name; if there is none, the squad's name stands in.
    const auto living = std::find_if(actors.begin() + 1, actors.end(),
                                     [](const Ref<Fighter>& actor) { return actor && !actor->dead; });
    return living == actors.end() ? "TALON" : Ref<Fighter>(*living)->name;
}

SpecOpsDialog::DialogLine SpecOpsDialog::Squad(const std::string& pose, const std::string& text) const
{
    return {pose, text, GetTalonName()};
}

SpecOpsDialog::DialogLine SpecOpsDialog::PraiseFromHq() const
{
    return {hqNeutral, playerIsBlue ? PickOne({"干得好，继续保持！", "好样的，弟兄们！", "就这样干，TALON！"})
                                    : PickOne({"总部全部收到。", "明白。", "收到。", "妙极了。"})};
}

void SpecOpsDialog::PlayDialog(const Lines& lines, float delay)
{
    // Muted lines are dropped, not kept for later. An empty list leaves the running talk alone.
    if (muteAllDialog || lines.empty())
        return;
    StopRoutine(currentDialog);
    currentDialog = StartRoutine(Play(lines, delay));
}

// The lines are taken by value because the routine outlives the call: callers pass temporaries,
// and a reference would dangle after the first wait.
Routine SpecOpsDialog::Play(Lines lines, float delay)
{
    co_await Seconds(delay);
    for (const DialogLine& line : lines)
    {
        IngameDialog::PrintActorText(line.actor, line.text, line.overrideName);
        co_await Seconds(line.duration);
    }
    // A talk that is cut off does not get here; the one that replaced it hides the box when it
    // ends.
    IngameDialog::Hide();
}

void SpecOpsDialog::Hear(const SpecOpsReport& report)
{
    using enum SpecOpsMoment;
    switch (report.moment)
    {
    case PlayerAssumesControl:
        // Must come before GetStartLines, which already uses the poses.
        ChooseVoices();
        return PlayDialog(GetStartLines(), 1);
    case C4Planted:
        return PlayDialog({Squad(actorNeutral, Fill(PickOne({"炸药已安放，快离开！", "准备看烟花吧！",
                                                             "{0}秒后起爆……", "快离开那里，要炸了！"}),
                                                    std::to_string(SpecOpsMode::SABOTAGE_VEHICLE_C4_TIMER)))},
                          1);
    case C4OrderCannotComply:
        return PlayDialog({Squad(actorNeutral, "不行，炸药已经装好了！")}, 1);
    case AssassinationTargetIdentified:
        return PlayDialog({{"p gal intel", "他就是目标军官。", "EYES"}});
    case TakingFire: {
        Lines lines{Squad(actorFrown, "我们遭到射击！")};
        if (playerIsBlue)
            lines.push_back({hqFrown, PickOne({"你们能行的，TALON！", "都把头低下！"}), ""});
        return PlayDialog(lines);
    }
    case PatrolInvestigating:
    case IncomingPatrol:
        // With the HUD off, single patrols that approach or investigate are not announced, but
        // several at once and a destroyed one still are.
        if (!GameManager::instance->hudEnabled)
            return;
        [[fallthrough]];
    case PatrolNeutralized:
    case MultiplePatrolsInvestigating:
        return PlayDialog(GetPatrolLines(report));
    case AreaClear:
    case ScenarioCompleted:
    case EnemiesStartRoaming:
    case DefendersSpotted:
    case ExfiltrationStart:
        if (GameManager::instance->hudEnabled)
            PlayDialog(GetPlaceLines(report));
        return;
    case ExfiltrationTouchdown:
    case ExfiltrationVictory:
    case Victory:
    case PlayerDied:
        // If the whole squad is lost, headquarters waits 3 seconds before it calls; other endings
        // are spoken of at once.
        PlayDialog(GetEndLines(report.moment),
                   report.moment == PlayerDied && mode->AllAttackersDead() ? 3 : 0);
        // Set only after the last lines have started, as PlayDialog would refuse them otherwise.
        // The running talk goes on to its end. A victory by helicopter does not mute.
        muteAllDialog |= report.moment == Victory || report.moment == PlayerDied;
    }
}

SpecOpsDialog::Lines SpecOpsDialog::GetStartLines() const
{
    if (!playerIsBlue)
        return {{hqNeutral, "动作要快，别出声。", "", 6}};
    // The six lines last 6, 3, 6, 6, 4 and 4 seconds, 29 in all, unless another report cuts them
    // short.
    return {{hqNeutral, "TALON，任务开始。今天有一名侦察员支援你们。", "", 6},
            {hqFrown, "EYES，能听到吗？", "", 3},
            Eyes("已就位，我看得到TALON。"),
            {hqNeutral, "很好！\nEYES会报告敌军的动向。", "", 6},
            {hqNeutral, "今天你们应该能抢得先机。", "", 4},
            {hqNeutral, "祝你们好运！", "", 4}};
}

SpecOpsDialog::Lines SpecOpsDialog::GetPatrolLines(const SpecOpsReport& report) const
{
    // Empty if the report has no patrol or the patrol names no vehicle. The lines without a
    // vehicle are then used, as a {0} would be filled with nothing.
    const std::string vehicle = report.patrol ? report.patrol->GetVehicleName() : "";
    switch (report.moment)
    {
    case SpecOpsMoment::PatrolNeutralized:
        return {Squad(actorGrin, PickOne({"敌军巡逻队已被消灭！", "敌军巡逻队不复存在。",
                                          "我们消灭了一支敌军巡逻队。"})),
                PraiseFromHq()};
    case SpecOpsMoment::MultiplePatrolsInvestigating:
        return {Eyes("当心，那颗信号弹引来了好几支巡逻队！")};
    case SpecOpsMoment::PatrolInvestigating:
        return {Eyes(vehicle.empty() ? "那颗信号弹引来了附近的巡逻队。"
                                     : Fill("那颗信号弹引来了附近的{0}。", vehicle))};
    // Hear sends four kinds of report here, so this is IncomingPatrol.
    default:
        return {Eyes(vehicle.empty() ? PickOne({"发现敌军巡逻队，正朝你们走来。", "伏低，有巡逻队过来了。",
                                                "快找掩护，敌军巡逻队正在接近。"})
                                     : Fill(PickOne({"有一辆{0}正朝你们开来。", "睁大眼睛，附近有{0}在巡逻。",
                                                     "别抬头，看到{0}正在接近。", "当心，有{0}过来了。"}),
                                            vehicle))};
    }
}

SpecOpsDialog::Lines SpecOpsDialog::GetPlaceLines(const SpecOpsReport& report) const
{
    // Read before the choice, so every report that comes here must carry a place, and
    // ScenarioCompleted a scenario as well.
    const std::string& place = report.place->shortName;
    switch (report.moment)
    {
    case SpecOpsMoment::AreaClear:
        return {Squad(actorGrin, Fill(PickOne({"{0}已肃清！", "这一带已肃清！", "区域安全。", "安全！",
                                               "{0}的目标已全部清除。"}),
                                      place))};
    case SpecOpsMoment::ScenarioCompleted:
        return {Squad(actorGrin, Fill(report.scenario->GetCompletedLine(), place)), PraiseFromHq()};
    case SpecOpsMoment::EnemiesStartRoaming:
        return {
            Eyes(Fill(PickOne({"{0}的敌军小队正在离开岗位。", "我看到敌兵离开{0}，他们在找你们。"}), place))};
    case SpecOpsMoment::DefendersSpotted:
        return {Squad(actorNeutral, Fill(PickOne({"我看到{0}有敌人。", "{0}那边有动静。", "在{0}发现目标。",
                                                  "正在观察{0}，有多个目标。", "目标在视野内，{0}。",
                                                  "正前方，两百米，敌兵！"}),
                                         place))};
    // ExfiltrationStart, where the place is the landing zone.
    default:
        return {Squad(actorNeutral, "目标全部完成，请求撤离！"),
                {hqFrown, Fill("前往{0}的着陆区。\n直升机正在赶来。", place), "", 6}};
    }
}

SpecOpsDialog::Lines SpecOpsDialog::GetEndLines(SpecOpsMoment moment) const
{
    switch (moment)
    {
    case SpecOpsMoment::ExfiltrationTouchdown:
        return {{exfilActor, "直升机正在降落！", "飞行员", 6}};
    case SpecOpsMoment::ExfiltrationVictory:
        return {{exfilActor, playerIsBlue ? "总部，TALON已登机，正在离开危险区！" : "小队已登机，正在返航！",
                 "", 6},
                {hqNeutral, playerIsBlue ? "干得漂亮，TALON！" : "妙极了。", ""}};
    case SpecOpsMoment::Victory:
        return {{actorGrin, "目标全部完成！我们徒步撤离。", "", 6},
                {hqNeutral, playerIsBlue ? "总部全部收到。完美的行动，TALON！" : "妙极了。也许我该给你升职……",
                 "", 6}};
    // PlayerDied. It has two endings: nobody is left to answer headquarters, or the survivors
    // report the loss by name.
    default:
        if (mode->AllAttackersDead())
            return {{hqFrown,
                     playerIsBlue ? "TALON？回话，TALON……\nTAAAALOOOOOOOOOON！" : "……\n我不该派他们去的。",
                     "", 7}};
        return {Squad(actorFrown, Fill("有人倒下了！我们失去了{0}！", ActorManager::instance->player->name)),
                {hqFrown,
                 playerIsBlue ? "不……该死！\n撤退，TALON，我们得重新集结！"
                              : "坚守阵地，士兵们，这一仗必须打完。",
                 "", 6}};
    }
}

void SpecOpsDialog::Update()
{
    if (!mode->gameIsRunning || !mode->attackerSquad)
        return;
    // Defenders come first, so if both happen in one frame the cry about the fire replaces the
    // sighting.
    WatchDefenders();
    if (!reportedTakingFire)
        WatchFire();
}

/// Each post is announced once, by whoever first sees somebody there on guard.
void SpecOpsDialog::WatchDefenders()
{
    for (const Ref<AiActorController>& bot : mode->attackerSquad->aiMembers)
    {
        if (!bot->HasSpottedTarget())
            continue;
        const Ref<Fighter> target = bot->GetTarget();
        // The member function Squad hides the type of that name, hence the leading colons.
        const Ref<::Squad> guards = target->controller->GetSquad();
        if (!guards || !guards->order)
            return;
        const auto post = mode->scenarioAtSpawn.find(guards->order->source);
        // Only squads ordered to patrol a base count, and only if a scenario belongs to that spawn
        // point. The check for end() must stay ahead of post->second.
        if (guards->order->type != OrderType::PatrolBase || post == mode->scenarioAtSpawn.end() ||
            post->second->defenderSpottedByAttackers)
            continue;
        // The mark is on the scenario, so it holds for all bots of the squad. It is set even if
        // Hear then says nothing because the HUD is off; the sighting is not made up for later.
        post->second->defenderSpottedByAttackers = true;
        Hear({.moment = SpecOpsMoment::DefendersSpotted, .place = post->first});
        // At most one post a frame, since a second announcement would cut off the first at once.
        return;
    }
}

void SpecOpsDialog::WatchFire()
{
    reportedTakingFire =
        std::ranges::any_of(mode->attackerSquad->aiMembers, [](const Ref<AiActorController>& bot) {
            // Only a bot that is shot at without having spotted a target counts, so a fight the
            // squad can see does not set this off. Once it is true, Update stops asking, and the
            // report is made a single time.
            return !bot->HasSpottedTarget() && bot->IsTakingFire();
        });
    if (reportedTakingFire)
        Hear({SpecOpsMoment::TakingFire});
}
