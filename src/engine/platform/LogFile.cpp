#include "engine/platform/LogFile.h"

#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include <array>
#include <csignal>
#include <filesystem>

namespace
{
constexpr std::size_t longest = 10'000'000; // bytes, since scripts may print without end

int logFile = -1;
std::size_t logged = 0;

void Put(const std::string& text)
{
    if (write(logFile, text.data(), text.size()) < 0)
        logFile = -1; // the disk is full: the game goes on without
}

/// Only calls that are safe wherever the program was. The signal comes again at once, and ends it.
void Leave(int signal)
{
    constexpr std::string_view words =
        "The program crashed here; addr2line turns what stands in brackets into lines:\n";
    std::array<void*, 64> places;
    if (write(logFile, words.data(), words.size()) > 0)
        backtrace_symbols_fd(places.data(), backtrace(places.data(), places.size()), logFile);
    raise(signal);
}

void WatchSignals()
{
    static std::array<char, 64 * 1024> spare; // a recursion without end has used up the usual stack
    const stack_t stack{.ss_sp = spare.data(), .ss_flags = 0, .ss_size = spare.size()};
    sigaltstack(&stack, nullptr);
    void* place;
    backtrace(&place, 1); // loads its library, which a crashed program no longer could
    struct sigaction action = {};
    action.sa_handler = Leave;
    action.sa_flags = static_cast<int>(SA_RESETHAND | SA_NODEFER | SA_ONSTACK);
    for (const int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT})
        sigaction(signal, &action, nullptr);
}
} // namespace

void LogFile::Open(const std::string& folder, const std::string& version)
{
    std::error_code ignored; // there is no last one, or nothing can be written
    std::filesystem::create_directories(folder, ignored);
    const std::string path = folder + "/log.txt";
    std::filesystem::rename(path, folder + "/last-log.txt", ignored);
    logFile = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (logFile < 0)
        return;
    Put("Brackmoor " + version + "\n");
    WatchSignals();
}

void LogFile::Write(const std::string& line)
{
    if (logFile >= 0 && (logged += line.size() + 1) < longest)
        Put(line + "\n");
}
