// Measures some work against a reference in the same run: the ratio counts, the milliseconds depend on the machine.
#pragma once

#include <fmt/core.h>

#include <algorithm>
#include <chrono>
#include <functional>

inline double Milliseconds(const std::function<void()>& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// The best of several turns each, taken in alternation, so that a busy moment doesn't hit only one side.
// `between` isn't measured; it puts back what a turn has changed.
inline void Compare(
    const char* what, double limit, const std::function<void()>& work, const std::function<void()>& reference,
    const std::function<void()>& between = [] {}) {
    double best = 1e9;
    double bare = 1e9;
    for (int turn = 0; turn < 15; ++turn) {
        best = std::min(best, Milliseconds(work));
        between();
        bare = std::min(bare, Milliseconds(reference));
        between();
    }
    fmt::print("{}: {:.2f} ms, reference {:.2f} ms, ratio {:.2f} (at most {})\n", what, best, bare, best / bare, limit);
}
