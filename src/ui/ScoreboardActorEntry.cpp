/*
 * Fills one scoreboard row and keeps its score current. SetActor ties the row to a soldier, and
 * Count then changes one number, writes it to its text and has ScoreboardUi put the row in its
 * place.
 */
#include "ui/ScoreboardActorEntry.h"

#include "core/soldier/Actor.h"
#include "engine/scene/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/ScoreboardUi.h"

void ScoreboardActorEntry::Describe(Class<ScoreboardActorEntry>& type)
{
    type.Field("nameText", &ScoreboardActorEntry::nameText);
    type.Field("kText", &ScoreboardActorEntry::kText);
    type.Field("dText", &ScoreboardActorEntry::dText);
    type.Field("fText", &ScoreboardActorEntry::fText);
    type.Field("vText", &ScoreboardActorEntry::vText);
}

void ScoreboardActorEntry::SetActor(Actor& soldier)
{
    actor = soldier;
    nameText->text = soldier.name;
}

void ScoreboardActorEntry::EnableHighlight()
{
    GetComponent<Image>().SetEnabled(true);
}

/// Deaths cost nothing.
void ScoreboardActorEntry::Count(int& number, const Ref<Text>& text, int change)
{
    // Changed first, as number may be one of the three summed below: k 2, f 1 and v 0 give 3, and
    // raising k by one makes it 4.
    number += change;
    text->text = std::to_string(number);
    sortScore = k + f + v;
    ScoreboardUi::Sort(*this);
}
