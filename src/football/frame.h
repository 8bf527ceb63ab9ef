#pragma once
// A match advances in logic frames. All that can change it from outside stands in them: for each side one word of
// input, and now and then a command. The same frames give the same match.
#include "football/input_word.h"
#include "football/sides.h"
#include "serialization/fields.h"

/// A change to the running match that does not fit into a word of input: see commands.h. The match carries it out at
/// the start of the frame, whatever it is doing.
struct ICommand {
    virtual ~ICommand() = default;
    using Family = ICommand;
    FIELDS(ICommand)
};

struct FrameInput {
    uint32_t Operation = 0;                            ///< see `InputWord`
    std::shared_ptr<ICommand> Command;

    static constexpr bool storedAsValue = true;
    FIELDS(FrameInput, Operation, Command)
};

struct FrameInfo {
    /// The word of a side without input: it wishes to skip whatever can be skipped.
    static constexpr uint32_t absent = InputWord::skip;

    int FrameNum = 0;
    std::optional<FrameInput> TeamAInputs, TeamBInputs;

    const std::optional<FrameInput>& input(TeamCamp camp) const { return camp == TeamCamp::A ? TeamAInputs : TeamBInputs; }
    uint32_t getOperation(TeamCamp camp) const { return input(camp) ? input(camp)->Operation : absent; }
    bool getSkip(TeamCamp camp) const { return InputWord{getOperation(camp)}.getSkip(); }
    ICommand* getCommand(TeamCamp camp) const { return input(camp) ? input(camp)->Command.get() : nullptr; }
    template <class Command> Command* getCommand(TeamCamp camp) const { return dynamic_cast<Command*>(getCommand(camp)); }
    std::string ToString() const;

    static constexpr bool storedAsValue = true;
    FIELDS(FrameInfo, FrameNum, TeamAInputs, TeamBInputs)
};

class Reader;

/// What the program of a side has sent. A command that cannot be read must not stop the match: it counts as none, on all devices
/// alike, and for a server that plays the match again.
std::shared_ptr<ICommand> readCommand(std::span<const uint8_t> bytes);
/// A frame from the room's server, which passes commands on as they are.
FrameInfo readFrame(Reader& in);
/// Those that it sends to somebody who comes back, numbered from `next`.
std::vector<FrameInfo> readHistoryFrames(Reader& in, int next);
