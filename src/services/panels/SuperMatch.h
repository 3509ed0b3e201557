#pragma once

#include "services/panels/DailyTask.h"

class Image;
class Text;

/// Ten rewards for what matches bring in experience.
class SuperMatch : public DailyTaskScreen
{
public:
    /// A weapon by its name in the catalogue, or experience.
    struct Reward
    {
        static void Describe(Class<Reward>& type);

        std::string name;
        int experience = 0;
    };

    static void Describe(Class<SuperMatch>& type);

    void Awake() override;
    void Update() override;

    void OnClickGetReward(int index);

    std::vector<Ref<GameObject>> m_levels, m_rewards; // their children have fixed places
    std::vector<Reward> rewards;
    Ref<Image> m_jindutiao; // how far he is
    Ref<Text> progress;     // and what the next reward needs

protected:
    void Pay() override;

private:
    void ShowReward(int index, bool isReached) const;
};
