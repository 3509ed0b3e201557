#pragma once

#include <memory>
#include <string>

/// Lets a code editor on this machine debug scripts, by the protocol that many of them speak. Nobody else can
/// reach it.
class DebugServer
{
public:
    explicit DebugServer(int port = 41912); // 0: any that is free
    ~DebugServer();
    DebugServer(const DebugServer&) = delete;

    int GetPort() const { return port; }
    void Serve(); // once a frame

private:
    struct Conversation;

    void Accept();
    void Read();
    void Hold(const char* reason);

    int listening = -1, port = 0;
    std::unique_ptr<Conversation> conversation; // with one editor at a time
};
