/*
 * Speaks the Debug Adapter Protocol over a local TCP socket and drives a Debugger with what the
 * editor asks. Serve accepts an editor if there is none, and Read cuts the received bytes into
 * messages, which Handle answers with the help of Answer. When the debugger stops a script it
 * calls Hold, which reads requests in a loop of its own until one lets the script go on or the
 * conversation ends. A lost connection or a bad message only sets isOver; Serve destroys the
 * conversation afterwards.
 */
#include "scripting/debugger/DebugServer.h"

#include "engine/Engine.h"
#include "engine/files/Json.h"
#include "scripting/ScriptError.h"
#include "scripting/debugger/Debugger.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netinet/in.h>
#include <optional>
#include <poll.h>
#include <sys/socket.h>
#include <system_error>
#include <unistd.h>

namespace
{
[[noreturn]] void ThrowSystemError()
{
    throw std::system_error(errno, std::generic_category());
}

/// The next whole message, without its head. Whoever sends anything else than the protocol's two heads is
/// not an editor: web pages could reach this port as well.
std::optional<std::string> TakeMessage(std::string& received)
{
    constexpr std::size_t largest = 1 << 20, longestHead = 200;
    // An incomplete head is compared as far as it goes: "Con" may still become a header and waits
    // for more, while "GET" is refused at once.
    const std::size_t headEnd = received.find("\r\n\r\n");
    if (!received.starts_with(std::string("Content-").substr(0, received.size())) ||
        (headEnd == std::string::npos ? received.size() : headEnd) > longestHead)
        throw ScriptError("this is not the debugging protocol");
    if (headEnd == std::string::npos)
        return {};
    std::size_t size = 0;
    for (std::size_t start = 0; start < headEnd; start = received.find("\r\n", start) + 2)
    {
        const std::string line = received.substr(start, received.find("\r\n", start) - start);
        if (line.starts_with("Content-Length: "))
            size = std::strtoul(line.c_str() + 16, nullptr, 10);
        else if (!line.starts_with("Content-Type: "))
            throw ScriptError("this is not the debugging protocol");
    }
    if (size > largest)
        throw ScriptError("a message is too large");
    // "Content-Length: 5" is 17 bytes long, so with 4 for the blank line and 5 for the body
    // nothing is taken before 26 bytes are there. What follows them stays in received as the start
    // of the next message.
    if (received.size() < headEnd + 4 + size)
        return {};
    const std::string message = received.substr(headEnd + 4, size);
    received.erase(0, headEnd + 4 + size);
    return message;
}
} // namespace

/// What one editor has asked for.
struct DebugServer::Conversation
{
    Conversation(int socket, std::function<void(const char*)> hold)
        : socket(socket), debugger(std::move(hold))
    {
    }
    ~Conversation() { close(socket); }

    void Send(Json message)
    {
        message["seq"] = ++sent;
        // Bytes that are not valid UTF-8 are replaced, as a script's strings may contain them and
        // dump would throw otherwise. The length below counts bytes, not characters, as the
        // protocol wants.
        const std::string text = message.dump(-1, ' ', false, Json::error_handler_t::replace);
        const std::string whole = "Content-Length: " + std::to_string(text.size()) + "\r\n\r\n" + text;
        for (std::size_t done = 0; !isOver && done < whole.size();)
        {
            // May send only a part, hence the loop. MSG_NOSIGNAL turns a closed connection into an
            // error instead of a SIGPIPE that could end the game. Running out of the time set in
            // Accept ends the conversation too.
            const ssize_t count = send(socket, whole.data() + done, whole.size() - done, MSG_NOSIGNAL);
            if (count <= 0)
                return void(isOver = true);
            done += static_cast<std::size_t>(count);
        }
    }
    void Tell(const char* event, const Json& body = Json::object())
    {
        Send({{"type", "event"}, {"event", event}, {"body", body}});
    }

    void Handle(const Json& request);
    Json Answer(const std::string& command, const Json& arguments);
    Json SetBreakpoints(const Json& arguments);
    Json GetStack();
    Json GetScopes(int frame);
    static Json ToJson(const Debugger::Variable& variable);

    // Clearing isHolding ends the loop in Hold once the current Read is done, and the script runs
    // on.
    void Go(Debugger::Way way)
    {
        debugger.Go(way);
        isHolding = false;
    }

    int socket, sent = 0;
    std::string received;
    Debugger debugger;
    bool isHolding = false, isOver = false;
};

// A request whose Answer throws still gets a response, with the error's text. The initialized
// event has to follow the response to initialize, and disconnect must be answered before isOver is
// set, because Send writes nothing after that.
void DebugServer::Conversation::Handle(const Json& request)
{
    const std::string command = request.value("command", "");
    Json response{{"type", "response"}, {"request_seq", request.value("seq", 0)}, {"command", command}};
    try
    {
        response["body"] = Answer(command, request.value("arguments", Json::object()));
        response["success"] = true;
    }
    catch (const std::exception& error)
    {
        response["success"] = false;
        response["message"] = error.what();
    }
    Send(response);
    if (command == "initialize")
        Tell("initialized");
    if (command == "disconnect")
        isOver = true;
}

Json DebugServer::Conversation::Answer(const std::string& command, const Json& arguments)
{
    const Json nothing = Json::object();
    // Editors get frame ids from 1, as GetStack gives them, while Lua counts levels from 0: id 3
    // is level 2. Without an id the innermost frame is meant.
    const int frame = arguments.value("frameId", 1) - 1;
    if (command == "initialize")
        return {{"supportsConfigurationDoneRequest", true}, {"supportsEvaluateForHovers", true}};
    if (command == "setBreakpoints")
        return SetBreakpoints(arguments);
    if (command == "threads")
        return {{"threads", {{{"id", 1}, {"name", "ScriptManager"}}}}};
    if (command == "stackTrace")
        return GetStack();
    if (command == "scopes")
        return GetScopes(frame);
    if (command == "variables")
    {
        Json list = Json::array();
        for (const Debugger::Variable& variable :
             debugger.GetVariables(arguments.value("variablesReference", 0)))
            list.push_back(ToJson(variable));
        return {{"variables", list}};
    }
    if (command == "evaluate")
    {
        const Json result = ToJson(debugger.Evaluate(arguments.value("expression", ""), frame));
        return {{"result", result["value"]},
                {"type", result["type"]},
                {"variablesReference", result["variablesReference"]}};
    }
    // Calls the debugger directly, since the conversation's own Go would release a script that is
    // already held.
    if (command == "pause")
        return debugger.Go(Debugger::Way::Into), nothing;
    if (command == "continue")
        return Go(Debugger::Way::On), Json{{"allThreadsContinued", true}};
    if (command == "next")
        return Go(Debugger::Way::Over), nothing;
    if (command == "stepIn")
        return Go(Debugger::Way::Into), nothing;
    if (command == "stepOut")
        return Go(Debugger::Way::Out), nothing;
    for (const char* const known :
         {"attach", "launch", "configurationDone", "setExceptionBreakpoints", "disconnect"})
        if (command == known)
            return nothing;
    throw ScriptError("unknown request: " + command);
}

// The lines replace all earlier ones of the file, so an empty list clears them. The answer keeps
// the order of the request, and a line asked for twice is answered twice though the set holds it
// once.
Json DebugServer::Conversation::SetBreakpoints(const Json& arguments)
{
    std::set<int> lines;
    Json answer = Json::array();
    for (const Json& breakpoint : arguments.value("breakpoints", Json::array()))
    {
        lines.insert(breakpoint.value("line", 0));
        answer.push_back({{"verified", true}, {"line", breakpoint.value("line", 0)}});
    }
    debugger.SetBreakpoints(arguments.value("source", Json::object()).value("path", ""), lines);
    return {{"breakpoints", answer}};
}

Json DebugServer::Conversation::GetStack()
{
    Json list = Json::array();
    for (const Debugger::Frame& frame : debugger.GetFrames())
    {
        Json entry{{"id", list.size() + 1}, {"name", frame.function}, {"line", frame.line}, {"column", 1}};
        if (!frame.file.empty())
            entry["source"] = {{"name", frame.file.substr(frame.file.rfind('/') + 1)}, {"path", frame.file}};
        list.push_back(entry);
    }
    return {{"stackFrames", list}, {"totalFrames", list.size()}};
}

Json DebugServer::Conversation::GetScopes(int frame)
{
    const auto scope = [](const char* name, int reference) {
        return Json{{"name", name}, {"variablesReference", reference}, {"expensive", false}};
    };
    return {{"scopes",
             {scope("Locals", debugger.OpenLocals(frame)), scope("Upvalues", debugger.OpenUpvalues(frame))}}};
}

Json DebugServer::Conversation::ToJson(const Debugger::Variable& variable)
{
    return {{"name", variable.name},
            {"value", variable.value},
            {"type", variable.type},
            {"variablesReference", variable.reference}};
}

// With port 0 the system picks one, and getsockname writes the real number into address, from
// where port is read at the end. The socket does not block, so Accept can ask in every frame
// without waiting.
DebugServer::DebugServer(int wanted)
{
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<std::uint16_t>(wanted));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    const int again = 1;
    listening = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    if (listening < 0 || setsockopt(listening, SOL_SOCKET, SO_REUSEADDR, &again, sizeof again) < 0 ||
        bind(listening, reinterpret_cast<const sockaddr*>(&address), size) < 0 || listen(listening, 1) < 0 ||
        getsockname(listening, reinterpret_cast<sockaddr*>(&address), &size) < 0)
    {
        // close may overwrite errno, so the cause is kept. The destructor does not run for an
        // object whose constructor throws, so the socket has to be closed here.
        const int error = errno;
        if (listening >= 0)
            close(listening);
        errno = error;
        ThrowSystemError();
    }
    port = ntohs(address.sin_port);
}

DebugServer::~DebugServer()
{
    close(listening);
}

void DebugServer::Serve()
{
    if (!conversation)
        Accept();
    if (conversation)
        Read();
    if (conversation && conversation->isOver)
        conversation.reset(); // never while its own debugger holds a script
}

void DebugServer::Accept()
{
    // On Linux the new socket does not inherit SOCK_NONBLOCK: sending may wait, and Read has to
    // pass MSG_DONTWAIT.
    const int socket = accept4(listening, nullptr, nullptr, SOCK_CLOEXEC);
    if (socket < 0)
        return;
    const timeval patience{1, 0}; // seconds, with an editor that asks and doesn't read
    setsockopt(socket, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
    conversation = std::make_unique<Conversation>(socket, [this](const char* reason) { Hold(reason); });
}

void DebugServer::Read()
{
    constexpr std::size_t enough = 1 << 21; // at once; twice the largest message
    std::string& received = conversation->received;
    char bytes[4096];
    // Starts at 1 so that a full buffer, for which recv is not called, does not look like 0, the
    // sign that the editor has closed the connection. With nothing to read yet, recv gives -1.
    ssize_t count = 1;
    while (received.size() < enough &&
           (count = recv(conversation->socket, bytes, sizeof bytes, MSG_DONTWAIT)) > 0)
        received.append(bytes, static_cast<std::size_t>(count));
    try
    {
        for (std::optional<std::string> message; !conversation->isOver && (message = TakeMessage(received));)
            conversation->Handle(ParseJson(*message));
    }
    catch (const std::exception&)
    {
        conversation->isOver = true;
    }
    // Comes after the loop above, so requests sent just before the editor closed the connection
    // are still handled.
    conversation->isOver |= count == 0;
}

/// A script waits for its writer. Meanwhile the game stands still, but its window answers.
void DebugServer::Hold(const char* reason)
{
    conversation->isHolding = true;
    conversation->Tell("stopped", {{"reason", reason}, {"threadId", 1}, {"allThreadsStopped", true}});
    while (conversation->isHolding && !conversation->isOver && Engine::KeepWindow())
    {
        pollfd waiting{conversation->socket, POLLIN, 0};
        // Waits 20 milliseconds at most, so the window keeps being served, and wakes sooner when
        // bytes arrive or the connection closes.
        poll(&waiting, 1, 20);
        Read();
    }
    conversation->isHolding = false;
}
