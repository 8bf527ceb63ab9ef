#pragma once
// What the connected gamepads are called, for lists in which a player chooses his. Whoever reports how many there are names
// them in the same event, one a line.
#include <string>
#include <vector>

namespace engine::input {

const std::vector<std::string>& padNames();

}  // namespace engine::input
