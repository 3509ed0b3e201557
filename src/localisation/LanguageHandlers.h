#pragma once

#include "engine/scene/Behaviour.h"

class Sprite;

/// A text that isn't translated but written anew for each language. Hears when another one is chosen.
class multiLangHandler : public Behaviour
{
public:
    static void Describe(Class<multiLangHandler>& type);

    void Awake() override;
    void Start() override;
    void onLanguageChanged(const std::string& languageType);

    std::string cn, cnf, en; // the second one is traditional Chinese
};

/// The same for a picture.
class multiLangImageHandler : public Behaviour
{
public:
    static void Describe(Class<multiLangImageHandler>& type);

    void Awake() override;
    void Start() override;
    void onLanguageChanged(const std::string& languageType);

    Ref<Sprite> cn, en, ft;
};
