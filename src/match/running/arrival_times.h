#pragma once
// How long a runner needs to a point, and at which heights he can play a ball. Both are sampled in tables.
#include "config/settings/running.h"
#include "config/tables/free_move.h"
#include "config/tables/training.h"
#include "core/ordered_map.h"
#include "football/kicks.h"
#include "modules/module.h"

/// How he runs now, and where the point lies.
struct RunSituation {
    MoveState moveState{};
    XNumber speed, distance;
    XNumber angle;                                     ///< degrees from his facing to the point, clockwise
    FeetStatus feet{};
    XNumber mSpeed;                                    ///< with which he runs on beyond the last distance of the table
};

/// The situations for which times are sampled, in the order of the table's rows: blocks of one distance and foot; in each
/// of them, one kind of run after the other; in each kind, one speed after the other, by angle.
class ArrivalGrid {
  public:
    ArrivalGrid() = default;
    explicit ArrivalGrid(const FreeMoveConfig::FreemoveArrivePoint& grid);
    std::vector<FreeMovesArrivePointDataConfigItem> situations() const;        ///< rows without their times

    /// The rows for the next lower and the next higher speed, and how far the runner is between them. Empty for a kind of
    /// run that nobody has sampled.
    struct Place { int lower = 0, upper = 0; XNumber lerp; };
    std::optional<Place> find(RunSituation run) const;
    XNumber farthest() const { return distances.y; }

  private:
    struct Speeds {
        std::vector<XNumber> speeds;                   // the slowest first
        int offset = 0;                                // of the kind's samples within a block
    };
    XVector3 distances, angles;                        // from, to, step
    OrderedMap<MoveState, Speeds> kinds;
    int blockSize = 0;

    /// Who runs forwards or backwards does so alike to both sides.
    static bool isHalf(MoveState kind) { return kind == MoveState::ForwardMove || kind == MoveState::BackMove; }
    XNumber firstAngle(MoveState kind) const { return isHalf(kind) ? XNumber() : angles.x; }
    int angleCount(MoveState kind) const { return int((angles.y - firstAngle(kind)) / angles.z) + 1; }
};

struct FreeMoveVagueTopGoalModule : ModuleSingleton<FreeMoveVagueTopGoalModule> {
    // Seconds until he is there. `Negative`: behind the ball, no faster than he must. `PassThrough`: he sprints through
    // the point; `Real` counts all that turns cost him.
    XNumber getArrivePointTimeNegative(const RunSituation& run) const { return timeFrom(negative, run); }
    XNumber getArrivePointTimePassThrough(const RunSituation& run) const { return timeFrom(passThrough, run); }
    XNumber getArrivePointTimePassThroughReal(const RunSituation& run) const { return timeFrom(passThroughReal, run); }

    /// Null for a goal without limits of its own.
    const FreeMoveVagueTopGoalConfigItem* GetGoalData(int id) const { return m_dic.find(id); }
    /// With which a blended animation ends; null where nobody knows.
    const XNumber* tryGetSpeedEnd(int stateHash) const { return speedEndMap.find(stateHash); }

    void OnGameStart() override;

  private:
    using Seconds = std::vector<int16_t>;              // raw, by row
    ArrivalGrid grid;
    Seconds negative, passThrough, passThroughReal;
    OrderedMap<int, FreeMoveVagueTopGoalConfigItem> m_dic;
    OrderedMap<int, XNumber> speedEndMap;

    XNumber timeFrom(const Seconds& table, const RunSituation& run) const;
};

struct RunToPointModule : ModuleSingleton<RunToPointModule> {
    /// The heights between which he plays a ball. There are `GetOrderCount()` of them, the first choice is 1; null where
    /// the table has a hole.
    const RuntoPointDataConfigItem* GetDataByTypeAndOrder(RunToPointType type, int heightOrder) const {
        return dic.find((type == RunToPointType::StopBall ? 10 : 20) + heightOrder);
    }
    int GetOrderCount() const { return orderCount; }
    /// How much lower they are for him, by his ability to jump.
    static XNumber lowerBy(XNumber jump);

    void OnGameStart() override;

  private:
    OrderedMap<int, RuntoPointDataConfigItem> dic;     // by order + 10 for stopping the ball, + 20 for any other touch
    int orderCount = 0;
};
