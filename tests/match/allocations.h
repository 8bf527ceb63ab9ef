#pragma once
// Counts what a program takes from the heap. To be included by one source file of a program.
#include <execinfo.h>

#include <cstdio>
#include <cstdlib>
#include <new>

static size_t allocations = 0;
static size_t allocationsToName = 0;                   // so many of the next ones say on the error stream who they are

#ifdef NDEBUG                                          // the sanitizers have their own
// Not inlined, or the compiler sees malloc and delete as a pair that does not match.
[[gnu::noinline]] void* operator new(size_t bytes) {
    ++allocations;
    if (allocationsToName > 0) {
        --allocationsToName;
        void* callers[12];
        const int count = backtrace(callers, 12);
        std::fputs("taken from the heap; addr2line -fCpe says who, with the numbers in round brackets:\n", stderr);
        backtrace_symbols_fd(callers, count, 2);
    }
    if (void* const got = std::malloc(bytes ? bytes : 1)) return got;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* block) noexcept { std::free(block); }
[[gnu::noinline]] void operator delete(void* block, size_t) noexcept { std::free(block); }
#endif
