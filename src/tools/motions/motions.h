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
    TouchPart part = TouchPart::body;                  ///< of that foot, which is led to the ball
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
    QAVParameter by = QAVParameter::MoveSpeed;
    std::vector<float> speeds;                         ///< metres a second
    std::vector<float> values;                         ///< of that parameter, for each speed; or the speeds
    float heading = 0;                                 ///< against his facing
    float first = 0;                                   ///< 0: the left foot comes down at its start. 0.5: the right one
    int frames = 0;                                    ///< above 0: it is one step alone, which takes so long
    QAVParameter steer = QAVParameter::direction;
    float turn = 0;                                    ///< degrees that he turns in two steps where `steer` says 90
    float veer = 0;                                    ///< or by which his heading follows `steer` to both sides of it
    float aside = 0;                                   ///< degrees by which he drifts aside where `sideMove` says 1
    float hurry = 0;                                   ///< degrees that he leans forward where `Acceleration` says 1
    FIELDS(Runs, by, speeds, values, heading, first, frames, steer, turn, veer, aside, hurry)
};

class Workshop {
  public:
    /// Both are lists as the files have them.
    Workshop(const Json& gaits, const Json& actions);

    std::vector<MotionClip> clips;
    std::map<std::string, Touch> touches;              ///< by clip; those without the ball have none

    /// `description`: {"name", "like": another action, of which only the rest differs, "loop", "length",
    /// "way": [{"at", parts of a Stage}], "first", "moments": [{"at", parts of a Posture}], "touch", "holds"}.
    /// A moment names only what it decides, and what no moment names is as the way has it.
    /// `turn` stands for the facings 1 of the way. `twist` turns his trunk, `shift` moves the ball that he touches.
    struct Variant { float turn = 1, twist = 0; vec3 shift; };
    Action action(const Json& description, const Variant& variant) const;

    /// One of these:
    ///   {"clip": an action's name, "with": what differs from it}
    ///   {"clip", "by": a parameter, "turns": [...]}, in so many variants; "twists" instead where his feet stay
    ///   {"clip", "reach": how far the ball may be from its place}
    ///   {"runs": parts of Runs, and "moments" that lie over each of them}
    ///   {"by": a parameter, "of": [{"at": its value, and one of these}]}
    MotionNode node(const Json& description, const std::string& name);

  private:
    std::vector<Gait> gaits;
    const Json& actions;

    MotionNode runs(const Json& description, const std::string& name);
    bool has(const std::string& clip) const { return std::ranges::find(clips, clip, &MotionClip::name) != clips.end(); }
    MotionNode add(Action action);
    /// An action of the list, with what it is like, and what else differs.
    Json described(const std::string& name) const;
};

struct Movements {
    MotionSource set;
    std::map<std::string, Touch> touches;              ///< by clip
    /// States that rules may choose to touch the ball, with what people write about them: parts of a row of
    /// match/Area3DData.
    std::vector<std::pair<std::string, Json>> areas;
    /// Those that lead out of somebody's way or into it: parts of a row of match/Area2DData.
    std::vector<std::pair<std::string, Json>> steps;
};
Movements readMotions(const std::string& folder);
/// Writes the motion set below data/, and takes away files of an older one.
void makeMotions(const std::string& dataFolder);
