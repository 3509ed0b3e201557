/*
 * Runs the editor's shared dialog, its progress bar and its fading notices. The static Show
 * functions go through Ask, which closes what was open, sets the dialog up, stores the callback
 * and shows the window. A button calls Close, which notes the answer before hiding; OnHidden then
 * keeps the typed text and calls back. The routines wait by checking each frame whether the window
 * is still visible. A notice needs no such exchange: it counts its own time and destroys itself.
 */
#include "editor/windows/Messages.h"

#include "editor/MapEditor.h"
#include "editor/widgets/Lists.h"
#include "editor/windows/MapEditorUI.h"
#include "engine/files/Text.h"
#include "engine/platform/Log.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Time.h"
#include "engine/scene/types/TypeName.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "engine/ui/layout/LayoutElement.h"

#include <algorithm>
#include <utility>

void MessageUIAssistant::Describe(Class<MessageUIAssistant>& type)
{
    type.Field("messageUI", &MessageUIAssistant::messageUI);
}

MessageUI& MessageUI::GetInstance()
{
    // MessageUIAssistant sets its instance in Awake, so no dialog can be asked for before that has
    // run.
    return *MessageUIAssistant::instance->messageUI;
}

void MessageUI::Describe(Class<MessageUI>& type)
{
    type.Field("messageLabel", &MessageUI::messageLabel);
    type.Field("inputField", &MessageUI::inputField);
    type.Field("inputContainer", &MessageUI::inputContainer);
    type.Field("buttonOk", &MessageUI::buttonOk);
    type.Field("buttonYes", &MessageUI::buttonYes);
    type.Field("buttonNo", &MessageUI::buttonNo);
}

void MessageUI::OnInitialize()
{
    buttonOk->onClick.AddListener(*this, [this] { Close(DialogResult::Ok); });
    buttonYes->onClick.AddListener(*this, [this] { Close(DialogResult::Yes); });
    buttonNo->onClick.AddListener(*this, [this] { Close(DialogResult::No); });
}

void MessageUI::ShowMessage(const std::string& message, const std::string& title, const Callback& callback)
{
    GetInstance().Ask(message, title, Buttons::Ok, callback);
}

void MessageUI::ShowQuestion(const std::string& message, const std::string& title, const Callback& callback)
{
    GetInstance().Ask(message, title, Buttons::YesNo, callback);
}

void MessageUI::ShowPrompt(const std::string& message, const std::string& title, const std::string& value,
                           const Callback& callback)
{
    MessageUI& window = GetInstance();
    // Ask switches the input container off, so the field is switched on, filled and focused only
    // afterwards.
    window.Ask(message, title, Buttons::Ok, callback);
    window.inputContainer->SetActive(true);
    window.inputField->SetText(value);
    window.inputField->Focus();
    window.inputField->SelectAll();
}

void MessageUI::ShowError(const std::string& message, const std::exception& error)
{
    Log(LogKind::Error, error.what());
    // Through the reference, typeid gives the type that was thrown, not plain std::exception.
    ShowMessage(message + "\n\nError:\n" + NameOf(typeid(error)) + ": " + error.what(), "Error");
}

/// Who has asked before hears that he gets no answer.
void MessageUI::Ask(const std::string& message, const std::string& title, Buttons buttons,
                    const Callback& answer)
{
    // This must come first: an open dialog still has its own callback and the result None here,
    // and both are about to be overwritten.
    Hide();
    SetTitle(ToUpper(title));
    messageLabel->text = message;
    buttonOk->GetGameObject().SetActive(buttons == Buttons::Ok);
    buttonYes->GetGameObject().SetActive(buttons == Buttons::YesNo);
    buttonNo->GetGameObject().SetActive(buttons == Buttons::YesNo);
    inputContainer->SetActive(false);
    // It stays None unless a button is pressed, so the callback can tell an answer from a mere
    // closing.
    dialogResult = DialogResult::None;
    callback = answer;
    Show();
}

void MessageUI::Close(DialogResult result)
{
    // The result is set before hiding because the callback, run from OnHidden, reads it through
    // GetDialogResult.
    dialogResult = result;
    Hide();
}

void MessageUI::OnHidden()
{
    inputText = inputField->GetText();
    // The callback is taken out before it is called. It may therefore open another dialog, whose
    // new callback is not cleared afterwards, and a second hiding finds nothing to call.
    if (const Callback answer = std::exchange(callback, nullptr))
        answer(*this);
}

// The strings are taken by value because a coroutine keeps such parameters in its own frame,
// however late its body runs.
Routine MessageUI::ShowMessageRoutine(std::string message, std::string title)
{
    ShowMessage(message, title);
    while (IsVisible())
        co_await NextFrame();
}

// The routine returns no answer; whoever awaited it reads GetDialogResult.
Routine MessageUI::ShowQuestionRoutine(std::string message, std::string title)
{
    ShowQuestion(message, title);
    while (IsVisible())
        co_await NextFrame();
}

void ProgressUI::Describe(Class<ProgressUI>& type)
{
    type.Field("statusLabel", &ProgressUI::statusLabel);
    type.Field("progressElement", &ProgressUI::progressElement);
    type.Field("unprogressElement", &ProgressUI::unprogressElement);
}

void ProgressUI::OnInitialize()
{
    GetFrame().closeButton->GetGameObject().SetActive(false);
    // The first opening starts with an empty bar too, as each later one does after hiding.
    OnHide();
}

void ProgressUI::OnHide()
{
    SetStatus("");
    SetProgress(0);
}

void ProgressUI::SetStatus(const std::string& text) const
{
    statusLabel->text = text;
}

void ProgressUI::SetProgress(float share) const
{
    // The two parts share the width and add up to 1: a share of 0.25 gives 0.25 and 0.75, and 1.4
    // is cut to 1 and 0.
    progressElement->flexible.x = Clamp01(share);
    unprogressElement->flexible.x = 1 - Clamp01(share);
}

void SystemMessagesUI::Describe(Class<SystemMessagesUI>& type)
{
    type.Field("messagePrefab", &SystemMessagesUI::messagePrefab);
    type.Field("messageContainer", &SystemMessagesUI::messageContainer);
}

void SystemMessagesUI::ShowMessage(const std::string& message)
{
    const SystemMessagesUI& area = *MapEditor::instance->editorUI->systemMessages;
    const SystemMessage& notice = Instantiate(*area.messagePrefab, {.parent = &*area.messageContainer});
    SetObjectText(notice.GetGameObject(), message);
}

void SystemMessage::Describe(Class<SystemMessage>& type)
{
    type.Field("fadeOut", &SystemMessage::fadeOut);
    type.Field("showDuration", &SystemMessage::showDuration);
    type.Field("image", &SystemMessage::image);
}

void SystemMessage::Start()
{
    startTime = Time::now;
}

void SystemMessage::Update()
{
    // Negative while the notice is fully shown. With a showDuration of 3, it is 0.2 at 3.2 seconds
    // after the start. The subtraction is done in double, so a long session costs no precision.
    const float fading = static_cast<float>(Time::now - startTime) - showDuration;
    if (fading <= 0)
        return;
    // The minimum lets the curve only lower the opacity, so an image that is half transparent from
    // the start doesn't flash up when fading begins.
    image->color.a = std::min(image->color.a, fadeOut.Evaluate(fading));
    // The time of the curve's last point ends the notice: with the default values that is after
    // 3.5 seconds. The curve needs at least one point.
    if (fading > fadeOut.points.back().at)
        Destroy(GetGameObject());
}
