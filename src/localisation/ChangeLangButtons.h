#pragma once

#include "engine/scene/Behaviour.h"

class Text;

/// The buttons with which the player chooses his language. The choice is kept.
class ChangeLangButtons : public Behaviour
{
public:
    static void Describe(Class<ChangeLangButtons>& type);

    void Start() override;
    void ChangeLag(const std::string& language); // "cn", "en" or "ft"
    static std::string GetStored();
    static void Choose(const std::string& language);

    Ref<Text> cnText, enText, ftText; // the chosen one is yellow

private:
    void ShowChosen(const std::string& language) const;
};
