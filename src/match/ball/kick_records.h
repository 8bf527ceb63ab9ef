#pragma once
// What is known of the ball's last kick.
#include "football/kicks.h"
#include "match/fields.h"

/// What the kicker declared: for whom the ball is, and where it should go.
struct BallKickParam {
    int receiverID = 0;
    XNumber time2ReachTargetPoint;                     ///< seconds that he expects it to take
    XVector3 targetPoint;
    int rotate_type = 0;                               ///< the side to which it curls, by its sign; 0: neither
    XNumber beKickedTime;                              ///< match time of the last kick that counts
    XNumber beKickedLogicFrame4Editor;                 ///< and its frame
    Player* defenceController = nullptr;               ///< who was steered then
    Player* attackController = nullptr;
    BiographyPointType biographyPointType = BiographyPointType::None;
    XNumber BiographyPassProperty;
    FIELDS(BallKickParam,
        receiverID, time2ReachTargetPoint, targetPoint, rotate_type, beKickedTime, beKickedLogicFrame4Editor,
        defenceController, attackController, biographyPointType, BiographyPassProperty)

    XVector2 targetPoint2D() const { return targetPoint.xz(); }
};

struct Football;

/// Where somebody was.
struct PlayerSpot {
    Player* player = nullptr;
    XVector2 position;
    FIELDS(PlayerSpot, player, position)
};

/// How things stood at the last kick by a footballer. The pass goals write the flags after it.
struct BallLastKickData {
    std::vector<PlayerSpot> playerData;                ///< everybody on the pitch
    XVector3 lastKickPos, lastKickVelocity;
    XVector3 beforeKickBallVelocity;                   ///< of the ball that he met
    bool lastKickTypeIsHeadKick = false;
    bool isPass2PassThrough = false;                   ///< a pass that became a through ball
    PassSafeJudgeResult safeResult = PassSafeJudgeResult::None;   ///< how safe he thought it was
    bool smartFlip = false, aggravateRotate = false, isPassFast = false;
    bool isDangerBall = false;                         ///< whoever caught it would leave his penalty area: he parries
    FIELDS(BallLastKickData,
        playerData, lastKickPos, lastKickVelocity, beforeKickBallVelocity, lastKickTypeIsHeadKick, isPass2PassThrough,
        safeResult, smartFlip, aggravateRotate, isPassFast, isDangerBall)

    void Reset(XVector3 pos);
    /// Once the kicker and the kind of kick are known. WRITES the kicker's `safeResult`, which holds for one kick.
    void CalcLastKickData(const Football& ball, XVector3 velocity);
    /// Zero, with an error, for somebody who was not there.
    XVector2 GetLastPlayerPos(const Player* player) const;
};

/// Where the ball lies, as a footballer sees it.
struct BallOffset {
    XVector3 Pos, Size;
    XNumber Yaw;                                       ///< degrees
    FIELDS(BallOffset, Pos, Size, Yaw)
};
