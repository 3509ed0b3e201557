/*
 * Tracks whether a button is held down, and opens a menu when its button is clicked.
 */
#include "editor/widgets/Buttons.h"

#include "engine/scene/Class.h"

void ExtendedButton::OnPointerDown(const PointerEvent& event)
{
    Button::OnPointerDown(event);
    // A press on a button that is not interactable does not count as holding it.
    isHeld = IsInteractable();
}

void ExtendedButton::OnPointerUp(const PointerEvent& event)
{
    Button::OnPointerUp(event);
    isHeld = false;
}

void DropdownMenu::Describe(Class<DropdownMenu>& type)
{
    type.Field("dropdownContainer", &DropdownMenu::dropdownContainer);
    type.Field("dropdownButton", &DropdownMenu::dropdownButton);
}

void DropdownMenu::Start()
{
    dropdownContainer->SetActive(false);
    dropdownButton->onClick.AddListener(*this, [this] { dropdownContainer->SetActive(true); });
}
