#include "engine/files/File.h"

#include "engine/files/ContentError.h"

#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <memory>
#include <sys/file.h>
#include <sys/stat.h>
#include <system_error>
#include <unistd.h>

namespace
{
using Handle = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;

/// The new file belongs to whoever has locked it, until he renames or closes it. Others wait and begin anew,
/// or two games would write into the same one.
Handle OpenLocked(const std::string& path)
{
    for (;;)
    {
        Handle file(std::fopen(path.c_str(), "ab"), std::fclose);
        if (!file)
            return file;
        const int number = fileno(file.get());
        flock(number, LOCK_EX);
        struct stat locked, named;
        const bool isStillThere = fstat(number, &locked) == 0 && stat(path.c_str(), &named) == 0 &&
                                  locked.st_dev == named.st_dev && locked.st_ino == named.st_ino;
        if (isStillThere)
            return ftruncate(number, 0) == 0 ? std::move(file) : Handle(nullptr, std::fclose);
    }
}

/// Whoever opens a pipe waits until somebody writes into it, which may be never. Such a pipe is empty.
Handle OpenToRead(const std::string& path)
{
    const int number = open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK);
    if (number < 0)
        return Handle(nullptr, std::fclose);
    fcntl(number, F_SETFL, 0);
    return Handle(fdopen(number, "rb"), std::fclose);
}

template <class Make>
void Replace(const std::string& path, const Make& make)
{
    // Links stay links.
    const std::filesystem::path target = std::filesystem::weakly_canonical(std::filesystem::absolute(path));
    std::filesystem::create_directories(target.parent_path());
    const std::string beside = target.string() + ".new";
    const Handle file = OpenLocked(beside);
    const std::string_view bytes = file ? make() : std::string_view();
    if (!file || std::fwrite(bytes.data(), 1, bytes.size(), file.get()) != bytes.size() ||
        std::fflush(file.get()) != 0 || fsync(fileno(file.get())) != 0)
    {
        const int reason = errno;
        std::remove(beside.c_str());
        throw std::system_error(reason, std::generic_category(), "can't write " + path);
    }
    std::filesystem::rename(beside, target);
}
} // namespace

std::string ReadFile(const std::string& path)
{
    const Handle file = OpenToRead(path);
    std::string bytes;
    std::error_code unknown; // such a file grows as it is read
    if (const auto size = std::filesystem::file_size(path, unknown); !unknown)
        bytes.reserve(size);
    if (file)
        for (char part[1 << 16]; const std::size_t count = std::fread(part, 1, sizeof part, file.get());)
        {
            constexpr std::size_t largest = 1 << 30; // a link may lead to a file without an end
            if (bytes.size() > largest)
                throw ContentError("the file is too large").InFile(path);
            bytes.append(part, count);
        }
    if (!file || std::ferror(file.get()))
        throw ContentError(std::strerror(errno)).InFile(path);
    return bytes;
}

std::string ReadText(const std::string& path)
{
    std::string text = ReadFile(path);
    if (text.starts_with(byteOrderMark))
        text.erase(0, byteOrderMark.size());
    return text;
}

void WriteFile(const std::string& path, std::string_view bytes)
{
    Replace(path, [=] { return bytes; });
}

void RewriteFile(const std::string& path, const std::function<std::string()>& make)
{
    std::string text;
    Replace(path, [&] { return std::string_view(text = make()); });
}

namespace
{
constexpr const char* damaged = ".damaged";
}

void SetAside(const std::string& path)
{
    std::error_code unmoved;            // then it is overwritten
    std::string aside = path + damaged; // an earlier one may be worth more, and stays
    for (int number = 2; std::filesystem::exists(aside, unmoved); ++number)
        aside = path + damaged + '-' + std::to_string(number);
    std::filesystem::rename(path, aside, unmoved);
}

bool HasBeenSetAside(const std::string& path)
{
    std::error_code ignored;
    return std::filesystem::exists(path + damaged, ignored);
}
