#include "match/checks/sync_checker.h"

#include <numeric>

#include "config/settings/switches.h"
#include "core/date_text.h"
#include "football/match_info.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/player/property.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

/// Wraps round, on every device alike.
template <class... Numbers> static int sumOf(Numbers... numbers) { return int((uint32_t{0} + ... + uint32_t(numbers.raw))); }

Owned<SyncChecker> SyncChecker::begin(const MatchInfo& setUp) {
    if (!FuncSwitchConfig::Singleton().enableSyncChecker) return nullptr;
    auto checker = makeOwned<SyncChecker>();
    checker->info.camp = setUp.mySide;
    return checker;
}

void SyncChecker::nextFrame(const GameMatch& match) {
    FrameInfo& frame = info.frameInfos.emplace_back();
    frame.frameIndex = match.FrameIndex;
    frame.randomSeed = match.random.seed;
    const auto sumAll = [](const auto& numbers) {
        return std::accumulate(numbers.begin(), numbers.end(), 0, [](int sum, XNumber number) { return int(uint32_t(sum) + uint32_t(number.raw)); });
    };
    for (const Player* const player : match.playerList) {
        const XVector3 at = player->Position3D;
        const XQuaternion turned = XQuaternion::AngleAxisY(player->Yaw);
        frame.sMatchInfo.playerInfos.push_back(
            {player->ID, sumOf(at.x, at.y, at.z, turned.x, turned.y, turned.z, turned.w), player->Goal(), player->executionCom.mCurrentActionGoalType,
             sumAll(player->parameters), sumAll(player->property->manager_property.value)});
    }
    const XVector3 ball = match.ball->position;
    frame.sMatchInfo.ballInfo.pos = sumOf(ball.x, ball.y, ball.z);
}

bool SyncChecker::end() const {
    const std::string path = ResPath::Records + "../FrameInfos/" + dateText("yyyyMMdd_HHmmss") + "_" + std::string(nameOf(info.camp)) + ".json";
    return XFile::WriteAllText(path, XJsonUtility::ToJson_Pretty(info));
}
