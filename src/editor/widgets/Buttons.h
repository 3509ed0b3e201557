#pragma once

#include "engine/ui/Button.h"

/// Also knows that it is held, for what goes on meanwhile.
class ExtendedButton : public Button
{
public:
    static void Describe(Class<ExtendedButton>&) {}

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    bool IsPressed() const { return isHeld; }

private:
    bool isHeld = false;
};

/// Entries that hang below a button until the pointer leaves them.
class DropdownMenu : public Behaviour, public HoverHandler
{
public:
    static void Describe(Class<DropdownMenu>& type);

    void Start() override;
    void OnPointerEnter(const PointerEvent&) override {}
    void OnPointerExit(const PointerEvent&) override { dropdownContainer->SetActive(false); }

    Ref<GameObject> dropdownContainer;
    Ref<Button> dropdownButton;
};
