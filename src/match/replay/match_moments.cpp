// Moments that are worth watching again: goals, saves and near misses. A moment knows who was on the pitch. The
// snapshots around it become a clip as soon as its last one has been taken, and after the match clips can be played.
#include <ranges>

#include "core/log.h"
#include "football/sync_setting.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/replay/snapshots.h"
#include "match/replay/transitions.h"
#include "match/team/match_team.h"
#include "modules/formations.h"
#include "modules/replays.h"
#include "serialization/binary.h"
#include "serialization/data_files.h"
#include "serialization/files.h"

static std::string clipFile(const MatchMoment& moment) {
    return ResPath::MatchMoment + std::to_string(moment.id) + ".snap";
}

// ---- while the match runs ----

bool GameMatch::needTakeMoment() const {
    const MatchTypeEnum type = matchInfo->pMatchType;
    return type != MatchTypeEnum::Practice_Newbie && type != MatchTypeEnum::StoryStage &&
           GameStateType() != MatchStateEnum::PenaltyKick && halfState != HalfType::PenaltyGoalBattle &&
           halfState != HalfType::Over;
}

static std::vector<MatchMoment::PlayerData> takePlayerInfos(const MatchTeam& team) {
    std::vector<MatchMoment::PlayerData> men;
    for (const Player* player : team.playerList)
        men.push_back({int(player->formationOrigion.formationPoint), player->info});
    return men;
}

/// A save and the shot after it are one moment.
void GameMatch::takeMoment(MomentType type, const Player& player) {
    if (!needTakeMoment()) return;
    const bool goesOn = momentDelay > 0;
    const bool isMiss = type == MomentType::ShootBounce || type == MomentType::ShootOff;
    if (goesOn && isMiss && moments.back().type == MomentType::CatchOff) return;
    const int area = ReplayDataModule::GetArea(ball->lastKickData.lastKickPos);
    const auto lenses = ReplayDataModule::Instance().GetConfigList(ReplayType::GoalKick, area);
    if (lenses.empty()) return;                        // nobody could show it

    const XNumber interval = SyncSetting::interval, kickTime = ball->lastKickParam.beKickedTime;
    XNumber before, after;
    for (const ReplayLensConfigItem* lens : lenses) {
        before = std::max(before, lens->timeBefore);
        after = std::max(after, lens->timeAfter);
    }
    // It does not reach back beyond the last stoppage.
    const bool wasPenalty =
        lastMatchState == MatchStateEnum::PenaltyKick && lastMatchStateChangedTime == realTimePassed;
    const XNumber played = (wasPenalty ? kickTime - lastLastMatchStateChangedTime
                                       : realTimePassed - lastMatchStateChangedTime) - SyncSetting::ms166;
    if (played > 0) before = std::min(before, played);
    momentDelay = after - after % interval;

    if (!goesOn) {
        const XNumber from = std::max(kickTime - before, interval);      // the first frame
        moments.push_back({.id = int(moments.size()) + 1, .fromTime = from - from % interval});
    }
    MatchMoment& moment = moments.back();
    moment.time = wholeTime() < 1 ? std::string() : clockText();
    moment.type = type;
    moment.avatarBoxID = player.team->info->avatarBoxID;
    moment.roleName = player.name;
    moment.roleIcon = player.info->config.head_icon;
    moment.location = "CODETEXT_PLAYER_FORMATION_" + std::string(nameOf(player.location4UI));
    moment.camp = player.camp;
    moment.isOwnMoment = true;
    moment.teamAInfos = takePlayerInfos(*TeamA);
    moment.teamBInfos = takePlayerInfos(*TeamB);
    moment.replayType = ReplayType::GoalKick;
    moment.area = area;
    moment.toTime = realTimePassed + momentDelay - interval;
    moment.lastKickTime = kickTime;
    moment.eventTime = realTimePassed;
    moment.matchTimePassed = matchTimePassed;
    onPlayerListChanged();
}

/// In between one of the men on the pitch has been placed anew. The places behind theirs in a snapshot are old.
static bool isCut(const MatchSnapData& before, const MatchSnapData& after, size_t men) {
    const auto isNear = [](const PlayerSnapData& was, const PlayerSnapData& is) {
        return XVector3::Distance(was.Position3D, is.Position3D) < 2;
    };
    return !std::ranges::equal(before.playerList | std::views::take(men), after.playerList | std::views::take(men), isNear);
}

void GameMatch::updateMoment() {
    if (momentDelay <= 0) return;
    momentDelay -= SyncSetting::interval;
    if (momentDelay > 0 || !audience->keepsClips()) return;
    const MatchMoment& moment = moments.back();
    MatchSnapVideo clip;
    for (XNumber time = moment.fromTime; time <= moment.toTime; time += SyncSetting::interval) {
        const auto snap = snapManager->getTimeData(time);
        if (snap && !clip.snapDatas.empty() && isCut(clip.snapDatas.back(), *snap->left, playerList.size())) {
            if (time > moment.eventTime) break;
            if (time > moment.lastKickTime) return moments.pop_back();   // shot after the whistle: the free kick hides its end
            clip.snapDatas.clear();                    // they were still being placed for this kick
        }
        if (snap) clip.snapDatas.push_back(*snap->left);
        else XLogger::LogError("回放的数据找不到");
    }
    Writer out;
    write(out, clip);
    const std::string file = clipFile(moment);
    if (!XLz4File::writeBytesFast(file, out.bytes())) XLogger::LogError(file + " cannot be written");
}

// ---- afterwards ----

/// Men are known by their place in the set-up. Who is missing comes back in the body of one who is not needed.
static void applyPlayerInfos(MatchTeam& team, const std::vector<MatchMoment::PlayerData>& men) {
    std::vector<Player*> spare, lineUp;
    for (Player* player : team.playerList)
        if (std::ranges::find(men, player->info, &MatchMoment::PlayerData::info) == men.end()) spare.push_back(player);
    for (const MatchMoment::PlayerData& man : men) {
        const auto there = std::ranges::find(team.playerList, man.info, &Player::info);
        Player* player = there != team.playerList.end() ? *there : nullptr;
        if (!player && !spare.empty()) {
            player = spare.front();
            spare.erase(spare.begin());
        } else if (!player) {
            player = team.match->everybody.emplace_back(makeOwned<Player>(team, *man.info)).get();
            player->oppTeam = team.oppTeam;
        }
        player->Index = man.formationPoint;
        const FormationPoint place{man.formationPoint};
        const bool moves = player->formationOrigion.formationPoint != place;
        if (moves) player->formationOrigion = player->formationCurrent = player->formationOrigionRuning =
            FormationModule::Instance().place(team.formationID, place);
        if (player->info != man.info) player->switchData(*man.info, SubsJobType::Switch, 100, 0);
        else if (moves && player->onSubsModified) player->onSubsModified();    // the goalkeeper wears another shirt
        lineUp.push_back(player);
    }
    team.playerList = std::move(lineUp);
}

bool GameMatch::playMoment(MatchMoment& moment, std::function<void()> callback) {
    const RunningMatch running(*this);
    const std::string file = clipFile(moment);
    const std::optional<Bytes> bytes = XLz4File::loadBytes(file);
    if (!bytes) return false;
    Reader in(*bytes);
    auto clip = read<std::optional<MatchSnapVideo>>(in);
    if (!in.ok() || !clip || clip->snapDatas.empty()) {
        XLogger::LogError(file + ": " + (in.ok() ? "an empty clip" : in.error()));
        return false;
    }
    auto lenses = ReplayDataModule::Instance().GetConfigList(moment.replayType, moment.area);
    if (lenses.empty()) return false;

    playMode = PlayMode::Moment;
    moment.random = XRandom::Range(0, 100);
    moment.endCallback = nullptr;
    snapManager->setSnapDatas(std::move(clip->snapDatas));
    applyPlayerInfos(*TeamA, moment.teamAInfos);
    applyPlayerInfos(*TeamB, moment.teamBInfos);
    playerList = TeamA->playerList;
    playerList.insert(playerList.end(), TeamB->playerList.begin(), TeamB->playerList.end());
    onPlayerListChanged();
    mTransitionAnim->open(true, 0, [=, this, &moment, lenses = std::move(lenses), callback = std::move(callback)] {
        if (callback) callback();
        nextMoment(moment, 0, lenses);
    });
    return true;
}

/// The lenses follow each other again and again, until somebody stops them or they were to be shown once.
void GameMatch::nextMoment(MatchMoment& moment, size_t index, const std::vector<const ReplayLensConfigItem*>& lenses) {
    const ReplayLensConfigItem& lens = *lenses[index];
    const XNumber key = lens.replayPoint == int(ReplayPoint::LastKickTime) ? moment.lastKickTime : moment.eventTime;
    const CameraReplay* const camera = ReplayDataModule::Instance().GetRandomCameraByList(lens.cameras, moment.random);
    audience->changeCamera({.state = CameraStateEnum::Replay_GoalAB, .replay = camera});
    Replay(std::max(moment.fromTime, key - lens.timeBefore),
           std::min(moment.toTime, moment.eventTime + lens.timeAfter));
    replayNeedBack2Normal = false;
    replaySpeed = replayTimeScale = lens.ratioBefore;
    replaySpeedData = {key, lens.ratioAfter};
    replayEndCallback = [=, this, &moment] {
        const bool isLast = index + 1 == lenses.size();
        if (const auto end = isLast ? std::exchange(moment.endCallback, nullptr) : nullptr) return end();
        nextMoment(moment, isLast ? 0 : index + 1, lenses);
    };
}

void GameMatch::stopMoment(std::function<void()> callback) {
    playMode = PlayMode::Moment;
    mTransitionAnim->open(true, 0, std::move(callback));
}

void GameMatch::shareMoment(MatchMoment& moment, std::function<void()> begin, std::function<void()> end) {
    const RunningMatch running(*this);
    playMode = PlayMode::Moment;
    auto lenses = ReplayDataModule::Instance().GetConfigList(moment.replayType, moment.area);
    if (lenses.empty()) return;
    moment.endCallback = std::move(end);
    mTransitionAnim->open(true, 0, [=, this, &moment, lenses = std::move(lenses), begin = std::move(begin)] {
        if (begin) begin();
        nextMoment(moment, 0, lenses);
    });
}
