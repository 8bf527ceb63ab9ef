#pragma once
// Looks for the touch whose box the ball will pass through. Dribbling, stopping the ball and slide tackles search this
// way; each has hundreds of animations. A footballer has one search of each kind: a goal fills in what it wants, asks
// `Check` in every frame while the ball comes, and calls `Execute` when it starts the touch.
#include <array>
#include <optional>
#include <span>

#include "football/kicks.h"
#include "football/moves.h"
#include "football/touch_search.h"
#include "match/touches/touch_results.h"

struct DribbleKickAreaDataConfigItem;
struct Football;
struct SlideTackleGetupDataConfigItem;
struct StopBallActionCfg;
struct StopBallProtectedCfg;

/// A touch that may fit: its box, and its row in the table of its kind.
struct Area3DItem {
    const Area3DDataConfigItem* a3d = nullptr;
    const void* cfg = nullptr;
    template <class Row> const Row& row() const { return *static_cast<const Row*>(cfg); }
};

struct Area3DChecker {
    Area3DResult r;                                    ///< the best touch of the last `Check`
    bool couldKick() const { return r.InArea; }

    virtual ~Area3DChecker() = default;

    const Area3DResult& Check(Player& player);
    /// Bends the ball's path into the box, turns him, and writes down when and where he will touch it.
    virtual void Execute(Player& player);

  protected:
    /// The touches in question, the first choice first.
    virtual std::span<const Area3DItem> GetAllItems(Player& player, Football& ball) = 0;
    virtual bool onCheckBefore(Player&) { return true; }           ///< false: there is nothing to look for
    virtual void onCheckEnd(Player&) {}                            ///< one was found
    virtual bool couldCheatOffset(const Player&, const Area3DItem&) { return true; }   ///< the ball may be moved into its box
    virtual bool reachesOut(const Player&) { return false; }       ///< for a ball that would go by
    virtual bool NeedCheckReactionTime() { return true; }          ///< nobody reacts at once to another's kick
    virtual bool checkBetter(Player& player, const Area3DItem& item, const Area3DResult& found);
    virtual void updateBetter(Player&, const Area3DResult& found) { r = found; }
};

struct Area3DChecker_Dribble final : Area3DChecker {
    // What the goal wants.
    ::DribbleCfgType DribbleCfgType{};
    DribbleFootType FootType{};
    int CodeGesture = 0;                               ///< the trick
    CheatAccess Access{};
    // What it gets.
    XNumber Direction;                                 ///< degrees by which the touch turns him
    XVector3 TargetForward;                            ///< where the ball goes,
    XNumber KickSpeedLow, KickSpeedNormal, KickSpeedUp;   ///< and how fast, by how he runs on
    const DribbleKickAreaDataConfigItem* DribbleCfg = nullptr;
    // The same of the last touch that he began.
    ::DribbleCfgType LastDribbleCfgType{};
    const DribbleKickAreaDataConfigItem* LastDribbleCfg = nullptr;
    XVector3 LastTargetForward;
    XNumber LastKickSpeedLow, LastKickSpeedNormal, LastKickSpeedUp;
    FIELDS(Area3DChecker_Dribble,
        r, DribbleCfgType, FootType, CodeGesture, Access, Direction, TargetForward, KickSpeedLow, KickSpeedNormal,
        KickSpeedUp, LastDribbleCfgType, LastTargetForward, LastKickSpeedLow, LastKickSpeedNormal, LastKickSpeedUp)

    void Execute(Player& player) override;

  protected:
    std::span<const Area3DItem> GetAllItems(Player& player, Football& ball) override;
    bool onCheckBefore(Player& player) override;
    void onCheckEnd(Player& player) override;
    bool couldCheatOffset(const Player& player, const Area3DItem& item) override;
    bool reachesOut(const Player& player) override;
    bool checkBetter(Player& player, const Area3DItem& item, const Area3DResult& found) override;
    void updateBetter(Player& player, const Area3DResult& found) override;

  private:
    FeetStatus curFeet{};
    const DribbleKickAreaDataConfigItem* tmpCfg = nullptr;
    XNumber tmpDribbleProperty;
    StopAfterType stopAfterType{};
    bool tmpStopPrefer = false, curStopPrefer = false;
};

struct Area3DChecker_SlideTackle final : Area3DChecker {
    const SlideTackleGetupDataConfigItem* UpCfg = nullptr;         ///< how he gets up again
    XVector2 ActionForward;                            ///< his facing when he began
    FIELDS(Area3DChecker_SlideTackle, r, ActionForward)

    void Execute(Player& player) override;

  protected:
    std::span<const Area3DItem> GetAllItems(Player& player, Football& ball) override;
};

/// What both kinds of stop have in common. Directions are counted in sectors: those in which the ball leaves from 1 to
/// 24, each 15 degrees, 25 for none; those from which it comes from 1 to 4.
struct Area3DChecker_StopBase : Area3DChecker {
    XVector3 InKickDir;                                ///< wanted: where the ball shall go; zero: anywhere
    // What it gets.
    bool SecondChoice = false;
    XVector3 OutKickDir;
    int OutDir = 0;
    XNumber AngleParam;
    XVector3 MixParam;

    void Execute(Player& player) override;

  protected:
    struct Choice {
        XNumber angle;
        int inDir = 0, outDir = 0, oppDir = 0;
        bool first = false, second = false;
        XNumber score;
    };
    Choice tmp, cur;                                   ///< the touch in question, the best one
    std::array<Choice, CheatAngles.size()> turned;     ///< directions as they are after each turn
    bool NeedCheckReactionTime() override { return false; }
    bool reachesOut(const Player& player) override;
    void updateBetter(Player& player, const Area3DResult& found) override;
    void readDirections(const Player& player);         ///< into `turned`
    /// First choices go before second ones. Nothing: both are alike.
    std::optional<bool> isBetterChoice() const;
};

struct Area3DChecker_Stop final : Area3DChecker_StopBase {
    StopBallType StopType{};
    bool INeedProtected = false;                       ///< the touch that shields the ball best
    XVector2 IOppPos;                                  ///< from an opponent there
    FIELDS(Area3DChecker_Stop,
        r, InKickDir, SecondChoice, OutKickDir, OutDir, AngleParam, MixParam, StopType, INeedProtected, IOppPos)

    void SetPracticeValue(XNumber angle, int outDir, bool firstKey) {
        cur.angle = angle;
        cur.outDir = outDir;
        cur.first = firstKey;
    }

  protected:
    std::span<const Area3DItem> GetAllItems(Player& player, Football& ball) override;
    bool onCheckBefore(Player& player) override;
    bool checkBetter(Player& player, const Area3DItem& item, const Area3DResult& found) override;

  private:
    bool isDisProtected = false;                       ///< he has to keep his body between an opponent and the ball
    XNumber getProtectedScore(const Player& player, const Area3DResult& found) const;
};

/// Stops the ball with his body before an opponent.
struct Area3DChecker_StopProtected final : Area3DChecker_StopBase {
    XVector3 InOppPos;
    FIELDS(Area3DChecker_StopProtected,
        r, InKickDir, SecondChoice, OutKickDir, OutDir, AngleParam, MixParam, InOppPos)

  protected:
    std::span<const Area3DItem> GetAllItems(Player& player, Football& ball) override;
    bool onCheckBefore(Player& player) override;
    bool checkBetter(Player& player, const Area3DItem& item, const Area3DResult& found) override;
};
