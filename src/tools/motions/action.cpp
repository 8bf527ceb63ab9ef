/*
 * Turns written descriptions of movements into clips of 30 frames a second and into the trees that
 * choose among them. `Workshop::node` walks the tree, looks an action up with what it inherits,
 * and builds a clip where none of that name exists yet. A clip starts as a walk; moments, the foot
 * that meets the ball and held feet are laid over it, and last the hips are corrected against the
 * ground. Postures and stages are also read as flat lists of floats, so the layout of their fields
 * matters.
 */
#include <bit>
#include <cmath>
#include <limits>
#include <optional>

#include "core/format.h"
#include "tools/motions/motions.h"

namespace {

/// A record of nothing but floats as the list of them.
template <class Record> using Numbers = std::array<float, sizeof(Record) / sizeof(float)>;

/// Reads what people wrote, and says so where a word means nothing.
void merge(const Json& json, const FieldType& type, void* value, const std::string& where, std::string_view but = {}) {
    // Keys that end in `but` pass, because the caller reads them itself: `at` in a moment,
    // `moments` among the runs. Another unknown key throws, so that a misspelt word is not lost
    // silently.
    std::vector<std::string> unknown;
    mergeJson(json, type, value, where, &unknown);
    for (const std::string& key : unknown)
        if (but.empty() || !key.ends_with(but)) throw std::runtime_error(where + ": there is no " + key);
}

/// What each moment says about each number. Those that it does not name are no numbers.
template <class Record> struct Moments {
    struct Moment { float at; Numbers<Record> numbers; };
    std::vector<Moment> all;

    Moments(const Json& json, const std::string& where) {
        for (const Json& item : json.items()) {
            Moment moment{float(item["at"].asReal()), {}};
            if (!all.empty() && moment.at <= all.back().at)
                throw std::runtime_error(where + ": moments are not in order");
            // NaN marks what a moment leaves out. It fills the record before the JSON is merged
            // in, so a written 0 stays apart from a number that is not named.
            moment.numbers.fill(std::numeric_limits<float>::quiet_NaN());
            Record record = std::bit_cast<Record>(moment.numbers);
            merge(item, typeOf<Record>, &record, where, "at");
            moment.numbers = std::bit_cast<Numbers<Record>>(record);
            all.push_back(moment);
        }
    }
    float length() const { return all.empty() ? 0 : all.back().at; }
    std::vector<std::pair<float, float>> named(size_t number) const {
        std::vector<std::pair<float, float>> named;
        for (const Moment& moment : all)
            if (!std::isnan(moment.numbers[number])) named.push_back({moment.at, moment.numbers[number]});
        return named;
    }
    /// What the first moment does not name is 0 then.
    Curve curve(float Record::*member, float scale = 1) const {
        // The distance of the member from the start of a record, in floats, is its index in
        // `numbers`. The probe is there to measure it on.
        const Record probe{};
        const size_t number =
            size_t(reinterpret_cast<const char*>(&(probe.*member)) - reinterpret_cast<const char*>(&probe)) /
            sizeof(float);
        Curve curve;
        // Gives the curve a value even if no moment names the number.
        curve.add(all.empty() ? 0 : all.front().at, 0);
        for (const auto& [at, value] : named(number)) curve.add(at, value * scale);
        curve.finish();
        return curve;
    }
};

/// A part of a boot, and which way it looks. Of the right one: the left one is its mirror image.
struct PartOfBoot { vec3 at, normal; };
constexpr PartOfBoot parts[] = {
    {}, {{-0.045f, 0.06f, 0.04f}, {-1, 0, 0}}, {{0, 0.1f, 0.07f}, {0, 0.55f, 0.83f}},
    {{0.05f, 0.05f, 0.09f}, {0.9f, 0, 0.4f}}, {{0, 0, 0.1f}, {0, -1, 0}}, {{0, 0.05f, -0.07f}, {0, 0, -1}},
    {{0, 0.04f, 0.2f}, {0, 0, 1}}};                    // in the order of TouchPart

// Moves the foot without turning it, so that the chosen part touches the near side of the ball. If
// the part looks straight ahead from z 0.2 and the ball's centre is at 0.5, it has to reach 0.5 -
// 0.11 = 0.39, and the foot goes 0.19 forward.
vec3 footAtBall(const Posture::Foot& foot, const Touch& touch) {
    const vec3 side{touch.foot == FeetStatus::Left ? -1.0f : 1.0f, 1, 1};
    const vec3 at = parts[size_t(touch.part)].at * side, normal = parts[size_t(touch.part)].normal * side;
    const vec3 found = foot.place(at), outward = foot.place(at + normal) - found;
    constexpr float ballRadius = 0.11f;
    return foot.at + touch.ball - normalized(outward) * ballRadius - found;
}

// Where the parts of a posture stand in the list of its numbers.
constexpr size_t numberAt(size_t offset) { return offset / sizeof(float); }
constexpr size_t leftFoot = numberAt(offsetof(Posture, leftFoot)), rightFoot = numberAt(offsetof(Posture, rightFoot)),
                 ball = numberAt(offsetof(Posture, ball));
/// What counts only with a weight of its own: angles of loose legs, places that hands reach.
constexpr bool isWeighed(size_t number) {
    // Feet, arms and ball have to follow one another in `Posture` in this order, for the remainder
    // gives the place inside one foot or arm. The fields from `forward` on in a foot and from `at`
    // on in an arm are the weighed ones.
    constexpr size_t joints = numberAt(offsetof(Posture::Foot, forward)), foot = numberAt(sizeof(Posture::Foot));
    constexpr size_t arms = numberAt(offsetof(Posture, leftArm)), reached = numberAt(offsetof(Posture::Arm, at)),
                     arm = numberAt(sizeof(Posture::Arm));
    if (number >= leftFoot && number < arms) return (number - leftFoot) % foot >= joints;
    return number >= arms && number < ball && (number - arms) % arm >= reached;
}

/// What the moments make of the postures on his way. From the moment before the first that names a number it comes in,
/// and until the one after the last it goes again.
class Overlay {
  public:
    /// In a loop all of it lasts.
    Overlay(const Json& json, const std::string& where, bool loops) : moments(json, where), loops(loops) {
        for (size_t n = 0; n < tracks.size(); ++n)
            for (const auto& [at, value] : moments.named(n)) add(n, at, value);
        finish();
    }

    Posture over(const Posture& posture, float time) const {
        Numbers<Posture> numbers = std::bit_cast<Numbers<Posture>>(posture);
        for (size_t n = 0; n < tracks.size(); ++n)
            if (const Track& track = tracks[n]; !track.curve.empty())
                numbers[n] = mix(numbers[n], track.curve.at(time), track.weight(time));
        Posture made = std::bit_cast<Posture>(numbers);
        for (Posture::Foot Posture::*foot : {&Posture::leftFoot, &Posture::rightFoot}) {
            // From where it was put to where it would stand, or back, it takes a step.
            const Track& ahead = tracks[numberOf(foot) + 2];
            const float share = ahead.curve.empty() ? 0 : ahead.weight(time);
            // `mix` has moved the foot by this share of the whole way, so dividing gives the whole
            // way back. The factor 4 * share * (1 - share) is 0 at both ends and 1 halfway: a way
            // of 0.5 lifts the foot by 0.09 at share 0.5 and by 0.0675 at 0.25.
            const float way = share > 0 ? distance((made.*foot).at.xz(), (posture.*foot).at.xz()) / share : 0;
            if (way > 0.03f) (made.*foot).at.y += std::min(0.09f, way) * 4 * share * (1 - share);
            // So it does when he gets up, and his legs carry again.
            const float loose = (made.*foot).loose;
            (made.*foot).at.y += 0.16f * 4 * loose * (1 - loose);
        }
        return made;
    }
    float length() const { return moments.length(); }

    // The first three numbers of a foot are its place and the fifth is its turn, so
    // `Posture::Foot` must keep that layout. `finish` has to follow, as new points can move the
    // start and end from which the fading is reckoned.
    void leadFoot(Posture::Foot Posture::*foot, float time, vec3 at, std::optional<float> turn = {}) {
        const size_t number = numberOf(foot);
        add(number, time, at.x);
        add(number + 1, time, at.y);
        add(number + 2, time, at.z);
        if (turn) add(number + 4, time, *turn);
        finish();
    }

  private:
    struct Track {
        Curve curve;
        float from = -1, to = -1;                      // -1: since ever, for ever
        // Between its first and last point a curve counts in full. With `from` 0.2 and a start at
        // 0.6, time 0.3 gives t = 0.25 and a weight of 0.0625 * 2.5 = 0.16.
        float weight(float time) const {
            const auto smooth = [](float t) { return t = clamp01(t), t * t * (3 - 2 * t); };
            if (time < curve.start()) return from < 0 ? 1 : smooth((time - from) / (curve.start() - from));
            if (time > curve.end()) return to < 0 ? 1 : smooth((to - time) / (to - curve.end()));
            return 1;
        }
    };
    const Moments<Posture> moments;
    const bool loops;
    std::array<Track, std::tuple_size_v<Numbers<Posture>>> tracks;

    static size_t numberOf(Posture::Foot Posture::*foot) {
        return foot == &Posture::leftFoot ? leftFoot : rightFoot;
    }
    void add(size_t number, float at, float value) { tracks[number].curve.add(at, value); }
    void finish() {
        for (Track& track : tracks) {
            if (track.curve.empty()) continue;
            track.curve.finish();
            track.from = track.to = -1;
            if (loops || isWeighed(size_t(&track - tracks.data()))) continue;
            // Times rise, so the last moment before the start and the first one after the end
            // remain. Where there is none, -1 stays and the number doesn't fade on that side. From
            // `ball` on, numbers don't fade out.
            for (const auto& moment : moments.all) {
                if (moment.at < track.curve.start()) track.from = moment.at;
                if (moment.at > track.curve.end() && track.to < 0 && size_t(&track - tracks.data()) < ball)
                    track.to = moment.at;
            }
        }
    }
};

/// Hips sink where a leg would be too short, and no part of the body lies in the ground. Both begin in time.
void keepOnGround(std::vector<Posture>& postures, bool loops) {
    // The last frame of a loop stands for the same instant as its first, so the period is one less
    // than the count.
    const int count = int(postures.size()), last = count - 1;
    const auto correct = [&](float sign, auto fault) {
        std::vector<float> faults;
        // Taken for all frames before any is changed; otherwise corrected frames would feed into
        // their neighbours.
        for (const Posture& posture : postures) faults.push_back(std::max(0.0f, fault(posture)));
        const auto near = [&](int i) {
            return faults[size_t(loops ? ((i % last) + last) % last : std::clamp(i, 0, last))];
        };
        for (int i = 0; i < count; ++i) {
            constexpr int reach = 3;                   // frames
            float sum = 0;
            // The mean of seven maxima, each over seven frames. Each of these windows contains
            // frame i, so the correction is at least the fault there. A lone fault of 0.07 gives
            // 0.07 in its own frame, 0.06 in the next and 0.01 six frames away.
            for (int away = -reach; away <= reach; ++away) {
                float most = 0;
                for (int more = -reach; more <= reach; ++more) most = std::max(most, near(i + away + more));
                sum += most;
            }
            postures[size_t(i)].hips += sign * sum / (2 * reach + 1);
        }
    };
    // Sinking comes first, because lower hips can push a foot into the ground; the second pass
    // measures again and has the last word.
    correct(-1, [](const Posture& posture) { return posture.hips - highestHips(posture); });
    correct(1, depthInGround);
}

}  // namespace

Action Workshop::action(const Json& json, const Variant& variant) const {
    Action action{.clip = {json["name"].asText(), {}}, .touch = {}};
    const std::string& name = action.clip.name;
    const bool loops = json["loop"].asBool();
    const Moments<Stage> way(json["way"], name);
    Touch& touch = action.touch;
    if (!json["touch"].isNull()) merge(json["touch"], typeOf<Touch>, &touch, name);
    touch.ball += variant.shift;
    Overlay overlay(json["moments"], name, loops);
    const float length = float(json["length"].asReal(std::max(way.length(), overlay.length())));

    std::vector<Walk::Step> steps;
    for (const auto& [at, step] : way.named(offsetof(Stage, step) / sizeof(float))) steps.push_back({at, step});
    if (!json["first"].isNull()) steps.insert(steps.begin(), {0, float(json["first"].asReal())});
    const Walk walk(gaits, way.curve(&Stage::speed), way.curve(&Stage::heading),
                    way.curve(&Stage::facing, variant.turn), steps, length, loops);

    // Holds `overlay` by reference: what `leadFoot` adds below changes what later calls give. The
    // twist comes after the overlay, which could otherwise mix it away, and its shares 0.3 and 0.7
    // make up the whole.
    const auto at = [&](float time) {
        Posture posture = walk.at(time);
        // The ball is placed as seen from the stand at the touch, then turned into what he sees
        // from the present one. Until the touch it comes along a line: 0.2 seconds early, with
        // `comes` at -5 in z, it is 1 further ahead. Afterwards `min` gives 0 and it rests.
        if (touch.at >= 0)
            posture.ball = walk.stand(time).sees(
                walk.stand(touch.at).place(touch.ball + touch.comes * std::min(time - touch.at, 0.0f)));
        posture = overlay.over(posture, time);
        posture.pelvis.z += variant.twist * 0.3f;
        posture.chest.z += variant.twist * 0.7f;
        return posture;
    };
    const auto member = [](FeetStatus foot) {
        return foot == FeetStatus::Left ? &Posture::leftFoot : &Posture::rightFoot;
    };
    if (touch.part != TouchPart::body)
        overlay.leadFoot(member(touch.foot), touch.at, footAtBall(at(touch.at).*member(touch.foot), touch));
    std::vector<Hold> holds;
    if (!json["holds"].isNull()) merge(json["holds"], typeOf<std::vector<Hold>>, &holds, name);
    for (const Hold& hold : holds) {
        // Read before the loop, as each point added changes what `at` gives for this foot. Holds
        // build on the touch and on earlier holds.
        const Posture::Foot foot = at(hold.from).*member(hold.foot);
        const Stand there = walk.stand(hold.from);
        // The 0.01 lets the last point in despite rounding. The foot keeps its place in the world
        // while he moves: if he has turned by 0.3 since, it gets -0.3 against him.
        for (float time = hold.from; time < hold.to + 0.01f; time += 1 / 60.0f) {
            const Stand here = walk.stand(time);
            overlay.leadFoot(member(hold.foot), time, here.sees(there.place(foot.at.flat())),
                             foot.turn + there.facing - here.facing);
        }
    }
    std::vector<Posture> postures;
    for (int i = 0; i <= std::lround(length * 30); ++i) {
        const float time = float(i) / 30;
        postures.push_back(at(time));
        if (touch.out < 0 || time <= touch.out) continue;
        const float since = time - touch.out;
        // From here the ball flies free, reckoned from the stand at `touch.out`. Half a second
        // makes it fall by 4.9 * 0.25 = 1.2, and its centre stops at its radius above the ground.
        vec3 gone = at(touch.out).ball + touch.away * since - vecUp * (4.9f * since * since);
        gone.y = std::max(gone.y, 0.11f);
        Posture& posture = postures.back();
        posture.ball = clampLength(walk.stand(time).sees(walk.stand(touch.out).place(gone)), 30);
        for (Posture::Arm* arm : {&posture.leftArm, &posture.rightArm})
            arm->hold *= clamp01(1 - since * 8); // hands let go
    }
    keepOnGround(postures, loops);
    for (size_t i = 0; i < postures.size(); ++i)
        action.clip.frames.push_back(frameOf(postures[i], walk.stand(float(i) / 30)));
    return action;
}

Workshop::Workshop(const Json& gaitRows, const Json& actions) : actions(actions) {
    merge(gaitRows, typeOf<std::vector<Gait>>, &gaits, "gaits.json");
}

MotionNode Workshop::add(Action action) {
    // A negative time means that there is no touch. The name returned comes from `clips`, because
    // the action's own has been moved away.
    if (action.touch.at >= 0) touches[action.clip.name] = action.touch;
    clips.push_back(std::move(action.clip));
    return {clips.back().name};
}

/// What one movement has over another one, or has instead of it.
static Json over(const Json& like, const Json& own) {
    // Objects are merged key by key; other values, lists of moments too, are replaced whole. An
    // own touch that names just `at` keeps the inherited rest, and null keeps what is inherited.
    if (own.isNull()) return like;
    if (!like.isObject() || !own.isObject()) return own;
    Json merged = like;
    for (const auto& [key, value] : own.members()) merged.set(key, over(like[key], value));
    return merged;
}

Json Workshop::described(const std::string& name) const {
    for (const Json& item : actions.items()) {
        if (item["name"].asText() != name) continue;
        // A chain of `like` has to end in an action without one. What stands nearer to the action
        // asked for wins.
        const std::string like = item["like"].asText();
        if (like.empty()) return item;
        return over(described(like), item);
    }
    throw std::runtime_error("there is no action " + name);
}

namespace {

XNumber number(float value) { return XNumber::create_row(std::lround(value * 1024)); }

/// A child for each value. A parameter with one value plays no part.
MotionNode choice(QAVParameter parameter, const std::vector<float>& values, const std::vector<float>& thresholds,
                  const auto& child) {
    // Gives back the child without a node around it, so callers can pass a single 0 for what they
    // don't want. With more values, `thresholds` needs one for each.
    if (values.size() == 1) return child(values[0]);
    MotionNode node{{}, parameter, {}};
    for (size_t i = 0; i < values.size(); ++i) node.children.push_back({child(values[i]), number(thresholds[i]), 1});
    return node;
}
MotionNode choice(QAVParameter parameter, const std::vector<float>& values, const auto& child) {
    return choice(parameter, values, values, child);
}

}  // namespace

MotionNode Workshop::node(const Json& json, const std::string& name) {
    if (!json["runs"].isNull()) return runs(json["runs"], name);
    QAVParameter by{};
    if (!json["by"].isNull()) merge(json["by"], typeOf<QAVParameter>, &by, name);
    if (!json["of"].isNull()) {
        MotionNode node{{}, by, {}};
        for (const Json& child : json["of"].items()) {
            const float at = float(child["at"].asReal());
            node.children.push_back({this->node(child, formatText("{0} at {1}", name, at)), number(at), 1});
        }
        return node;
    }
    const std::string clip = json["clip"].asText();
    std::vector<float> turns, twists, values;
    vec3 reach;
    merge(json["turns"], typeOf<std::vector<float>>, &turns, name);
    merge(json["twists"], typeOf<std::vector<float>>, &twists, name);
    merge(json["values"], typeOf<std::vector<float>>, &values, name);
    if (!json["reach"].isNull()) merge(json["reach"], typeOf<vec3>, &reach, name);
    const auto variant = [&](const Variant& variant, const std::string& what) {
        // The changes in `with` are part of the name, so equal requests from different places in
        // the tree share one clip.
        const Json& own = json["with"];
        const std::string full = clip + (own.isNull() ? "" : " " + toJson(own)) + what;
        if (has(full)) return MotionNode{full};
        Json action = over(described(clip), own);
        return add(this->action(action.set("name", full), variant));
    };
    if (!turns.empty())
        return choice(by, turns, values.empty() ? turns : values,
                      [&](float turn) { return variant({.turn = turn}, formatText(" turning {0}", turn)); });
    if (!twists.empty())
        return choice(by, twists, values.empty() ? twists : values,
                      [&](float twist) { return variant({.twist = twist}, formatText(" twisted {0}", twist)); });
    const auto ends = [](float reach) { return reach == 0 ? std::vector<float>{0} : std::vector{-reach, reach}; };
    const std::vector<float> shares{0, 1};
    // Each direction with a reach doubles the clips: {0.3, 0, 0.4} makes four. Threshold 0 belongs
    // to the end at -0.3, 1 to the one at 0.3.
    return choice(QAVParameter::yOffset, ends(reach.y), shares, [&](float y) {
        return choice(QAVParameter::xOffset, ends(reach.x), shares, [&](float x) {
            return choice(QAVParameter::zOffset, ends(reach.z), shares, [&](float z) {
                return variant({.shift = {x, y, z}}, reach == vec3() ? "" : formatText(" at {0} {1} {2}", x, y, z));
            });
        });
    });
}

MotionNode Workshop::runs(const Json& json, const std::string& name) {
    Runs runs;
    merge(json, typeOf<Runs>, &runs, name, "moments");
    // As a loop its numbers count in full at any time; they are read at time 0 below, as one pose
    // for the whole run.
    const Overlay overlay(json["moments"], name, true);
    const auto clip = [&](float speed, float heading, float turn, float lean) {
        const std::string full =
            formatText("{0} {1} m/s heading {2} turning {3} leaning {4}", name, speed, heading, turn, lean);
        if (has(full)) return MotionNode{full};
        const bool oneStep = runs.frames > 0;
        // Rounded to frames first and then turned back into seconds, so that the last frame falls
        // on the end: a cycle of 0.71 seconds gives 21 frames and 0.7 seconds.
        const int frames = oneStep ? runs.frames : int(std::lround(Walk::cycle(gaits, speed, heading) * 30));
        const float length = float(frames) / 30;
        // One step is half a cycle with half the turn, and it ends on the other foot. Its last
        // frame is therefore not like its first, and `keepOnGround` must not wrap round there.
        const Walk walk(gaits, Curve::line(speed), Curve::line(heading),
                        Curve::line(0, turn / length * (oneStep ? 0.5f : 1)),
                        {{0, runs.first}, {length, runs.first + (oneStep ? 0.5f : 1)}}, length, true);
        std::vector<Posture> postures;
        for (int i = 0; i <= frames; ++i) {
            Posture posture = walk.at(float(i) / 30);
            posture.pelvis.x += lean;
            posture.chest.x += lean * 0.3f;
            postures.push_back(overlay.over(posture, 0));
        }
        keepOnGround(postures, !oneStep);
        Action made{.clip = {full, {}}, .touch = {}};
        for (int i = 0; i <= frames; ++i)
            made.clip.frames.push_back(frameOf(postures[size_t(i)], walk.stand(float(i) / 30)));
        return add(std::move(made));
    };
    const auto faster = [&](float heading, float turn, float lean) {
        return choice(runs.by, runs.speeds, runs.values.empty() ? runs.speeds : runs.values, [&](float speed) {
            // Sideways acceleration is speed times turning rate. At speed 6 this allows 9 / 6 =
            // 1.5 radians or 86 degrees a second, thus 60 in a cycle of 0.7 seconds. The 0.5
            // avoids dividing by 0 when he stands.
            constexpr float grip = 9;                  // metres a second squared, in a bend
            const float most = grip / std::max(speed, 0.5f) / radians * Walk::cycle(gaits, speed, heading);
            return clip(speed, heading, std::clamp(turn, -most, most), lean);
        });
    };
    // Leaves out sideways moves, hurry and turns. Heading 180 with veer 40 gives headings 140 to
    // 220 under thresholds -40 to 40.
    if (runs.veer != 0) {
        // Who runs backwards is steered by how far he is from straight backwards.
        const float straight = runs.heading == 180 ? 0 : runs.heading;
        std::vector<float> headings, values;
        for (const float share : {-1.0f, -0.5f, 0.0f, 0.5f, 1.0f}) {
            headings.push_back(runs.heading + share * runs.veer);
            values.push_back(straight + share * runs.veer);
        }
        return choice(runs.steer, headings, values, [&](float heading) { return faster(heading, 0, 0); });
    }
    const auto some = [](bool some, std::vector<float> values) { return some ? values : std::vector<float>{0}; };
    return choice(QAVParameter::sideMove, some(runs.aside != 0, {-1, 0, 1}), [&](float aside) {
        // Sideways he neither turns nor leans. Otherwise steer 45 with `turn` 60 asks for 30
        // degrees a cycle, before `faster` limits it.
        if (aside != 0) return faster(runs.heading + aside * runs.aside, 0, 0);
        return choice(QAVParameter::Acceleration, some(runs.hurry != 0, {0, 1}), [&](float hurry) {
            return choice(runs.steer, some(runs.turn != 0, {-90, -45, 0, 45, 90}), [&](float steer) {
                return faster(runs.heading, steer / 90 * runs.turn, hurry * runs.hurry);
            });
        });
    });
}
