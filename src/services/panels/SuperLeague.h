#pragma once

#include "services/panels/DailyTask.h"

class Image;
class ShortTip;
class Sprite;
class SuperLeagueEntry;
class TaskItem;
class Text;

/// A ladder of rewards. Tasks bring the experience that leads up.
class SuperLeague : public DailyTaskScreen
{
public:
    static constexpr int MAX_EXP = 150;        // for a level
    static constexpr int LEVELS_PER_TITLE = 5; // levels with the same title

    /// What one level brings: a weapon by its name in the catalogue, or coins.
    struct LeagueEntry
    {
        static void Describe(Class<LeagueEntry>& type);

        bool IsCoins() const;

        std::string name;
        Ref<Sprite> sprite; // none: the weapon's own picture
    };

    static void Describe(Class<SuperLeague>& type);

    void Awake() override;
    void OnEnable() override;
    void Update() override;

    static int GetExp();
    static int GetLevel() { return GetExp() / MAX_EXP + 1; }
    static void AddExp(int more); // and saves
    static void UnlockWeapon(const std::string& goodsName);
    static bool IsGotReward(int unlockLevel);
    void OnLeagueClick(const SuperLeagueEntry& entry);

    Ref<Sprite> FindPicture(int level) const; // of what it brings

    Ref<ShortTip> expPopup, rewardTip;
    Ref<Image> rewardImage;
    Ref<Text> rewardText, rewardNumText, expText;
    Ref<Image> expFill;
    std::vector<Ref<GameObject>> stars;
    std::vector<Ref<Sprite>> duanWeiSprites; // of the titles
    std::vector<std::string> duanWeiStrings;
    Ref<SuperLeagueEntry> entryPrefab, coinPrefab;
    Ref<TaskItem> taskPrefab;
    std::vector<LeagueEntry> leagueList;

protected:
    void Pay() override { AddExp(EXPERIENCE); }

private:
    void SetUpLeagueGroup();
    void SetUpTaskGroup();

    std::vector<Ref<SuperLeagueEntry>> superLeagueEntries;
    int shownExp = 0;
};

/// Shows what the player's level in the league brings, as long as the ladder goes on.
class PassPicture : public Behaviour
{
public:
    static void Describe(Class<PassPicture>&) {}

    void OnEnable() override;
};
