#pragma once
// What happens beside an animation.
#include <functional>
#include <variant>

#include "math/vectors.h"

struct Player;

/// Done in every frame of a motion state, in the order in which its record names them. Times count from the start of
/// the animation, in seconds, or as a share of it from 0 to 1.
class TimedActions {
  public:
    using Call = std::function<void(XNumber)>;

    // Not inline: only the source file needs the code of the list.
    TimedActions();
    ~TimedActions();
    void clear();

    /// Turns him until less than `enough` degrees are left.
    void turnTo(XVector3 direction, XNumber degreesPerSecond, XNumber enough);
    void turnToBall(XNumber degreesPerSecond, XNumber enough);
    /// Besides what the animation does he moves so far until then.
    void moveBy(XVector3 way, XNumber time);
    /// Calls once, with the seconds that are left: less than a frame. A moment that has passed before is dropped.
    void callAt(XNumber time, Call call);
    void callAtShare(XNumber share, Call call);
    /// Calls once, in the first frame from this share on.
    void callFromShare(XNumber share, std::function<void(int)> call, int value);
    /// Asks once in every frame until the answer is true.
    void askBetweenShares(XNumber from, XNumber to, std::function<bool()> ask);
    /// The animation carries the ball, until anybody kicks it: `kickedCount` gives the touches for which it is his.
    void holdBall(XNumber from, XNumber to, std::function<int()> kickedCount = {});

    // Called by the state that has them.
    void start(Player& host);
    void step(Player& host);
    void end(Player& host);

  private:
    struct TurnTo { XVector3 direction; XNumber degreesPerSecond, enough; };
    struct TurnToBall { XNumber degreesPerSecond, enough; };
    struct MoveBy { XVector3 way; XNumber time; };
    struct CallAt { XNumber time; Call call; };
    struct CallAtShare { XNumber share; Call call; };
    struct CallFromShare { XNumber share; std::function<void(int)> call; int value; };
    struct AskBetweenShares { XNumber from, to; std::function<bool()> ask; };
    struct HoldBall { XNumber from, to; std::function<int()> kickedCount; bool isFirst = true; };

    void run(TurnTo&, Player& host);
    void run(TurnToBall&, Player& host);
    void run(MoveBy&, Player& host);
    void run(CallAt&, Player& host);
    void run(CallAtShare&, Player& host);
    void run(CallFromShare&, Player& host);
    void run(AskBetweenShares&, Player& host);
    void run(HoldBall&, Player& host);

    using Action = std::variant<TurnTo, TurnToBall, MoveBy, CallAt, CallAtShare, CallFromShare, AskBetweenShares, HoldBall>;
    std::vector<Action> actions;
    int record = 0;                                    ///< how often they were replaced
};
