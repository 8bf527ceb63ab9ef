#pragma once
// From the descriptions in data/motions/ to the motion set in data/qavmotions/.
#include "football/moves.h"
#include "serialization/json.h"
#include "tools/motions/walk.h"

/// What meets the ball.
ENUM(TouchPart, body, inside, instep, outside, sole, heel, toe)

/// The moment of a movement that rules wait for.
struct Touch {
    float at = -1, out = -1;                           ///< seconds: when he meets the ball, and when it leaves him
    FeetStatus foot = FeetStatus::Right;
    TouchPart part = TouchPart::body;                  ///< of that foot, which is led to the ball; a body must be there by itself
    vec3 ball;                                         ///< to the right, up, ahead of him at that moment
    vec3 comes, away;                                  ///< its velocity before and after
    FIELDS(Touch, at, out, foot, part, ball, comes, away)
};

/// A foot that stays where it is at one moment until another one, though the way has not put it there.
struct Hold {
    FeetStatus foot = FeetStatus::Right;
    float from = 0, to = 0;                            ///< seconds
    FIELDS(Hold, foot, from, to)
};

/// A movement that begins and ends, or a pose to hold: the way he goes, and what else he does on it.
struct Action {
    MotionClip clip;
    Touch touch;
};

/// Ways of running at all speeds, as a tree that blends them.
struct Runs {
    std::vector<float> speeds;                         ///< metres a second
    float heading = 0;                                 ///< against his facing
    QAVParameter steer = QAVParameter::direction;
    float turn = 0;                                    ///< degrees that he turns in two steps where `steer` says 90
    float aside = 0;                                   ///< degrees by which he drifts aside where `sideMove` says 1
    float hurry = 0;                                   ///< degrees that he leans forward where `Acceleration` says 1
    FIELDS(Runs, speeds, heading, steer, turn, aside, hurry)
};

class Workshop {
  public:
    explicit Workshop(std::vector<Gait> gaits) : gaits(std::move(gaits)) {}

    /// `description`: {"name", "loop", "length", "way": [{"at", parts of a Stage}], "moments": [{"at", parts of a Posture}],
    /// "touch", "holds"}. A moment names only what it decides, and what no moment names is as the way has it.
    Action action(const Json& description) const;
    /// The same moments lie over each of them. New clips go into the list.
    MotionNode runs(const Json& description, const std::string& name, std::vector<MotionClip>& clips) const;

  private:
    std::vector<Gait> gaits;
};

MotionSource readMotions(const std::string& folder);
/// Writes the motion set below data/, and takes away files of an older one.
void makeMotions(const std::string& dataFolder);
