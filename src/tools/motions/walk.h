#pragma once
// Feet that carry somebody where he wants to go. Each stands still from when it comes down until it leaves the ground,
// whether he strolls, sprints, stops, turns or steps aside; all else follows from that.
#include "tools/motions/curve.h"
#include "tools/motions/posture.h"

/// How people move at one speed. In between they do something in between.
struct Gait {
    float speed = 0;                                   ///< metres a second
    float heading = 0;                                 ///< where he goes against his facing: 0, 90 or 180 degrees
    float frames = 30;                                 ///< of 1/30 s for two steps
    float ground = 0.6f;                               ///< the share of them for which a foot stands
    float ahead = 0.45f;                               ///< the share of that until the hips are above it
    float hips = 0.91f, bob = -0.02f;                  ///< height; and by how much they sink while a leg carries
    float lean = 3;                                    ///< degrees, of the whole body
    float lift = 0.06f;                                ///< how high a foot swings,
    float kick = 40;                                   ///< how far its heel rises behind, in degrees,
    float land = -12;                                  ///< and how it comes down
    float width = 0.09f, toes = 6;                     ///< of a foot from the middle; how it points outward
    float swivel = 0;                                  ///< degrees by which hips and feet turn where he goes
    float arms = 18, elbow = 20, apart = 10;           ///< degrees: how they swing, bend, and are held off
    float twist = 5;                                   ///< degrees of the hips; the chest turns against them
    FIELDS(Gait, speed, heading, frames, ground, ahead, hips, bob, lean, lift, kick, land, width, toes, swivel, arms,
           elbow, apart, twist)
};

/// What a man on his way does from one moment on. Speeds, headings and facings change smoothly between moments.
struct Stage {
    float speed = 0;                                   ///< metres a second
    float heading = 0;                                 ///< where he goes against his facing, degrees clockwise
    float facing = 0;                                  ///< against the one at the start
    /// Where he is in his two steps: the left foot comes down at 0, the right one at 0.5. At other times he steps as his
    /// speed asks for, somewhat faster or slower to be in time.
    float step = 0;
    FIELDS(Stage, speed, heading, facing, step)
};

class Walk {
  public:
    struct Step { float at, step; };

    /// For so many seconds. `loops`: he goes on for ever, and each end is a new start.
    Walk(const std::vector<Gait>& gaits, const Curve& speed, const Curve& heading, const Curve& facing,
         std::vector<Step> steps, float length, bool loops);

    /// Seconds that two steps take.
    static float cycle(const std::vector<Gait>& gaits, float speed, float heading);

    Stand stand(float time) const;
    Posture at(float time) const;
    float step(float time) const { return moment(time).step; }

  private:
    struct Moment {
        vec2 at, push;                                 ///< his place; his acceleration as he sees it
        float facing, heading, speed, step;
    };
    struct Print {                                     ///< where a foot stands
        float down, up;                                ///< from when to when
        vec2 at;
        float turn;
    };

    const std::vector<Gait>& gaits;
    std::vector<Moment> moments;                       ///< in even short steps, from before the start to after the end
    std::vector<Print> prints[2];                      ///< left, right

    Gait gait(const Moment& now) const { return gaitOf(gaits, now.speed, now.heading); }
    static Gait gaitOf(const std::vector<Gait>& gaits, float speed, float heading);
    Moment moment(float time) const;
    float timeOf(float step) const;                    ///< when it is reached
    void followWay(const Curve& speed, const Curve& heading, const Curve& facing, float length);
    void keepTime(std::vector<Step> steps, float length, bool loops);
    void setFeet();
    Print print(int foot, float step) const;
    Posture::Foot foot(int which, float time, const Moment& now, const Gait& gait) const;
};
