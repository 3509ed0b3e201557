/*
 * Keeps texts and pictures in step with the chosen language. Awake subscribes each handler to the
 * language event, Start fills in the current language, and from then on each event swaps the
 * content.
 */
#include "localisation/LanguageHandlers.h"

#include "engine/scene/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/drawing/Sprite.h"
#include "localisation/Texts.h"

namespace
{
// The function holds the handler by reference, so it must not be called after the handler is gone.
template <class Handler>
void Listen(Handler& handler)
{
    Texts::onLanguageChanged.AddListener(
        handler, [&handler](const std::string& language) { handler.onLanguageChanged(language); });
}
} // namespace

void multiLangHandler::Describe(Class<multiLangHandler>& type)
{
    type.Field("cn", &multiLangHandler::cn);
    type.Field("cnf", &multiLangHandler::cnf);
    type.Field("en", &multiLangHandler::en);
}

void multiLangHandler::Awake()
{
    Listen(*this);
}

void multiLangHandler::Start()
{
    // The event only tells of changes, so the language chosen before this object woke has to be
    // fetched here.
    onLanguageChanged(Texts::language);
}

void multiLangHandler::onLanguageChanged(const std::string& languageType)
{
    // Goes by the argument, as Texts::language still holds the old code during the event. An
    // unknown code shows English.
    if (const Ref<Text> text = FindComponent<Text>())
        text->text = languageType == "cn" ? cn : languageType == "ft" ? cnf : en;
}

void multiLangImageHandler::Describe(Class<multiLangImageHandler>& type)
{
    type.Field("cn", &multiLangImageHandler::cn);
    type.Field("en", &multiLangImageHandler::en);
    type.Field("ft", &multiLangImageHandler::ft);
}

void multiLangImageHandler::Awake()
{
    Listen(*this);
}

void multiLangImageHandler::Start()
{
    onLanguageChanged(Texts::language);
}

void multiLangImageHandler::onLanguageChanged(const std::string& languageType)
{
    // Here an unknown code shows the ft picture, unlike the texts above, which fall back to
    // English.
    if (const Ref<Image> image = FindComponent<Image>())
        image->sprite = languageType == "cn" ? cn : languageType == "en" ? en : ft;
}
