/*
 * Declares the display of a battle's result. The graphics, texts, slider and sounds are public
 * references, while the steps that show the winner, the result and the level are private. The fade
 * of the graphics is started through a static method, and a static instance gives access without
 * an object at hand.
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

/// Shows who has won.
class VictoryUi : public Behaviour
{
public:
    static void Describe(Class<VictoryUi>& type);

    void Awake() override;
    void Update() override;

    static void FadeInVictoryGraphics();

    static inline Ref<VictoryUi> instance;

    Ref<GameObject> victoryContainer;
    Ref<Graphic> victoryBackground, victoryLine, VectoryImage, DefeatImage;
    Ref<Text> victoryText, newVictoryText, levelText, nextLevelText;
    Ref<Image> expSlider;
    Ref<AudioSource> audio;
    Ref<AudioClip> victoryClip, defeatClip;

private:
    void ShowWinner(int winner);
    void ShowResult(int winner);
    void ShowLevel();
    Routine FadeIn(float backgroundOpacity);
    Routine Peek();

    TimedAction scaleVictoryLineAction{4};
};
