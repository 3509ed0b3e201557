/*
 * Times a drawing function by wall clock, by this thread's processor time and by that of the whole
 * process. Measure adds up one picture at a time, and Print shows the averages without the first.
 */
#include "support/DrawingTimes.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstdio>
#include <ctime>

namespace
{
double Milliseconds(clockid_t clock)
{
    timespec time;
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}
} // namespace

void DrawingTimes::Measure(const std::function<void()>& draw)
{
    const double start = Milliseconds(CLOCK_MONOTONIC), own = Milliseconds(CLOCK_THREAD_CPUTIME_ID),
                 all = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
    draw();
    // Otherwise the clocks would stop while commands are still being carried out.
    glFinish();
    const double spent = Milliseconds(CLOCK_THREAD_CPUTIME_ID) - own;
    const double whole = Milliseconds(CLOCK_MONOTONIC) - start;
    best = std::min(best, whole);
    if (++pictures == 1) // programs are translated
    {
        first = whole;
        return;
    }
    main += spent;
    // 50 ms for the process and 12 for this thread leave 38 for the others.
    workers += Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - all - spent;
}

void DrawingTimes::Print(const std::string& name) const
{
    // At least 1, so that nothing is divided by zero before the second picture.
    const int counted = std::max(pictures - 1, 1);
    std::printf("%-8s first %5.0f ms, best %5.1f ms, main thread %.1f, workers %.1f", name.c_str(), first,
                best, main / counted, workers / counted);
}
