#pragma once
// Was a match played as both phones say? Whoever has its set-up and all its frames can play it again, to the last bit.
#include "football/record_info.h"
#include "football/verify_records.h"

/// What a phone sends of a match that it has played. `played` has the set-up as it was before the first frame.
struct PlayedForVerification {
    const RecordInfo& played;
    std::string matchId, version;                      ///< the room's number, the game's version
    int scoreA = 0, scoreB = 0;
    std::vector<int> snapHashs;                        ///< check values in their order
};
VerifyResultData verificationRecord(const PlayedForVerification& match);
/// Of a tutorial's steps the job says nothing, and a record that is full lacks the end of its match.
bool canBeVerified(const RecordInfo& played);

/// The other way. Throws std::runtime_error for what cannot be played.
MatchInfo getMatchInfo(const VerifyResultData& job);
FrameInfo getFrameInfo(const VerifyFrameData& data, int index);

/// Plays the match and writes the verdict into the record. One that cannot be played keeps the verdict that it came with.
void verifyMatch(VerifyResultData& job, const std::string& version);
