#pragma once

#include "engine/scene/Behaviour.h"

class Image;
class Text;

/// One step of the league's ladder, with the bar that leads to the next one.
class SuperLeagueEntry : public Behaviour
{
public:
    enum Stage
    {
        Locked,
        Unlocked, // its reward waits
        Taken
    };

    static void Describe(Class<SuperLeagueEntry>& type);

    void Show(int experience);

    Ref<Transform> starParent;
    Ref<Image> levelImage, rewardImage, activeImage, progImage;
    Ref<Text> duanWeiText, levelText, rewardText; // "DuanWei": a title of the league
    Ref<GameObject> gotMask, getButton;
    std::vector<Ref<GameObject>> bgs; // locked, the next one, open

    std::string reward;
    int unlockLevel = 1;

private:
    void ChangeStage(Stage stage, bool isNext) const;
};
