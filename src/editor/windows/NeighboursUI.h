#pragma once

#include "editor/windows/WindowBase.h"
#include "engine/math/Vector3.h"

#include <optional>
#include <vector>

class MeoCapturePoint;
class RawImage;
class Sprite;
class Toggle;
class Vector2;

/// Draws lines between capture points: along them the battle goes on. Whoever clicks one point and then the
/// next links them.
class NeighboursUI : public WindowBase
{
public:
    static void Describe(Class<NeighboursUI>& type);

    void Update() override;

    Ref<RawImage> minimapImage;
    Ref<Transform> buttonContainer, toggleContainer;
    Ref<Toggle> byLandToggle, byWaterToggle, oneWayToggle, arrowPrefab;
    Ref<Button> reverseLinkButton, deleteLinkButton, capturePointButtonPrefab;
    Ref<Sprite> arrowSprite, unidirectionalArrowSprite;

protected:
    void OnInitialize() override;
    void OnShow() override;
    void OnHide() override; // the capture points learn of it

private:
    struct Link
    {
        Ref<MeoCapturePoint> from, to;
        bool byLand = true, byWater = true, oneWay = false;
        Ref<Toggle> arrow = {};
    };

    void AddLinks();
    std::optional<std::size_t> FindFirst() const;
    static bool AreLinked(const std::vector<Link>& links, const Ref<MeoCapturePoint>& a,
                          const Ref<MeoCapturePoint>& b);
    void Draw();
    Toggle& AddArrow(const MeoCapturePoint& from, const Vector2& end);
    Vector2 FindOnMap(const MeoCapturePoint& point) const;
    void ClickPoint(MeoCapturePoint& point);
    void Select(std::optional<std::size_t> link);
    void ChangeSelected();

    /// Of the small map. This window sees all of the level.
    struct View
    {
        Vector3 position;
        float fieldOfView = 0; // degrees
    };
    View usualView;
    std::vector<Link> links, found; // the latter: when the window opened
    std::optional<std::size_t> selected;
    Ref<MeoCapturePoint> start; // of the line that is being drawn
    Ref<Toggle> drawn;          // that line
};
