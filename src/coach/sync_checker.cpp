#include "coach/sync_checker.h"

#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/player/player.h"
#include "core/date_text.h"
#include "math/geometry2d.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

void CSyncChecker::nextFrame(const CGameMatch& match) {
    FrameInfo& frame = FrameInfos.emplace_back(match.FrameIndex, match.random.seed, match.ball->position);
    for (const CPlayer* player : match.playerList)
        frame.PlayerInfos.push_back({player->ID, player->position2D(), player->forward.xz().getYaw(),
                                     player->CurrentHeadGoalType, player->CurrentActionGoalType()});
}

void CSyncChecker::write() const {
    const std::string folder = ResPath::Records + "../../FrameInfos/";
    XFile::WriteAllText(folder + dateText("yyyyMMdd_HHmmss") + ".json", XJsonUtility::ToJson_Pretty(*this));
}
