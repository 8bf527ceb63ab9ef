#pragma once
// Collects highlight clips for the coach mode, for its developers: `writeCoachRecord` of data/root.json switches it on,
// and `make_clips` plays matches with it. The tree "CoachRecorder" says when something was worth keeping, and of which
// kind it is. Each clip becomes a file, and a line of the table "config.csv" beside it.
//
// It only reads the match.
#include <array>
#include <memory>
#include <optional>
#include <string>

#include "core/event.h"
#include "football/coach_records.h"
#include "football/narrator_event.h"

struct GameMatch;
struct Player;
struct XBehaviorTree;

class CoachRecorder {
  public:
    /// `folder` is where the clips go, with a slash at its end.
    CoachRecorder(GameMatch& match, std::string folder);
    void OnUpdate();                                   ///< at the end of each frame, when its snapshot has been taken

    // ---- the match tells ----

    void OnKick(const Player* kicker);                 ///< null: the ball came off a post
    void OnBreakThrough();                             ///< somebody has dribbled past an opponent

    // ---- the tree asks, and wants a clip: seconds before who matters in it did what he did, and after now ----

    bool isPassThroughNow() const;                     ///< two passes of three men, just completed
    bool isBreakThroughNow() const;
    void AddItem(CoachRecorderType type, XNumber timeBefore, XNumber timeAfter);

    /// Whom `player` had to get past: the man whom his opponents steer, if he is near, else the nearest of the others.
    static const Player* defenderOf(const Player& player);
    /// Where a penalty goes: 1 to 9 in the goal, from one post to the other and upwards; 10 to 15 past it.
    static int penaltyArea(XVector3 place, XNumber halfWidth, XNumber height);

  private:
    using Role = CoachRecorderPlayerType;
    static constexpr int referee = -2, nobody = -1;
    struct KeyPlayer {
        std::optional<int> place;                      // in the match's list, or one of the two above
        XNumber time;                                  // match time, as all times here
    };
    struct Item {
        CoachRecorderType type;
        XNumber time_from, time_to;
        CoachRecordInfo info;
        CoachRecordSumary sumary;
    };
    struct Holder { const Player* player; XNumber time; };

    void onNews(NarratorEvent event, const Player* kicker);
    void onKickOut();
    void note(Role role, int place);
    void note(Role role, const Player* player);
    int placeOf(const Player* player) const;
    void updateHolders();
    bool isWaiting(Item& item);
    bool takeSnapshots(Item& item) const;
    void write(const Item& item) const;

    GameMatch& match;
    const std::string folder;
    std::shared_ptr<const XBehaviorTree> tree;
    std::vector<Item> items;                           // whose end has still to come
    std::array<KeyPlayer, size_t(Role::Entry) + 1> keyPlayers;
    std::vector<CoachRecordKickInfo> kicks;            // the last ones
    std::vector<XNumber> cards;                        // yellow ones
    std::vector<Holder> holders;                       // of the ball, in this attack
    XNumber passThroughTime = -1, breakThroughTime = -1;
    int lastPenaltyArea = 0;
    Connection news, outs;
};
