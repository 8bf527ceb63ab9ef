#pragma once
// Where two matches differ. Two devices that compute one match must agree in every field after every frame.
#include <functional>

#include "serialization/binary.h"

struct GameMatch;

/// Calls `visit(whose, record, address)` for all that makes two matches differ, always in the same order.
using VisitGroup = std::function<void(const std::string& whose, const Record& record, const void* address)>;
void everyGroup(const GameMatch& match, const VisitGroup& visit);
/// For checks after each frame. Head goals at rest are two thirds of a match and hardly change: they are left out but in
/// every tenth frame, so a difference there shows within half a second.
void everyGroupOfFrame(const GameMatch& match, const VisitGroup& visit);

/// "player 1007 MotionSpeed.lastAveSpeed: 512, 513"; empty when all is equal.
std::string firstDifference(const GameMatch& a, const GameMatch& b);
/// The same for other kinds of match, behind a call of their own `everyGroup`.
using VisitMatch = std::function<void(const VisitGroup&)>;
std::string firstDifferenceOf(const VisitMatch& a, const VisitMatch& b);

/// The settings that a match reads, whatever else the program has.
void everySettingOfRules(const VisitGroup& visit);

/// A number for all that `everyGroupOfFrame` visits, the same with every compiler and on every processor. It takes as long
/// as the frame itself, and no memory after the first time.
class MatchHash {
  public:
    template <class Match> uint64_t operator()(const Match& match) {
        return hash(match.random.seed, [&](const VisitGroup& visit) { everyGroupOfFrame(match, visit); });
    }
    /// For the beginning, so that two devices with different ones part there, and not when a rule first reads one.
    uint64_t ofSettings() { return hash(0, everySettingOfRules); }

  private:
    uint64_t hash(uint64_t seed, const VisitMatch& visit);

    Writer bytes;
};
