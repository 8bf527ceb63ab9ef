#pragma once
// A recorded match: its set-up and all its frames. Whoever plays the frames again sees the same match.
#include "football/frame.h"
#include "football/match_info.h"
#include "football/snapshots.h"

/// A moment worth showing.
struct RecordMomentInfo {
    int frame = 0;
    XNumber time;
    MomentType type{};
    TeamCamp team{};
    FIELDS(RecordMomentInfo, frame, time, type, team)
};

struct RecordInfo {
    static constexpr size_t longest = 100'000;         ///< frames; a whole match has some 12,000

    MatchInfo matchInfo;
    std::vector<RecordMomentInfo> momentList;
    std::vector<FrameInfo> frameList;
    std::vector<XVector3> clickList;
    std::vector<MatchSnapData> snapDatas;
    FIELDS(RecordInfo, matchInfo, momentList, frameList, clickList, snapDatas)
};
