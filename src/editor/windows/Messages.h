#pragma once

#include "editor/windows/WindowBase.h"
#include "engine/math/Curve.h"

class Image;
class InputField;
class LayoutElement;
class SystemMessage;

/// Tells or asks something, and waits for an answer. There is one such window.
class MessageUI : public WindowBase
{
public:
    enum class DialogResult
    {
        None, // closed without an answer
        Ok,
        Cancel,
        Yes,
        No
    };
    enum class Buttons
    {
        Ok,
        YesNo
    };
    using Callback = std::function<void(const MessageUI& window)>;

    static void Describe(Class<MessageUI>& type);

    /// The callback is called once, whatever closes the window.
    static void ShowMessage(const std::string& message, const std::string& title,
                            const Callback& callback = {});
    static void ShowQuestion(const std::string& message, const std::string& title,
                             const Callback& callback = {});
    static void ShowPrompt(const std::string& message, const std::string& title, const std::string& value,
                           const Callback& callback);
    static void ShowError(const std::string& message, const std::exception& error); // and logs it

    // For routines: they end when the window is closed.
    Routine ShowMessageRoutine(std::string message, std::string title);
    Routine ShowQuestionRoutine(std::string message, std::string title);

    static MessageUI& GetInstance();
    DialogResult GetDialogResult() const { return dialogResult; }
    const std::string& GetInputText() const { return inputText; }

    Ref<Text> messageLabel;
    Ref<InputField> inputField;
    Ref<GameObject> inputContainer;
    Ref<Button> buttonOk, buttonYes, buttonNo;

protected:
    void OnInitialize() override;
    void OnHidden() override;

private:
    void Ask(const std::string& message, const std::string& title, Buttons buttons, const Callback& answer);
    void Close(DialogResult result);

    DialogResult dialogResult = DialogResult::None;
    std::string inputText;
    Callback callback;
};

class MessageUIAssistant : public Component
{
public:
    static void Describe(Class<MessageUIAssistant>& type);

    void Awake() override { instance = *this; }

    static inline Ref<MessageUIAssistant> instance;

    Ref<MessageUI> messageUI;
};

/// How far some long work is. Only that work opens and closes it.
class ProgressUI : public WindowBase
{
public:
    static void Describe(Class<ProgressUI>& type);

    void SetStatus(const std::string& text) const;
    void SetProgress(float share) const;

    Ref<Text> statusLabel;
    Ref<LayoutElement> progressElement, unprogressElement; // the full and the empty part of the bar

protected:
    void OnInitialize() override;
    void OnHide() override;
};

/// Short notices in a corner.
class SystemMessagesUI : public Behaviour
{
public:
    static void Describe(Class<SystemMessagesUI>& type);

    static void ShowMessage(const std::string& message);

    Ref<SystemMessage> messagePrefab;
    Ref<Transform> messageContainer;
};

/// A notice that goes by itself.
class SystemMessage : public Behaviour
{
public:
    static void Describe(Class<SystemMessage>& type);

    void Start() override;
    void Update() override;

    Curve fadeOut{{{0, 1, 0}, {0.5f, 0, 0}}}; // opacity, by seconds
    float showDuration = 3;                   // seconds
    Ref<Image> image;

private:
    double startTime = 0;
};
