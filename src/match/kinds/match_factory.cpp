#include "match/kinds/match_factory.h"

#include <stdexcept>

#include "core/lists.h"
#include "football/match_info.h"
#include "match/kinds/benches/bench.h"
#include "match/kinds/drills.h"
#include "match/kinds/full_match.h"
#include "match/kinds/practice_match.h"
#include "match/kinds/tutorial/tutorial_match.h"

std::unique_ptr<GameMatch> MatchFactory::create(const MatchInfo& matchInfo) {
    using enum MatchTypeEnum;
    const MatchTypeEnum type = matchInfo.pMatchType;
    // Kinds with a class of their own. All others, and unknown ones, are full matches.
    if (std::unique_ptr<GameMatch> bench = createBench(type)) return bench;
    if (const MatchDrill::Kind* const drill = MatchDrill::find(type)) return std::make_unique<MatchDrill>(*drill);
    if (type == Practice_Newbie) return std::make_unique<MatchPractice_Newbie>();
    if (type == Practice_11v11) return std::make_unique<MatchPractice_11v11>();
    return std::make_unique<MatchLocal_11v11>();
}
