#pragma once
struct MatchStateMachine;

/// The list of all match states, in the order in which they are made.
void addMatchStates(MatchStateMachine& machine);
