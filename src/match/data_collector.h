#pragma once
struct GameMatch;

/// Rides along with a match for its developers: see "tools/collectors.h". It reads the match, draws no chance and
/// changes nothing.
struct IDataCollector {
    virtual ~IDataCollector() = default;
    virtual void Collect(const GameMatch& match) = 0;  ///< once in each logic frame of play, when everybody has decided
    virtual void Save() {}                             ///< the match is over
};
