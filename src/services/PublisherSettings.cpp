/*
 * Turns the text of the publisher's settings into a record, and holds the one that counts now.
 * Read goes over the text twice: ReadRecord fills the fields that Describe names, and ReadNumbered
 * picks the numbered texts out of the parsed Json. The result is only returned. Whoever calls Read
 * puts it into ins, so a text that throws leaves the settings in force untouched.
 */
#include "services/PublisherSettings.h"

#include "engine/content/Record.h"
#include "engine/files/ContentError.h"
#include "engine/files/Json.h"

namespace
{
// Place 7 of "AdPoint" comes from the key "AdPoint7". Place 0 is never filled, and a key that is
// absent or holds no text leaves its place as it was.
template <std::size_t count>
void ReadNumbered(const Json& json, const std::string& name, std::array<std::string, count>& texts)
{
    for (std::size_t number = 1; number < count; ++number)
        if (const auto found = json.find(name + std::to_string(number));
            found != json.end() && found->is_string())
            texts[number] = found->get<std::string>();
}
} // namespace

PublisherSettings PublisherSettings::ins;

void PublisherSettings::Describe(Class<PublisherSettings>& type)
{
// The field's own name is the key, so renaming a field also changes what is looked for in the
// settings.
#define FIELD(name) type.Field(#name, &PublisherSettings::name)
    FIELD(version);
    FIELD(OpenDL);
    FIELD(NetworkModeUnlockMatchCount);
    FIELD(newGameImageURL);
    FIELD(newGameClickURL);
    FIELD(EnableADBanner);
    FIELD(EnableADReward);
    FIELD(EnableNewChaPing);
    FIELD(WeaponsAD);
    FIELD(SimulatedAds);
    FIELD(OrderADBanner);
    FIELD(OrderADFullScreen);
    FIELD(OrderADReward);
    FIELD(BlanceTime);
    FIELD(FirstFullDjsTime);
    FIELD(FullDJS);
    FIELD(ChaPingTime);
    FIELD(EnableADMain);
    FIELD(EnableADMainSingle);
    FIELD(EnableADBattleUIRun);
    FIELD(EnableADBattleUIJump);
    FIELD(EnableADBattleUIAim);
    FIELD(EnableADBattleUISetting);
    FIELD(EnableADSceneLoading);
    FIELD(EnableADBattleDie);
#undef FIELD
}

PublisherSettings PublisherSettings::Read(const std::string& text)
{
    const Json json = ParseJson(text);
    if (!json.is_object())
        throw ContentError("the settings are no object");
    PublisherSettings settings = ReadRecord<PublisherSettings>(text);
    // RunForever::Apply takes the first character of the version, and CheckWeapon takes an empty
    // one to mean that nothing has been read yet.
    if (settings.version.empty())
        throw ContentError("the settings have no version");
    ReadNumbered(json, "AdPoint", settings.AdPoint);
    ReadNumbered(json, "AdPos", settings.AdPos);
    return settings;
}
