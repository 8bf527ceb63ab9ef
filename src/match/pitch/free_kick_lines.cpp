/*
 * Finds where the free-kick lines stand by blending the two samples nearest the ball. Both getters
 * turn a coordinate counted from the middle of the pitch into a distance from the first sample,
 * leave the blending to between(), and flip signs for the side the samples were not written for.
 */
#include "match/pitch/free_kick_lines.h"

#include "core/log.h"

namespace GroundDataConfig {

using Lines = FreeKickPlayerLineHorizontalData;
using Rows = FreeKickPlayerLineVerticalData;

// Mirroring and blending run over these lists, so a field left out would never change sign and
// would keep its default in a blend.
template <class Record> constexpr std::array<XNumber Record::*, 0> members;
template <>
constexpr std::array members<Lines>{&Lines::gkLine, &Lines::bLine, &Lines::bmLine, &Lines::mline, &Lines::fmLine,
                                    &Lines::fline};
template <>
constexpr std::array members<Rows>{&Rows::rRow, &Rows::rmRow, &Rows::mRow, &Rows::lmRow, &Rows::lRow};

void Lines::Mirror() { for (const auto member : members<Lines>) this->*member = -(this->*member); }
void Rows::Mirror() { for (const auto member : members<Rows>) this->*member = -(this->*member); }

/// Between the two samples around a place, which is counted from the first one; `length` is that of all.
template <class Record> static Record between(const std::vector<Record>& samples, XNumber place, XNumber length) {
    if (samples.size() < 2) {
        XLogger::LogError("free-kick lines need two samples or more");
        return samples.empty() ? Record() : samples.front();
    }
    const int steps = static_cast<int>(samples.size()) - 1;
    const XNumber step = length / steps;
    place = XIntMath::Clamp(place, 0, length);
    // At the far end the floor gives the last sample, which has no successor; the upper bound
    // keeps index + 1 valid.
    const int index = XIntMath::Clamp((place / step).floor(), 0, steps - 1);
    // Seven samples over 120 m lie 20 m apart: at 45 m, sample 2 counts 0.75 and sample 3 counts
    // 0.25.
    const auto weight = [&](int sample) { return (step - XIntMath::Abs(sample * step - place)) / step; };
    const XNumber first = weight(index), second = weight(index + 1);

    Record result;
    for (const auto member : members<Record>)
        result.*member = samples[index].*member * first + samples[index + 1].*member * second;
    return result;
}

Lines FreeKickPlayerLineDataBlender::getKickLineHorizontalData(XNumber ballPosX, XNumber groundWidth,
                                                               TeamPosition forSide) const {
    if (forSide == position) return between(horizontalDataList, ballPosX + groundWidth / 2, groundWidth);
    // A ball at x = 15 is looked up as if at -15, and the places found are then negated.
    Lines lines = between(horizontalDataList, -ballPosX + groundWidth / 2, groundWidth);
    lines.Mirror();
    return lines;
}

Rows FreeKickPlayerLineDataBlender::getKickLineVerticalData(XNumber ballPosZ, XNumber groundHeight,
                                                            TeamPosition forSide) const {
    Rows rows = between(verticalDataList, -ballPosZ + groundHeight / 2, groundHeight);
    if (forSide != position) rows.Mirror();
    return rows;
}

}  // namespace GroundDataConfig
