// When the script's highlight is due, and which of the recorded clips suits where ball and footballers are.
#include "coach/clips.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/match/match_ground.h"
#include "coach/player/player.h"
#include "coach/settings.h"
#include "coach/tables.h"
#include "coach/team/match_team.h"
#include "core/lists.h"

using enum CoachRecorderType;
using Clips = std::vector<CoachRecorderConfigItem>;

static const Clips* clipsOf(int type) {
    const Clips* const clips = CoachModule::Instance().recorders.find(type);
    return clips && !clips->empty() ? clips : nullptr;
}

// ---- when one is due ----

bool CGameMatch::eventIdIsAttackEvent(int event) {
    using enum CoachPlanEvent;
    constexpr CoachPlanEvent attacks[] = {OutSideLine, OutBotLine, PenaltyShoot, FreeKick, PassMatch,
                                          PassCenter,  SideBreak,  AllIn,        DefenceSingle};
    return contains(attacks, CoachPlanEvent(event));
}

namespace {

/// A header comes from a high ball, everything else from one that is led or rolls.
bool fitsKick(int highlight, BallKickType kick) {
    using enum BallKickType;
    if (highlight == int(HeadShootSuccess)) return kick == PassHigh || kick == PassThroughHigh;
    constexpr BallKickType low[] = {Dribble, Pass, PassThrough, StopBall};
    return contains(low, kick);
}

/// The ball is where the script wants it, or nearly. Out of the pitch it may be anywhere.
bool fitsZone(const CGameMatch& match, const CoachScriptData& plan) {
    const int which = CCDataModule::Instance().GetHighlightCheckZoneId(plan.highlight);
    const XVector2 ball = match.ball->position2D();
    if (which == 0 || !match.comGround->CheckIn(ball)) return true;
    const auto* const zone = match.GetTeam(plan.teamCamp()).GetZone(which == 1 ? plan.event1_zone : plan.event2_zone);
    return zone && zone->CheckIn(ball, CScriptEventConfig::Singleton().highlight_extend_zone_dis);
}

bool isPenalty(int highlight) {
    constexpr CoachRecorderType penalties[] = {PenaltyShootSuccess, PenaltyShootOut, PenaltyShootCatch,
                                               PenaltyShootPutOff};
    return contains(penalties, CoachRecorderType(highlight));
}

/// One that was taken at this end of the pitch. DRAWS until it is.
const CoachRecorderConfigItem* drawPenalty(const Clips& clips, XNumber ball) {
    const auto isHere = [&](const CoachRecorderConfigItem& clip) { return (clip.ball_pos.x > 0) == (ball > 0); };
    if (std::ranges::none_of(clips, isHere)) return nullptr;
    while (true)
        if (const auto& clip = clips[size_t(XRandom::Range(0, int(clips.size())))]; isHere(clip)) return &clip;
}

/// Both sides defend the same goals in it as now. Clips are of first halves, in which side A defends the left one.
bool playsThisWay(const CGameMatch& match, const CoachRecorderConfigItem& clip, const CoachPlaybackConf& playback) {
    const CPlayer* const key = match.getHDTargetPlayer(playback.players[0].idx);
    const CMatchTeam& first = !key ? *match.playerList.front()->team : clip.key0_id > 10 ? *key->oppTeam : *key->team;
    using enum coach::HDMirrorType;
    const auto mirror = coach::HDMirrorType(clip.mirror_type);
    return first.isLeft() != (mirror == LeftRight || mirror == Symmetry);
}

/// The first one in which ball and key players start about where they are now; else the first that does so roughly.
const CoachRecorderConfigItem* nearestClip(const CGameMatch& match, const Clips& clips,
                                           const CoachPlaybackConf& playback) {
    const CCommonConfig& limits = CCommonConfig::Singleton();
    int weights = 0;
    for (const auto& key : playback.players) weights += key.weight;
    const CoachRecorderConfigItem* fair = nullptr;
    for (const CoachRecorderConfigItem& clip : clips) {
        if (!playsThisWay(match, clip, playback)) continue;
        const XVector2 places[] = {clip.key0_pos, clip.key1_pos, clip.key2_pos, clip.key3_pos};
        XNumber sum;
        for (size_t i = 0; i < playback.players.size(); ++i)
            if (const CPlayer* const player = match.getHDTargetPlayer(playback.players[i].idx))
                sum += (player->position2D() - places[i]).sqrMagnitude() * playback.players[i].weight;
        const XNumber men = sum / (playback.player_count * weights);
        const XNumber ball = XVector2::Distance(match.ball->position2D(), clip.ball_pos);
        if (men <= limits.HDDisParam16 && ball <= limits.HDDisParam10) return &clip;
        if (!fair && men <= limits.HDDisParam36 && ball <= limits.HDDisParam20) fair = &clip;
    }
    return fair;
}

}  // namespace

void CGameMatch::CheckHDRecords() {
    if (!audience.showsClips() || playMode != coach::PlayMode::Normal || !curPlan) return;
    if (curPlan->highlight == 0 || curPlan->highlightPlayed) return;
    const int highlight = curPlan->highlight;
    if (!fitsKick(highlight, ball->LastKickType())) return;
    const bool attacks = curPlan->event2 != 0 || eventIdIsAttackEvent(curPlan->event1);
    if ((&GetAttackTeam() == &GetTeam(curPlan->teamCamp())) != attacks || !fitsZone(*this, *curPlan)) return;
    const CoachPlaybackConf* const playback = CoachModule::Instance().playbacks.find(highlight);
    const Clips* const clips = clipsOf(highlight);
    if (!playback || !clips || contains(CScriptEventConfig::Singleton().BlackListNoHDStates, GameStateType())) return;
    applyHDPlayers(*curPlan);
    const auto* const clip =
        isPenalty(highlight) ? drawPenalty(*clips, ball->position.x) : nearestClip(*this, *clips, *playback);
    if (!clip) return;
    if (PlayHD(*clip, false)) curPlan->highlightPlayed = true;
    else curPlan->highlight = 0;                       // then it is played out
}

// ---- who is meant ----

void CGameMatch::applyHDPlayers(const CoachScriptData& plan) {
    const CMatchTeam &team = GetTeam(plan.teamCamp()), &others = *team.oppTeam;
    const auto meant = [&](int id) { return id >= 1 ? GetPlayer(id) : team.GetControllPlayer(); };
    const bool isSaved = plan.event2 >= 1 && !plan.event2_result && plan.event2_fail == int(CoachPlanEvent::SaveShoot);
    ATeamPlayer = meant(plan.event1_player);
    ATeamPlayer_Opp = others.GetControllPlayer();
    BTeamPlayer = meant(plan.event2_player);
    BTeamPlayer_Opp = isSaved ? others.GetFormationPlayer(FormationPoint::Zero) : others.GetControllPlayer();
    if (plan.event1 == int(CoachPlanEvent::GivePenalty)) BTeamPlayer = BTeamPlayer_Opp;
}

CPlayer* CGameMatch::getHDTargetPlayer(int key) const {
    CPlayer* const players[] = {ATeamPlayer, ATeamPlayer_Opp, BTeamPlayer, BTeamPlayer_Opp};
    return key >= 1 && key <= 4 ? players[key - 1] : nullptr;
}

// ---- a goal is celebrated ----

void CGameMatch::PlayHDCelebrate() {
    if (!audience.showsClips() || !curPlan) return;
    tempCelebratePlanChapter = curPlan->chapter;
    const Clips* const clips = clipsOf(int(Celebrate));
    if (!clips) return;
    applyHDPlayers(*curPlan);
    std::vector<const CoachRecorderConfigItem*> here;  // in this quarter of the pitch
    for (const CoachRecorderConfigItem& clip : *clips)
        if (clip.ball_pos.x * ball->position.x >= 0 && clip.ball_pos.y * ball->position.z >= 0) here.push_back(&clip);
    if (!here.empty()) PlayHD(*here[here.size() == 1 ? 0 : size_t(XRandom::Range(0, int(here.size())))], true);
}
