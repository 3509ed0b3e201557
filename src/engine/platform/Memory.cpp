/*
 * Works out memory figures by multiplying the system's page counts by its page size, and tunes
 * malloc so that its heap grows in one stretch that large pages can back.
 */
#include "engine/platform/Memory.h"

#include <cstdint>
#include <cstdlib>
#include <fstream>
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

namespace
{
int ToMegabytes(long pages)
{
    return static_cast<int>(pages * sysconf(_SC_PAGESIZE) / 1'000'000);
}
} // namespace

int Memory::GetUsed()
{
    long reserved = 0, resident = 0;
    // The second number is what is really in memory, in pages; if the file can't be read, it stays
    // 0.
    std::ifstream("/proc/self/statm") >> reserved >> resident;
    return ToMegabytes(resident);
}

int Memory::GetInstalled()
{
    return ToMegabytes(sysconf(_SC_PHYS_PAGES));
}

void Memory::UseLargePages()
{
    // One piece of address space for everything, which costs nothing before it is used.
    constexpr int reserved = 1 << 30;
    constexpr std::uintptr_t pageSize = 1 << 21;
    mallopt(M_MMAP_THRESHOLD, reserved);
    mallopt(M_TRIM_THRESHOLD, -1);
    // The next malloc therefore moves the heap's end far beyond what it asks for, and `sbrk(0)`
    // below finds that end.
    mallopt(M_TOP_PAD, reserved);
    void* const start = std::malloc(pageSize);
    // Rounded up to a whole large page: a start of 5,000,000 gives 6,291,456, three times
    // 2,097,152.
    const auto first = (reinterpret_cast<std::uintptr_t>(start) + pageSize - 1) / pageSize * pageSize,
               end = reinterpret_cast<std::uintptr_t>(sbrk(0));
    if (end > first)
        madvise(reinterpret_cast<void*>(first), end - first, MADV_HUGEPAGE);
    std::free(start);
}
