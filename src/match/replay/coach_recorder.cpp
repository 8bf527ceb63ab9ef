#include "match/replay/coach_recorder.h"

#include <chrono>
#include <span>

#include "ai/tree_files.h"
#include "core/date_text.h"
#include "core/format.h"
#include "core/lists.h"
#include "football/sync_setting.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/leaves/leaf_view.h"
#include "match/narrator.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_component.h"
#include "match/replay/clip_files.h"
#include "match/replay/snapshots.h"
#include "match/team/match_team.h"
#include "serialization/files.h"

using Type = CoachRecorderType;

// ---- kinds of clips ----

namespace {

using Role = CoachRecorderPlayerType;

/// Who matters in a clip, and from whose deed its time before is counted. Without one it is counted from now.
struct KindOfClip {
    std::vector<Type> types;
    std::optional<Role> reference;
    std::vector<Role> keyPlayers;
};
const KindOfClip kinds[] = {
    {{Type::PassCenterShootSuccess, Type::PassCenterShootFailure}, Role::PassCenter,
     {Role::PassCenter, Role::PassCenterDefencer, Role::Shoot, Role::ShootDefencer}},
    {{Type::GKCatchSuccess, Type::GKPutOff}, Role::Shoot, {Role::Shoot, Role::GK}},
    {{Type::BigCenterBack}, Role::Clearance, {Role::Clearance}},
    {{Type::Scavengers, Type::StealSuccess, Type::SlideTackleSuccess}, Role::StealOrTrack, {Role::StealOrTrack}},
    {{Type::HeadShootSuccess, Type::HeadShootFailure, Type::LongShootSuccess, Type::LongShootFailure,
      Type::ShootSuccess, Type::ShootFailure, Type::FlipShootSuccess, Type::FlipShootFailure,
      Type::PenaltyShootSuccess, Type::PenaltyShootOut, Type::FreeKickSuccess, Type::FreeKickFailure,
      Type::PenaltyShootCatch, Type::PenaltyShootPutOff}, Role::Shoot, {Role::Shoot, Role::ShootDefencer}},
    {{Type::PassThrough}, Role::PassFather, {Role::PassFather, Role::ReceiverFather}},
    {{Type::BreakThrough}, {}, {Role::Dribbler}},
    {{Type::KickOff}, Role::KickOff, {Role::KickOff}},
    {{Type::PassToOppTeam, Type::DribbleToOppTeam}, {}, {Role::GetBallDefencer}},
    {{Type::PenaltyJudge}, Role::Fouler, {Role::Fouler}},
    {{Type::DribbleOut}, Role::Dribbler, {Role::Dribbler}},
    {{Type::PassOut}, {}, {Role::Passer}},
    {{Type::SimpleFoul}, {}, {Role::Fouler}},
    {{Type::FoulCard}, Role::FoulCard, {Role::FoulCard}},
    {{Type::Entry}, Role::Entry, {}},
    {{Type::Celebrate}, {}, {Role::Celebrator}},
};

/// What the commentary hears, and who of the clip's men its kicker is. With `defender`, his opponent matters, too.
struct RoleOfNews {
    std::vector<NarratorEvent> events;
    Role role;
    std::optional<Role> defender = {};
};
using enum NarratorEvent;
const RoleOfNews roles[] = {
    {{KickOff}, Role::KickOff},
    {{PassCenter}, Role::PassCenter, Role::PassCenterDefencer},
    {{Shoot, ShootHead, ShootAir, ShootFlip, ShootFlipHead, ShootFlipAir, PenaltyKick, FreeKickShoot}, Role::Shoot,
     Role::ShootDefencer},
    {{Steal, Tackle, Intercept}, Role::StealOrTrack},
    {{DribbleKick, ProtectedDribble, DribbleSpeedUp, DribbleCloseLine}, Role::Dribbler},
    {{GKCatchOff, GKCatchSuccess, GKCatchFailure}, Role::GK},
    {{Cheers}, Role::Celebrator},
    {{Offside}, Role::Fouler},
    {{Clearance}, Role::Clearance},
};

template <class T> void keep(std::vector<T>& last, T next) {
    constexpr size_t most = 30;
    if (last.size() > most) last.erase(last.begin());
    last.push_back(next);
}

bool isPenalty(Type type) {
    constexpr Type penalties[] = {Type::PenaltyShootSuccess, Type::PenaltyShootOut, Type::PenaltyShootCatch,
                                  Type::PenaltyShootPutOff};
    return contains(penalties, type);
}

}  // namespace

CoachRecorder::CoachRecorder(GameMatch& match, std::string into)
    : match(match), folder(std::move(into)), tree(AICreator::createTree<MatchView>("CoachRecorder")),
      news(match.narrator->onFocus.add([this](NarratorEvent event, Player* kicker) { onNews(event, kicker); })),
      outs(match.comGround->pHandlerOnKickOut.add([this](XVector2) { onKickOut(); })) {}

// ---- who does what ----

int CoachRecorder::placeOf(const Player* player) const {
    const auto found = std::ranges::find(match.playerList, player);
    return found == match.playerList.end() ? nobody : int(found - match.playerList.begin());
}

void CoachRecorder::note(Role role, int place) { keyPlayers[size_t(role)] = {place, match.realTimePassed}; }

/// Somebody who is not on the pitch leaves the role to whom it had.
void CoachRecorder::note(Role role, const Player* player) {
    const int place = placeOf(player);
    if (!player || place != nobody) note(role, place);
    else keyPlayers[size_t(role)].time = match.realTimePassed;
}

void CoachRecorder::onNews(NarratorEvent event, const Player* kicker) {
    for (const RoleOfNews& row : roles) {
        if (!contains(row.events, event)) continue;
        note(row.role, kicker);
        if (row.defender) note(*row.defender, kicker ? defenderOf(*kicker) : nullptr);
    }
    switch (event) {
        case MatchEntryFirst: keyPlayers[size_t(Role::Entry)].time = match.realTimePassed; break;
        case PenaltyJudge: case FreeKickInDirectJudge: case FreeKickDirectJudge: case FreeKickQuickJudge:
            note(Role::Fouler, match.mFoulSliding.player_foul);
            break;
        case AuthorityGot:
            if (match.authorityController && match.authorityController != match.lastAuthorty)
                note(Role::GetBallDefencer, match.authorityController);
            break;
        case YellowCard:
            keep(cards, match.realTimePassed);
            [[fallthrough]];
        case RedCard:
            note(Role::FoulCard, referee);
            break;
        case PenaltyKick: {
            const GoalDoor& goal = *match.TeamA->OwnDoor;
            const XNumber line = match.ball->lastKickParam.targetPoint.x;
            lastPenaltyArea = penaltyArea(match.ball->getPredictPosByX(line), goal.HalfWidth(), goal.Height());
            break;
        }
        default: break;
    }
}

int CoachRecorder::penaltyArea(XVector3 place, XNumber halfWidth, XNumber height) {
    const bool isHigh = place.y > height;
    if (place.z > halfWidth) return isHigh ? 15 : 11;
    if (place.z < -halfWidth) return isHigh ? 14 : 10;
    if (isHigh) return place.z > 0 ? 13 : 12;
    const int column = int((place.z + halfWidth) * 3 / (halfWidth * 2)), row = int(place.y * 3 / height);
    return 1 + std::min(column, 2) + 3 * std::min(row, 2);
}

void CoachRecorder::onKickOut() {
    using enum BallKickType;
    const Football& ball = *match.ball;
    const Player* const kicker = ball.pLastKickPlayer();
    constexpr BallKickType passes[] = {Pass, PassHigh, PassThrough, PassThroughHigh};
    if (!kicker) return;
    if (contains(passes, ball.LastKickType())) {
        note(Role::Passer, kicker);
        keyPlayers[size_t(Role::Passer)].time = ball.lastKickParam.beKickedTime;
    } else if (ball.CheckKickType(Dribble)) {
        note(Role::Dribbler, kicker);
    }
}

const Player* CoachRecorder::defenderOf(const Player& player) {
    constexpr XNumber near = 6;
    if (!player.oppTeam) return nullptr;
    const Player* const steered = player.oppTeam->GetControllPlayer();
    if (steered && XVector2::Distance(steered->position2D(), player.position2D()) <= near) return steered;
    return player.oppTeam->GetNearest(player.position(), steered, FormationPoint::Zero);
}

void CoachRecorder::OnKick(const Player* kicker) { keep(kicks, {match.realTimePassed, placeOf(kicker)}); }
void CoachRecorder::OnBreakThrough() { breakThroughTime = match.realTimePassed; }
bool CoachRecorder::isPassThroughNow() const { return passThroughTime == match.realTimePassed; }
bool CoachRecorder::isBreakThroughNow() const { return breakThroughTime == match.realTimePassed; }

/// Three men of one side, one after another, within ten seconds.
void CoachRecorder::updateHolders() {
    if (match.GameStateType() != MatchStateEnum::eRunning) return holders.clear();
    const Player* const holder = match.authorityController;
    if (!holder || holder == match.lastAuthorty) return;
    if (!holders.empty()) {
        if (holders.back().player == holder) return;
        if (holders.back().player->camp != holder->camp) holders.clear();
    }
    holders.push_back({holder, match.realTimePassed});
    if (holders.size() < 3) return;
    const Holder &first = holders.end()[-3], &second = holders.end()[-2];
    if (match.realTimePassed - first.time > 10) return;
    note(Role::PassFather, first.player);
    note(Role::ReceiverFather, second.player);
    keyPlayers[size_t(Role::PassFather)].time = first.time;
    passThroughTime = match.realTimePassed;
}

// ---- clips ----

void CoachRecorder::AddItem(CoachRecorderType type, XNumber timeBefore, XNumber timeAfter) {
    const auto isOfKind = [type](const KindOfClip& row) { return contains(row.types, type); };
    const KindOfClip* const kind = std::ranges::find_if(kinds, isOfKind);
    if (kind == std::end(kinds)) return XLogger::LogErrorFormat("没有这种录像类型 :{0}", int(type));
    const XNumber now = match.realTimePassed;
    const XNumber from = (kind->reference ? keyPlayers[size_t(*kind->reference)].time : now) - timeBefore;
    Item item{type, std::max(from, SyncSetting::interval), now + timeAfter, {}, {}};
    constexpr Type mayBeLong[] = {Type::PassThrough, Type::KickOff, Type::Entry};
    if (const XNumber length = item.time_to - item.time_from; length > 6 && !contains(mayBeLong, type))
        return XLogger::LogErrorFormat("录制时间太长 :{0}", length);
    for (const Player* player : match.playerList) item.info.Scales.push_back(player->scale());
    for (const Role role : kind->keyPlayers) {
        const std::optional<int> place = keyPlayers[size_t(role)].place;
        if (!place) XLogger::LogErrorFormat("录像缺少关键球员 :{0}", nameOf(role));
        else if (*place != nobody) item.sumary.KeyPlayerInfos.push_back({*place, {}});
    }
    items.push_back(std::move(item));
}

void CoachRecorder::OnUpdate() {
    updateHolders();
    if (tree) tree->OnUpdate(MatchView(match));
    constexpr size_t everybody = 22;
    if (match.playerList.size() != everybody) return;
    for (size_t i = items.size(); i-- > 0;)
        if (!isWaiting(items[i])) items.erase(items.begin() + std::ptrdiff_t(i));
}

bool CoachRecorder::isWaiting(Item& item) {
    if (match.realTimePassed < item.time_to) return true;
    if (!takeSnapshots(item)) {
        XLogger::LogErrorFormat("录像的数据找不到 :{0}", nameOf(item.type));
        return false;
    }
    const MatchSnapData& first = item.info.SnapDatas.front();
    item.sumary.BallPos = first.ballpos.xz();
    if (isPenalty(item.type)) item.sumary.PenalyArea = lastPenaltyArea;
    for (auto& [place, initPos] : item.sumary.KeyPlayerInfos)
        initPos = (place == referee ? first.referees : first.playerList[size_t(place)]).Position3D.xz();
    const auto isInside = [&](XNumber time) { return time > item.time_from && time < item.time_to; };
    for (const CoachRecordKickInfo& kick : kicks) if (isInside(kick.kickTime)) item.info.KickInfos.push_back(kick);
    for (const XNumber time : cards) if (isInside(time)) item.info.yellowCardTimes.push_back(time);
    write(item);
    return false;
}

bool CoachRecorder::takeSnapshots(Item& item) const {
    for (XNumber time = item.time_from - item.time_from % SyncSetting::interval; time <= match.realTimePassed;
         time += SyncSetting::interval) {
        const auto snap = match.snapManager->getTimeData(time);
        if (!snap) return false;
        item.info.SnapDatas.push_back(snap->lerp == 0 ? *snap->left : lerp(*snap->left, *snap->right, snap->lerp));
    }
    return !item.info.SnapDatas.empty();
}

// ---- files ----

static std::string cellOf(XVector2 place) { return formatText("({0:F3}, {1:F3})", float(place.x), float(place.y)); }

void CoachRecorder::write(const Item& item) const {
    constexpr size_t shortest = 30;
    if (item.info.SnapDatas.size() < shortest) return;
    std::string name;
    for (auto now = std::chrono::system_clock::now(); name.empty() || XFile::Exists(folder + name + ".snap");
         now += std::chrono::milliseconds(1))          // two may end in one frame
        name = formatText("{0}_", int(item.type)) + dateText("yyyyMMdd_HHmmss_fff", now);

    const std::string table = folder + "config.csv";
    std::string rows = XFile::Exists(table) ? XFile::ReadAllText(table).value_or("") : "";
    if (rows.empty())
        rows = "类型\t文件名\t点球区域\t队伍A阵型\t队伍B阵型\t初始球坐标\t关键球员0\t初始坐标\t关键球员1\t初始坐标\t关键球员2\t初始坐标"
               "\t关键球员3\t初始坐标\n"
               "int\tstring\tint\tint\tint\tvec2\tint\tvec2\tint\tvec2\tint\tvec2\tint\tvec2\n"
               "type\tname\tpenalty_area\tteamA_formation\tteamB_formation\tball_pos\tkey0_id\tkey0_pos"
               "\tkey1_id\tkey1_pos\tkey2_id\tkey2_pos\tkey3_id\tkey3_pos\n";
    rows += formatText("{0}\t{1}\t{2}\t{3}\t{4}\t{5}\t", int(item.type), name, item.sumary.PenalyArea,
                       match.TeamA->formationID, match.TeamB->formationID, cellOf(item.sumary.BallPos));
    for (const CoachRecordKeyPlayerInfo& key : item.sumary.KeyPlayerInfos)
        rows += formatText("{0}\t{1}\t", key.playerIdx, cellOf(key.initPos));
    if (!writeRecordedClip(folder + name + ".snap", item.info) || !XFile::WriteAllText(table, rows + "\n"))
        XLogger::LogError(folder + name + ".snap cannot be written");
}
