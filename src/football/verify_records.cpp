#include "football/verify_records.h"

#include "core/format.h"
#include "serialization/binary.h"

std::string VerifyKeyData::ToJson() const {
    return formatText("Version:{0}, ScoreTeamA:{1}, ScoreTeamB:{2}", Version, ScoreTeamA, ScoreTeamB);
}

std::string VerifyResult::ToJson() const {
    return formatText("Version:{0}, Score:{1}:{2}, IsTeamACheat:{3}, IsTeamBCheat:{4}",
                      Version, ScoreTeamA, ScoreTeamB, IsTeamACheat, IsTeamBCheat);
}

void VerifyRebattle::writeBinary(Writer& out) const {
    const size_t length = out.size();
    out.count(0);
    if (!info) return;
    write(out, *info);
    out.setCount(length, out.size() - length - 4);
}

void VerifyRebattle::readBinary(Reader& in) {
    info.reset();
    if (in.count()) read(in, info);
}
