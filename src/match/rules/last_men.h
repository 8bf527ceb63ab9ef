#pragma once
// Two lines that the deepest men of a side make. By them defences of both match modes judge how hard they are pressed.
#include "config/settings/defending.h"
#include "match/pitch/goal_door.h"

/// WRITES `defenceLagLine`, where the deepest outfield man is, and `bearPressureLine`, where the next one soon will be.
template <class Mode> void calLagAndBearPressureLine(typename Mode::Team& team) {
    using Player = typename Mode::Player;
    const XNumber goal = team.OwnDoor->getCenter().x, half = XIntMath::Abs(goal);
    const XNumber smooth = DefenceConfig::Singleton().needGoDefenceBackLineParameters.disSmoothness;
    const auto up = [&](XNumber x) { return team.isLeft() ? x - goal : goal - x; };    // metres from the goal line

    struct Deepest { Player* player = nullptr; XNumber line; };
    // In his own half; of equal ones the last. Without any: the halfway line, and the first man.
    const auto deepest = [&](const Player* except, auto place) {
        Deepest found{nullptr, half};
        for (Player* const player : team.playerList) {
            if (player->IsGk() || player == except) continue;
            const XNumber line = up(place(*player));
            if (line <= found.line) found = {player, line};
            else if (!found.player) found.player = player;
        }
        return found;
    };
    // A line stays with a man while somebody else is hardly deeper.
    const auto keepMan = [&](Player*& last, const Deepest& now, auto place) {
        if (last && XIntMath::Abs(now.line - up(place(*last))) <= smooth) return place(*last);
        last = now.player;
        return team.isLeft() ? goal + now.line : goal - now.line;
    };
    const auto nowAt = [](const Player& player) { return player.position2D().x; };
    const auto soonAt = [](const Player& player) { return Mode::soon(player).x; };
    const Deepest last = deepest(nullptr, nowAt);
    team.defenceLagLine = keepMan(team.lastPlayer, last, nowAt);
    team.lastBearPressureLine = team.bearPressureLine;
    team.bearPressureLine = keepMan(team.secondLastPlayer, deepest(last.player, soonAt), soonAt);
}
