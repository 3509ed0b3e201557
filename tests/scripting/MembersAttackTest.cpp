/*
 * Fuzzes the script bindings: random Lua calls, made from the members in the type registry, run in
 * a live battle, and afterwards a script of another mod must still work. The text in tools runs
 * first in each world, since the expressions in the tables below name the globals it sets. An
 * Attacker gathers the members and writes pieces of script from them, and ScriptWorld runs one
 * piece per frame. A second test unparents and destroys random objects while keys are pressed.
 */
#include "scripting/ScriptWorld.h"

#include "battle/GameModeParameters.h"
#include "engine/content/Content.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "game/GameManager.h"
#include "scripting/Limits.h"
#include "scripting/TypeRegistry.h"

#include <cstdlib>
#include <random>

namespace
{
// Names without local are globals on purpose: each later piece is a chunk of its own and couldn't
// see this one's locals. ann and bob are written ahead of the text by ScriptWorld::Run. The
// gallery has to be instantiated before this runs, or Find has nothing to search.
constexpr const char* tools = R"(
    zoo = GameObject("Zoo", {Camera, Light, AudioSource, MeshRenderer, ParticleSystem, BoxCollider, Rigidbody,
        Animator})
    line = GameObject("Line", {LineRenderer, SphereCollider, CapsuleCollider})
    gone = GameObject("Gone")
    cube = GameObject.CreatePrimitive(PrimitiveType.Cube)
    mesh = Mesh()
    mesh.vertices = {Vector3.zero, Vector3.up, Vector3.right}
    mesh.triangles = {0, 1, 2}
    made = {Camera(), Renderer(), AudioSource()}
    loop = {} loop.loop = loop

    local function Bring(prefab, x)
        local made = GameObject.Instantiate(prefab)
        made.transform.position = Vector3(x, 1, 0)
        return made
    end
    local function GetVehicle(type) return VehicleSpawner.GetPrefab(Team.Blue, VehicleSpawnType[type]) end
    jeep, tank, heli = Bring(GetVehicle("Jeep"), 0), Bring(GetVehicle("Tank"), 20), Bring(GetVehicle("AttackHelicopter"), 40)
    plane, boat = Bring(GetVehicle("AttackPlane"), 60), Bring(GetVehicle("Rhib"), 80)
    template = GetVehicle("Apc"):GetComponentInChildren(Vehicle)
    gun = heli:GetComponentInChildren(MountedWeapon)
    turret = tank:GetComponentInChildren(MountedStabilizedTurret)
    places = GameObject("Places", {VehicleSpawner, TurretSpawner, Ladder, SpawnPoint, Projectile})
    order = Order.Create(OrderType.Attack, ActorManager.spawnPoints[1], ActorManager.spawnPoints[2])
    squad = Squad.Create({ann, bob})
    skin, part = ActorSkin(), MeshSkin(mesh, {}, 0)
    skin.armSkin = part
    ann.aiController.enabled, bob.aiController.enabled = true, true
    gallery = GameObject.Find('Gallery(Clone)')
    function Find(kind) return gallery:GetComponentInChildren(kind) end
    radio = GameObject("Radio", {SoundBank, AudioSource, DataContainer, TextMeshPro})
    filter, filter3 = MeanFilter(5), MeanFilterVector3(5)
    if not Player.isSpectator then Player.actor:SpawnAt(Vector3(0, 0, -30)) end
)";

/// What gives scripts an object of each type. All other types are asked themselves.
const std::map<std::string, std::string> examples{
    {"Actor", "ann"},
    {"AiActorController", "ann.aiController"},
    {"Weapon", "ann.activeWeapon"},
    {"Transform", "zoo.transform"},
    {"GameObject", "zoo"},
    {"MonoBehaviour", "self.script"},
    {"ScriptedBehaviour", "self.script"},
    {"Renderer", "cube:GetComponent(Renderer)"},
    {"Material", "cube:GetComponent(Renderer).material"},
    {"Mesh", "mesh"},
    {"ScriptEvent", "GameEvents.onActorDied"},
    {"SkinnedMeshRenderer", "ann.gameObject:GetComponentInChildren(SkinnedMeshRenderer)"},
    {"RaycastHit", "RaycastHit()"},
    {"Vector2", "Vector2.one"},
    {"Vector3", "Vector3.one"},
    {"Vector4", "Vector4.one"},
    {"Color", "Color.red"},
    {"Quaternion", "Quaternion.identity"},
    {"Matrix4x4", "Matrix4x4.identity"},
    {"Bounds", "Bounds(Vector3.zero, Vector3.one)"},
    {"Ray", "Ray(Vector3.zero, Vector3.up)"},
    {"Plane", "Plane(Vector3.up, 1)"},
    {"DamageInfo", "DamageInfo()"},
    {"FollowupSpread", "ann.activeWeapon.followupSpread"},
    {"WeaponEntry", "ann.activeWeapon.weaponEntry"},
    {"LoadoutSet", "LoadoutSet()"},
    {"LoadoutPickStrategy", "LoadoutPickStrategy()"},
    {"MountedWeapon", "gun"},
    {"MountedStabilizedTurret", "turret"},
    {"Vehicle", "jeep:GetComponent(Vehicle)"},
    {"Car", "tank:GetComponent(Car)"},
    {"Helicopter", "heli:GetComponent(Helicopter)"},
    {"Airplane", "plane:GetComponent(Airplane)"},
    {"Boat", "boat:GetComponent(Boat)"},
    {"AnimationDrivenVehicle", "AnimationDrivenVehicle()"},
    {"Seat", "jeep:GetComponent(Vehicle).seats[1]"},
    {"Squad", "(ann.squad or squad)"},
    {"Order", "order"},
    {"SpawnPoint", "ActorManager.spawnPoints[1]"},
    {"CapturePoint", "ActorManager.capturePoints[2]"},
    {"ActorSkin", "skin"},
    {"MeshSkin", "part"},
    {"Canvas", "Find(Canvas)"},
    {"CanvasGroup", "Find(CanvasGroup)"},
    {"RectTransform", "Find(Text).rectTransform"},
    {"Text", "Find(Text)"},
    {"TextMeshProUGUI", "Find(TextMeshProUGUI)"},
    {"Image", "Find(Image)"},
    {"RawImage", "Find(RawImage)"},
    {"Button", "Find(Button)"},
    {"Toggle", "Find(Toggle)"},
    {"Slider", "Find(Slider)"},
    {"Dropdown", "Find(Dropdown)"},
    {"InputField", "Find(InputField)"},
    {"ScrollRect", "Find(ScrollRect)"},
    {"SoundBank", "radio:GetComponent(SoundBank)"},
    {"DataContainer", "radio:GetComponent(DataContainer)"},
    {"TextMeshPro", "radio:GetComponent(TextMeshPro)"},
    {"MeanFilter", "filter"},
    {"MeanFilterVector3", "filter3"},
};

// Lua expressions, evaluated when the script runs. 0/0 gives NaN and 1/0 infinity; 2^31 is one
// more than a signed 32-bit integer holds, and beyond 2^53 a double skips whole numbers. 1e38
// still fits a float, but its square doesn't.
const std::vector<std::string> numbers{"0",   "1",    "-1",   "2",     "7",    "0.5",  "100", "0/0",
                                       "1/0", "-1/0", "1e38", "-1e38", "2^31", "2^53", "-7",  "1e-30"};
const std::vector<std::string> texts{"''",      "'text'", "('x'):rep(30000)", "'Update'", "'_Color'",
                                     "'../..'", "'%s%n'"};
// loop contains itself under a key, so code that follows tables without a limit never comes back
// from it.
const std::vector<std::string> lists{"{}",
                                     "{1, 2, 3}",
                                     "{Vector3.one, Vector3.up, Vector3.zero}",
                                     "{0/0}",
                                     "loop",
                                     "{0, 1, 2}",
                                     "{'a'}",
                                     "{zoo.transform}",
                                     "{Vector2.one}",
                                     "{ann, ann, bob}"};
// Values of many types, and odd ones of the right type: gone is destroyed before the attacks
// begin, template belongs to a prefab and not to a vehicle in the world, and Actor and Camera are
// the types themselves.
const std::vector<std::string> others{"nil",
                                      "true",
                                      "false",
                                      "self",
                                      "print",
                                      "Vector3.one",
                                      "Vector3.one * 1e30",
                                      "Vector3.zero / 0",
                                      "Vector3.zero",
                                      "Vector2.one",
                                      "Vector4.one",
                                      "Color.red",
                                      "Quaternion()",
                                      "Quaternion.identity",
                                      "Matrix4x4()",
                                      "Bounds()",
                                      "Ray()",
                                      "Ray(Vector3.up, Vector3.down)",
                                      "RaycastHit()",
                                      "ann",
                                      "bob",
                                      "zoo",
                                      "gone",
                                      "zoo.transform",
                                      "cube",
                                      "mesh",
                                      "made[1]",
                                      "made[2]",
                                      "Actor",
                                      "Camera",
                                      "Team.Neutral",
                                      "Team.Red",
                                      "DamageInfo()",
                                      "jeep:GetComponent(Vehicle)",
                                      "heli:GetComponent(Vehicle).seats[1]",
                                      "gun",
                                      "Car()",
                                      "template",
                                      "MountedStabilizedTurret()",
                                      "squad",
                                      "order",
                                      "skin",
                                      "LoadoutSet()",
                                      "ann.activeWeapon",
                                      "ActorManager.spawnPoints[2]",
                                      "cube:GetComponent(Renderer).material"};

/// Scripts that use every member in every wrong way.
class Attacker
{
public:
    explicit Attacker(int seed) : random(seed) {}

    // Must run before Write, as Pick can't choose from an empty list. The targets hold plain
    // pointers into the registry, so they are gathered anew for each world.
    void LearnMembers()
    {
        targets.clear();
        // Each type has two sides: its own members are used on an object, those of its handle on
        // the type's name. Other types than global ones are left out, as the scripts reach types
        // by name; a global one needs a handle, which is followed here without a check.
        for (const ScriptType& type : GetScriptTypes())
            for (const ScriptType* side : {&type, static_cast<const ScriptType*>(type.handle)})
                if (type.isGlobal)
                    for (const Member& member : side->members)
                        if (member.name)
                            targets.push_back({type.name, &member, side == type.handle});
    }

    // Each call has its own pcall, so an error ends that call and the next still runs. A syntax
    // error would lose all twelve, so WriteCall has to give well-formed Lua whatever it picks.
    std::string Write()
    {
        std::string text;
        for (int i = 0; i < 12; ++i)
            text += "pcall(function() " + WriteCall() + " end)\n";
        return text;
    }

private:
    struct Target
    {
        std::string type;
        const Member* member;
        bool isStatic;
    };

    // From 0 to count - 1; count must not be 0. As a condition, Pick(3) holds two times in three
    // and Pick(8) == 0 once in eight.
    int Pick(std::size_t count) { return static_cast<int>(random() % count); }
    const std::string& PickFrom(const std::vector<std::string>& choice)
    {
        return choice[Pick(choice.size())];
    }

    /// Mostly one that gets past the first look.
    std::string PickArgument(const Parameter* wanted)
    {
        // A surplus argument has no parameter and comes here too. The chances are 1/2 for others,
        // 1/4 for numbers and 1/8 each for texts and lists.
        if (!wanted || Pick(8) == 0)
            return PickFrom(Pick(2) ? others : Pick(2) ? numbers : Pick(2) ? texts : lists);
        const auto example = wanted->type ? examples.find((*wanted->type)->name) : examples.end();
        // With the one in eight above, a parameter whose type has an example gets it in 7/8 * 2/3
        // = 7/12 of the cases. Otherwise the switch chooses by kind.
        if (example != examples.end() && Pick(3))
            return example->second;
        switch (wanted->takes)
        {
        case Takes::Boolean:
            return Pick(2) ? "true" : "false";
        case Takes::Number:
        case Takes::WholeNumber:
        case Takes::Enum:
        case Takes::Result:
            return PickFrom(numbers);
        case Takes::Text:
        case Takes::Name:
            return PickFrom(texts);
        case Takes::List:
        case Takes::Table:
            return PickFrom(lists);
        default:
            return PickFrom(others);
        }
    }

    std::string WriteCall()
    {
        // A property that can only be read is drawn again, but just once, so such members stay
        // possible: if they were half of all targets, they would be a quarter of the calls.
        std::size_t chosen = Pick(targets.size());
        if (targets[chosen].member->get && !targets[chosen].member->set)
            chosen = Pick(targets.size()); // others do more
        const Target& target = targets[chosen];
        const auto example = examples.find(target.type);
        const std::string name = target.member->name;
        // Without an example, the objects from tools are asked for the component in turn. If none
        // has it, o is nil, and using it raises an error that the pcall in Write catches.
        const std::string owner = target.isStatic ? target.type
                                  : example != examples.end()
                                      ? example->second
                                      : "(zoo:GetComponent(" + target.type + ") or line:GetComponent(" +
                                            target.type + ") or places:GetComponent(" + target.type + "))";
        if (target.member->get && target.member->set && Pick(2))
            return "local o = " + owner + " o." + name + " = " + PickArgument(target.member->set->parameters);
        if (target.member->get)
            return "local o = " + owner + " local x = tostring(o." + name + ")";
        const Function* form = target.member->forms;
        // What has no getter is called as a method and must have at least one form. Each form but
        // the last is taken half the time it is reached: three forms get 1/2, 1/4 and 1/4.
        while (form->next && Pick(2))
            form = form->next;
        std::string list;
        // Once in eight there is one argument too many, for which PickArgument gets null. There
        // are never too few, though nil may be among them.
        for (int i = 0, count = form->count + (Pick(8) == 0); i < count; ++i)
            list += (i ? ", " : "") + PickArgument(i < form->count ? &form->parameters[i] : nullptr);
        return "local o = " + owner + " local x = o." + name + "(" + list + ")";
    }

    std::vector<Target> targets;
    std::minstd_rand random;
};
} // namespace

/// After each of them the game goes on, and so does a script that has done nothing wrong.
TEST(Scripting, NoMemberHarmsTheGame)
{
    // The number of worlds; setting it also prints each script. Text that isn't a number counts as
    // 0, and then no world is made.
    const char* const more = std::getenv("ATTACKS"); // of many more, now and then
    const int worlds = more ? std::atoi(more) : 10;
    constexpr int scripts = 100;
    // One generator serves all worlds, so to repeat what happened in a late world, run the same
    // number of worlds from the start.
    Attacker attacker(worlds);
    for (int i = 0; i < worlds; ++i)
    {
        GameModeParameters parameters = TestLevel::GetParameters();
        parameters.playerTeam = i % 2 ? 0 : GameManager::SPECTATOR_TEAM;
        ScriptWorld world(parameters);
        Instantiate(Content::Get<GameObject>("ui/gallery"));
        attacker.LearnMembers();
        // If tools stopped halfway, the names it had yet to set would be nil, and many attacks
        // would fail before they reached a member.
        EXPECT_EQ(world.Run(tools), "");
        // It belongs to another mod than the attacks. Each of the 100 scripts is followed by one
        // frame, so its beats must pass 99, and Vector3.up shows whether an attack has changed a
        // value that scripts share.
        ScriptWorld::Add("Innocent", R"(
            local Innocent = behaviour("Innocent")
            function Innocent:Update() self.beats = (self.beats or 0) + 1 end
            function Innocent:OnDisable() print(self.beats > 99, Vector3.up) end)",
                         "mods/two");
        world.Run("GameObject.Destroy(gone)");
        for (int script = 0; script < scripts; ++script)
        {
            const std::string text = attacker.Write();
            // Printed before it runs, so that after a crash the last script shown is the one to
            // look at. It is passed as an argument because it may itself contain '%s%n'.
            if (more)
                std::fprintf(stderr, "--- %d\n%s", script, text.c_str());
            world.Run(text);
            ScriptWorld::RunFrames(1);
        }
        // Empties the log, so that what is read below comes from the OnDisable that
        // SetActive(false) sets off.
        world.GetWords();
        const Ref<GameObject> innocent = GameObject::Find("Innocent");
        if (innocent) // who may have been destroyed: mods can do that to each other
            innocent->SetActive(false);
        EXPECT_EQ(world.GetWords(), innocent ? "true\t(0.0, 1.0, 0.0)" : "");
    }
}

/// Scripts find each piece of whatever is there, and may take it out of its place or destroy it. Meanwhile
/// the player tries everything.
TEST(Scripting, AnythingCanBeTakenApart)
{
    constexpr KeyCode keys[]{KeyCode::Return, KeyCode::Tab,    KeyCode::M, KeyCode::B, KeyCode::G,
                             KeyCode::Escape, KeyCode::Mouse0, KeyCode::F, KeyCode::V, KeyCode::W};
    const char* const more = std::getenv("ATTACKS");
    for (int worlds = more ? std::atoi(more) : 2; worlds > 0; --worlds)
    {
        GameModeParameters parameters = TestLevel::GetParameters();
        parameters.playerTeam = 0;
        ScriptWorld world(parameters);
        Instantiate(Content::Get<GameObject>("ui/gallery"));
        EXPECT_EQ(world.Run(tools), "");
        for (int i = 0; i < 50; ++i)
        {
            // Of 1000 transforms, about ten lose their parent and one its object in each round.
            // There is no pcall: an error ends this round's loop, and the next round searches
            // afresh.
            world.Run("for _, part in ipairs(GameObject.FindObjectsOfType(Transform)) do "
                      "if Random.value < 0.01 then part.parent = nil end "
                      "if Random.value < 0.001 then GameObject.Destroy(part.gameObject) end end");
            const KeyCode key = keys[Random::RangeInt(0, std::size(keys))];
            // Held for two frames and up for one, so the game meets the press, the holding and the
            // release. Fifty rounds make 150 frames, or 2.5 seconds of play.
            Input::Press(key);
            ScriptWorld::RunFrames(2);
            Input::Release(key);
            ScriptWorld::RunFrames(1);
        }
    }
}
