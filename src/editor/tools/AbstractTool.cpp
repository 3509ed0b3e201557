/*
 * Keeps a tool's own selection in step with the editor's: enabling initialises the tool once and
 * reads the selection before OnActivate, and Update reads it again when a chosen object has been
 * destroyed.
 */
#include "editor/tools/AbstractTool.h"

#include "editor/MapEditor.h"

#include <utility>

void AbstractTool::OnEnable()
{
    Initialize();
    OnSelectionChanged();
    OnActivate();
}

void AbstractTool::Initialize()
{
    if (std::exchange(isInitialized, true))
        return;
    MapEditor::instance->onSelectionChanged.AddListener(*this, [this] { OnSelectionChanged(); });
    OnInitialize();
}

void AbstractTool::Update()
{
    if (Selection living = selection.RemoveDestroyed(); living.GetLength() != selection.GetLength())
        OnSelectionChanged();
}

void AbstractTool::OnSelectionChanged()
{
    // A disabled tool gets an empty selection, whatever is chosen in the editor.
    selection = IsEnabled() ? MapEditor::instance->GetSelection().RemoveDestroyed() : Selection();
}
