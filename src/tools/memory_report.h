#pragma once
#include <string>

/// Tells developers where the memory has gone: a table in the browser that shows the log.
struct ProfilerMemory {
    static void logQmotorMem();
    static std::string assetTable();             ///< what is loaded, how large it is, and what the program holds in all
};
