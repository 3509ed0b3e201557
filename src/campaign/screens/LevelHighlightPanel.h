#pragma once

#include "engine/math/Color.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Behaviour.h"

#include <functional>

class Button;
class Graphic;
class LevelClickable;
class RawImage;
class Text;

/// The card of a level, which stays beside its place on the map: all about it, or only how to recruit there.
/// What can be done with it stands below the place, where it hides no neighbour.
class LevelHighlightPanel : public Behaviour
{
public:
    static void Describe(Class<LevelHighlightPanel>& type);

    void LateUpdate() override;

    void Setup(LevelClickable& shown);
    void AddButton(const std::function<void()>& onClick); // hidden until there is something to do
    void ShowButton(const std::string& text);
    void HideButton();
    void ShowFull();
    void ShowRecruit();
    void Hide();
    void UpdateRecruitCount();

    std::vector<Ref<Graphic>> backgroundGraphics; // tinted with the owner's colour
    Ref<Text> nameText, descriptionText;
    Ref<RawImage> image;
    Ref<Transform> highlightContainer, recruitContainer, buttonContainer;
    Ref<GameObject> buttonPrefab;
    Ref<Text> recruitText;
    Ref<Button> recruitButton;
    Color tooDearColor; // of the text above

private:
    void FollowLevel();
    Vector2 FindOnCanvas(const Vector3& place) const;

    Ref<LevelClickable> level;
    Ref<Transform> followTransform;
    Ref<Button> actionButton;
    Ref<Text> recruitCaption;
    Color payableColor, captionColor;
};
