#pragma once

#include <atomic>
#include <string>
#include <thread>

/// A server on this machine that says the same to everybody.
class WebServer
{
public:
    enum Manner
    {
        Answers,
        Says404, // with the same words
        Dawdles, // never says a word
        Floods   // never stops
    };

    explicit WebServer(std::string body, Manner manner = Answers);
    ~WebServer();

    std::string GetHost() const; // with its port

    std::atomic<int> questions = 0;

private:
    void Work(const std::stop_token& stop);
    void Answer(int visitor) const;

    const std::string body;
    const Manner manner;
    int door = -1;
    std::jthread worker;
};
