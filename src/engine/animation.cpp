/*
 * Reads clips from JSON and plays them. advanceAll moves the active players on; advance turns the
 * time passed into a time within the clip, show samples the curves and writes the values, and call
 * sends the events that were reached. Tracks are resolved to their targets when a clip is first
 * shown, and later frames reuse these. Event handlers may change the current clip on the way, so
 * advance and call hold a copy of it and compare.
 */
#include "engine/animation.h"

#include <nlohmann/json.hpp>

#include "core/clock.h"
#include "core/crc.h"

namespace engine {
namespace {

std::vector<Handle<ClipPlayer>>& players() { static std::vector<Handle<ClipPlayer>> all; return all; }

/// Of a vector or colour: 0 for x or r, and so on; -1 for no such part.
int partNumber(std::string_view name) {
    // r, g, b and a sit four places behind x, y, z and w, so b at 6 gives 6 % 4 = 2, as z does.
    static constexpr std::string_view names = "xyzwrgba";
    const size_t found = name.size() == 1 ? names.find(name) : std::string_view::npos;
    return found == std::string_view::npos ? -1 : static_cast<int>(found % 4);
}

/// The time within the clip.
float wrapped(float passed, float length, PlayMode mode) {
    if (length <= 0) return 0;
    if (mode == PlayMode::loop) return std::fmod(passed, length);
    // Forth and back take 2 * length: with length 2, passed 3 gives 2 - |3 - 2| = 1, on the way
    // back.
    if (mode == PlayMode::pingPong) return length - std::abs(std::fmod(passed, 2 * length) - length);
    return std::min(passed, length);
}

}  // namespace

// ---- curves ----

float Curve::at(float time) const {
    if (keys.empty()) return 0;
    // Finds the first key later than the time, so of several keys at one time the last counts, and
    // the span between the two keys used below is above zero.
    const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (next == keys.begin()) return keys.front().value;
    if (next == keys.end()) return keys.back().value;
    const Key &a = next[-1], &b = *next;
    const float span = b.time - a.time, t = (time - a.time) / span, u = 1 - t;
    // Must come before the formula, where an infinite slope times 0 would give NaN.
    if (std::isinf(a.out) || std::isinf(b.in)) return a.value;   // a step
    // Cubic Hermite: t runs from 0 to 1 between the keys, so the slopes, which are per unit of
    // time, are multiplied by the span.
    return (1 + 2 * t) * u * u * a.value + t * u * u * span * a.out + t * t * (3 - 2 * t) * b.value - t * t * u * span * b.in;
}

Curve Curve::line(float fromTime, float from, float toTime, float to) {
    const float slope = toTime == fromTime ? 0 : (to - from) / (toTime - fromTime);
    return {{{fromTime, from, slope, slope}, {toTime, to, slope, slope}}};
}

void Curve::smooth() {
    for (size_t i = 0; i < keys.size(); ++i) {
        // An end key takes the place of its own missing neighbour. Keys (0, 0), (1, 2), (2, 2) get
        // the slopes 2, 1 and 0.
        const Key &before = keys[i ? i - 1 : 0], &after = keys[std::min(i + 1, keys.size() - 1)];
        const float span = after.time - before.time;
        keys[i].in = keys[i].out = span > 0 ? (after.value - before.value) / span : 0;
    }
}

// ---- clips ----

std::shared_ptr<Clip> AssetKind<Clip>::read(std::span<const uint8_t> bytes, const std::string& path) {
    using Json = nlohmann::json;
    const Json json = Json::parse(bytes.begin(), bytes.end(), nullptr, true, true);
    const auto clip = std::make_shared<Clip>();
    const std::string_view whole = path;
    // Without a slash rfind gives npos, and adding 1 wraps to 0, the start. ui/show.clip gives
    // "show".
    const size_t folder = whole.rfind('/') + 1;
    clip->name = json.value("name", std::string(whole.substr(folder, whole.rfind('.') - folder)));
    if (const auto mode = valueOf<PlayMode>(json.value("mode", "once"))) clip->mode = *mode;
    for (const Json& one : json.value("tracks", Json::array())) {
        Clip::Track track{one.value("path", ""), one.at("field").get<std::string>(), {}};
        bool hasSlopes = false;
        for (const Json& key : one.at("keys")) {
            track.curve.keys.push_back({key.at(0).get<float>(), key.at(1).get<float>()});
            // One key with slopes is enough to switch off smoothing for the whole track; its keys
            // without slopes then keep 0.
            if (key.size() < 4) continue;
            track.curve.keys.back().in = key[2].get<float>(), track.curve.keys.back().out = key[3].get<float>();
            hasSlopes = true;
        }
        // Stable, so two keys at one time keep their order in the file and make a jump. smooth
        // needs the keys sorted.
        std::ranges::stable_sort(track.curve.keys, {}, &Curve::Key::time);
        if (!hasSlopes) track.curve.smooth();
        clip->length = std::max(clip->length, track.curve.length());
        clip->tracks.push_back(std::move(track));
    }
    for (const Json& one : json.value("events", Json::array())) {
        Clip::Call call{one.value("time", 0.0f), one.at("call").get<std::string>(), {}};
        if (const auto argument = one.find("argument"); argument != one.end()) {
            if (argument->is_string()) call.argument = argument->get<std::string>();
            else if (argument->is_boolean()) call.argument = argument->get<bool>();
            else if (argument->is_number_integer()) call.argument = argument->get<int64_t>();
            else if (argument->is_number()) call.argument = argument->get<double>();
        }
        clip->events.push_back(std::move(call));
    }
    clip->length = json.value("length", clip->length);
    return clip;
}

// ---- playing ----

std::vector<std::string> ClipPlayer::clips() const {
    std::vector<std::string> names;
    for (const Asset<Clip>& one : list) if (one) names.push_back(one->name);
    return names;
}

Asset<Clip> ClipPlayer::clip(std::string_view name) const {
    constexpr std::string_view layer = "Base Layer.";
    if (name.starts_with(layer)) name.remove_prefix(layer.size());
    const auto found = std::ranges::find_if(list, [&](const Asset<Clip>& one) { return one && (name.empty() || one->name == name); });
    return found == list.end() ? nullptr : *found;
}

bool ClipPlayer::play(std::string_view name, float at) {
    // A direct play drops what was queued; start does not, so advance can use it to go through the
    // queue.
    next.clear();
    return start(clip(name), at);
}
bool ClipPlayer::play(uint32_t hash, float at) {
    for (const Asset<Clip>& one : list) {
        if (!one) continue;
        for (const std::string& name : {one->name, "Base Layer." + one->name})
            if (static_cast<uint32_t>(CRCHelper::CRC32(name)) == hash) return next.clear(), start(one, at);
    }
    return false;
}
void ClipPlayer::queue(std::string_view name) {
    if (now) next.emplace_back(name);
    else play(name);
}
void ClipPlayer::trigger(std::string_view name) {
    const auto found = std::ranges::find(triggers, name, &Trigger::name);
    if (found != triggers.end()) play(found->clip);
}

// Without a clip it fails, and what is playing goes on. An inactive player takes the clip but
// writes no values yet.
bool ClipPlayer::start(const Asset<Clip>& one, float at) {
    if (!one) return false;
    now = one;
    passed = at;
    if (active()) show(*now, at);
    return true;
}
void ClipPlayer::stop() {
    now = {};
    next.clear();
}

ClipPlayer::Aim ClipPlayer::aimOf(Node& root, const Clip::Track& track) {
    Aim aim;
    aim.node = track.path.empty() ? Handle<Node>(&root) : root.child(track.path);
    if (!aim.node) return {};
    std::vector<std::string> words;
    for (size_t at = 0; at <= track.field.size();) {
        const size_t end = std::min(track.field.find('.', at), track.field.size());
        words.push_back(track.field.substr(at, end - at));
        at = end + 1;
    }
    if (words.size() > 1) aim.piece = partNumber(words.back());
    static constexpr std::string_view places[] = {"position", "rotation", "scale", "active"};
    if (const auto place = std::ranges::find(places, words[0]); place != std::end(places)) {
        aim.place = static_cast<int>(place - places);
        return aim;
    }
    aim.part = aim.node->get(words[0]);
    const Record* const record = aim.part ? aim.part->type().record : nullptr;
    if (!record) return {};
    aim.at = aim.part.get();
    // Walks into nested records by name. A trailing part, such as r in Image.color.r, is left out,
    // but the word right after the component is always looked up as a field, even if it is called
    // x.
    for (size_t i = 1; i < words.size() && (i == 1 || aim.piece < 0 || i + 1 < words.size()); ++i) {
        const Field* field = findField(i == 1 ? *record : aim.type->record(), words[i]);
        if (!field) return {};
        aim.at = field->of(aim.at);
        aim.type = field->type;
        if (aim.type->shape != Shape::record) break;
    }
    return aim.type ? aim : Aim{};
}

void ClipPlayer::write(const Aim& aim, float value) {
    Node* const node = aim.node.get();
    if (!node) return;
    if (aim.place == 3) return node->setActive(value > 0.5f);
    if (aim.place >= 0) {
        // All three are read first, so that scale.y leaves x and z as they are; without a part the
        // value goes to all.
        vec3 all = aim.place == 0 ? node->localPosition() : aim.place == 1 ? node->localEuler() : node->localScale();
        if (aim.piece < 0) all = {value, value, value};
        else (aim.piece == 0 ? all.x : aim.piece == 1 ? all.y : all.z) = value;
        if (aim.place == 0) node->setLocalPosition(all);
        else if (aim.place == 1) node->setLocalEuler(all);
        else node->setLocalScale(all);
        return;
    }
    Component* const part = aim.part.get();
    if (!part || !aim.type) return;
    const FieldType& type = *aim.type;
    if (type.shape == Shape::raws && type.isFloat) {
        for (int i = 0; i < type.parts; ++i)
            if (aim.piece < 0 || aim.piece == i) static_cast<float*>(aim.at)[i] = value;
    } else if (type.shape == Shape::real && type.width == 4) {
        *static_cast<float*>(aim.at) = value;
    } else if (type.shape == Shape::boolean || type.shape == Shape::integer || type.shape == Shape::enumeration) {
        setWholeNumber(type, aim.at, static_cast<int64_t>(std::round(value)));
    }
    part->fieldsSet();
}

void ClipPlayer::show(const Clip& clip, float time) {
    // Targets are looked up only when the clip changes, so nodes added later are not found before
    // then. A failed lookup still takes its place, as aims and tracks share their index.
    if (aimed != &clip) {
        aimed = &clip;
        aims.clear();
        for (const Clip::Track& track : clip.tracks) {
            aims.push_back(aimOf(*node, track));
            if (!aims.back().node) XLogger::LogWarningFormat("{0}: clip {1} finds no {2} at \"{3}\"", node->path(), clip.name, track.field, track.path);
        }
    }
    for (size_t i = 0; i < aims.size(); ++i) write(aims[i], clip.tracks[i].curve.at(time));
}

/// The events after one time of the clip, up to another.
void ClipPlayer::call(float after, float upTo) {
    // The copy keeps the clip alive when a handler changes `now`, and the comparison then drops
    // its remaining events.
    const Asset<Clip> clip = now;
    for (const Clip::Call& event : clip->events)
        if (event.time > after && event.time <= upTo && now == clip) node->send(event.call, event.argument);
}

void ClipPlayer::advance(float seconds) {
    if (!now) return;
    const Asset<Clip> clip = now;
    const PlayMode how = mode.value_or(clip->mode);
    const float before = passed, length = clip->length;
    passed += seconds * speed;
    const float at = wrapped(passed, length, how);
    show(*clip, at);
    if (!clip->events.empty()) {
        // The range excludes its start, so -1 lets an event at time 0 be sent too. In a loop of
        // length 1, going from 0.9 to 1.1 sends those after 0.9 up to 1, then those up to 0.1.
        const float from = before == 0 ? -1 : wrapped(before, length, how);
        if (at >= from) call(from, at);
        else call(from, length), now == clip ? call(-1, at) : void();
    }
    // A clip that a handler has just started must not be ended here.
    if (now != clip || passed < length || how == PlayMode::loop || how == PlayMode::pingPong) return;
    if (how == PlayMode::hold && next.empty()) return;
    // The surplus goes to the next clip: 0.32 passed of 0.3 starts it at 0.02, so a chain does not
    // fall behind.
    const float rest = passed - length;
    now = {};
    if (next.empty()) return;
    const std::string following = next.front();
    next.erase(next.begin());
    start(this->clip(following), rest);
}

void ClipPlayer::switchedOn() {
    players().push_back(this);
    if (!first.empty()) play(first);
}
void ClipPlayer::switchedOff() {
    std::erase(players(), Handle<ClipPlayer>(this));
    stop();
}

void ClipPlayer::advanceAll() {
    // Goes through a copy, because what a player calls may switch others on or off and so change
    // the list; a new one first advances in the next call.
    for (const Handle<ClipPlayer>& player : std::vector(players()))
        if (player && player->active())
            guarded(player->node.get(), [&] { player->advance(player->unscaled ? frameClock.unscaledDelta : frameClock.delta); });
    std::erase_if(players(), [](const Handle<ClipPlayer>& one) { return !one; });
}

}  // namespace engine
