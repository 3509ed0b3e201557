/*
 * Edits the links between capture points on the minimap. OnShow gathers the points' neighbours
 * into a list with one entry a pair and keeps a copy of it; clicks, toggles and buttons then
 * change only the list, and OnHide writes it back to the points. Whatever adds, removes or turns a
 * link calls Draw, which builds all arrows and point buttons anew and ends in Select, which
 * updates the highlight and the toggles. The selection is an index into the list, so it must be
 * set again whenever links are removed.
 */
#include "editor/windows/NeighboursUI.h"

#include "core/ColorScheme.h"
#include "editor/MapEditor.h"
#include "editor/level/LevelPictures.h"
#include "editor/objects/MeoCapturePoint.h"
#include "editor/widgets/Lists.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/drawing/Sprite.h"
#include "maps/properties/Utils.h"
#include "ui/map/MinimapCamera.h"

#include <algorithm>
#include <cmath>
#include <utility>

void NeighboursUI::Describe(Class<NeighboursUI>& type)
{
    type.Field("minimapImage", &NeighboursUI::minimapImage);
    type.Field("buttonContainer", &NeighboursUI::buttonContainer);
    type.Field("toggleContainer", &NeighboursUI::toggleContainer);
    type.Field("byLandToggle", &NeighboursUI::byLandToggle);
    type.Field("byWaterToggle", &NeighboursUI::byWaterToggle);
    type.Field("oneWayToggle", &NeighboursUI::oneWayToggle);
    type.Field("reverseLinkButton", &NeighboursUI::reverseLinkButton);
    type.Field("deleteLinkButton", &NeighboursUI::deleteLinkButton);
    type.Field("capturePointButtonPrefab", &NeighboursUI::capturePointButtonPrefab);
    type.Field("arrowPrefab", &NeighboursUI::arrowPrefab);
    type.Field("arrowSprite", &NeighboursUI::arrowSprite);
    type.Field("unidirectionalArrowSprite", &NeighboursUI::unidirectionalArrowSprite);
}

void NeighboursUI::OnInitialize()
{
    minimapImage->texture = *MinimapCamera::instance->GetTexture();
    // One handler serves all three, since ChangeSelected reads the state of each toggle anyway.
    for (const Ref<Toggle>& toggle : {byLandToggle, byWaterToggle, oneWayToggle})
        toggle->onValueChanged.AddListener(*this, [this](bool) { ChangeSelected(); });
    // A click on the map itself gives up the line that was begun.
    minimapImage->GetComponent<Button>().onClick.AddListener(*this, [this] {
        start = {};
        Draw();
    });
    reverseLinkButton->onClick.AddListener(*this, [this] {
        // Select makes this button and the next one usable only while a link is selected; value()
        // would throw without one.
        Link& link = links.at(selected.value());
        std::swap(link.from, link.to);
        Draw();
    });
    deleteLinkButton->onClick.AddListener(*this, [this] {
        links.erase(links.begin() + static_cast<std::ptrdiff_t>(selected.value()));
        // Later links have moved down by one, so the old index would mean another link or none.
        // The first link is taken instead, if there is one.
        selected = FindFirst();
        Draw();
    });
}

void NeighboursUI::OnShow()
{
    start = {};
    AddLinks();
    // Copied before any edit: OnHide needs it to tell a link deleted here from one that was never
    // listed.
    found = links;
    selected = FindFirst();
    const MinimapCamera& map = *MinimapCamera::instance;
    // Saved before Fit changes the view; OnHide puts it back.
    usualView = {map.camera->GetTransform().GetPosition(), map.camera->fieldOfView};
    MinimapSettingsUI::Fit(true, true);
    MinimapCamera::instance->Render();
    Draw();
}

std::optional<std::size_t> NeighboursUI::FindFirst() const
{
    return links.empty() ? std::nullopt : std::optional<std::size_t>(0);
}

/// In either direction.
bool NeighboursUI::AreLinked(const std::vector<Link>& links, const Ref<MeoCapturePoint>& a,
                             const Ref<MeoCapturePoint>& b)
{
    return std::ranges::any_of(links, [&](const Link& link) {
        return (link.from == a && link.to == b) || (link.from == b && link.to == a);
    });
}

void NeighboursUI::AddLinks()
{
    links.clear();
    // Two points may name each other. The list is checked as it grows, so the first entry met wins
    // with its direction and flags: if A names B and B names A, only A to B is added. Neighbours
    // that are gone or deleted are left out.
    for (const Ref<MeoCapturePoint>& point : MapEditor::FindObjectsToSave<MeoCapturePoint>())
        for (const MeoCapturePoint::Neighbour& known : point->GetNeighbours())
            if (known.capturePointB && !known.capturePointB->IsDeleted() &&
                !AreLinked(links, point, known.capturePointB))
                links.push_back({point,
                                 known.capturePointB,
                                 known.landConnection,
                                 known.waterConnection,
                                 known.oneWay,
                                 {}});
}

void NeighboursUI::OnHide()
{
    Camera& eye = *MinimapCamera::instance->camera;
    eye.GetTransform().SetPosition(usualView.position);
    eye.fieldOfView = usualView.fieldOfView;
    for (const Ref<MeoCapturePoint>& point : MapEditor::FindObjectsToSave<MeoCapturePoint>())
    {
        // This has to be a copy, as the next line empties the point's own list.
        const auto known = point->GetNeighbours();
        point->ClearNeighbours();
        // Links the window listed are in found or links: the deleted ones must stay away, and the
        // others are added below. What is in neither had a deleted end when the window opened, so
        // it is put back and is there again if that point returns.
        for (const auto& [a, b, byLand, byWater, oneWay] : known)
            if (b && !AreLinked(found, point, b) && !AreLinked(links, point, b)) // one of them was gone
                point->AddNeighbour(*b, byLand, byWater, oneWay);
    }
    // A point may have vanished since the last Draw, and both ends are dereferenced below.
    std::erase_if(links, [](const Link& link) { return !link.from || !link.to; });
    // A loop of its own, after all lists were cleared; otherwise a later clearing could wipe a
    // link just written.
    for (const Link& link : links)
        link.from->AddNeighbour(*link.to, link.byLand, link.byWater, link.oneWay);
}

Vector2 NeighboursUI::FindOnMap(const MeoCapturePoint& point) const
{
    const Vector3 place = MinimapCamera::WorldToNormalizedPosition(point.GetTransform().GetPosition());
    const Rect map = RectOf(*minimapImage).GetRect();
    // Normalized positions run from 0 to 1, the result is measured from the middle of the image:
    // 0.75 on a map 400 wide gives 100.
    return {(place.x - 0.5f) * map.width, (place.y - 0.5f) * map.height};
}

namespace
{
/// An arrow's pivot is its tip.
void Span(const Toggle& arrow, const Vector2& from, const Vector2& to)
{
    RectTransform& rect = RectOf(arrow);
    // The length becomes the width, and the height stays. A way of (30, 40) gives a width of 50
    // and a turn of about 53 degrees. Equal ends give a width of 0 and no turn.
    const Vector2 way = to - from;
    rect.SetAnchoredPosition(to);
    rect.SetSizeDelta({Length(way), rect.GetSizeDelta().y});
    rect.SetLocalRotation(Quaternion::Euler({0, 0, std::atan2(way.y, way.x) * degreesPerRadian}));
}
} // namespace

Toggle& NeighboursUI::AddArrow(const MeoCapturePoint& from, const Vector2& end)
{
    Toggle& arrow = Instantiate(*arrowPrefab, {.parent = &*toggleContainer});
    arrow.GetGameObject().SetActive(true);
    arrow.SetOnWithoutNotify(false);
    Span(arrow, FindOnMap(from), end);
    return arrow;
}

void NeighboursUI::Draw()
{
    Utils::DestroyChildren(toggleContainer->GetGameObject());
    Utils::DestroyChildren(buttonContainer->GetGameObject());
    // A point can disappear while the window is open. Its links go before their ends are
    // dereferenced, and as indices may have shifted, the selection starts again at the first.
    if (std::erase_if(links, [](const Link& link) { return !link.from || !link.to; }))
        selected = FindFirst();
    for (std::size_t i = 0; i < links.size(); ++i)
    {
        links[i].arrow = AddArrow(*links[i].from, FindOnMap(*links[i].to));
        // The index is captured, not the link, because the vector may move its elements. It holds
        // until the next Draw, which replaces the arrows and their listeners. The toggle's state
        // is ignored: clicking the selected arrow just selects it again.
        links[i].arrow->onValueChanged.AddListener(*links[i].arrow, [this, i](bool) { Select(i); });
    }
    for (const Ref<MeoCapturePoint>& point : MapEditor::FindObjectsToSave<MeoCapturePoint>())
    {
        Button& button = Instantiate(*capturePointButtonPrefab, {.parent = &*buttonContainer});
        button.GetGameObject().name = point->GetName();
        button.GetGameObject().SetActive(true);
        SetObjectText(button.GetGameObject(), point->GetName());
        // Points of the neutral team keep the prefab's colour.
        if (point->owner != Team::Neutral)
            button.GetTransform().FindChild("Icon")->FindComponent<Image>()->color =
                ColorScheme::TeamColor(static_cast<int>(point->owner));
        RectOf(button).SetAnchoredPosition(FindOnMap(*point));
        button.onClick.AddListener(button, [this, point] { ClickPoint(*point); });
    }
    if (start)
    {
        // It begins without length; Update stretches it to the mouse each frame.
        drawn = AddArrow(*start, FindOnMap(*start));
        // The tip lies under the mouse, so the arrow would otherwise catch the click meant for a
        // point.
        for (const Ref<Image>& image : drawn->GetGameObject().FindAllInChildren<Image>(true))
            image->raycastTarget = false;
    }
    Select(selected);
}

/// It goes on from there, so that a few clicks draw a whole chain.
void NeighboursUI::ClickPoint(MeoCapturePoint& point)
{
    // Clicking A, B and C in turn links A to B and B to C, with C as the next start. Clicking C
    // again ends the chain. A pair that is already linked gets no second link, but the chain still
    // moves on.
    const Ref<MeoCapturePoint> from = std::exchange(start, point);
    if (from == start)
        start = {};
    else if (from && !AreLinked(links, from, start))
    {
        // Read before the push, the size is the index the new link will get: with 3 links, 3.
        selected = links.size();
        links.push_back({from, point});
    }
    Draw();
}

void NeighboursUI::Select(std::optional<std::size_t> link)
{
    selected = link;
    for (const Ref<Button>& button : {reverseLinkButton, deleteLinkButton})
        button->interactable = selected.has_value();
    for (const Ref<Toggle>& toggle : {byLandToggle, byWaterToggle, oneWayToggle})
        toggle->interactable = selected.has_value();
    for (std::size_t i = 0; i < links.size(); ++i)
    {
        // With notification, the arrow's listener would call Select again from here. An empty
        // selection equals no index, so all arrows are off then.
        links[i].arrow->SetOnWithoutNotify(i == selected);
        for (const Ref<Image>& image : links[i].arrow->GetGameObject().FindAllInChildren<Image>(true))
            image->sprite = links[i].oneWay ? unidirectionalArrowSprite : arrowSprite;
    }
    if (!selected)
        return;
    const Link& shown = links[*selected];
    // Set silently: a notification from the first toggle would run ChangeSelected, which would
    // write the other two toggles' old states into this link.
    byLandToggle->SetOnWithoutNotify(shown.byLand);
    byWaterToggle->SetOnWithoutNotify(shown.byWater);
    oneWayToggle->SetOnWithoutNotify(shown.oneWay);
}

void NeighboursUI::ChangeSelected()
{
    if (!selected)
        return;
    Link& link = links[*selected];
    link.byLand = byLandToggle->IsOn();
    link.byWater = byWaterToggle->IsOn();
    link.oneWay = oneWayToggle->IsOn();
    // Needed for the arrow's sprite, which depends on oneWay.
    Select(selected);
}

void NeighboursUI::Update()
{
    if (!start || !drawn)
        return;
    const RectTransform& map = RectOf(*minimapImage);
    // ToLocal counts from the pivot but FindOnMap from the middle of the image, so the middle is
    // subtracted to bring both ends into one system.
    Span(*drawn, FindOnMap(*start), map.ToLocal(Input::mousePosition) - map.GetRect().GetMiddle());
}
