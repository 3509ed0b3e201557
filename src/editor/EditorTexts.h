#pragma once

#include "engine/scene/Behaviour.h"

#include <string>

/// The editor's texts are written in English, because names of properties and assets are as well. Where such
/// a name is no word, as "Rhib", its row says what English shows instead. What follows in brackets, as in
/// "Crates (3)", isn't part of a text.
const std::string& TranslateEditorText(const std::string& text);

std::string GetPlural(const std::string& name); // English

/// While it is there, all texts are the editor's.
class EditorLanguage : public Behaviour
{
public:
    void Awake() override;
    void OnDestroy() override;
};
