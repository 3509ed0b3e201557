/*
 * Types a text into a field one character at a time. StartPrinting replaces the running routine
 * with a new PrintText, which lengthens the shown text, plays blips through OnPlayBlipSound and
 * calls OnPrintDone at the end. Subclasses share its state: isPrintingText covers the whole
 * routine, isPrintingNormalCharacter tells about the character typed last.
 */
#include "ui/dialog/DialogPlayerBase.h"

#include "core/TimedAction.h"
#include "engine/audio/AudioSource.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/scene/Class.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/TextBlock.h"

#include <cmath>

void DialogPlayerBase::Awake()
{
    audioSource = FindComponent<AudioSource>();
}

void DialogPlayerBase::OnPlayBlipSound()
{
    if (audioSource && blipSound)
        audioSource->PlayOneShot(blipSound);
}

void DialogPlayerBase::StartPrinting(Text& target, const std::string& text, int startIndex,
                                     bool canFastForward)
{
    // Two routines would overwrite each other's text in the field. One that is stopped here does
    // not reach OnPrintDone.
    StopRoutine(printTextCoroutine);
    isPrintingText = true;
    printTextCoroutine = StartRoutine(PrintText(target, text, startIndex, canFastForward));
}

Routine DialogPlayerBase::PrintText(Ref<Text> target, std::string text, int startIndex, bool canFastForward)
{
    constexpr float PRINT_START_DURATION = 0.1f, PRINT_CHARACTER_DURATION = 0.03f,
                    PRINT_SEPARATOR_DURATION = 0.5f, PRINT_FAST_FORWARD_DURATION = 0.001f;
    constexpr float BLIP_COOLDOWN_MIN = 0.03f, BLIP_COOLDOWN_MAX = 0.06f;
    // A position in the string's own units, while startIndex counts characters: NextCharacter
    // moves it past a whole one. A start beyond the end shows the full text at once.
    std::size_t end = 0;
    for (int i = 0; i < startIndex && end < text.size(); ++i)
        NextCharacter(text, end);
    target->text = text.substr(0, end);
    if (end < text.size())
        co_await Seconds(PRINT_START_DURATION);
    TimedAction blip(0);
    while (end < text.size())
    {
        const char32_t character = NextCharacter(text, end);
        target->text = text.substr(0, end);
        isPrintingNormalCharacter = !IsSeparator(character) && !IsMetaCharacter(character);
        // A cooldown can outlast a letter: at 0.03 seconds a letter, one of 0.05 leaves the next
        // letter silent.
        if (isPrintingNormalCharacter && blip.TrueDone())
        {
            blip.StartLifetime(Random::Range(BLIP_COOLDOWN_MIN, BLIP_COOLDOWN_MAX));
            OnPlayBlipSound();
        }
        // Appears together with the character after it, without a wait of its own.
        if (IsMetaCharacter(character))
            continue;
        // The key is asked anew for each character, so it works from the middle of a line too, and
        // it shortens the long pauses after separators.
        co_await Seconds(canFastForward && GetFastForwardKey() ? PRINT_FAST_FORWARD_DURATION
                         : IsSeparator(character)              ? PRINT_SEPARATOR_DURATION
                                                               : PRINT_CHARACTER_DURATION);
    }
    isPrintingText = false;
    OnPrintDone();
}

void DialogPlayerBase::SetFontSize(Text& target, int textLines)
{
    const float height = target.GetComponent<RectTransform>().GetRect().height;
    // A height of 100 for 3 lines at a spacing of 1.2 gives 27.8, rounded down to 27 so that the
    // last line still fits.
    target.fontSize = std::floor(height / static_cast<float>(textLines) / target.lineSpacing);
}

bool DialogPlayerBase::GetNextLineInput()
{
    return Input::GetKeyDown(KeyCode::Space) || Input::GetKeyDown(KeyCode::Return) ||
           Input::GetKeyDown(KeyCode::Mouse0);
}

bool DialogPlayerBase::GetFastForwardKey()
{
    return Input::GetKey(KeyCode::LeftShift);
}

bool DialogPlayerBase::IsSeparator(char32_t character)
{
    return std::u32string_view(U".?!。？！").find(character) != std::u32string_view::npos;
}

bool DialogPlayerBase::IsMetaCharacter(char32_t character)
{
    return character == '\\' || character == '<' || character == '>';
}
