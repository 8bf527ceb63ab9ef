#include "football/frame.h"

#include "core/log.h"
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

std::shared_ptr<ICommand> readCommand(std::span<const uint8_t> bytes) {
    Reader in(bytes);
    auto command = read<std::shared_ptr<ICommand>>(in);
    if (!in.ok()) XLogger::LogErrorFormat("a command is passed over: {0}", in.error());
    return command;
}

static void readInputs(Reader& in, FrameInfo& frame) {
    for (auto* const side : {&frame.TeamAInputs, &frame.TeamBInputs}) {
        if (in.number<int32_t>() < 1) continue;
        FrameInput& input = side->emplace();
        input.Operation = in.number<uint32_t>();
        const uint8_t* const command = in.take(0);
        in.skipText();                                 // its length and its bytes, as a text has them
        if (in.ok()) input.Command = readCommand({command, in.take(0)});
    }
}

FrameInfo readFrame(Reader& in) {
    FrameInfo frame{.FrameNum = in.number<int32_t>()};
    readInputs(in, frame);
    return frame;
}

std::vector<FrameInfo> readHistoryFrames(Reader& in, int next) {
    std::vector<FrameInfo> frames;
    for (int left = in.number<int32_t>(); left > 0 && in.ok(); --left) {
        FrameInfo& frame = frames.emplace_back();
        frame.FrameNum = next++;
        readInputs(in, frame);
    }
    if (!in.ok()) frames.clear();
    return frames;
}
