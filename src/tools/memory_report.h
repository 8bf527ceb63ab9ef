#pragma once
#include <string>

/// Tells developers where the memory has gone: tables in the browser that shows the log.
struct ProfilerMemory {
    static void logMemory() { logQmotorMem(), logCodeMem(); }
    static void logQmotorMem();
    static void logCodeMem();
    static std::string assetTable();             ///< what is loaded, how large it is, and what the program holds in all
    /// The largest things that the game keeps beside them: from 128 KiB on, each with the way to it.
    static std::string codeTable();
};
