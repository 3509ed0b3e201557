/*
 * Copies the help text from its serialized field into the label when the window is initialized.
 */
#include "editor/windows/HelpUI.h"

#include "engine/scene/Class.h"
#include "engine/ui/Text.h"

void HelpUI::Describe(Class<HelpUI>& type)
{
    type.Field("content", &HelpUI::content);
    type.Field("label", &HelpUI::label);
}

void HelpUI::OnInitialize()
{
    label->text = content;
}
