#pragma once

#include "engine/scene/Event.h"

#include <string>

/// The game's texts in three languages. Most are written in simplified Chinese, which is also how they are
/// found.
class Texts
{
public:
    /// In the current language; a text without a translation stays as it is and is logged once.
    static const std::string& GetValue(const std::string& key);
    /// The same for anything that is written somewhere, be it a key or not.
    static const std::string& Translate(const std::string& text);

    static bool IsChinese(char32_t character);
    static bool HasChinese(const std::string& text); // whether any character of it is Chinese

    static void SetupLanguage(const std::string& type);

    static inline std::string language = "cn";          // or "en", or "ft" for traditional Chinese
    static inline Event<std::string> onLanguageChanged; // hears the new one; `language` follows afterwards
};
