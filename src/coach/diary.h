#pragma once
// What happens in a coach match, in the words of the code: for the runner and for tests.
#include <functional>
#include <string>

#include "core/event.h"
#include "football/coach.h"
#include "football/match_state.h"
#include "math/number.h"

struct CGameMatch;
struct CoachScriptData;
struct CPlayer;
struct CoachRecorderConfigItem;

/// "eRunning", "Pass 1007", "goal A 1:0", "script 3: A PassCenter, HeadShoot", "script 3 done after 21.500 s".
class CoachDiary {
  public:
    CoachDiary(CGameMatch& match, std::function<void(const std::string&)> tell);
    void afterFrame();

  private:
    CGameMatch& match;
    std::function<void(const std::string&)> tell;
    Connection events;
    MatchStateEnum state{};
    int chapter = 0, goals = 0;
    const CoachRecorderConfigItem* clip = nullptr;     // that is shown
    XNumber since;
};

std::string describe(const CoachScriptData& entry);
/// Who stands where, and what he is doing: a line for each.
std::string whereabouts(const CGameMatch& match);
