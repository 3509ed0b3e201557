/*
 * Exposes canvas graphics, images, text, canvases and canvas groups to scripts. Properties without
 * an engine field are kept by name beside the component through ReadKept, WriteKept or Kept, so
 * that a script reads back what it wrote. Others are translated to engine fields that express the
 * same thing differently, such as a sprite override, best fit or the canvas scale. Calls that
 * would request a rebuild go to Nothing, since the engine does that work by itself.
 */
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/TextMesh.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "engine/ui/drawing/Texture.h"
#include "scripting/Creations.h"
#include "scripting/Expose.h"
#include "scripting/bindings/Bindings.h"

#include <algorithm>

namespace
{
// Created at the first request and then shared by all who ask, so a change a script makes to it
// shows up wherever the default is read. The test runs on each call, so an emptied reference leads
// to a new material.
Material& GetDefaultMaterial()
{
    static Ref<Material> material; // canvases are drawn without one
    if (!material)
        material = Made(*new Material);
    return *material;
}
Ref<Material> GetMaterial(const Graphic& graphic)
{
    return ReadKept(graphic, "material", Ref<Material>(GetDefaultMaterial()));
}
void SetMaterial(Graphic& graphic, const Ref<Material>& material)
{
    // Setting no material stores the default, so a later read gives that instead of an empty
    // reference.
    WriteKept(graphic, "material", material ? material : Ref<Material>(GetDefaultMaterial()));
}

Ref<Canvas> FindCanvas(const Component& part)
{
    return part.GetGameObject().FindInParents<Canvas>();
}
// Climbs from canvas to canvas, each time searching from the parent of the last one found, until
// there is no parent or no further canvas. A canvas inside no other is returned itself, which is
// how isRootCanvas recognizes it.
Ref<Canvas> FindOutermost(const Canvas& canvas)
{
    // The cast only serves to make a reference that is not const; the canvas is not changed here.
    Ref<Canvas> outermost = const_cast<Canvas&>(canvas);
    while (const Transform* const above = outermost->GetTransform().GetParent())
    {
        const Ref<Canvas> next = above->GetGameObject().FindInParents<Canvas>();
        if (!next)
            break;
        outermost = next;
    }
    return outermost;
}

/// What lies between a part of a canvas and the pointer, as the groups above it have it.
bool IsHit(const Component& part, const Vector2& pixel, const Ref<Camera>&)
{
    // The bounds are compared with the pixel directly, so the camera passed by scripts is not
    // needed.
    if (!RectOf(part).GetBounds().Contains(pixel))
        return false;
    // Starts at the part itself, so a group on the same object counts too.
    for (const Transform* place = &part.GetTransform(); place; place = place->GetParent())
        if (const Ref<CanvasGroup> group = place->GetGameObject().FindComponent<CanvasGroup>())
        {
            // Tested before ignoreParentGroups: a group that shuts out those above it still has
            // its own say, and only the groups further up are skipped.
            if (!group->blocksRaycasts)
                return false;
            if (group->ignoreParentGroups)
                break;
        }
    return true;
}

/// How many graphics of its canvas are drawn before it.
int GetDepth(const Graphic& graphic)
{
    const Ref<Canvas> canvas = FindCanvas(graphic);
    // Scripts get -1 for a graphic outside any canvas, and also for one missing from the list
    // below.
    if (!canvas)
        return -1;
    const std::vector<Ref<Graphic>> all = canvas->GetGameObject().FindAllInChildren<Graphic>();
    // Compares the objects behind the references with this graphic. The third in the list has
    // depth 2. The list is built anew on each call, so the cost grows with the canvas.
    const auto found = std::ranges::find(all, &graphic, &Ref<Graphic>::Find);
    return found == all.end() ? -1 : static_cast<int>(found - all.begin());
}

// Axis 0 is width and 1 is height, and the member pointer picks the least, preferred or flexible
// size, so one function serves six properties.
template <int axis, float SizeWish::*size>
float GetWish(const Graphic& graphic)
{
    return graphic.GetWish(axis).*size;
}

void Nothing(Component&) {} // the engine does it by itself

void FitToTexture(RawImage& image)
{
    if (!image.texture)
        return;
    // The window is the share of the texture that is shown: a texture 512 wide with a window width
    // of 0.5 makes the image 256 wide. Without a texture the size stays as it was.
    RectOf(image).SetSize(0, static_cast<float>(image.texture->width) * image.window.width);
    RectOf(image).SetSize(1, static_cast<float>(image.texture->height) * image.window.height);
}

// A sprite may be shown instead of the usual one, which comes back afterwards.

constexpr const char* usualSprite = "sprite";
bool IsOverridden(const Image& image)
{
    return static_cast<bool>(ReadKept(image, "isOverridden", false));
}
// What is drawn is image.sprite in either case. During an override it holds the replacement, so
// the usual sprite has to come from the kept value.
Ref<Sprite> GetSprite(const Image& image)
{
    return IsOverridden(image) ? ReadKept(image, usualSprite, Ref<Sprite>()) : image.sprite;
}
void SetSprite(Image& image, const Ref<Sprite>& sprite)
{
    // During an override the new sprite is only remembered and appears once the override is
    // lifted.
    if (IsOverridden(image))
        WriteKept(image, usualSprite, sprite);
    else
        image.sprite = sprite;
}
void OverrideSprite(Image& image, const Ref<Sprite>& sprite)
{
    // Must be read before the flag changes, because GetSprite depends on it. Overriding A with B
    // keeps A and shows B; then C still keeps A and shows C; then an empty sprite clears the flag
    // and brings A back.
    const Ref<Sprite> usual = GetSprite(image);
    WriteKept(image, usualSprite, usual);
    WriteKept(image, "isOverridden", static_cast<bool>(sprite));
    image.sprite = sprite ? sprite : usual;
}

Ref<Texture> GetTexture(const Image& image)
{
    // Follows the sprite being drawn, so an override's texture is reported while it lasts.
    return image.sprite ? image.sprite->texture : Ref<Texture>();
}
bool HasBorder(const Image& image)
{
    const Ref<Sprite>& cut = image.sprite;
    return cut && cut->left + cut->right + cut->top + cut->bottom > 0;
}

// Letters are drawn in their size, so there is an end to it.

constexpr float largestFont = 300;
void SetFontSize(Text& text, float value)
{
    // Also the setter of resizeTextMaxSize, as the font size doubles as the upper limit for best
    // fit.
    text.fontSize = std::clamp(value, 1.0f, largestFont);
}
// Best fit has no flag of its own: a smallestSize above 0 means it is on and 0 means off. The size
// a script chose is therefore kept separately and survives switching off and on, with 10 until one
// is set.
void SetBestFit(Text& text, bool value)
{
    text.smallestSize = value ? ReadKept(text, "smallestSize", 10.0f) : 0;
}
float GetSmallestSize(const Text& text)
{
    return text.smallestSize > 0 ? text.smallestSize : ReadKept(text, "smallestSize", 10.0f);
}
void SetSmallestSize(Text& text, float value)
{
    // Kept even while best fit is off: setting 14 then changes nothing visible, but switching best
    // fit on later uses 14.
    WriteKept(text, "smallestSize", std::clamp(value, 1.0f, largestFont));
    if (text.smallestSize > 0)
        SetBestFit(text, true);
}

void SetScale(Canvas& canvas, float value)
{
    // The engine derives the scale from a smallest screen size, so the factor is turned around: on
    // a 1920 by 1080 screen, 2 gives 960 by 540. The clamp also keeps 0 from being a divisor. The
    // screen size is the one at the time of the call.
    canvas.smallestScreen = Screen::size * (1 / std::clamp(value, 0.1f, 10.0f));
}
std::string GetLayerName(const Canvas& canvas)
{
    return ReadKept(canvas, "sortingLayerName", std::string("Default"));
}
void SetLayerName(Canvas& canvas, const std::string& name)
{
    WriteKept(canvas, "sortingLayerName", name);
}
} // namespace

void ExposeGraphics()
{
    // GetModifiedMaterial and PixelAdjustPoint hand their argument back unchanged. IsDestroyed
    // takes a pointer, unlike its neighbours, because an absent graphic is one of its two answers.
    ExposeBase<Graphic>("Graphic") = {
        {"color", &Graphic::color},
        {"raycastTarget", &Graphic::raycastTarget},
        {"maskable", &Graphic::maskable},
        {"material", GetMaterial, SetMaterial},
        {"materialForRendering", GetMaterial},
        {"defaultMaterial", [](const Graphic&) -> Material& { return GetDefaultMaterial(); }},
        {"canvas", [](const Graphic& graphic) { return FindCanvas(graphic); }},
        {"rectTransform", [](const Graphic& graphic) -> RectTransform& { return RectOf(graphic); }},
        {"depth", GetDepth},
        {"pixelsPerUnit", &Graphic::GetScale},
        {"layoutPriority", &Graphic::GetLayoutPriority},
        {"minWidth", GetWish<0, &SizeWish::least>},
        {"minHeight", GetWish<1, &SizeWish::least>},
        {"preferredWidth", GetWish<0, &SizeWish::preferred>},
        {"preferredHeight", GetWish<1, &SizeWish::preferred>},
        {"flexibleWidth", GetWish<0, &SizeWish::flexible>},
        {"flexibleHeight", GetWish<1, &SizeWish::flexible>},

        {"CrossFadeAlpha(alpha, duration, ignoreTimeScale)", &Graphic::CrossFadeAlpha},
        {"CrossFadeColor(targetColor, duration, ignoreTimeScale, useAlpha, useRGB = true)",
         &Graphic::CrossFadeColor},
        {"GetModifiedMaterial(baseMaterial)",
         [](const Graphic&, const Ref<Material>& material) { return material; }},
        {"PixelAdjustPoint(point)", [](const Graphic&, const Vector2& point) { return point; }},
        {"Raycast(sp, eventCamera)",
         [](const Graphic& graphic, const Vector2& pixel, const Ref<Camera>& camera) {
             // Raycast also asks whether the graphic wants to be hit, which IsRaycastLocationValid
             // on images leaves out.
             return graphic.raycastTarget && IsHit(graphic, pixel, camera);
         }},
        {"IsActive()", &Graphic::IsActiveAndEnabled},
        {"IsDestroyed()", [](Graphic* graphic) { return !graphic; }},
        {"SetNativeSize()", Nothing},
        {"SetAllDirty()", Nothing},
        {"SetLayoutDirty()", Nothing},
        {"SetMaterialDirty()", Nothing},
        {"SetVerticesDirty()", Nothing},
        {"RecalculateClipping()", Nothing},
        {"RecalculateMasking()", Nothing},
        {"CalculateLayoutInputHorizontal()", Nothing},
        {"CalculateLayoutInputVertical()", Nothing},
        {"GraphicUpdateComplete()", Nothing},
        {"LayoutComplete()", Nothing},
    };

    Expose<RawImage>("RawImage") = {
        {"texture", &RawImage::texture},
        {"mainTexture", [](const RawImage& image) { return image.texture; }},
        {"defaultGraphicMaterial", GetDefaultMaterial},
        {"SetNativeSize()", FitToTexture},
    };

    // fillClockwise and fillOrigin share the field fillFromEnd: for a radial fill it means the
    // direction and fillOrigin reads 0, for the others it means the end where filling starts, 0 or
    // 1.
    Expose<Image>("Image") = {
        {"sprite", GetSprite, SetSprite},
        {"overrideSprite", [](const Image& image) { return image.sprite; }, OverrideSprite},
        {"mainTexture", GetTexture},
        {"hasBorder", HasBorder},
        {"preserveAspect fillCenter fillAmount"},
        {"fillClockwise", [](const Image& image) { return !image.fillFromEnd; },
         [](Image& image, bool value) { image.fillFromEnd = !value; }},
        {"fillOrigin",
         [](const Image& image) { return image.fill != ImageFill::Radial && image.fillFromEnd ? 1 : 0; },
         [](Image& image, int value) { image.fillFromEnd = image.fill != ImageFill::Radial && value == 1; }},
        {"alphaHitTestMinimumThreshold", Kept<float>()},
        {"defaultGraphicMaterial", GetDefaultMaterial},
        {"defaultETC1GraphicMaterial", GetDefaultMaterial},
        {"IsRaycastLocationValid(screenPoint, eventCamera)", IsHit},
        {"SetNativeSize()",
         [](Image& image) {
             // Without a sprite there is no size to take over, so the call does nothing.
             if (image.sprite)
                 image.SetNativeSize();
         }},
        {"OnAfterDeserialize()", Nothing},
        {"OnBeforeSerialize()", Nothing},
    };

    Expose<Text>("Text") = {
        {"text supportRichText=tags"},
        {"fontSize", &Text::fontSize, SetFontSize},
        {"lineSpacing", &Text::lineSpacing,
         [](Text& text, float value) { text.lineSpacing = std::clamp(value, 0.1f, 10.0f); }},
        {"resizeTextForBestFit", [](const Text& text) { return text.smallestSize > 0; }, SetBestFit},
        {"resizeTextMinSize", GetSmallestSize, SetSmallestSize},
        {"resizeTextMaxSize", &Text::fontSize, SetFontSize},
        {"alignByGeometry", Kept<bool>()},
        {"mainTexture", [](const Text&) { return Ref<Texture>(); }},
        {"defaultGraphicMaterial", GetDefaultMaterial},
        {"FontTextureChanged()", Nothing},
    };
    Expose<TextMesh>("TextMeshPro") = {
        {"text"},
    };
    ExposeKind<Text>("TextMeshProUGUI"); // another name for it that mods use

    // The Kept entries, among them planeDistance, pixelPerfect and worldCamera, only remember
    // their value or return the default given. renderOrder is the sortingOrder under a second,
    // read-only name.
    Expose<Canvas>("Canvas") = {
        {"Canvas()", MakeNowhere<Canvas>},
        {"sortingOrder overrideSorting"},
        {"scaleFactor", &Canvas::GetScale, SetScale},
        {"rootCanvas", FindOutermost},
        {"isRootCanvas", [](const Canvas& canvas) { return FindOutermost(canvas).Find() == &canvas; }},
        {"const renderOrder", &Canvas::sortingOrder},
        {"cachedSortingLayerValue", [](const Canvas&) { return 0; }},
        {"normalizedSortingGridSize", Kept<float, 0.1f>()},
        {"planeDistance", Kept<float, 100.0f>()},
        {"referencePixelsPerUnit", Kept<float, 100.0f>()},
        {"overridePixelPerfect", Kept<bool>()},
        {"pixelPerfect", Kept<bool>()},
        {"sortingLayerID", Kept<int>()},
        {"targetDisplay", Kept<int>()},
        {"sortingLayerName", GetLayerName, SetLayerName},
        {"worldCamera", Kept<Ref<Camera>>()},
        {"ForceUpdateCanvases()", Canvas::ArrangeAll},
        {"GetDefaultCanvasMaterial()", GetDefaultMaterial},
        {"GetETC1SupportedCanvasMaterial()", GetDefaultMaterial},
    };

    // IsHit begins at the group's own object, so its own blocksRaycasts is respected here.
    Expose<CanvasGroup>("CanvasGroup") = {
        {"CanvasGroup()", MakeNowhere<CanvasGroup>},
        {"alpha interactable blocksRaycasts ignoreParentGroups"},
        {"IsRaycastLocationValid(sp, eventCamera)", IsHit},
    };
}
