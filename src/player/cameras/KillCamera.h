/*
 * Declares the kill screen, which the rest of the game reaches through static calls that pass on
 * to one instance.
 */
#pragma once

#include "core/TimedAction.h"
#include "engine/scene/Behaviour.h"

class Actor;
class Camera;
class Canvas;
class Image;
class Picture;
class RawImage;
class Text;
struct Bounds;

/// Shows the player who has killed him: a picture of the killer, taken at that moment.
class KillCamera : public Behaviour
{
public:
    static void Describe(Class<KillCamera>& type);

    void Awake() override;
    void LateUpdate() override;
    void OnDestroy() override;

    // Only takes the picture and leaves the canvas as it is, so it can be called before Show.
    static void RenderKillCamera(Actor& target);
    static void Show(const Actor& killer, const std::string& info);
    static void ShowSuicide();
    static void Hide();

    static inline Ref<KillCamera> instance;

    Ref<Camera> killCamera;
    Ref<Text> killerText, infoText;
    Ref<RawImage> killcamImage;
    Ref<Image> splatImage;

private:
    void Open(const std::string& text, const std::string& info, bool showsPicture);
    void Place(const Actor& target, const Bounds& bounds);

    Ref<Canvas> canvas;
    // Belongs to this object: made in Awake, destroyed in OnDestroy.
    Ref<Picture> renderTexture;
    // Started by Show but not by ShowSuicide, which has no picture to animate.
    TimedAction splatAnimationAction{0.6f};
};
