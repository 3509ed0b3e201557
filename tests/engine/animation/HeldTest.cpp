/*
 * Puts weapons together from the project's held templates and models and checks their animators
 * from outside, by the methods their clips call and by where the sight ends up. The loader plays
 * the part of the weapon's own script: it notes each call as a letter and, after the third round,
 * sets the parameter that lets the controller leave its reloading. Each weapon is built, run and
 * cleared away before the next one.
 */
#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/animation/Animator.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Register.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "game/Game.h"

#include <gtest/gtest.h>

namespace
{
/// Loads three rounds, as a weapon does with what its animator reports.
class Loader : public Behaviour
{
public:
    static void Describe(Class<Loader>& type)
    {
        type.Method("MotionDone", &Loader::MotionDone);
        type.Method("ReloadDone", &Loader::ReloadDone);
        type.Method("NewShell", &Loader::NewShell);
        type.Method("SpawnThrowable", &Loader::SpawnThrowable);
    }
    // The whole string is compared, so the flag drops exactly once, at the third round, and only
    // if no other call came between.
    void MotionDone()
    {
        heard += "m";
        if (heard == "mmm")
            GetComponent<Animator>().SetBool("reloading", false);
    }
    // Rounds put in one by one end with a trigger instead of a flag, again at exactly the third.
    void NewShell()
    {
        heard += "s";
        if (heard == "sss")
            GetComponent<Animator>().SetTrigger("reloadDone");
    }
    void ReloadDone() { heard += "R"; }
    void SpawnThrowable() { heard += "T"; }

    std::string heard;
};

// Lays a loader, some animator settings and the chain View, Gun, Model over the template of this
// kind. The weapon stands unturned at the origin, which the aiming test relies on.
GameObject& Hold(const std::string& kind, const std::string& model)
{
    return Instantiate(ReadTemplate(R"({ "use": "held/)" + kind + R"(", "components": { "Loader": {},
        "Animator": { "cullingMode": "CullCompletely", "floats": { "reload time": 1 } } },
        "children": [ { "name": "View", "children": [ { "name": "Gun", "children": [ { "name": "Model", "use": "models/)" +
                                        model + R"(" } ] } ] } ] })",
                                    kind));
}
} // namespace

TEST(Held, WeaponsHearWhatTheirReloadsAndThrowsDo)
{
    Game::Start(InProject("content"), false);
    Register<Loader>();
    struct Row
    {
        // "kind" picks the held template and "model" the weapon in it; two rows may share a kind
        // and still reload differently.
        const char *kind, *model;
        std::vector<NameHash> triggers;
        const char* heard;
    };
    // In "mmmR" three motions are reported, the loader clears "reloading", and only then
    // ReloadDone arrives. "sssR" goes the same way through "reloadDone". An empty string means
    // that no method of the loader may be called.
    for (const Row& row :
         {Row{"rifle", "ak47", {"reload"}, ""}, // the weapon itself knows how long that takes
          {"rifle", "kar98", {"reload", "reloading"}, "mmmR"},
          {"pistol", "usp", {"reload"}, ""},
          {"shells", "hunter", {"reload"}, "sssR"},
          {"launcher", "rpg7", {"reload"}, ""},
          {"throwable", "frag", {"throw"}, "T"},
          {"melee", "knife", {"fire"}, ""}})
    {
        GameObject& weapon = Hold(row.kind, row.model);
        Animator& animator = weapon.GetComponent<Animator>();
        animator.SetTrigger("unholster");
        // Gives the weapon time to be drawn, so that the triggers meet it at rest.
        Engine::Run(1);
        for (const NameHash trigger : row.triggers)
        {
            // A row does not say whether its name is a trigger or a bool, so both are tried; the
            // animator ignores a name of the wrong type.
            animator.SetTrigger(trigger);
            animator.SetBool(trigger, true);
        }
        Engine::Run(0.1f);
        // A tenth of a second in, the motion must have begun. Without this, a weapon that ignored
        // its trigger would pass wherever nothing is to be heard.
        EXPECT_NE(animator.GetStateName(), "hold") << row.kind;
        Engine::Run(5);
        EXPECT_EQ(weapon.GetComponent<Loader>().heard, row.heard) << row.kind;
        // Getting back to "hold" within 5 s also shows that the loader's answers ended the
        // repeated motions.
        EXPECT_EQ(animator.GetStateName(), "hold") << row.kind;
        World::Clear();
    }
}

TEST(Held, AimingBringsTheSightBeforeTheEye)
{
    Engine::Start(InProject("content"));
    Register<Loader>();
    for (const auto& [kind, model] :
         {std::pair{"rifle", "m4"}, {"rifle", "kar98"}, {"pistol", "usp"}, {"launcher", "rpg7"}})
    {
        GameObject& weapon = Hold(kind, model);
        // The path follows the children made in Hold; Sight itself comes with the model.
        const Transform& sight = *weapon.GetTransform().FindChild("View/Gun/Model/Sight");
        weapon.GetComponent<Animator>().SetBool("aim", true);
        Engine::Run(1);
        // With the weapon at the origin, world coordinates are those of the eye: the sight has to
        // be 20 cm straight ahead, within 5 mm, and turned by less than half a degree.
        EXPECT_LT(Distance(sight.GetPosition(), {0, 0, 0.2f}), 0.005f) << model;
        EXPECT_LT(Angle(sight.GetRotation(), {}), 0.5f) << model;
        World::Clear();
    }
}
