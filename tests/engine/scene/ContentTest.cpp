/*
 * Writes small JSON files into a throwaway game folder and a mod folder, loads them through
 * Content and Scene, and compares what comes out: objects, references, messages and the order of
 * callbacks. The fixture points the engine at these folders before a test's body runs and puts the
 * usual data folder back afterwards. Callback order is read from the shared diary, to which Guest
 * and a scene listener append. Scene changes take effect while a frame runs, so the scene tests
 * act first, call Run and then look.
 */
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/files/ContentError.h"
#include "engine/files/Folders.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"

#include "Witness.h"

#include <filesystem>
#include <fstream>

namespace
{
/// Points at things of several kinds.
class Sign : public Behaviour
{
public:
    static void Describe(Class<Sign>& type)
    {
        // These strings are the names that the JSON below uses and that the expected messages
        // quote, so renaming one means changing both.
        type.Field("to", &Sign::to);
        type.Field("witness", &Sign::witness);
        type.Field("height", &Sign::height);
        type.Field("count", &Sign::count);
        type.Field("mask", &Sign::mask);
    }
    Ref<GameObject> to;
    Ref<Witness> witness;
    float height = 1;
    int count = 1;
    unsigned mask = 1;
};

class Guest : public Behaviour
{
public:
    // For a guest called a, the diary gets +a on waking, !a on starting and -a on going, which is
    // how the expected texts of the scene steps tell the three apart.
    void Awake() override { diary += "+" + GetGameObject().name + " "; }
    void Start() override { diary += "!" + GetGameObject().name + " "; }
    void OnDestroy() override { diary += "-" + GetGameObject().name + " "; }
};

/// The game's content folder and a mod's, written by the tests.
class ContentTest : public WitnessTest
{
protected:
    ContentTest()
    {
        Register<Sign>();
        Register<Guest>();
        Folders::SetData(folder + "/game");
        Content::AddFolder("mods/desert", folder + "/desert");
    }
    // Runs before the base destructor clears the world, so the mod's folder is taken from Content
    // while objects of the test may still exist. The files are deleted last, when neither Content
    // nor Folders points at them any more.
    ~ContentTest() override
    {
        Content::RemoveFolder("mods/desert");
        Folders::SetData(usualFolder);
        std::filesystem::remove_all(folder);
    }

    void Write(const std::string& file, const std::string& text)
    {
        // The parent folders are made first because opening a stream creates a file but no
        // folders. The stream is a temporary, so the text is flushed and the file closed before
        // Write returns and a test loads it.
        const std::filesystem::path path = folder + "/" + file;
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }
    // Gives the message of a ContentError, or "none" if the work succeeds, so that a missing error
    // shows up as a plain text difference. Exceptions of other types pass through and fail the
    // test.
    static std::string FindFault(const std::function<void()>& work)
    {
        try
        {
            work();
        }
        catch (const ContentError& error)
        {
            return error.what();
        }
        return "none";
    }

    // Both are initialised before the constructor's body calls SetData; usualFolder would
    // otherwise remember the test's own folder and the destructor would restore the wrong one.
    const std::string folder = Folders::GetPersistent() + "/content", usualFolder = Folders::GetData();
};
} // namespace

TEST_F(ContentTest, AModsFilesMeanItsOwnThingsFirst)
{
    Write("game/test/barrel.json", R"({"name": "barrel"})");
    Write("game/test/sight.json", R"({"name": "sight"})");
    Write("desert/test/barrel.json", R"({"name": "sandy barrel"})");
    // Inside the mod, test/barrel exists in both folders and means the mod's, while test/sight
    // exists only in the game and is found there. The gun's own Sign overrides nothing in the
    // child that comes from the base, so the two signs show one case each.
    Write("desert/test/base.json",
          R"({"children": [{"name": "Sign", "components": {"Sign": {"to": "content:test/barrel"}}}]})");
    Write("desert/gun.json",
          R"({"use": "test/base", "name": "gun", "components": {"Sign": {"to": "content:test/sight"}}})");

    const GameObject& gun = Content::Get<GameObject>("mods/desert/gun");
    EXPECT_EQ(&gun, Content::Find("mods/desert/gun")) << "loaded once";
    EXPECT_EQ(gun.GetComponent<Sign>().to->name, "sight");
    const Ref<GameObject> barrel = gun.GetTransform().FindChild("Sign")->GetComponent<Sign>().to;
    EXPECT_EQ(barrel->name, "sandy barrel");
    EXPECT_EQ(Content::Get<GameObject>("test/barrel").name, "barrel");

    // The file is empty because only its existence matters: a text that names a file of the mod by
    // content: gets the mod's folder put into its path, even in a plain name.
    Write("desert/ways.bytes", "");
    Write("desert/level.json", R"({"name": "content:ways.bytes"})");
    EXPECT_EQ(Content::Get<GameObject>("mods/desert/level").name, "content:mods/desert/ways.bytes")
        << "a file that somebody else reads";

    // Removing the folder also ends the objects loaded from it. Only the Ref can tell; the plain
    // reference gun is not touched past this point.
    Content::RemoveFolder("mods/desert");
    EXPECT_FALSE(barrel);
    EXPECT_FALSE(Content::Find("mods/desert/gun"));
}

TEST_F(ContentTest, UnusableFilesSayWhatIsWrongAndWhereAndChangeNothing)
{
    Write("game/test/good.json", R"({"name": "Good"})");
    Write("game/test/loop.json", R"({"name": "Loop", "components": {"Sign": {"to": "content:test/back"}}})");
    Write("game/test/back.json", R"({"name": "Back", "components": {"Sign": {"to": "content:test/loop"}}})");
    Write("game/test/self.json", R"({"use": "test/self"})");
    Write("game/test/cut.json", R"({"name": "Cut", "children": [{"na)");
    // Lies beside the game folder and not in it, so the case with content:../secret names a file
    // that does exist and still has to find nothing.
    Write("secret.json", R"({"name": "Secret"})");
    const GameObject& good = Content::Get<GameObject>("test/good");
    const Witness& witness = AddWitness("w");

    // The limits come from the types of Sign's fields: 1e300 is beyond a float, 3000000000 is
    // beyond an int's 2147483647, and -1 is below what an unsigned holds, though the message is
    // the same. A message begins with the object's name and, where one is known, the component and
    // field; an unknown transform or blueprint is reported without the name.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"components": {"Sign": {"height": "far"}}})",
         "Gate: Sign.height: expected a number, found \"far\""},
        {R"({"components": {"Sign": {"height": 1e300}}})",
         "Gate: Sign.height: expected a smaller number, found 1e+300"},
        {R"({"components": {"Sign": {"count": 3000000000}}})",
         "Gate: Sign.count: expected a smaller number, found 3000000000"},
        {R"({"components": {"Sign": {"mask": -1}}})", "Gate: Sign.mask: expected a smaller number, found -1"},
        {R"({"components": {"Sign": {"hieght": 1}}})",
         "Gate: Sign.hieght: there is no such field, did you mean height?"},
        {R"({"components": {"Sgin": {}}})", "Gate: there is no component Sgin, did you mean Sign?"},
        {R"({"components": {"Transform": {}}})", "Gate: there is no component Transform"},
        {R"({"components": ["Sign"]})", "Gate: expected components in braces, found [\"Sign\"]"},
        {R"({"transform": "Sign"})", "there is no transform \"Sign\""},
        {R"({"position": [1, 2]})", "Gate: position: expected three numbers, found [1,2]"},
        {R"({"use": "test/none"})", "there is no blueprint test/none"},
        {R"({"components": {"Sign": {"to": "#Pane"}}})", "Gate: Sign.to: nothing is at #Pane"},
        {R"({"components": {"Sign": {"to": "test/good"}}})",
         "Gate: Sign.to: expected \"#path\", \"content:path\" or \"scene:path\", found \"test/good\""},
        {R"({"components": {"Sign": {"to": "content:test/none"}}})",
         "Gate: Sign.to: nothing is at content:test/none"},
        {R"({"components": {"Sign": {"to": "content:../secret"}}})",
         "Gate: Sign.to: nothing is at content:../secret"},
        {R"({"components": {"Sign": {"witness": "content:test/good"}}})",
         "Gate: Sign.witness: no Witness is at content:test/good"},
    };
    for (const auto& [json, fault] : cases)
    {
        // Skipping the first character drops the case's opening brace, so {"position": [1, 2]}
        // becomes {"name": "Gate", "position": [1, 2]}. A case therefore needs at least one
        // member, or a comma would be left hanging.
        const std::string text = R"({"name": "Gate", )" + std::string(json + 1);
        EXPECT_EQ(FindFault([&] { ReadTemplate(text, "gate.json"); }), std::string("gate.json: ") + fault);
    }

    // The file blamed is the one whose link closes the circle: loop leads to back, and back leads
    // to loop again, so back.json is named although loop was asked for.
    EXPECT_EQ(FindFault([] { Content::Find("test/loop"); }),
              "test/back.json: Back: Sign.to: it leads back to itself: test/loop -> test/back -> test/loop");
    EXPECT_EQ(FindFault([] { Content::Find("test/self"); }),
              "test/self.json: it leads back to itself: use test/self -> use test/self");
    // Only the file's name and the colon are compared, 15 characters here and 11 for deep.json,
    // because the rest is the parser's wording.
    EXPECT_EQ(FindFault([] { Content::Find("test/cut"); }).substr(0, 15), "test/cut.json: ");
    EXPECT_EQ(FindFault([] {
                  // 100,000 nested brackets are well-formed JSON, but they must end in a
                  // ContentError and not in an exhausted stack.
                  ReadTemplate(std::string(100'000, '[') + std::string(100'000, ']'), "deep.json");
              }).substr(0, 11),
              "deep.json: ");

    // After all these failures the earlier object is still the loaded one. The witness is
    // inactive, as AddWitness leaves it, so FindAll counts none, and it has stayed in the active
    // scene.
    EXPECT_EQ(&Content::Get<GameObject>("test/good"), &good);
    EXPECT_EQ(World::FindAll<Witness>().size(), 0u);
    EXPECT_EQ(witness.GetGameObject().FindScene(), &Scene::GetActive());
}

TEST_F(ContentTest, ScenesComeAndGo)
{
    const auto guest = [](const std::string& name) {
        return R"({"name": ")" + name + R"(", "components": {"Guest": {}}})";
    };
    // The place in this list is the build index: first is 0 and second is 1. The port is loaded by
    // its content path without being listed, so the listener reports it as -1.
    Write("game/scenes.json", R"(["first", "second"])");
    Write("game/scenes/first.json",
          R"({"children": [)" + guest("a") + R"(, {"name": "Box", "children": [)" + guest("b") + "]}]}");
    Write("game/scenes/second.json", R"({"children": [)" + guest("c") + "]}");
    Write("desert/port.json", R"({"children": [)" + guest("d") + "]}");
    Write("game/scenes/broken.json",
          R"({"children": [)" + guest("e") + R"(, {"name": "f", "components": {"Sign": 5}}]})");
    GameObject& usher = GameObject::Create("Usher");
    // Without this the usher would go with its scene when second replaces all the others, and the
    // listener bound to its transform would not report second1.
    Scene::Keep(usher);
    Scene::OnLoaded().AddListener(usher.GetTransform(), [](const Ref<Scene>& scene) {
        diary += scene->GetName() + std::to_string(scene->GetBuildIndex()) + " ";
    });

    struct Step
    {
        const char* what;
        std::function<void()> act;
        const char* expected; // who woke, which scene reported, who started, who went
        const char* active;
    };
    // The steps build on each other, so their order matters. Objects wake, then the scene reports,
    // then they start; when a scene is replaced, the old objects go before the new ones wake.
    // Keeping b keeps the whole Box, so b never appears with a minus. The broken scene leaves no
    // trace in the diary and the active scene unchanged.
    const Step steps[] = {
        {"a first scene", [] { Scene::Load(0); }, "+a +b first0 !a !b ", "first"},
        {"one beside it", [] { Scene::Load("content:mods/desert/port", LoadMode::Additive); },
         "+d port-1 !d ", "first"},
        {"a broken one", [] { Scene::LoadAsync("broken"); }, "", "first"},
        {"the new one rules", [] { Scene::Find("port")->MakeActive(); }, "", "port"},
        {"the first one goes, but for a box",
         [] { Scene::Keep(*Scene::FindObject("Box/b")), Scene::Find("first")->Unload(); }, "-a ", "port"},
        {"a second scene instead of all", [] { Scene::Load("second"); }, "-d +c second1 !c ", "second"},
        {"and nothing", [] { Scene::GetActive().Unload(); }, "-c ", ""},
    };
    for (const Step& step : steps)
    {
        diary.clear();
        step.act();
        EXPECT_EQ(diary, "") << step.what << ": not in the middle of a frame";
        Run(1);
        EXPECT_EQ(diary, step.expected) << step.what;
        EXPECT_EQ(Scene::GetActive().GetName(), step.active) << step.what;
        // Objects created by hand join the active scene, also after the last scene has gone and
        // the active one has an empty name.
        EXPECT_EQ(GameObject::Create("New").FindScene(), &Scene::GetActive()) << step.what;
    }
    EXPECT_TRUE(GameObject::Find("Box/b")) << "kept all the time";
    EXPECT_EQ(log.texts,
              std::vector<std::string>{"scenes/broken.json: f: Sign: expected fields in braces, found 5"});
    // Load reports a bad file or index to its caller at once, while the LoadAsync above left its
    // single message in the log.
    EXPECT_THROW(Scene::Load("broken"), ContentError);
    EXPECT_THROW(Scene::Load(7), ContentError);
    EXPECT_FALSE(Scene::Exists("third"));
}

// A large scene is built over several frames, and the number of frames depends on its objects and
// not on the speed of the machine. 41 and 83 are what 500 and 1000 of 1200 come to, cut to whole
// percents.
TEST_F(ContentTest, LargeScenesTakeTheSameFramesEveryTime)
{
    std::string children;
    for (int i = 0; i < 1200; ++i)
        children += std::string(i ? "," : "") + R"({"components": {"Sign": {}}})";
    Write("game/scenes/large.json", R"({"children": [)" + children + "]}");
    std::vector<int> progress;
    for (const auto load = Scene::LoadAsync("large"); !load->isDone;)
    {
        // Nothing of a scene can be found before all of it is ready, so game code never meets a
        // half-built one.
        EXPECT_TRUE(World::FindAll<Sign>().empty());
        Run(1);
        progress.push_back(static_cast<int>(load->progress * 100));
    }
    EXPECT_EQ(progress, (std::vector{41, 83, 100}));
    EXPECT_EQ(World::FindAll<Sign>().size(), 1200u);
}
