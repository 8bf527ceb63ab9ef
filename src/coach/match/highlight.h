#pragma once
// The highlight clip of a coach match: what cameras and renderers read of the one that runs.
//
// While one does, the play mode is `HD`, and nothing is played but it. Ball and footballers are where the clip has
// them; `CPlayer::CurHDData` has their poses, too. The clip comes in under the board (`CrossIn`); then `RenderState`
// changes to `HD`, until it is over.
//
// What the match asks of the picture is in `CoachAudience`: `changeCoachCamera` and `updateCoachCamera`.
#include "coach/fields.h"
#include "core/owned.h"
#include "core/property.h"
#include "football/coach.h"

struct CoachRecorderCameraConfigItem;
struct CoachRecorderConfigItem;
struct SnapManager;

struct CMatchHighlight {
    XNumber HDTimeFrom, HDTimeCur, HDTimeTo;           ///< seconds, as the clip counts them
    XNumber HDTimeScale = 1;                           ///< seconds of the clip in one of the match
    XNumber HDCrossTime;                               ///< how far it has come in, or gone out: up to 1
    coach::HDModeState HDState{};
    bool HDKickedBall = false;                         ///< the ball has been heard
    bool needShowYellowCard = false;                   ///< the referee has drawn it, until the clip is over
    std::vector<XNumber> HDKickTimes, HDYellowCardTimes;   ///< that are still to come, by the clip's time
    /// Whom the script's entry is about, its first and its second event, each with his opponent.
    CPlayer *ATeamPlayer = nullptr, *ATeamPlayer_Opp = nullptr, *BTeamPlayer = nullptr, *BTeamPlayer_Opp = nullptr;
    int tempCelebratePlanChapter = 0;                  ///< the entry whose goal was celebrated last
    FIELDS(CMatchHighlight,
        HDTimeFrom, HDTimeCur, HDTimeTo, HDTimeScale, HDCrossTime, HDState, HDKickedBall, needShowYellowCard,
        HDKickTimes, HDYellowCardTimes, ATeamPlayer, ATeamPlayer_Opp, BTeamPlayer, BTeamPlayer_Opp,
        tempCelebratePlanChapter)
};

/// Where it comes from, and who looks.
struct CMatchHighlightSource {
    XProperty<CRenderState> RenderState{CRenderState::Normal};
    /// The row of the clip that runs, or ran last. `mirror_type` is a `coach::HDMirrorType`; `key0_id` to `key3_id` are
    /// places in `CGameMatch::playerList`, which has been put in the clip's order.
    const CoachRecorderConfigItem* HDConf = nullptr;
    const std::vector<CoachRecorderCameraConfigItem>* recordCameraConfigs = nullptr;   ///< its shots; null: none
    Owned<SnapManager> HDSnapManager;                  ///< the clip itself; null before the first one
};
