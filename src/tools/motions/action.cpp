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
    std::vector<std::string> unknown;
    mergeJson(json, type, value, where, &unknown);
    for (const std::string& key : unknown) if (but.empty() || !key.ends_with(but)) throw std::runtime_error(where + ": there is no " + key);
}

/// What each moment says about each number. Those that it does not name are no numbers.
template <class Record> struct Moments {
    struct Moment { float at; Numbers<Record> numbers; };
    std::vector<Moment> all;

    Moments(const Json& json, const std::string& where) {
        for (const Json& item : json.items()) {
            Moment moment{float(item["at"].asReal()), {}};
            if (!all.empty() && moment.at <= all.back().at) throw std::runtime_error(where + ": moments are not in order");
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
        for (const Moment& moment : all) if (!std::isnan(moment.numbers[number])) named.push_back({moment.at, moment.numbers[number]});
        return named;
    }
    Curve curve(float Record::*member) const {
        const Record probe{};
        const size_t number = size_t(reinterpret_cast<const char*>(&(probe.*member)) - reinterpret_cast<const char*>(&probe)) / sizeof(float);
        Curve curve;
        for (const auto& [at, value] : named(number)) curve.add(at, value);
        if (curve.empty()) curve.add(0, 0);
        curve.finish();
        return curve;
    }
};

/// A part of a boot, and which way it looks. Of the right one: the left one is its mirror image.
struct { vec3 at, normal; } constexpr parts[] = {
    {}, {{-0.045f, 0.06f, 0.04f}, {-1, 0, 0}}, {{0, 0.1f, 0.07f}, {0, 0.55f, 0.83f}}, {{0.05f, 0.05f, 0.09f}, {0.9f, 0, 0.4f}},
    {{0, 0, 0.1f}, {0, -1, 0}}, {{0, 0.05f, -0.07f}, {0, 0, -1}}, {{0, 0.04f, 0.2f}, {0, 0, 1}}};

vec3 footAtBall(const Posture::Foot& foot, const Touch& touch) {
    const vec3 side{touch.foot == FeetStatus::Left ? -1.0f : 1.0f, 1, 1};
    const vec3 at = parts[size_t(touch.part)].at * side, normal = parts[size_t(touch.part)].normal * side;
    const vec3 found = foot.place(at), outward = foot.place(at + normal) - found;
    constexpr float ballRadius = 0.11f;
    return foot.at + touch.ball - normalized(outward) * ballRadius - found;
}

/// What the moments make of the postures on his way. From the moment before the first that names a number it comes in, and
/// until the one after the last it goes again.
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
            if (const Track& track = tracks[n]; !track.curve.empty()) numbers[n] = mix(numbers[n], track.curve.at(time), track.weight(time));
        Posture made = std::bit_cast<Posture>(numbers);
        for (Posture::Foot Posture::*foot : {&Posture::leftFoot, &Posture::rightFoot}) {
            // From where it was put to where it would stand, or back, it takes a step.
            const Track& ahead = tracks[numberOf(foot) + 2];
            const float share = ahead.curve.empty() ? 0 : ahead.weight(time);
            const float way = share > 0 ? std::abs((made.*foot).at.z - (posture.*foot).at.z) / share : 0;
            if (way > 0.03f) (made.*foot).at.y += std::min(0.09f, way) * 4 * share * (1 - share);
        }
        return made;
    }
    float length() const { return moments.length(); }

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
        const Posture probe;
        return size_t(reinterpret_cast<const char*>(&(probe.*foot)) - reinterpret_cast<const char*>(&probe)) / sizeof(float);
    }
    void add(size_t number, float at, float value) { tracks[number].curve.add(at, value); }
    void finish() {
        for (Track& track : tracks) {
            if (track.curve.empty()) continue;
            track.curve.finish();
            track.from = track.to = -1;
            for (const auto& moment : moments.all) {
                if (loops) break;
                if (moment.at < track.curve.start()) track.from = moment.at;
                if (moment.at > track.curve.end() && track.to < 0) track.to = moment.at;
            }
        }
    }
};

/// Hips sink where a leg would be too short, and no part of the body lies in the ground. Both begin in time.
void keepOnGround(std::vector<Posture>& postures, bool loops) {
    const int count = int(postures.size()), last = count - 1;
    const auto correct = [&](float sign, auto fault) {
        std::vector<float> faults;
        for (const Posture& posture : postures) faults.push_back(std::max(0.0f, fault(posture)));
        const auto near = [&](int i) { return faults[size_t(loops ? ((i % last) + last) % last : std::clamp(i, 0, last))]; };
        for (int i = 0; i < count; ++i) {
            constexpr int reach = 3;                   // frames
            float sum = 0;
            for (int away = -reach; away <= reach; ++away) {
                float most = 0;
                for (int more = -reach; more <= reach; ++more) most = std::max(most, near(i + away + more));
                sum += most;
            }
            postures[size_t(i)].hips += sign * sum / (2 * reach + 1);
        }
    };
    correct(-1, [](const Posture& posture) { return posture.hips - highestHips(posture); });
    correct(1, depthInGround);
}

}  // namespace

Action Workshop::action(const Json& json) const {
    Action action{.clip = {json["name"].asText(), {}}, .touch = {}};
    const std::string& name = action.clip.name;
    const bool loops = json["loop"].asBool();
    const Moments<Stage> way(json["way"], name);
    if (!json["touch"].isNull()) merge(json["touch"], typeOf<Touch>, &action.touch, name);
    Overlay overlay(json["moments"], name, loops);
    const float length = float(json["length"].asReal(std::max(way.length(), overlay.length())));

    std::vector<Walk::Step> steps;
    for (const auto& [at, step] : way.named(offsetof(Stage, step) / sizeof(float))) steps.push_back({at, step});
    const Walk walk(gaits, way.curve(&Stage::speed), way.curve(&Stage::heading), way.curve(&Stage::facing), steps, length, loops);

    const Touch& touch = action.touch;
    const auto at = [&](float time) {
        Posture posture = walk.at(time);
        if (touch.at >= 0) posture.ball = walk.stand(time).sees(walk.stand(touch.at).place(touch.ball + touch.comes * std::min(time - touch.at, 0.0f)));
        return overlay.over(posture, time);
    };
    const auto member = [](FeetStatus foot) { return foot == FeetStatus::Left ? &Posture::leftFoot : &Posture::rightFoot; };
    if (touch.part != TouchPart::body) overlay.leadFoot(member(touch.foot), touch.at, footAtBall(at(touch.at).*member(touch.foot), touch));
    std::vector<Hold> holds;
    if (!json["holds"].isNull()) merge(json["holds"], typeOf<std::vector<Hold>>, &holds, name);
    for (const Hold& hold : holds) {
        const Posture::Foot foot = at(hold.from).*member(hold.foot);
        const Stand there = walk.stand(hold.from);
        for (float time = hold.from; time < hold.to + 0.01f; time += 1 / 60.0f) {
            const Stand here = walk.stand(time);
            overlay.leadFoot(member(hold.foot), time, here.sees(there.place(foot.at.flat())), foot.turn + there.facing - here.facing);
        }
    }
    std::vector<Posture> postures;
    for (int i = 0; i <= std::lround(length * 30); ++i) {
        const float time = float(i) / 30;
        postures.push_back(at(time));
        if (touch.out < 0 || time <= touch.out) continue;
        const vec3 left = at(touch.out).ball + touch.away * (time - touch.out);
        postures.back().ball = clampLength(walk.stand(time).sees(walk.stand(touch.out).place(left)), 30);
    }
    keepOnGround(postures, loops);
    for (size_t i = 0; i < postures.size(); ++i) action.clip.frames.push_back(frameOf(postures[i], walk.stand(float(i) / 30)));
    return action;
}

MotionNode Workshop::runs(const Json& json, const std::string& name, std::vector<MotionClip>& clips) const {
    Runs runs;
    merge(json, typeOf<Runs>, &runs, name, "moments");
    const Overlay overlay(json["moments"], name, true);
    const auto clip = [&](float speed, float heading, float turn, float lean) {
        const int frames = std::lround(Walk::cycle(gaits, speed, heading) * 30);
        const float length = float(frames) / 30;
        const Walk walk(gaits, Curve::line(speed), Curve::line(heading), Curve::line(0, turn / length), {{0, 0}}, length, true);
        std::vector<Posture> postures;
        for (int i = 0; i <= frames; ++i) {
            Posture posture = walk.at(float(i) / 30);
            posture.pelvis.x += lean;
            posture.chest.x += lean * 0.3f;
            postures.push_back(overlay.over(posture, 0));
        }
        keepOnGround(postures, true);
        MotionClip clip{formatText("{0} {1} m/s heading {2} turning {3} leaning {4}", name, speed, heading, turn, lean), {}};
        for (int i = 0; i <= frames; ++i) clip.frames.push_back(frameOf(postures[size_t(i)], walk.stand(float(i) / 30)));
        clips.push_back(std::move(clip));
        return MotionNode{clips.back().name};
    };
    const auto number = [](float value) { return XNumber::create_row(std::lround(value * 1024)); };
    /// A parameter with one value plays no part.
    const auto choose = [&](QAVParameter parameter, std::vector<float> values, auto child) {
        if (values.size() == 1) return child(values[0]);
        MotionNode node{{}, parameter, {}};
        for (const float value : values) node.children.push_back({child(value), number(value), 1});
        return node;
    };
    const auto some = [](bool some, std::vector<float> values) { return some ? values : std::vector<float>{0}; };
    return choose(QAVParameter::Acceleration, runs.hurry == 0 ? std::vector<float>{0} : std::vector<float>{0, 1}, [&](float hurry) {
        return choose(QAVParameter::sideMove, some(runs.aside != 0, {-1, 0, 1}), [&](float aside) {
            return choose(runs.steer, some(runs.turn != 0, {-90, 0, 90}), [&](float steer) {
                return choose(QAVParameter::MoveSpeed, runs.speeds, [&](float speed) {
                    constexpr float grip = 9;          // metres a second squared, in a bend
                    const float heading = runs.heading + aside * runs.aside;
                    const float most = grip / std::max(speed, 0.5f) / radians * Walk::cycle(gaits, speed, heading);
                    return clip(speed, heading, steer / 90 * std::min(runs.turn, most), hurry * runs.hurry);
                });
            });
        });
    });
}
