// Highlight clips take the place of play for some seconds: where the script wants one, after a goal, and at the start.
// Everybody goes where the clip has him, and play goes on from where it ends.
#include "coach/clips.h"
#include "coach/match/clip_fitting.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/player/player.h"
#include "coach/settings.h"
#include "coach/team/match_team.h"
#include "core/log.h"
#include "football/sync_setting.h"
#include "match/pitch/ground_data.h"
#include "match/replay/clip_files.h"
#include "match/replay/snapshots.h"
#include "match/replay/transitions.h"

using enum CoachRecorderType;

// ---- it begins ----

namespace {

/// Whose kicks are heard: not each touch of a dribble, nor what comes off a goalkeeper.
std::vector<XNumber> heardKicks(const std::vector<CoachRecordKickInfo>& kicks) {
    std::vector<XNumber> times;
    XNumber last;
    int before = -2;
    for (const CoachRecordKickInfo& kick : kicks) {
        const bool isKeepers = before == 0 || before == 11, isSame = kick.playerIdx == before;
        const bool isPost = isSame && before == -1, isTouch = isSame && kick.kickTime - last <= 0.222_x;
        before = kick.playerIdx;
        if (isKeepers || isPost || isTouch) continue;
        times.push_back(last = kick.kickTime);
    }
    return times;
}

/// Takes the first time out of a list once it has come.
bool hasCome(std::vector<XNumber>& times, XNumber now) {
    if (times.empty() || times.front() > now) return false;
    times.erase(times.begin());
    return true;
}

}  // namespace

void CGameMatch::startHD(CoachRecordInfo& clip, XNumber crossTime) {
    HDSnapManager = makeOwned<SnapManager>(std::move(clip.SnapDatas));
    HDTimeFrom = HDTimeCur = HDSnapManager->beginTime;
    HDTimeTo = HDSnapManager->endTime;
    HDCrossTime = crossTime;
    HDState = coach::HDModeState::CrossIn;
    needShowYellowCard = false;
    HDYellowCardTimes = std::move(clip.yellowCardTimes);
    setPlayMode(coach::PlayMode::HD);
}

/// The old picture fades out over the new one.
void CGameMatch::crossFadeHD() {
    mTransitionCrossFade->open(0, nullptr, CCommonConfig::Singleton().highlightSwitchFadeTime);
    mTransitionCrossFade->onLogicUpdate(SyncSetting::interval);
}

bool CGameMatch::PlayHD(const CoachRecorderConfigItem& conf, bool isEntry) {
    constexpr size_t everybody = 22;                   // a clip has a part for each
    if (!audience.showsClips() || playerList.size() != everybody) return false;
    std::optional<CoachRecordInfo> clip = loadPlayedClip(conf.name);
    if (!clip) return false;
    HDConf = &conf;
    startHD(*clip, 1 - CCommonConfig::Singleton().highlightSwitchDelayTime);
    HDKickedBall = false;
    if (!isEntry) crossFadeHD();

    recordCameraConfigs = nullptr;
    if (const IntList& cameras = conf.cameraType; !cameras.empty()) {
        const int drawn = cameras.size() == 1 ? 0 : XRandom::Range(0, int(cameras.size()));
        recordCameraConfigs = CoachModule::Instance().GetCoachRecorderCameraConfig(cameras[size_t(drawn)]);
    }

    MirrorHD(*HDSnapManager, coach::HDMirrorType(conf.mirror_type));
    const CoachPlaybackConf* const playback = CoachModule::Instance().GetPlayback(conf.type);
    if (playback) fixHDPlayerSort(*this, conf, *playback);
    FixHDBallPath(*this, *HDSnapManager, *clip);
    if (playback && playback->sound != 0) audience.playSound2D(playback->sound);
    HDKickTimes = heardKicks(clip->KickInfos);
    XLogger::LogFormat("播放教练模式精彩镜头片段 type:{0}, name:{1}, mirror:{2}", conf.type, conf.name, conf.mirror_type);
    return true;
}

bool CGameMatch::PlayHDByEditor(const std::string& name, coach::HDMirrorType mirror) {
    std::optional<CoachRecordInfo> clip = loadRecordedClip("CoachRecords/" + name + ".snap");
    if (!clip) return false;
    startHD(*clip, 0);
    MirrorHD(*HDSnapManager, mirror);
    mTransitionAnim->open(false, 0, nullptr);
    return true;
}

// ---- a frame of it ----

void CGameMatch::UpdateHD(XNumber deltaTime) {
    const bool isEntry = HDConf && HDConf->type == int(Entry), isKickOff = HDConf && HDConf->type == int(KickOff);
    if (HDConf && !isEntry && (!isKickOff || HDKickedBall)) TickRunningMatchTime(true);
    audience.updateCoachCamera(deltaTime);
    using enum coach::HDModeState;
    if (HDState == CrossIn) {
        HDCrossTime += deltaTime;
        if (HDCrossTime < 1) return;
        HDState = Playing;
        HDCrossTime = 0;
        applySnap(HDTimeCur, HDTimeCur);               // whoever looks now finds everybody in his place
        RenderState.setProperty(CRenderState::HD);
        audience.changeCoachCamera(isKickOff ? coach::CameraStateEnum::Entry : coach::CameraStateEnum::HD);
    }
    const XNumber last = HDTimeCur;
    if (HDTimeCur < HDTimeTo) {
        HDTimeCur = XIntMath::Min(HDTimeCur + deltaTime * HDTimeScale, HDTimeTo);
        if (hasCome(HDKickTimes, HDTimeCur)) {
            HDKickedBall = true;
            audience.playSound2D(3);
        }
        if (hasCome(HDYellowCardTimes, HDTimeCur)) needShowYellowCard = true;
    }
    applySnap(last, HDTimeCur);
    if (HDState == CrossOut) {
        HDCrossTime += deltaTime;
        if (HDCrossTime >= 1) endHD();
    } else if (HDTimeCur >= HDTimeTo - 0.2_x * HDTimeScale) {
        HDState = CrossOut;
        HDCrossTime = 1 - CCommonConfig::Singleton().highlightSwitchDelayTime;
        crossFadeHD();
    }
}

void CGameMatch::applySnap(XNumber lastTime, XNumber time) {
    const auto before = HDSnapManager->getTimeData(lastTime), now = HDSnapManager->getTimeData(time);
    if (!before || !now) return XLogger::LogError("回放的数据找不到");
    ball->resetPos(ball->position);
    ball->lastPosition = XVector3::Lerp(before->left->ballpos, before->right->ballpos, before->lerp);
    ball->position = XVector3::Lerp(now->left->ballpos, now->right->ballpos, now->lerp);
    ball->rotate_w = XIntMath::Lerp(now->left->rotate_w, now->right->rotate_w, now->lerp);
    const auto show = [&](CPlayer& player, auto poseOf) {
        player.ApplySnapShootData({poseOf(*before->left), poseOf(*before->right), before->lerp},
                                  {poseOf(*now->left), poseOf(*now->right), now->lerp});
    };
    for (size_t i = 0; i < playerList.size(); ++i)
        show(*playerList[i], [i](const MatchSnapData& snap) -> auto& { return snap.playerList[i]; });
    show(*refereeMan, [](const MatchSnapData& snap) -> auto& { return snap.referees; });
    show(*leftLinesman, [](const MatchSnapData& snap) -> auto& { return snap.leftLinesman; });
    show(*rightLinesman, [](const MatchSnapData& snap) -> auto& { return snap.rightLinesman; });
}

// ---- it is over ----

void CGameMatch::stopHD() {
    if (playMode != coach::PlayMode::HD) return;
    setPlayMode(coach::PlayMode::Normal);
    RenderState.setProperty(CRenderState::Normal);
    audience.changeCoachCamera(coach::CameraStateEnum::Normal);
}

void CGameMatch::endHD() {
    stopHD();
    needUpdatePlan = true;
    if (!HDConf) return;
    if (HDConf->type == int(Entry)) needUpdatePlan = false;
    else if (HDConf->type == int(Celebrate)) needUpdatePlan = curPlan && curPlan->chapter == tempCelebratePlanChapter;
    else AfterHDPlayed(*HDConf);
}

/// The ball rolls on, and who is nearest goes after it.
void CGameMatch::AfterHDPlayed(const CoachRecorderConfigItem& conf) {
    const bool isKickOff = conf.type == int(KickOff);
    if (!isKickOff && !curPlan) return;
    ball->Kick(nullptr, (ball->position - ball->lastPosition) * SyncSetting::logic_fps, false, false);
    CMatchTeam& team = GetTeam(isKickOff ? kickCamp : curPlan->teamCamp());
    authorityController = team.GetNearest(ball->position2D());
    team.SetControllPlayer(authorityController);
    team.oppTeam->SetControllPlayer(team.oppTeam->GetNearest(ball->position2D(), FormationPoint::Zero));

    const XVector2 place = ball->position2D();
    const bool isOverGoalLine = XIntMath::Abs(place.x) > groundData->width / 2;
    const bool isOut = isOverGoalLine || XIntMath::Abs(place.y) > groundData->height / 2;
    if (isOut) ball->LastOutPosition = ball->position;
    const bool maySave = conf.type == int(PassCenterShootFailure) || conf.type == int(GKPutOff);
    if (isKickOff) return changeRunning();
    if (!maySave) return updatePlan();
    // Out comes a ball that the goalkeeper has turned away. After a shot that missed the plan's tree restarts play.
    if (isOut && BTeamPlayer_Opp && BTeamPlayer_Opp->IsGk())
        changeStateNow({isOverGoalLine ? MatchStateEnum::eCornerKick : MatchStateEnum::eThrowIning, team.camp,
                        {.RealTime = realTimePassed}});
}
