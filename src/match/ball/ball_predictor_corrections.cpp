// Small changes to a path that is known already, so that the ball meets a foot exactly. A correction that needs a
// segment or piece more than there are leaves the path as it is.
#include "core/log.h"
#include "match/ball/ball_predictor.h"

using Type = PredictEquation::Type;

namespace {

template <class Change> void eachAxis(ShootSolution& piece, Change change) {
    change(piece.fX, [](XVector3 v) { return v.x; });
    change(piece.fY, [](XVector3 v) { return v.y; });
    change(piece.fZ, [](XVector3 v) { return v.z; });
}

/// Shifts a piece so that it starts at a point. Returns where it ends.
XVector3 anchor(ShootSolution& piece, XVector3 at) {
    const XNumber from = piece.tFrom;
    eachAxis(piece, [&](FlightAxis& m, auto axis) { m.c = axis(at) - m.a * from * from - m.b * from; });
    return piece.GetPosition(piece.tTo);
}

/// The same for a segment.
XVector3 anchor(PredictEquation& segment, XVector3 at) {
    if (segment.curveCount == 1) eachAxis(segment.curves[0], [&](FlightAxis& m, auto axis) { m.c = axis(at); });
    else for (int i = 0; i < segment.curveCount; ++i) at = anchor(segment.curves[i], at);
    segment.RefreshPortPos();
    return segment.curveCount == 1 ? segment.endPos : at;
}

/// Gives a piece this speed at its start.
void setSpeed(ShootSolution& piece, XVector3 speed) {
    const XNumber from = piece.tFrom;
    eachAxis(piece, [&](FlightAxis& m, auto axis) { m.b = axis(speed) - m.a * from * 2; });
}

/// Adds a speed from a time within a flight of several pieces on. Returns where the flight ends then.
XVector3 speedUp(PredictEquation& segment, XNumber from, XVector3 speed, XVector3 at) {
    for (int i = 0; i < segment.curveCount; ++i) {
        ShootSolution& piece = segment.curves[i];
        if (piece.tTo < from) continue;
        if (piece.tTo == from) {
            at = piece.GetPosition(piece.tTo);
        } else if (piece.tFrom >= from) {
            setSpeed(piece, piece.GetSpeed(piece.tFrom) + speed);
            at = anchor(piece, at);
        } else {
            std::copy_backward(&piece, &segment.curves[segment.curveCount], &segment.curves[segment.curveCount] + 1);
            ++segment.curveCount;
            ShootSolution& later = segment.curves[++i];
            piece.tTo = later.tFrom = from;
            piece.duration = piece.tTo - piece.tFrom;
            later.duration = later.tTo - later.tFrom;
            setSpeed(later, piece.GetSpeed(from) + speed);
            at = anchor(later, piece.GetPosition(from));
        }
    }
    segment.RefreshPortPos();
    return at;
}

}  // namespace

/// A copy of a segment, put in behind it. There must be a free slot.
PredictEquation* BallPredictor::insertCopy(int slot) {
    PredictEquation* const copy = GetNewEquation();
    copy->copyFrom(equations[slot]);
    equations.moveForward(count - 1, slot + 1);
    return copy;
}

/// Ends a segment early and lets a second one take over there, which has one piece and is yet to be filled.
PredictEquation* BallPredictor::split(int slot, XNumber time) {
    PredictEquation &segment = equations[slot], &later = *insertCopy(slot);
    segment.duration = time - segment.startTime;
    segment.RefreshPortPos();
    later.startTime = time;
    later.duration -= segment.duration;
    later.curves[0].tTo = later.curves[0].duration = later.duration;
    return &later;
}

void BallPredictor::cheatKick(XVector3 cheatForward, XNumber startTime, XNumber endTime) {
    forgetAnswers();
    const auto endsWithin = [&](const PredictEquation& segment) {
        const XNumber start = segment.startTime, end = start + segment.duration;
        return segment.curveCount == 1 && start < endTime && startTime < end && endTime < end;
    };
    for (int slot = 0; slot < count; ++slot) if (count == maxPredictNum && endsWithin(equations[slot])) return;

    const XNumber while_ = endTime - startTime;
    for (int slot = count - 1; slot >= 0; --slot) {
        PredictEquation& segment = equations[slot];
        if (segment.curveCount != 1) continue;
        const XNumber start = segment.startTime, end = start + segment.duration;
        if (endTime <= start) {
            segment.calCheatForward(cheatForward);
        } else if (startTime < end) {
            if (endTime < end) {
                PredictEquation& later = *insertCopy(slot);
                later.calOffset(endTime - start);
                segment.duration = endTime - start;
                later.calCheatForward(cheatForward);
            }
            const XNumber from = (XIntMath::Max(startTime, start) - startTime) / while_;
            const XNumber to = (XIntMath::Min(endTime, end) - startTime) / while_;
            segment.calCheatForward(cheatForward * from, cheatForward * to);
        }
    }
}

void BallPredictor::cheatAngle(XNumber angle, const PredictEquation* curEquation) {
    forgetAnswers();
    int slot = 0;
    while (slot < count && &equations[slot] != curEquation) ++slot;
    if (slot == count) return;
    const XVector2 centre = equations[slot].GetPosition2D(0);
    for (; slot < count; ++slot) {
        equations[slot].cheatAngle(angle, centre);
        if (equations[slot].type == Type::Stop) return;
    }
}

/// Whether there is room for all that `cheatOffset` has to split.
bool BallPredictor::canOffset(XNumber from, XNumber to) const {
    int free = maxPredictNum - count;
    for (int slot = 0; slot < count; ++slot) {
        const PredictEquation& segment = equations[slot];
        const XNumber start = segment.startTime, end = start + segment.duration;
        if (segment.curveCount == 0 || end <= from) continue;
        if (start >= from) {
            free -= start < to && to < end && slot == count - 2 && segment.curveCount == 1;
        } else if (segment.curveCount == 1) {
            --free;
        } else if (segment.curveCount == PredictEquation::maxCurves) {
            for (const ShootSolution& piece : segment.curves)
                if (piece.tFrom < from - start && from - start < piece.tTo) return false;
        }
    }
    return free >= 0;
}

void BallPredictor::cheatOffset(XVector3 ballPos, XVector3 offset, XNumber time_from, XNumber time_dur) {
    forgetAnswers();
    const XNumber from = XIntMath::Max(time_from, 0), to = from + time_dur;
    if (!canOffset(from, to)) return;

    const XVector3 speed = offset / time_dur;
    XVector3 at = ballPos;                             // the changed path has come so far
    for (int slot = 0; slot < count; ++slot) {
        PredictEquation& segment = equations[slot];
        const XNumber start = segment.startTime, end = start + segment.duration;
        if (segment.curveCount == 0 || end <= from) continue;

        if (start < from) {
            if (segment.curveCount > 1) {
                at = speedUp(segment, from - start, speed, at);
            } else {
                PredictEquation& later = *split(slot++, from);
                setSpeed(later.curves[0], segment.GetSpeed(segment.duration) + speed);
                at = anchor(later, segment.endPos);
            }
        } else if (start >= to || segment.type == Type::Stop) {
            at = anchor(segment, at);
        } else {
            if (start == from) at = segment.GetPosition(0);
            for (int i = 0; i < segment.curveCount; ++i)
                eachAxis(segment.curves[i], [&](FlightAxis& m, auto axis) { m.b += axis(speed); });
            at = anchor(segment, at);
            if (end <= to || slot != count - 2) continue;
            if (segment.curveCount > 1) {
                XLogger::LogError("a flight of several pieces lies directly before the ball's rest");
                continue;
            }
            // The last metres: the ball slows down from its new speed so that it stops just at the end.
            PredictEquation& later = *split(slot++, to);
            const XVector3 last = segment.GetSpeed(segment.duration);
            eachAxis(later.curves[0], [&](FlightAxis& m, auto axis) {
                m = {-axis(last) / later.duration / 2, axis(last), axis(segment.endPos)};
            });
            later.RefreshPortPos();
            at = later.endPos;
        }
    }
}
