#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/Routine.h"

class AudioClip;
class AudioSource;
class Text;

/// Types what somebody says, letter by letter, with a little sound for each.
class DialogPlayerBase : public Behaviour
{
public:
    static void Describe(Class<DialogPlayerBase>&) {}

    void Awake() override;
    virtual void OnPlayBlipSound();
    virtual void OnPrintDone() {}

    /// Whatever was being typed stops where it is. The text is as it will be read; letters before the start
    /// are there at once.
    void StartPrinting(Text& target, const std::string& text, int startIndex, bool canFastForward);

    static void SetFontSize(Text& target, int textLines); // so that they fill it
    static bool GetNextLineInput();
    static bool GetFastForwardKey();
    static bool IsSeparator(char32_t character);
    static bool IsMetaCharacter(char32_t character);

protected:
    Ref<AudioSource> audioSource;
    Ref<AudioClip> blipSound; // the speaker's
    bool isPrintingText = false;
    bool isPrintingNormalCharacter = false; // at the moment, so that his mouth moves

private:
    Routine PrintText(Ref<Text> target, std::string text, int startIndex, bool canFastForward);

    RoutineHandle printTextCoroutine;
};
