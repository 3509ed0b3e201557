#pragma once

#include "editor/tools/AbstractTool.h"
#include "engine/scene/Event.h"
#include "engine/ui/EscapeHandler.h"

class MapEditorObject;
class PhotoTool;
class PlaceTool;
class TerrainAlphaTool;
class TerrainHeightTool;

/// Has all tools, and one of them in hand.
class MeTools : public Behaviour, public EscapeHandler
{
public:
    enum class Orientation
    {
        Global,       // handles follow the world's axes
        WithSelection // or those of the chosen object
    };

    void Awake() override { instance = *this; }
    void Start() override;

    const Ref<AbstractTool>& GetCurrent() const { return current; }
    void SetCurrent(const Ref<AbstractTool>& tool);
    template <class T>
    bool IsCurrent() const // a kind of tool, or what it shows
    {
        return current && ::IsA<T>(*current);
    }

    Orientation GetOrientation() const { return orientation; }
    void SetOrientation(Orientation value);

    void SwitchToNoopTool() { SetCurrent(noopTool); }
    void SwitchToPlaceTool(const std::vector<Ref<MapEditorObject>>& editorObjects); // unless there are none

    static inline Ref<MeTools> instance;

    Event<> onToolChanged, onOrientationChanged;
    Ref<AbstractTool> noopTool, rotateTool, scaleTool, translateTool;
    Ref<PhotoTool> photoTool;
    Ref<PlaceTool> placeTool;
    Ref<TerrainHeightTool> terrainHeightTool;
    Ref<TerrainAlphaTool> terrainAlphaTool;

private:
    template <class T>
    T& Create(); // on an object of its own

    EscapeOrder GetEscapeOrder() const override { return EscapeOrder::Game; }
    bool CanEscape() const override { return current != noopTool; }
    void Escape() override { SwitchToNoopTool(); }

    Ref<AbstractTool> current;
    Orientation orientation = Orientation::Global;
};
