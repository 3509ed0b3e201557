#pragma once

#include "editor/windows/WindowBase.h"

enum class DialogResult
{
    Ok,
    Cancel
};

/// A window in which somebody chooses something for somebody else. Whoever has opened it last is answered,
/// once, however it closes.
class ChoiceWindow : public WindowBase
{
public:
    using Callback = std::function<void(DialogResult result)>;

    static void Describe(Class<ChoiceWindow>&) {}

    void SetCallback(const Ref<Component>& newOwner, Callback callback);

protected:
    void Close(DialogResult result);
    void OnHidden() override; // by its frame: that counts as Cancel

private:
    Ref<Component> owner; // who is gone hears nothing
    Callback onClose;
    DialogResult dialogResult = DialogResult::Cancel;
};
