/*
 * Declares the end screen of a battle. EndGame and GameHasEnded are static but work on the
 * component held in instance, so that has to be set before either is called. EndGame records the
 * winner there, and gameEnded keeps later calls from changing him.
 */
#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Routine.h"

class AudioClip;
class AudioSource;
class Graphic;
class Image;
class RectTransform;
class Text;

/// Ends the battle, and shows who has won.
class VictoryUi : public Behaviour
{
public:
    static void Describe(Class<VictoryUi>& type);

    void Awake() override;
    void Update() override;

    static void EndGame(int winner, bool allowContinueBattle); // only the first call counts
    static bool GameHasEnded() { return instance->gameEnded; }
    static void FadeInVictoryGraphics();
    static void PeekVictoryGraphics(); // for a battle that goes on

    static inline Ref<VictoryUi> instance;

    // Stays at -1 until EndGame names a team.
    int winner = -1;
    Ref<GameObject> victoryContainer;
    Ref<Graphic> victoryBackground, victoryLine, VectoryImage, DefeatImage;
    Ref<Text> victoryText, newVictoryText, levelText, nextLevelText;
    Ref<Image> expSlider;
    Ref<AudioSource> audio;
    Ref<AudioClip> victoryClip, defeatClip;

private:
    void ShowResult();
    void ShowLevel();
    Routine FadeIn(float backgroundOpacity);

    bool gameEnded = false;
    TimedAction scaleVictoryLineAction{4};
};
