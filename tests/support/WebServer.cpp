/*
 * Runs a small HTTP server on a thread of its own, so that a test can ask it from the main thread.
 * Work accepts one visitor after another and lets Answer reply in the chosen manner. The sockets
 * stay open until the server is destroyed.
 */
#include "support/WebServer.h"

#include <netinet/in.h>
#include <poll.h>
#include <stdexcept>
#include <sys/socket.h>
#include <unistd.h>
#include <vector>

WebServer::WebServer(std::string body, Manner manner) : body(std::move(body)), manner(manner)
{
    door = socket(AF_INET, SOCK_STREAM, 0);
    // Port 0 lets the system choose a free one, which GetHost reads back from the socket.
    sockaddr_in here{
        .sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    if (bind(door, reinterpret_cast<sockaddr*>(&here), sizeof here) != 0 || listen(door, 8) != 0)
        throw std::runtime_error("no port is free");
    worker = std::jthread([this](const std::stop_token& stop) { Work(stop); });
}

WebServer::~WebServer()
{
    worker.request_stop();
    worker.join();
    close(door);
}

std::string WebServer::GetHost() const
{
    sockaddr_in here{};
    socklen_t size = sizeof here;
    getsockname(door, reinterpret_cast<sockaddr*>(&here), &size);
    return "127.0.0.1:" + std::to_string(ntohs(here.sin_port));
}

void WebServer::Work(const std::stop_token& stop)
{
    std::vector<int> waiting;
    while (!stop.stop_requested())
    {
        pollfd knock{.fd = door, .events = POLLIN, .revents = 0};
        // The wait ends after 2 ms, so that a request to stop is soon noticed.
        if (poll(&knock, 1, 2) <= 0)
            continue;
        const int visitor = accept(door, nullptr, nullptr);
        ++questions;
        if (manner != Dawdles)
            Answer(visitor);
        waiting.push_back(visitor);
    }
    for (const int visitor : waiting)
        close(visitor);
}

void WebServer::Answer(int visitor) const
{
    char question[4096];
    if (recv(visitor, question, sizeof question, 0) <= 0)
        return;
    const auto say = [&](const std::string& text) {
        // Without MSG_NOSIGNAL, a visitor who has hung up could end the whole process with
        // SIGPIPE.
        return send(visitor, text.data(), text.size(), MSG_NOSIGNAL) == static_cast<ssize_t>(text.size());
    };
    say(manner == Says404 ? "HTTP/1.1 404 Not Found\r\n" : "HTTP/1.1 200 OK\r\n");
    if (manner == Floods)
    {
        say("\r\n");
        // This ends when a send fails, so the visitor must hang up before the server is destroyed,
        // which waits for this thread.
        for (const std::string flood(1 << 20, 'x'); say(flood);)
            ;
    }
    say("Content-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body);
}
