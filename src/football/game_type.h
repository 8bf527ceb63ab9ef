#pragma once
// The server's kinds of game.
#include "serialization/fields.h"

/// A game against the computer has the negative number of its game.
ENUM(GameType,
    None = 0, Match = 1, Rank = 2, TestRank = 3, NormalSolo = 4, FriendSolo = 5, CupRound1 = 6, CupRound2 = 7,
    CupRound3 = 8, StoryStage = 9, Training = 10, StoryStateNewBie = 11, StoryStageTraining = 12,
    SpecialMatchGoldBall = 21, SpecialMatchLongRangeShot = 22, SpecialMatchTavishTour = 23, SummitMatch = 24,
    CoachRank = 26, LocalLeague1 = 101, LocalLeague2 = 102, LocalLeague3 = 103, LocalLeague4 = 104, LocalLeague5 = 105,
    LocalLeague6 = 106, LocalLeague7 = 107, LocalLeague8 = 108, LocalLeague9 = 109, LocalLeague10 = 110,
    LocalLeague11 = 111, LocalLeague12 = 112, LocalLeague13 = 113, LocalLeague14 = 114, LocalLeague15 = 115,
    LocalLeague16 = 116, LocalLeague17 = 117, LocalLeague18 = 118, LocalLeague19 = 119, LocalLeague20 = 120,
    LocalLeague21 = 121, LocalLeague22 = 122, LocalLeague23 = 123, LocalLeague24 = 124, LocalLeague25 = 125,
    LocalLeague26 = 126, LocalLeague27 = 127, LocalLeague28 = 128, LocalLeague29 = 129, LocalLeague30 = 130,
    LocalLeague100 = 199, GuildCupGame = 201, GameType202 = 202, GameType203 = 203, GameType204 = 204,
    GameType205 = 205, GameType206 = 206, GameType207 = 207, GameType208 = 208, GameType209 = 209, GameType210 = 210,
    GameType301 = 301, GameType302 = 302, GameType303 = 303, GameType304 = 304, GameType305 = 305, GameType306 = 306,
    GameType307 = 307, GameType308 = 308, GameType309 = 309, GameType310 = 310, MatchAI = -1, RankAI = -2,
    TestRankAI = -3, CupRound1AI = -6, CupRound2AI = -7, CupRound3AI = -8, SpecialMatchGoldBallAI = -21,
    SpecialMatchLongRangeShotAI = -22, GuildCupGameAI = -201, GameType202AI = -202, GameType203AI = -203,
    GameType204AI = -204, GameType205AI = -205, GameType206AI = -206, GameType207AI = -207, GameType208AI = -208,
    GameType209AI = -209, GameType210AI = -210, GameType301AI = -301, GameType302AI = -302, GameType303AI = -303,
    GameType304AI = -304, GameType305AI = -305, GameType306AI = -306, GameType307AI = -307, GameType308AI = -308,
    GameType309AI = -309, GameType310AI = -310)
