#pragma once

#include "core/TimedAction.h"
#include "engine/math/Curve.h"
#include "engine/scene/Behaviour.h"

class AudioSource;
class Graphic;
class Image;
class Particles;
class RectTransform;
class SpookOpsMode;
class Text;

/// How the wave goes, where the anomaly is, when the player loses his health, and how the night has ended.
class SpookOpsUi : public Behaviour
{
public:
    static void Describe(Class<SpookOpsUi>& type);

    void Awake() override;
    void Start() override;
    void LateUpdate() override;

    Ref<GameObject> waveUi;
    Ref<Text> waveText;
    Ref<RectTransform> minimapOrbMarker;
    Ref<RectTransform> guide; // lies over the anomaly, or at the edge of the picture
    Ref<Text> guideText;
    Ref<Image> blackout;
    Ref<Graphic> vignette;
    Curve introFade;                // the blackout's opacity
    Ref<Particles> damageParticles; // with their sound
    Ref<GameObject> gameEndPanel;
    Ref<Text> gameEndTitle, gameEndText;

private:
    void ShowMarker();
    void ShowGuide();
    void ShowBlackout();
    void ShowDrain();
    void FadeOut();
    void ShowEndScreen();
    void ShowEndText();
    void Sound(float shake, int times);
    bool WantsRestart() const;

    Ref<SpookOpsMode> mode;
    Ref<AudioSource> damageSound;
    bool hasEnded = false, isFadingOut = false;
    TimedAction fadeOutEndScreenAction{1};
};
