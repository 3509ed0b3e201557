/*
 * Close stores the result before it hides the window, and OnHidden hands it to the callback.
 */
#include "editor/windows/ChoiceWindow.h"

#include <utility>

void ChoiceWindow::SetCallback(const Ref<Component>& newOwner, Callback callback)
{
    owner = newOwner;
    onClose = std::move(callback);
}

void ChoiceWindow::Close(DialogResult result)
{
    dialogResult = result;
    Hide();
}

void ChoiceWindow::OnHidden()
{
    // Result and callback are taken out before the call, so the callback can set another one for
    // the next opening without it being wiped.
    const DialogResult result = std::exchange(dialogResult, DialogResult::Cancel);
    if (const Callback callback = std::exchange(onClose, nullptr); callback && owner)
        callback(result);
}
