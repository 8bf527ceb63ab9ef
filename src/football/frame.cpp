#include "football/frame.h"

#include "core/format.h"
#include "serialization/binary.h"
#include "serialization/registry.h"

std::string FrameInfo::ToString() const {
    const auto word = [&](TeamCamp camp) { return input(camp) ? input(camp)->Operation : 0; };
    const auto name = [&](TeamCamp camp) {
        const ICommand* command = getCommand(camp);
        return command ? std::string_view(findRegistered(typeid(*command))->name) : std::string_view();
    };
    return formatText("frame:{0}, teamA_op:{1}, teamB_op:{2}, teamA_cmd:{3}, teamB_cmd:{4}",
                      FrameNum, word(TeamCamp::A), word(TeamCamp::B), name(TeamCamp::A), name(TeamCamp::B));
}

std::vector<FrameInfo> readHistoryFrames(Reader& in, int next) {
    std::vector<FrameInfo> frames;
    for (int left = in.number<int32_t>(); left > 0 && in.ok(); --left) {
        FrameInfo& frame = frames.emplace_back();
        frame.FrameNum = next++;
        read(in, frame.TeamAInputs);
        read(in, frame.TeamBInputs);
    }
    if (!in.ok()) frames.clear();
    return frames;
}
