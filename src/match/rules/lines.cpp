/*
 * Works out in which direction an attack goes from a place, and which formation slots count as
 * defenders. Directions pass through a small cache for each thread, so threads share no state and
 * need no lock.
 */
#include "match/rules/lines.h"

#include <algorithm>
#include <array>

#include "config/settings/defending.h"
#include "config/settings/match.h"

static XVector2 workOutAttackDirection(XVector2 from, XVector2 goalCentre, const MatchCommonConfig& settings) {
    const XVector2 direct = goalCentre - from;
    const XVector2 alongPitch = goalCentre.x > 0 ? XVector2::right : XVector2::left;
    const XNumber turn = XVector2::Angle180(direct, alongPitch);
    if (turn == 0) return direct.normalized();
    // The share of the turn towards the pitch's long axis grows with the distance along x: 0 keeps
    // the direct way, 1 gives the full turn. A turn of 30 degrees with share 0.5 rotates by 15.
    const XNumber share = XIntMath::Interpolation(XIntMath::Abs(from.x - goalCentre.x), settings.disAttDirApproachDoor,
                                                  settings.disAttDirApproachBottom, 0, 1);
    return direct.Rotate(XIntMath::Abs(turn) * share * (turn > 0 ? 1 : -1)).normalized();
}

/// In each frame all defenders ask about the same few places, so the last answers are kept: two or three of four serve.
XVector2 attackDirection(XVector2 from, XVector2 goalCentre) {
    const MatchCommonConfig& settings = MatchCommonConfig::Singleton();
    struct Question {
        XVector2 from, goalCentre;
        XNumber door, bottom;
        bool operator==(const Question&) const = default;
    };
    struct Answered { Question question; XVector2 direction; };
    thread_local std::array<Answered, 128> answered;
    const Question question{from, goalCentre, settings.disAttDirApproachDoor, settings.disAttDirApproachBottom};
    // Places that fall on one slot replace each other, so the whole question is compared, settings
    // included. Raw values 5 and 3 give 158, hence slot 30.
    Answered& known = answered[(uint32_t(from.x.raw) * 31 + uint32_t(from.y.raw)) % answered.size()];
    if (known.question != question) known = {question, workOutAttackDirection(from, goalCentre, settings)};
    return known.direction;
}

bool isDefender(const Formation& slot, int formationId) {
    return slot.formationLine == FormationLine::BackLine ||
           std::ranges::any_of(DefenceConfig::Singleton().dfPlayerDatas, [&](const auto& counted) {
               // An entry with `AllPosition` matches whatever side the slot has.
               return counted.formationId == formationId && counted.line == slot.formationLine &&
                      (counted.side == slot.formationSide || counted.side == FormationSide::AllPosition);
           });
}
