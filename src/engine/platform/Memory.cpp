#include "engine/platform/Memory.h"

#include <fstream>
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
    std::ifstream("/proc/self/statm") >> reserved >> resident;
    return ToMegabytes(resident);
}

int Memory::GetInstalled()
{
    return ToMegabytes(sysconf(_SC_PHYS_PAGES));
}
