#include "coach/match/clip_fitting.h"

#include <optional>

#include "animation/mirror.h"
#include "coach/clips.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/player/player.h"
#include "coach/team/match_team.h"
#include "core/log.h"
#include "match/replay/snapshots.h"
#include "modules/formations.h"

using coach::HDMirrorType;

// ---- the other side of the pitch ----

XVector3 MirrorHDPos(HDMirrorType type, XVector3 place) {
    if (type == HDMirrorType::LeftRight || type == HDMirrorType::Symmetry) place.x = -place.x;
    if (type == HDMirrorType::UpDown || type == HDMirrorType::Symmetry) place.z = -place.z;
    return place;
}

namespace {

/// Left becomes right. Where both directions turn, everybody has only walked round the centre.
bool isMirror(HDMirrorType type) { return type == HDMirrorType::UpDown || type == HDMirrorType::LeftRight; }

void mirror(HDMirrorType type, PlayerSnapData& pose) {
    pose.Position3D = MirrorHDPos(type, pose.Position3D);
    if (type == HDMirrorType::UpDown) pose.Yaw = QAVBoneUtils::AddYaw(180, -pose.Yaw);
    if (type == HDMirrorType::LeftRight) pose.Yaw = -pose.Yaw;
    if (type == HDMirrorType::Symmetry) pose.Yaw = QAVBoneUtils::AddYaw(pose.Yaw, 180);
    if (!isMirror(type)) return;
    QAVPose::MirrorRotations(std::span(pose.Rotations));
    pose.RotationUpSpine1 = XQuat48(QAVPose::mirrorQ2(XQuaternion(pose.RotationUpSpine1)));
}

}  // namespace

void MirrorHD(SnapManager& clip, HDMirrorType type) {
    if (type == HDMirrorType::None) return;
    for (int i = 0; i < clip.count; ++i) {
        MatchSnapData& snap = clip.datas[size_t(i)];
        snap.ballpos = MirrorHDPos(type, snap.ballpos);
        for (PlayerSnapData* official : {&snap.leftLinesman, &snap.rightLinesman, &snap.referees})
            mirror(type, *official);
        for (PlayerSnapData& player : snap.playerList) mirror(type, player);
    }
}

// ---- who plays which part ----

static void fixedHDPlayerIdx(CGameMatch& match, int key, int part) {
    std::vector<CPlayer*>& men = match.playerList;
    const auto now = std::ranges::find(men, match.getHDTargetPlayer(key));
    if (now == men.end() || part < 0 || part >= int(men.size()))
        return XLogger::LogErrorFormat("教练模式播放找不到关键球员 {0}, 位置 {1}", key, part);
    // Where the clip has a goalkeeper the script may mean his defender. Goalkeepers keep goal all the same.
    if ((*now)->IsGk() == men[size_t(part)]->IsGk()) std::swap(*now, men[size_t(part)]);
}

void fixHDPlayerSort(CGameMatch& match, const CoachRecorderConfigItem& clip, const CoachPlaybackConf& playback) {
    const int parts[] = {clip.key0_id, clip.key1_id, clip.key2_id, clip.key3_id};
    if (const CPlayer* const first = match.getHDTargetPlayer(playback.players[0].idx)) {
        const bool isInSecond = clip.key0_id > 10;
        const CMatchTeam *const his = first->team, *const others = first->oppTeam;
        std::vector<CPlayer*> order;
        for (const CMatchTeam* team : {isInSecond ? others : his, isInSecond ? his : others}) {
            const auto* const row = FormationModule::Instance().GetFormationById(team->formationID);
            const bool swaps = isMirror(HDMirrorType(clip.mirror_type)) && row;
            for (size_t i = 0; i < team->playerList.size(); ++i)
                order.push_back(team->playerList[swaps ? size_t(row->mirrorPlayerToPlayer[i]) : i]);
        }
        match.playerList = std::move(order);
    }
    for (size_t i = 0; i < playback.players.size(); ++i)
        if (const int key = playback.players[i].idx; key != 0) fixedHDPlayerIdx(match, key, parts[i]);
}

// ---- the ball ----

namespace {

/// From the last touch or bounce before a kick to the next one after it.
struct FixHDKickData {
    XVector3 offset;                                   ///< of the kick; it fades towards both ends
    int from, trigger, to;                             ///< snapshots

    void bend(SnapManager& clip) const {
        for (int i = from + 1; i < to; ++i) {
            const XNumber part = i < trigger ? XNumber(i - from) / (trigger - from)
                                 : i > trigger ? XNumber(to - i) / (to - trigger) : XNumber::one;
            clip.datas[size_t(i)].ballpos += offset * part;
        }
    }
};

}  // namespace

void FixHDBallPath(const CGameMatch& match, SnapManager& clip, const CoachRecordInfo& info) {
    if (info.KickInfos.empty() || clip.count < 2) return;
    const int last = clip.count - 1;
    const auto snap = [&](int i) -> const MatchSnapData& { return clip.datas[size_t(i)]; };
    const auto bounces = [&](int i) {
        const XNumber height = snap(i).ballpos.y;
        return height <= match.ball->radius ||
               (i > 0 && snap(i - 1).ballpos.y > height && snap(i + 1).ballpos.y > height);
    };
    std::vector<FixHDKickData> fits;
    std::optional<FixHDKickData> open;
    const auto close = [&](int at) {
        if (!open) return;
        open->to = at;
        fits.push_back(*open);
        open.reset();
    };
    auto kick = info.KickInfos.begin();
    for (int i = 0, lastStop = 0; i < last; ++i) {
        const bool isKick = kick != info.KickInfos.end() && kick->kickTime <= snap(i).realTime;
        if (!isKick && !bounces(i)) continue;
        close(i);
        // A kick by nobody ends the fitting: from there on the ball comes from a post, and its way counts.
        if (isKick && kick->playerIdx != -1) {
            const size_t who = size_t(kick->playerIdx);
            const XNumber taller = match.playerList[who]->scale - info.Scales[who];
            open = {(snap(i).ballpos - snap(i).playerList[who].Position3D) * taller, lastStop, i, last};
            ++kick;
        }
        lastStop = i;
    }
    close(last);
    for (const FixHDKickData& fit : fits) fit.bend(clip);
}
