/*
 * Turns each word of the command line into a function that is run later with the photographer.
 * ReadStep recognises pictures, keys, measuring and playing by itself, looks up other words in two
 * tables, one for names and one for numbers, and takes what is left as seconds to wait. Keys and
 * numbers are read at once, so a wrong word is refused before the battle instead of in its midst.
 * DescribeSteps builds the help from the same tables, so a new entry there is both understood and
 * explained.
 */
#include "Steps.h"

#include "Campaigner.h"
#include "Deeds.h"
#include "Meddler.h"
#include "Photographer.h"
#include "Recorder.h"
#include "support/Thumb.h"

#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/input/Input.h"
#include "engine/platform/CommandLine.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/types/EnumNames.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "modes/GameModeBase.h"
#include "ui/map/StrategyUi.h"

#include <fmt/format.h>

#include <algorithm>

namespace
{
using Numbers = std::vector<float>;

/// A click or a touch, in pixels from the upper left corner.
void Point(const Numbers& at, InputEvent event, KeyCode button)
{
    Canvas::ArrangeAll(); // as every drawn frame does
    // Words count y from above, the engine from below: on a screen 720 high, 20 becomes 700.
    event.position = {at[0], Screen::size.y - at[1]};
    event.isDown = true;
    Input::Inject(event);
    // The mouse event only brings the pointer there; its button is a key of its own. A touch
    // carries isDown itself.
    if (event.kind == InputEvent::Mouse)
        Input::Press(button);
    // Time has to pass between down and up, so that the game sees both.
    Engine::Run(0.05f);
    event.isDown = false;
    Input::Inject(event);
    if (event.kind == InputEvent::Mouse)
        Input::Release(button);
    Engine::Run(0.05f);
}

/// A word that may be followed by a colon and numbers.
struct Deed
{
    // ReadStep counts the commas in form to know how many numbers to ask for: "X,Y" has one and
    // needs two, an empty form needs none. It has to fit the indices used in go, which checks
    // nothing.
    const char *name, *form; // the latter with as many commas as the numbers have
    const char* help;
    void (*go)(const Numbers& n);
};
const Deed deeds[]{
    {"turn", "X,Y", "moves the mouse by pixels",
     [](const Numbers& n) {
         Input::Inject({.kind = InputEvent::Mouse, .moved = {n[0], n[1]}});
     }},
    {"click", "X,Y", "with the mouse, pixels from the upper left corner",
     [](const Numbers& n) { Point(n, {.kind = InputEvent::Mouse}, KeyCode::Mouse0); }},
    {"menu", "X,Y", "the same with the right button",
     [](const Numbers& n) { Point(n, {.kind = InputEvent::Mouse}, KeyCode::Mouse1); }},
    {"move", "X,Y", "brings the mouse there",
     [](const Numbers& n) {
         Deeds::MoveMouse({n[0], Screen::size.y - n[1]});
     }},
    {"drag", "X,Y,X,Y", "pulls from one place to another with the left button",
     [](const Numbers& n) {
         Deeds::Drag({n[0], Screen::size.y - n[1]}, {n[2], Screen::size.y - n[3]});
     }},
    {"finger", "X,Y", "the same with a finger",
     [](const Numbers& n) { Point(n, {.kind = InputEvent::Touch, .number = 1}, KeyCode::None); }},
    {"at", "X,Y,Z,YAW", "puts him elsewhere",
     [](const Numbers& n) {
         Deeds::PutAt({n[0], n[1], n[2]}, n[3]);
     }},
    {"where", "", "says where he is, as \"at\" takes it", [](const Numbers&) { Deeds::PrintPlace(); }},
    {"fight", "", "brings him to the front", [](const Numbers&) { Deeds::JoinFight(); }},
    {"hunt", "SECONDS", "aims and fires at whomever he sees", [](const Numbers& n) { Deeds::Hunt(n[0]); }},
    {"ghost", "SECONDS", "fights the ghost at its end", [](const Numbers& n) { Deeds::FightGhost(n[0]); }},
    {"operation", "SECONDS", "leads the special operation, or plays the haunted night",
     [](const Numbers& n) { Deeds::LeadOperation(n[0]); }},
    {"task", "METRES", "brings him so near to the first task of a special operation",
     [](const Numbers& n) { Deeds::ApproachTask(n[0]); }},
    {"lights", "SECONDS", "follows the trail of a haunted night to its end",
     [](const Numbers& n) { Deeds::FollowLights(n[0]); }},
    {"die", "", "has the nearest enemy kill him", [](const Numbers&) { Deeds::Die(); }},
    {"squad", "COUNT", "has so many comrades follow him",
     [](const Numbers& n) { Deeds::GatherSquad(static_cast<int>(n[0])); }},
    {"searched", "", "lets enemies begin to make him out", [](const Numbers&) { Deeds::LetEnemiesSearch(); }},
    {"objectives", "", "gives him something to do at every place",
     [](const Numbers&) { Deeds::SetObjectives(); }},
    {"map", "", "opens or closes the squad's map",
     [](const Numbers&) { StrategyUi::IsOpen() ? StrategyUi::Hide() : StrategyUi::Show(); }},
    {"board", "SEAT", "puts him into that seat of the nearest vehicle, from 0",
     [](const Numbers& n) { Deeds::Board(static_cast<int>(n[0])); }},
    {"steer", "X,Y,SECONDS", "moves the mouse by so many pixels a second",
     [](const Numbers& n) {
         Deeds::Steer({n[0], n[1]}, n[2]);
     }},
    {"stick", "AXIS,VALUE", "moves an axis of a joystick, from 1",
     [](const Numbers& n) {
         // People count axes from 1 and the event from 0: "stick:2,0.5" sets number 1 to 0.5.
         Input::Inject({.kind = InputEvent::Stick, .number = static_cast<int>(n[0]) - 1, .value = n[1]});
     }},
    {"meddle", "SECONDS", "clicks, pulls and types at random, as a child does, and says what",
     [](const Numbers& n) { Meddler::Meddle(n[0]); }},
    {"wreck", "", "blows up the nearest vehicle", [](const Numbers&) { Deeds::WreckVehicle(); }},
    {"hit", "", "has an enemy hit his vehicle", [](const Numbers&) { Deeds::HitVehicle(); }},
    {"win", "TEAM", "ends the battle",
     [](const Numbers& n) { GameModeBase::instance->Win(static_cast<int>(n[0])); }},
};

/// A word that is followed by a colon and a name.
struct NamedDeed
{
    // The text behind the colon is handed over as it stands, even if it is empty.
    const char *name, *form, *help;
    void (*go)(const std::string& name);
};
// Searched before the table of numbers, so a name that stood in both would be found here.
const NamedDeed namedDeeds[]{
    {"tap", "CONTROL", "touches it, as Run",
     [](const std::string& control) {
         // The controls have to be shown before a thumb can find one by name.
         Thumb::ShowControls();
         Thumb(1).Tap(control);
     }},
    {"write", "TEXT", "types it where the cursor is",
     [](const std::string& text) {
         Input::Inject({.kind = InputEvent::Text, .text = text});
         Engine::Run(0.05f);
     }},
    {"press", "WIDGET", "clicks on it, by its name or the end of its path", Deeds::Press},
    {"mount", "VEHICLE", "puts him at the controls of a new one, as jeep", Deeds::Mount},
    {"give", "WEAPON",
     "puts it into his hands, or gear into his last place, as ak47 or a mod's \"Storm Rifle\"", Deeds::Give},
    {"record", "NAME.wav", "writes what he hears from now on", Recorder::Start},
    {"add", "TEMPLATE", "puts it into the level, as tests/field-medic",
     [](const std::string& path) { Instantiate(Content::Get<GameObject>(path)); }},
};

KeyCode ReadKey(const std::string& name)
{
    // The spelling must match exactly, capitals included.
    for (const EnumType::Value& key : NamesOf<KeyCode>())
        if (name == key.name)
            return static_cast<KeyCode>(key.value);
    throw CommandLine::Refusal("there is no key " + name +
                               ", but there are W, Mouse0, Space, LeftShift, F1 and so on");
}
} // namespace

Step ReadStep(const std::string& word)
{
    // Tested first, so any word with this ending is a file, whatever it begins with.
    if (word.ends_with(".png"))
        return [=](Photographer& photographer) { photographer.Shoot(word); };
    // The key is looked up now and only its code is kept, so a wrong name is refused while
    // reading. The key stays down until a step with a minus releases it.
    if (word.starts_with('+'))
        return [key = ReadKey(word.substr(1))](Photographer&) { Input::Press(key); };
    if (word.starts_with('-'))
        return [key = ReadKey(word.substr(1))](Photographer&) { Input::Release(key); };

    // Without a colon find gives npos, which min cuts to the length of the word. So "hunt:5" gives
    // "hunt" and "5", while "die" gives "die" and, from min(4, 3), an empty value.
    const std::size_t colon = std::min(word.find(':'), word.size());
    const std::string name = word.substr(0, colon), value = word.substr(std::min(colon + 1, word.size()));
    if (name == "frames")
        return [n = CommandLine::ReadNumbers(value, 1)](Photographer& photographer) {
            photographer.Measure(static_cast<int>(n[0]));
        };
    if (name == "play")
        return [n = CommandLine::ReadNumbers(value, 2)](Photographer& photographer) {
            // The campaigner lives for this step only, so each one counts deaths and kills from
            // zero. Skill is given in hundredths: "play:60,20" plays for 60 seconds with 0.2.
            Campaigner(photographer, n[1] / 100).Play(n[0]);
        };
    // The step keeps a pointer into the table, which lasts as long as the program.
    if (const auto deed = std::ranges::find(namedDeeds, name, &NamedDeed::name); deed != std::end(namedDeeds))
        return [=](Photographer&) { deed->go(value); };
    if (const auto deed = std::ranges::find(deeds, name, &Deed::name); deed != std::end(deeds))
    {
        const std::string form = deed->form;
        // "X,Y,X,Y" has three commas and so asks for four numbers. A deed without a form ignores
        // whatever follows the colon.
        const Numbers numbers =
            form.empty() ? Numbers() : CommandLine::ReadNumbers(value, std::ranges::count(form, ',') + 1);
        return [=](Photographer&) { deed->go(numbers); };
    }
    // Whatever doesn't begin like a number is unknown by now. An empty word ends up here too, as
    // its word[0] is the closing zero character.
    if (std::string("0123456789.").find(word[0]) == std::string::npos)
        throw CommandLine::Refusal("there is no step " + word + "; --help lists them");
    // A bare number lets the game run for so many seconds: "2.5" for two and a half.
    return [n = CommandLine::ReadNumbers(word, 1)](Photographer&) { Engine::Run(n[0]); };
}

std::string DescribeSteps()
{
    std::string text;
    // Name and form are padded to 18 characters so that the explanations stand in one column; a
    // longer one pushes its own to the right.
    const auto add = [&](const std::string& name, const std::string& form, const char* help) {
        text += fmt::format("\n      {:18} {}", form.empty() ? name : name + ":" + form, help);
    };
    // These words are handled by ReadStep itself and stand in no table, so their help has to be
    // kept in step by hand.
    add("+KEY -KEY", "", "presses and releases a key or mouse button");
    add("2.5", "", "lets so many seconds pass");
    add("NAME.png", "", "draws what he sees");
    add("frames", "COUNT", "measures so many pictures");
    add("play", "SECONDS,SKILL",
        "fights for places by mouse and keys, like a newcomer (20) or a machine (100);");
    // An empty name continues the explanation of the line above in the same column.
    add("", "", "says when he first hits an enemy, draws and explains each of his deaths");
    for (const Deed& deed : deeds)
        add(deed.name, deed.form, deed.help);
    for (const NamedDeed& deed : namedDeeds)
        add(deed.name, deed.form, deed.help);
    return text;
}
