#pragma once
// How often functions of the match run, and how long. The names of those that count stand in
// data/otherdata/analysis_keys.csv; the compiler puts a probe into each:
//
//     scripts/build.sh analysis --target football && build/analysis/football --play derby
//
// Each match gives a table. It goes to the server that "sdk_data" names, or else into the folder `OutputDir()`.
#include <string>
#include <vector>

struct XAnalysis {
#ifdef FOOTBALL_PROBES
    static constexpr bool injected = true;
#else
    static constexpr bool injected = false;            ///< no function has a probe
#endif
    struct CallData {
        int TotalCount = 0;                            ///< with those inside others of the same function
        double costTime = 0, callTime = 0;             ///< seconds in the outermost calls; when the present one began
        int callCount = 0;                             ///< how deep it is
    };
    static inline std::vector<std::string> Keys;       ///< "GameMatch.LogicUpdate"
    static inline std::vector<CallData> dicCalls;      ///< one for each key
    static std::string OutputDir();

    /// Reads the names, and counts from 0.
    static void init();
    static void callBegin(int key);
    static void callEnd(int key);
    /// The match is over: its table goes out, and counting begins anew.
    static void output();
    static std::string table();
    static int meanOfLogicFrame();                     ///< milliseconds; 0 when it is not among the keys
};
