#pragma once
// What a match asks of those who watch it. It plays the same with nobody there.
struct MatchAudience {
    virtual ~MatchAudience() = default;
    static MatchAudience nobody;
};
