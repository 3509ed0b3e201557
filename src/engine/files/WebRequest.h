#pragma once

#include <memory>
#include <string>

/// Fetches what lies at an address while the game goes on: https, http or file. Whoever no longer wants it
/// lets it go.
class WebRequest
{
public:
    explicit WebRequest(const std::string& address);
    ~WebRequest();

    bool IsDone(); // goes on with it, so ask in every frame
    bool HasFailed() const { return !error.empty(); }
    const std::string& GetError() const { return error; }
    const std::string& GetBody() const { return body; } // nothing after a failure

private:
    struct Transfer;

    void Fail(const std::string& reason);

    std::unique_ptr<Transfer> transfer; // none: it is over
    std::string body, error;
};
