#pragma once
// What a footballer can do: his 33 abilities, buffs that change them for a while, and special moves that bring buffs.
//
//     const XNumber strong = player.property->GetPropertyValue(PropertyType::strong);
//     player.property->manager_buffer.AddBuffer(BuffId::ShootFirst);
#include <array>
#include <span>

#include "core/ordered_map.h"
#include "football/kicks.h"
#include "football/properties.h"
#include "match/fields.h"

struct BufferConfigItem;
struct PlayerPropertyConfigData;
struct SpmoveConfigConfigItem;

// ---- abilities ----

// Quantities that follow from one ability. Speeds in metres per second, accelerations each second.

struct XPropertyExtension_Accelerate {
    XNumber dribbleAcceleration_normal, dribbleAcceleration_speedup, dribbleAcceleration_walk;
    XNumber dribbleAcceleration_slowdown;
    FIELDS(XPropertyExtension_Accelerate,
        dribbleAcceleration_normal, dribbleAcceleration_speedup, dribbleAcceleration_walk, dribbleAcceleration_slowdown)
    void Update(XNumber accelerate);
};

struct XPropertyExtension_Dribble {
    XNumber dribbleP1;                                 ///< 0 to 1
    XNumber dribbleBreakAngle = 15;                    ///< degrees by which he may turn without a new touch
    XNumber DribbleMistakeRatio;                       ///< percent
    FIELDS(XPropertyExtension_Dribble, dribbleP1, dribbleBreakAngle, DribbleMistakeRatio)
    void Update(XNumber dribble);
};

struct XPropertyExtension_Flexible {
    XNumber speed_tolerance_radius_ratio;              ///< how far his speed may be from an animation's: 0 to 1
    FIELDS(XPropertyExtension_Flexible, speed_tolerance_radius_ratio)
    void Update(XNumber flexible);
};

struct XPropertyExtension_Speed {
    XNumber dribbleSpeed_normal = 5, dribbleSpeed_speedup;
    XNumber dribblePlanSpeed;                          ///< 0 to 1
    XNumber sprintSpeed = 6, springSpeedRatio = 1;     ///< stay as they were where the table has no row
    FIELDS(XPropertyExtension_Speed,
        dribbleSpeed_normal, dribbleSpeed_speedup, dribblePlanSpeed, sprintSpeed, springSpeedRatio)
    void Update(XNumber speed);
};

/// The abilities as they are now, buffs included, with all that follows from them.
struct XPropertyManager {
    static constexpr int count = int(PropertyType::max);
    std::array<XNumber, count> valueBase, value;
    XPropertyExtension_Accelerate extension_Accelerate;
    XPropertyExtension_Dribble extension_Dribble;
    XPropertyExtension_Flexible extension_Flexible;
    XPropertyExtension_Speed extension_Speed;
    FIELDS(XPropertyManager,
        valueBase, value, extension_Accelerate, extension_Dribble, extension_Flexible, extension_Speed)

    /// `ratio`: how much of his card a team's footballers bring to the pitch.
    XPropertyManager(const PlayerPropertyConfigData& card, XNumber ratio);
    XNumber GetPropertyValue(PropertyType type) const { return value[int(type)]; }
    /// What follows from the ability follows.
    void Update(PropertyType type, XNumber now);
};

// ---- buffs ----

struct XBuffer {
    int id = 0;
    bool endsByTime = false;                           ///< else it stays until it is removed
    XNumber time;                                      ///< seconds that are left
    std::array<XNumber, XPropertyManager::count> addValues;   ///< by which it has really changed each ability
    FIELDS(XBuffer, id, endsByTime, time, addValues)
};

/// At most one buff of each id. Those of different ids add up, and each takes back exactly what it gave.
class XBufferManager {
  public:
    explicit XBufferManager(XPropertyManager& properties);

    /// A buff that runs already only gets its time back, where its row says so.
    void AddBuffer(int id);
    void AddBuffer(BuffId id) { AddBuffer(int(id)); }
    bool CheckBuffer(int id) const;
    bool CheckBuffer(BuffId id) const { return CheckBuffer(int(id)); }
    /// A running buff gets other values than its row has: one for all its abilities, or one for each.
    void SetBufferValue(BuffId id, XNumber value);
    void SetBufferValue(BuffId id, std::span<const XNumber> values);
    void RemoveBuffer(int id);
    void RemoveBuffer(BuffId id) { RemoveBuffer(int(id)); }
    void RemoveAllBuffer();
    /// Once a frame.
    void LogicUpdate();
    /// What the ability would be with this buff. 0 when the buff does not touch it.
    XNumber GetBufferProperty(PropertyType type, int id) const;

    std::vector<XBuffer> buffers;                      ///< in the order in which they came
    FIELDS(XBufferManager, buffers)

  private:
    XBuffer* find(int id);
    void takeBack(const XBuffer& buffer);
    /// The ability with a value of this row on top.
    XNumber with(const BufferConfigItem& row, PropertyType type, XNumber rowValue) const;

    XPropertyManager& properties;
};

// ---- special moves ----

/// The moves that he owns, by the situation in which they help. A move fires by chance: questions that draw do so once
/// for every move they look at, and not at all where he owns none.
class XSpmoveManager {
  public:
    using Row = SpmoveConfigConfigItem;
    XSpmoveManager(std::span<const int> spmoveIds, XBufferManager& buffers);

    /// Draws. Whether his best move for the situation fires.
    bool CheckSpmoveLogic(SpmoveLogicId situation) const;
    bool CheckSpmoveLogicNoRatio(SpmoveLogicId situation) const { return mDict_Logic_SpmoveIds.contains(situation); }
    /// His best move for the situation, the one with the highest id; null for none.
    const Row* GetSpmoveConfigByLogicId(SpmoveLogicId situation) const;
    std::span<const XNumber> GetSpmoveData(SpmoveLogicId situation) const;
    /// Draws, for every move of the situation. Those that fire bring their buffs; they are valid until the next call.
    std::span<const Row* const> ExecuteSpmoveBuff(SpmoveLogicId situation);
    /// Draws. Of the tricks on offer, the best one that he owns; null when he owns none or it does not fire.
    const Row* ExecuteSpmoveBuff(std::span<const int> offered);

    /// From now on he owns these moves. Unknown ids are passed over.
    void own(std::span<const int> spmoveIds);
    OrderedMap<SpmoveLogicId, std::vector<const Row*>> mDict_Logic_SpmoveIds;

  private:
    void bringBuffs(const Row& row);

    XBufferManager& manager_buffer;
    std::vector<const Row*> fired;
};

// ---- all of it ----

/// How a computer's team goes for the ball, by its level. The same for all its footballers.
struct AIGetBallProperty {
    XNumber c, d_normal, d_speedup, s_normal, s_speedup, v_enemy, r;
    FIELDS(AIGetBallProperty, c, d_normal, d_speedup, s_normal, s_speedup, v_enemy, r)
    explicit AIGetBallProperty(int level) { SetValue(level); }
    void SetValue(int level);                          ///< 0 to 100
};

struct PlayerProperty {
    XPropertyManager manager_property;
    XBufferManager manager_buffer{manager_property};
    XSpmoveManager manager_spmove;
    std::optional<AIGetBallProperty> aiGetBall;        ///< not for officials
    int autoDifficulty_originId = int(BuffId::AutoDifficulty);   ///< his buff of the difficulty that follows the score
    /// The shooting practice puts other abilities in front of his own. Buffs do not reach them.
    std::optional<std::array<XNumber, XPropertyManager::count>> practiceValues;
    FIELDS(PlayerProperty, autoDifficulty_originId, practiceValues)

    /// Draws: moves that defend from the start may fire. `started` gets their ids.
    PlayerProperty(const PlayerPropertyConfigData& card, XNumber ratio, std::vector<int>& started);

    XNumber GetPropertyValue(PropertyType type) const {
        return practiceValues ? (*practiceValues)[int(type)] : manager_property.GetPropertyValue(type);
    }
    /// The ability as his best special move for the situation would make it.
    XNumber GetPropertyValue(PropertyType type, SpmoveLogicId situation) const;
    /// A tuned quantity: `resultFrom` for an ability of `propertyFrom`, `resultTo` for `propertyTo`, and beyond them on
    /// the same line, between the last two.
    XNumber getValueByProperty(PropertyType type, XNumber propertyFrom, XNumber propertyTo, XNumber resultFrom,
                               XNumber resultTo, XNumber resultMin = 0, XNumber resultMax = XNumber::MaxValue) const;
    // For practices: nothing follows from these.
    void SetPropertyValue(PropertyType type, XNumber value);
    void SetSameData(int value);
    void CreateXPorperty(const PlayerPropertyConfigData& card, XNumber ratio);

    bool CheckSpmove(SpmoveLogicId situation) const { return manager_spmove.CheckSpmoveLogic(situation); }   ///< Draws.
    bool CheckSpmoveNoRatio(SpmoveLogicId situation) const { return manager_spmove.CheckSpmoveLogicNoRatio(situation); }

    /// Once a frame, before he does anything.
    void LogicUpdate() { manager_buffer.LogicUpdate(); }

    XNumber GetBodyCapsuleByProperty(XNumber force_min, XNumber force_max, int highbody) const;
    /// Draws.
    PredictStealType GetPredictStealType(bool isGK) const;
    /// The difficulty moves by the step of `newBuffId`, towards harder where the score is better than it should be.
    void AutoDifficultyBuff(int scoreDiffDiff, int newBuffId);
};
