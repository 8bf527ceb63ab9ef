#include "football/commands.h"

namespace {

template <class Command> const Command* as(const ICommand& command) { return dynamic_cast<const Command*>(&command); }

template <class... Commands> bool isForOther(const ICommand& command, TeamCamp side) {
    const auto names = [&](const auto* one) { return one && one->camp != side; };
    return (names(as<Commands>(command)) || ...);
}

}  // namespace

bool isForged(const ICommand& command, TeamCamp side, bool isAgainstPerson) {
    if (as<CmdFreeKickTest>(command) || as<CmdThrowInTest>(command) || as<CmdCards>(command)) return true;
    if (isForOther<CmdReqSubstitution, CmdSubsAutoMode, CmdSubsJobs>(command, side)) return true;
    if (const auto* const stick = as<CmdSwitchStickInput>(command)) return stick->data % 10 != int(side);
    if (const auto* const control = as<CmdAutoControl>(command); control && !control->isOwnerTeam)
        return !isAgainstPerson || !control->isOn;
    return as<CmdChangeAILevel>(command) && !isAgainstPerson;
}
