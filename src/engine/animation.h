#pragma once
// Clips: values of nodes and components that follow curves, and calls at their times. Files `NAME.clip`:
//
//     { "length": 0.3,
//       "tracks": [ {"path": "panel", "field": "scale.x", "keys": [[0, 0.8], [0.3, 1]]},
//                   {"field": "UIAlpha.Value", "keys": [[0, 0], [0.2, 1]]} ],
//       "events": [ {"time": 0.3, "call": "OnShown"} ] }
//
// A field is `position`, `rotation` (degrees), `scale` or `active` of the node, or one of a component; `.x`, `.y`, `.z`,
// `.r` and the like pick a part. A key is [time, value], or [time, value, slope before, slope after]; without slopes the
// curve is smooth.
#include <map>

#include "engine/node.h"

namespace engine {

/// Cubic, through its keys. Without keys it is 0; before and after them the end values hold.
struct Curve {
    struct Key {
        float time = 0, value = 0, in = 0, out = 0;              ///< slopes before and after
        bool operator==(const Key&) const = default;
        FIELDS(Key, time, value, in, out)
    };
    std::vector<Key> keys;
    float at(float time) const;
    float length() const { return keys.empty() ? 0 : keys.back().time; }
    static Curve line(float fromTime, float from, float toTime, float to);
    static Curve flat(float value) { return {{{0, value, 0, 0}}}; }
    void smooth();                                               ///< slopes from the neighbouring keys
    bool operator==(const Curve&) const = default;
    FIELDS(Curve, keys)
};

ENUM(PlayMode, once, loop, pingPong, hold)                       // hold: goes on playing at its end

struct Clip {
    struct Track { std::string path, field; Curve curve; };
    struct Call { float time = 0; std::string call; Value argument; };
    std::string name;
    float length = 0;
    PlayMode mode = PlayMode::once;
    std::vector<Track> tracks;
    std::vector<Call> events;
};
template <> struct AssetKind<Clip> {
    static constexpr const char* extensions[] = {".clip"};
    static std::shared_ptr<Clip> read(std::span<const uint8_t> bytes, const std::string& path);
    static std::shared_ptr<Clip> standIn() { return std::make_shared<Clip>(); }
};

/// Plays clips on its node and those below. A clip is known by its name, by the state "Base Layer." + name, and by the
/// CRC-32 of either.
struct ClipPlayer : Component {
    struct Trigger { std::string name, clip; FIELDS(Trigger, name, clip) };
    std::vector<Asset<Clip>> list;
    std::vector<Trigger> triggers;
    std::string first;                                           ///< played when switched on; none: nothing
    float speed = 1;
    bool unscaled = false;                                       ///< runs on while the game is paused

    std::vector<std::string> clips() const;
    Asset<Clip> clip(std::string_view name) const;
    bool play(std::string_view name = {}, float at = 0);         ///< always from there, even if it is running; none: the first one
    bool play(uint32_t hash, float at = 0);
    void queue(std::string_view name);                           ///< after what is playing
    void stop();
    void trigger(std::string_view name);
    void setMode(PlayMode wanted) { mode = wanted; }             ///< from now on, whatever the clips say
    bool playing() const { return bool(now); }
    bool playing(std::string_view name) const { return now && now->name == name; }
    float time() const { return passed; }
    float length() const { return now ? now->length : 0; }       ///< of the clip just started
    const Asset<Clip>& current() const { return now; }
    /// Plays on by some seconds; the frame loop does so by itself.
    void advance(float seconds);
    void show(const Clip&, float time);                          ///< everything as it is at this time of a clip

    void switchedOn() override;
    void switchedOff() override;
    FIELDS(ClipPlayer, list, triggers, first, speed, unscaled)
    static void advanceAll();

  private:
    /// Where a track writes.
    struct Aim { Handle<Node> node; Handle<Component> part; const FieldType* type = nullptr; void* at = nullptr; int piece = -1; int place = -1; };
    bool start(const Asset<Clip>&, float at);
    static Aim aimOf(Node&, const Clip::Track&);
    static void write(const Aim&, float value);
    void call(float after, float upTo);
    std::vector<Aim> aims;
    const Clip* aimed = nullptr;
    Asset<Clip> now;
    std::optional<PlayMode> mode;                                // none: the clip's own
    float passed = 0;                                            // since its start, rounds included
    std::vector<std::string> next;
};

}  // namespace engine
