/*
 * Shows the name and record of one fighter and derives the number by which ScoreboardUi sorts.
 * SetActor has to come first, because Refresh reads through the actor it stores. Refresh is needed
 * again after each change of the score, before any sorting.
 */
#include "ui/hud/ScoreboardActorEntry.h"

#include "engine/scene/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "localisation/Texts.h"
#include "soldiers/Fighter.h"

#include <algorithm>

void ScoreboardActorEntry::Describe(Class<ScoreboardActorEntry>& type)
{
    type.Field("nameText", &ScoreboardActorEntry::nameText);
    type.Field("kText", &ScoreboardActorEntry::kText);
    type.Field("dText", &ScoreboardActorEntry::dText);
    type.Field("fText", &ScoreboardActorEntry::fText);
    type.Field("vText", &ScoreboardActorEntry::vText);
    type.Field("stripe", &ScoreboardActorEntry::stripe);
    type.Field("mark", &ScoreboardActorEntry::mark);
}

void ScoreboardActorEntry::SetActor(Fighter& soldier)
{
    actor = soldier;
    Refresh();
}

void ScoreboardActorEntry::EnableHighlight()
{
    GetComponent<Image>().SetEnabled(true);
    mark->SetActive(true);
    nameText->bold = true;
}

void ScoreboardActorEntry::Arrange(float height, bool isStriped)
{
    // The width is given as 1 and the height in units.
    RectOf(*this).SetSize(1, height);
    stripe->SetActive(isStriped);
    for (const Ref<Text>& text : {nameText, kText, dText, fText, vText})
        text->fontSize = std::clamp(height * 0.55f, 13.0f, 18.0f);
}

/// Deaths cost nothing.
void ScoreboardActorEntry::Refresh()
{
    // The names are bound by position, so they depend on the order of the members in score.
    const auto& [kills, deaths, flags, vehicles] = actor->score;
    nameText->text = Texts::Translate(actor->name); // monsters have names that differ by language
    kText->text = std::to_string(kills);
    dText->text = std::to_string(deaths);
    fText->text = std::to_string(flags);
    vText->text = std::to_string(vehicles);
    // 3 kills, 1 flag and 2 vehicles make 6.
    sortScore = kills + flags + vehicles;
}
