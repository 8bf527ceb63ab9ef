#pragma once
// One judgement over a group of footballers at a time. It holds until it is reset.
#include <any>
#include <map>
#include <span>

struct Football;
struct Player;

enum class GroupJudgeTypeEnum { None, eWaitKickOff, Shove, Max };

struct GroupJudgeBase {
    virtual ~GroupJudgeBase() = default;

    /// Nothing happens if it has judged since the last reset. `param` is for judges that need to know more.
    void Judge(std::span<Player* const> players, const Football& ball, const std::any& param = {});
    virtual void Reset() { judged = false; }
    virtual void onChangeState() {}

  protected:
    virtual void onJudge(std::span<Player* const> players, const Football& ball, const std::any& param) = 0;

  private:
    bool judged = false;
};

/// Who waits for the kick-off next to the ball, and who warms up. A match asks its `MatchDanceComponent`, which goes by
/// the same rule every frame; this is for a group that is judged once.
struct GroupJudgeNearestPlayers final : GroupJudgeBase {
    struct DanceInfo {
        bool pIsNear2Player = false;                   ///< one of the two nearest to the ball
        int getAnimationHash(const Player& player) const;   ///< DRAWS, unless he stands still
    };

    Player* pPlayerKickOff = nullptr;                  ///< nearest to the ball,
    Player* pPlayerWaitBall = nullptr;                 ///< and the second; a man alone leaves the last one

    /// Stays his, and follows later judgements. Who was never judged warms up.
    const DanceInfo& getDanceInfo(const Player& player) { return mDanceInfos[&player]; }

  protected:
    void onJudge(std::span<Player* const> players, const Football& ball, const std::any& param) override;

  private:
    std::map<const Player*, DanceInfo> mDanceInfos;    ///< only looked up: the order of addresses decides nothing
};
