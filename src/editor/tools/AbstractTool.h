#pragma once

#include "editor/selection/Selection.h"
#include "engine/scene/Behaviour.h"

// What the editor shows beside a tool.
class IShowPropertiesSidebarUI
{
public:
    virtual ~IShowPropertiesSidebarUI() = default;
};
class IShowTerrainSidebar
{
public:
    virtual ~IShowTerrainSidebar() = default;
};

/// What the mouse does in the scene. One tool is in hand at a time, and enabled meanwhile; MeTools changes
/// them.
class AbstractTool : public Behaviour
{
public:
    void Awake() override { SetEnabled(false); }
    void OnEnable() override;
    void OnDisable() override { OnDeactivate(); }
    void Update() override;

    void Initialize(); // once, before it is first used
    const Selection& GetSelection() const { return selection; }
    virtual bool IsSelectionChangeAllowed() const { return true; }

protected:
    virtual void OnInitialize() {}
    virtual void OnActivate() {}
    virtual void OnDeactivate() {}
    virtual void OnSelectionChanged();

    Selection selection; // empty while it isn't in hand

private:
    bool isInitialized = false;
};

/// No tool at all: clicks choose things.
class NoopTool : public AbstractTool, public IShowPropertiesSidebarUI
{
};
