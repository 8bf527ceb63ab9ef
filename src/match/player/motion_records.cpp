/*
 * Both kick records read everything from the touch row: it gives the animation, the span of
 * holding the ball and the moment of the call, so `a3d` must be set first.
 */
#include "match/player/motion_records.h"

#include "config/tables/contact.h"

int SimpleKickParam::animation() const { return a3d->animHash; }
void SimpleKickParam::beside(TimedActions& does) const {
    does.callAt(a3d->preJudgeTimeOut, Hook_BallOut);
    does.holdBall(a3d->preJudgeTime, a3d->preJudgeTimeOut, Callback_GetKickedCount);
}

int DribbleKickParam::animation() const { return a3d->animHash; }
void DribbleKickParam::beside(TimedActions& does) const {
    does.holdBall(a3d->preJudgeTime, a3d->preJudgeTimeOut, Callback_GetKickedCount);
    does.callAt(a3d->preJudgeTimeOut, Hook_BallOut);
}
