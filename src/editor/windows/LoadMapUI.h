#pragma once

#include "editor/windows/WindowBase.h"
#include "maps/MapEntry.h"

class InputWithText;
class ListView;
class Toggle;

/// Opens a map or one of the game's levels by its name, to change or to play it.
class LoadMapUI : public WindowBase
{
public:
    static void Describe(Class<LoadMapUI>& type);

    void SetMode(MapEditorMode value);

    Ref<ListView> mapList;
    Ref<InputWithText> mapName;
    Ref<Toggle> showAutosaveFiles;
    Ref<Button> buttonLoad, buttonCancel;
    MapEditorMode mode = MapEditorMode::Edit;

protected:
    void OnInitialize() override;
    void OnShow() override;

private:
    void BuildList();
    std::string FindMap() const; // the player's own first, then the game's levels; none: it is unknown
    void Load() const;
};
