/*
 * Lets the player switch language and colours the label of the chosen one. ChangeLag settles on a
 * known code, Choose applies and saves it, and ShowChosen repaints all three labels; Start only
 * paints, from the language already in use.
 */
#include "localisation/ChangeLangButtons.h"

#include "engine/files/Preferences.h"
#include "engine/scene/Class.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"

void ChangeLangButtons::Describe(Class<ChangeLangButtons>& type)
{
    type.Field("cnText", &ChangeLangButtons::cnText);
    type.Field("enText", &ChangeLangButtons::enText);
    type.Field("ftText", &ChangeLangButtons::ftText);
    type.Method("ChangeLag", &ChangeLangButtons::ChangeLag);
}

std::string ChangeLangButtons::GetStored()
{
    return Preferences::GetText("Lang", "cn");
}

void ChangeLangButtons::Start()
{
    ShowChosen(Texts::language);
}

void ChangeLangButtons::ChangeLag(const std::string& language)
{
    // Whatever isn't "en" or "ft" becomes "cn". Choose itself takes any code as it is, and must
    // run first because the next line reads the language that it sets.
    Choose(language == "en" || language == "ft" ? language : "cn");
    ShowChosen(Texts::language);
}

void ChangeLangButtons::Choose(const std::string& language)
{
    Texts::SetupLanguage(language);
    Preferences::SetText("Lang", language);
    Preferences::Save();
}

void ChangeLangButtons::ShowChosen(const std::string& language) const
{
    for (const auto& [text, code] : {std::pair{cnText, "cn"}, {enText, "en"}, {ftText, "ft"}})
        FindColor(language == code ? "signal" : "paper", text->color);
}
