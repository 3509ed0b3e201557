/*
 * Checks the tools for writing scripts: value monitors, the console, reloading of changed files
 * and the debugger. The first three run on the game's thread and read their results from printed
 * words or from the text on a panel. The debugger needs two sides at once, so an Editor speaks to
 * a DebugServer through a local socket from a second thread while the game's thread serves it.
 * Breakpoints must be set before the script reaches them, and the answers are collected once the
 * script has run on.
 */
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "scripting/ScriptWorld.h"

#include "engine/content/Content.h"
#include "engine/files/File.h"
#include "engine/files/Json.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Text.h"
#include "game/GameManager.h"
#include "scripting/ScriptEngine.h"
#include "scripting/ScriptSource.h"
#include "scripting/console/CalderscriptRepl.h"
#include "scripting/console/ScriptConsole.h"
#include "scripting/debugger/DebugServer.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <filesystem>
#include <future>

// What whoever writes scripts works with.

TEST(Scripting, ValuesAreMonitored)
{
    ScriptWorld world;
    GameManager::instance->testContentModMode = true;
    // A monitor takes the name of the function that yields the value. The first one calls OnCount
    // with each new value, the other shows its value on a panel.
    ScriptWorld::Add("Watch", R"(
        local Watch = behaviour("Watch")
        function Watch:Awake()
            self.count = 1
            self.script:AddValueMonitor("Count", "OnCount", "data")
            self.script.AddDebugValueMonitor("Place", "Place", Color.red)
        end
        function Watch:Count() return self.count end
        function Watch:Place() return Vector3(self.count, 0, 0) end
        function Watch:OnCount(count)
            CurrentEvent.Consume()
            print(count, CurrentEvent.listenerData, CurrentEvent.isConsumed)
        end
        function Watch:Update()
            if self.count < 3 then self.count = self.count + 1 end
        end)");
    ScriptWorld::RunFrames(5);
    // The starting value 1 isn't reported. Update raises it to 2 and then 3, and the remaining
    // frames change nothing, so they stay silent. Consume has no effect in such a call.
    EXPECT_EQ(world.GetWords(), "2\tdata\tfalse; 3\tdata\tfalse");
    const Ref<ValueMonitorPanel> panel = World::Find<ValueMonitorPanel>();
    ASSERT_TRUE(panel);
    EXPECT_EQ(panel->title->text + panel->value->text, "Place(3.0, 0.0, 0.0)");
    // Switched back, so that later tests don't run in this mode.
    GameManager::instance->testContentModMode = false;
}

TEST(Scripting, TheConsoleKeepsTheLastWords)
{
    ScriptWorld world;
    CalderscriptRepl& console = *CalderscriptRepl::instance;
    ScriptConsole::LogInfo("a\r\nb");
    // Each line of an error gets colour tags of its own, whereas the line break of the info above
    // merely loses its "\r".
    ScriptConsole::LogError("one\ntwo");
    console.Show();
    EXPECT_TRUE(console.output->text.ends_with(
        "\n a\nb\n<color=red> Error: one</color>\n<color=red>two</color>\n<i><color=grey>Press ` to "
        "close the console</color></i>"))
        << console.output->text;
    for (int i = 0; i < 200; ++i)
        ScriptConsole::LogInfo(std::to_string(i));
    // Of the numbers 0 to 199 the last hundred are left; the earlier lines have been dropped from
    // the top.
    EXPECT_TRUE(console.output->text.starts_with("100\n"));
    EXPECT_LT(console.output->GetGameObject().FindInParents<ScrollRect>()->GetNormalizedPosition().y, 0.1f)
        << "the last ones are seen";
    console.Hide();
    world.GetWords();
}

TEST(Scripting, ChangedScriptsCountAtOnce)
{
    ScriptWorld world;
    const std::string folder = std::filesystem::temp_directory_path() / "brackmoor-mod";
    const std::string file = folder + "/scripts/Clock.lua";
    // Ticks are set to 0 in Awake alone, so the printed number tells whether an object kept its
    // state when its script was reloaded.
    const auto write = [&](const std::string& word) {
        WriteFile(file, "local Clock = behaviour('Clock')\nfunction Clock:Awake() self.ticks = 0 end\n"
                        "function Clock:Update() self.ticks = self.ticks + 1 print('" +
                            word + "', self.ticks) end");
    };
    write("tick");
    Content::AddFolder("mods/clock", folder);
    GameObject& object = GameObject::Create("Clock");
    // Inactive until the source is set, so that Awake doesn't come before there is a script to run
    // it.
    object.SetActive(false);
    object.AddComponent<ScriptedBehaviour>().source = Content::Get<ScriptSource>("mods/clock/scripts/Clock");
    object.SetActive(true);
    ScriptWorld::RunFrames(2);
    EXPECT_EQ(world.GetWords(), "tick\t1; tick\t2");

    write("tock");
    // Two writes so close together could bear the same time, and the change would go unnoticed.
    // Two seconds ahead makes the file clearly newer.
    std::filesystem::last_write_time(file,
                                     std::filesystem::file_time_type::clock::now() + std::chrono::seconds(2));
    ScriptEngine::ReloadChangedScripts();
    ScriptWorld::RunFrames(1);
    // The new function runs on the old table: the count goes from 2 to 3, and Awake isn't called
    // again.
    EXPECT_EQ(world.GetWords(), "tock\t3");

    // An endless loop must not hang the game; the script is stopped and switched off.
    WriteFile(file, "function Clock:Update() while true do end end");
    ScriptEngine::ReloadScripts();
    ScriptWorld::RunFrames(2);
    EXPECT_TRUE(world.GetWords().ends_with("used too much and is switched off"));
    write("tock");
    ScriptEngine::ReloadScripts();
    ScriptWorld::RunFrames(1);
    // Reloading switches the behaviour on again. The loop never touched the ticks, so 3 becomes 4.
    EXPECT_TRUE(world.GetWords().ends_with("tock\t4")) << "its mistake is mended";

    WriteFile(file, "this is no script");
    ScriptEngine::ReloadScripts();
    ScriptWorld::RunFrames(1);
    const std::string words = world.GetWords();
    // A file that doesn't compile leaves the former functions in place, so the clock still ticks,
    // to 5.
    EXPECT_TRUE(words.ends_with("tock\t5") && words.find("syntax error") != std::string::npos) << words;
    Content::RemoveFolder("mods/clock");
    std::filesystem::remove_all(folder);
}

namespace
{
/// A code editor, as far as the protocol goes. It works on a thread of its own, since the game waits for it.
class Editor
{
public:
    explicit Editor(int port)
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(static_cast<std::uint16_t>(port));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        connect(socket, reinterpret_cast<const sockaddr*>(&address), sizeof address);
    }
    ~Editor() { close(socket); }
    // A copy would close the same socket twice.
    Editor(const Editor&) = delete;

    static std::string Compose(const std::string& command, const Json& arguments = Json::object())
    {
        const std::string text =
            Json{{"seq", 1}, {"type", "request"}, {"command", command}, {"arguments", arguments}}.dump();
        // The header counts the bytes of the body, and an empty line parts the two.
        return "Content-Length: " + std::to_string(text.size()) + "\r\n\r\n" + text;
    }
    // Sends a request and returns the body of its answer. Every request has the number 1, so
    // answers are told apart by the command's name.
    Json Ask(const std::string& command, const Json& arguments = Json::object())
    {
        Write(Compose(command, arguments));
        return Await("command", command)["body"];
    }
    // Drops whatever comes before the wanted message, so things have to be awaited in the order
    // they arrive. Null means that the connection has ended.
    Json Await(const std::string& kind, const std::string& name)
    {
        for (;;)
            if (const Json message = Read(); message.is_null() || message.value(kind, "") == name)
                return message;
    }
    void Write(const std::string& text) const { send(socket, text.data(), text.size(), MSG_NOSIGNAL); }
    Json Read()
    {
        std::string head;
        // Reads letter by letter up to the empty line, so that nothing of the body is taken by
        // mistake.
        for (char letter; !head.ends_with("\r\n\r\n"); head += letter)
            if (recv(socket, &letter, 1, 0) <= 0)
                return {};
        // "Content-Length: " is 16 characters long, and stoul stops at the line break behind the
        // digits.
        std::string text(std::stoul(head.substr(16)), ' ');
        // The body may arrive in pieces; the flag waits for the rest of them.
        recv(socket, text.data(), text.size(), MSG_WAITALL);
        return Json::parse(text);
    }

private:
    // Opened before the constructor's body runs, which connects it. The "::" is needed because the
    // member hides the function's name.
    const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
};
} // namespace

TEST(Scripting, AnEditorDebugsScripts)
{
    ScriptWorld world;
    const std::string file = Content::FindFile("tests/scripts/FieldMedic.lua");
    Instantiate(Content::Get<GameObject>("tests/field-medic"));
    // Port 0 lets the system choose a free one, which GetPort then tells.
    DebugServer server(0);
    // Serves until the other thread has its result. Simply waiting for the future would block both
    // sides, as the editor in turn waits for answers from this thread.
    const auto serve = [&](auto& work) {
        while (work.wait_for(std::chrono::milliseconds(1)) != std::future_status::ready)
            server.Serve();
        return work.get();
    };

    auto intruder = std::async(std::launch::async, [&] {
        Editor page(server.GetPort());
        // This doesn't start with a Content-Length line, so the server hangs up, and Read gives
        // null.
        page.Write("POST / HTTP/1.1\r\nContent-Length: 2\r\n\r\n{}");
        return page.Read().is_null();
    });
    EXPECT_TRUE(serve(intruder));

    Editor editor(server.GetPort());
    auto preparation = std::async(std::launch::async, [&] {
        editor.Ask("initialize");
        editor.Ask("setBreakpoints", {{"source", {{"path", file}}}, {"breakpoints", {{{"line", 12}}}}});
        return editor.Ask("configurationDone").is_object();
    });
    EXPECT_TRUE(serve(preparation));

    auto inspection = std::async(std::launch::async, [&] {
        std::string seen;
        const auto look = [&] {
            const Json frame = editor.Ask("stackTrace")["stackFrames"][0];
            seen += frame["name"].get<std::string>() + ":" + std::to_string(frame["line"].get<int>()) + " ";
        };
        const auto evaluate = [&](const char* text) {
            seen += editor.Ask("evaluate", {{"expression", text}, {"frameId", 1}}).value("result", "?") + " ";
        };
        editor.Await("event", "stopped");
        look();
        const Json scopes = editor.Ask("scopes", {{"frameId", 1}})["scopes"];
        const Json locals =
            editor.Ask("variables", {{"variablesReference", scopes[0]["variablesReference"]}})["variables"];
        for (const Json& variable : locals)
            seen += variable["name"].get<std::string>() + "=" + variable["value"].get<std::string>() + " ";
        evaluate("killer.name .. self.deaths");
        evaluate("Vector3.up * 2");
        evaluate("deadPerCrate");
        editor.Ask("next");
        editor.Await("event", "stopped");
        look();
        evaluate("self.deaths");
        // One send carries both, so the server may receive the second along with the first and
        // must not lose it when the script runs on.
        editor.Write(Editor::Compose("continue") + Editor::Compose("disconnect")); // in the same moment
        editor.Await("command", "disconnect");
        return seen;
    });
    ScriptWorld::RunFrames(1);
    world.bob->Die({}, world.ann, false);
    EXPECT_EQ(serve(inspection), "line 10:12 self=table with 0 elements actor=Bob killer=Ann isSilent=false "
                                 "\"Ann1\" (0.0, 2.0, 0.0) 5 line 10:16 1 ");
    // With the editor gone, frames have to pass without anybody serving.
    ScriptWorld::RunFrames(5);
    world.GetWords();
}
