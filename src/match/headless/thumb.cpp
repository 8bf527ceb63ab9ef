#include "match/headless/thumb.h"

#include <stdexcept>

#include "match/game_match.h"
#include "match/input/manual_control.h"
#include "match/team/match_team.h"

InputWord wordOf(const std::vector<Thumb>& thumbs, int frame, const GameMatch& match) {
    InputWord word;
    int begins = 0;
    const auto now = std::ranges::find_if(thumbs, [&](const Thumb& thumb) { return (begins += thumb.frames) >= frame; });
    if (frame > 0 && now != thumbs.end()) {
        if (now->stick.size() == 2) {                  // at a set piece the user looks along his kick, and the stick turns with him
            const XVector2 way(now->stick[0], now->stick[1]);
            const MatchTeam& team = *match.TeamA;
            word.addStick(XVector2(XVector2::Dot(way, team.cameraRight.xz()), XVector2::Dot(way, team.cameraForward.xz())).normalized());
        }
        if (now->holds == "Shield") word.addButton(10);    // no command: he goes on with what he does, carefully
        else if (!now->holds.empty()) {
            const auto button = valueOf<CmdType>(now->holds);
            if (!button) throw std::runtime_error("there is no button " + now->holds);
            word.addButton(match.comManual->poolOf(TeamCamp::A).getCommand(*button).mCodeVlue);
        }
        if (now->aims.size() == 2) word.addPenaltyAim({now->aims[0], now->aims[1]});
    }
    word.addControllMode(match.TeamA->pControllMode.getProperty(), match.IsMatchNewbie());
    return word;
}
