/*
 * Hands messages to a fixed set of KillIndicator rows, taken in turn. The static methods go
 * through instance and do nothing until Awake has set it. ShowMessage fills the row whose turn it
 * is, moves it to the front and lets Stack place them all.
 */
#include "ui/hud/KillIndicatorUi.h"

#include "core/ColorScheme.h"
#include "engine/audio/AudioSource.h"
#include "engine/ui/RectTransform.h"
#include "localisation/Texts.h"
#include "soldiers/Fighter.h"
#include "ui/hud/KillIndicator.h"
#include "ui/options/Options.h"

void KillIndicatorUi::Awake()
{
    instance = *this;
    indicators = GetGameObject().FindAllInChildren<KillIndicator>(true);
    audioSource = FindComponent<AudioSource>();
    // Comes last, since Hide needs both the instance and the list of rows.
    Hide();
}

// Only the name is coloured by team; the closing tag ends the colour after it.
void KillIndicatorUi::ShowActorMessage(const std::string& prefix, Fighter& actor)
{
    ShowMessage(prefix + " " + ColorScheme::RichTextColorTagOfTeam(actor.team, {1, 1, 1, 1}, 0.7f) +
                Texts::GetValue(actor.name) + "</color>");
}

void KillIndicatorUi::ShowMessage(const std::string& message)
{
    if (!instance || !Options::GetToggle(OptionToggle::KillIndicator))
        return;
    KillIndicator& row = *instance->indicators.at(instance->index);
    row.ShowMessage(message);
    // Stack goes by sibling order, so the first child lands at height 0, the next at 37, then 74.
    // The row next in turn is the one moved to the front longest ago.
    row.GetTransform().SetSiblingIndex(0);
    instance->Stack();
    instance->index = (instance->index + 1) % instance->indicators.size();
}

/// The newest lies at the bottom, the others above it.
void KillIndicatorUi::Stack() const
{
    constexpr float distance = 37; // units
    float height = 0;
    for (Transform* const row : GetTransform().GetChildren())
        if (row->FindComponent<KillIndicator>())
        {
            RectTransform::Cast(row)->SetAnchoredPosition({0, height});
            height += distance;
        }
}

void KillIndicatorUi::PlayKillChime()
{
    if (instance && Options::GetToggle(OptionToggle::KillIndicator))
        instance->audioSource->Play();
}

void KillIndicatorUi::Hide()
{
    if (!instance)
        return;
    for (const Ref<KillIndicator>& row : instance->indicators)
        row->Hide();
}
