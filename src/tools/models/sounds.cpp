// Sounds from formulas: 16 bits, one channel.
#include <cmath>
#include <cstdint>
#include <functional>

#include "tools/models/models.h"

namespace {

constexpr double turn = 2 * M_PI;

/// The same noise at every run.
struct Noise {
    uint32_t state = 12345;
    double operator()() { return (state = state * 1664525 + 1013904223) / 2147483648.0 - 1; }
};
/// Lets pass what lies between two pitches.
struct Band {
    double low, high, slow = 0, fast = 0;
    Band(double from, double to, int rate) : low(1 - std::exp(-turn * from / rate)), high(1 - std::exp(-turn * to / rate)) {}
    double operator()(double in) { fast += high * (in - fast), slow += low * (fast - slow); return fast - slow; }
};

std::string wav(int rate, double seconds, const std::function<double(double)>& at) {
    const auto count = static_cast<uint32_t>(rate * seconds);
    std::string bytes = "RIFF";
    const auto put = [&](uint32_t value, int size) { for (int i = 0; i < size; ++i) bytes.push_back(static_cast<char>(value >> 8 * i)); };
    const auto hertz = static_cast<uint32_t>(rate);
    put(36 + 2 * count, 4), bytes += "WAVEfmt ";
    put(16, 4), put(1, 2), put(1, 2), put(hertz, 4), put(2 * hertz, 4), put(2, 2), put(16, 2), bytes += "data";
    put(2 * count, 4);
    for (uint32_t i = 0; i < count; ++i) {
        const double value = std::tanh(at(static_cast<double>(i) / rate));             // too loud is round, not broken
        put(static_cast<uint32_t>(static_cast<int32_t>(std::lround(value * 32000))), 2);
    }
    return bytes;
}

/// Leather: a low tone that sinks at once, and a short slap.
std::string thump(double pitch, double loud, double seconds) {
    Noise noise;
    Band slap(600, 3000, 22050);
    double phase = 0;
    return wav(22050, seconds, [=](double t) mutable {
        phase += turn * pitch * (0.4 + 0.6 * std::exp(-30 * t)) / 22050;
        return loud * (std::sin(phase) * std::exp(-6 * t / seconds) + 0.9 * slap(noise()) * std::exp(-90 * t));
    });
}

/// Blows of so many seconds, with the trill of the pea.
std::string whistle(std::vector<double> blows) {
    constexpr double gap = 0.16;
    double seconds = 0.1;
    for (const double blow : blows) seconds += blow + gap;
    Noise noise;
    double phase = 0;
    return wav(22050, seconds, [=](double t) mutable {
        phase += turn * (2750 + 130 * std::sin(turn * 38 * t)) / 22050;
        double start = 0;
        for (const double blow : blows) {
            const double since = t - start;
            if (since >= 0 && since < blow)
                return std::min({1.0, since * 60, (blow - since) * 40}) * (0.5 + 0.12 * std::sin(turn * 38 * t)) * (std::sin(phase) + 0.12 * noise());
            start += blow + gap;
        }
        return 0.0;
    });
}

/// Thousands of voices, from `low` to `high`, as loud as `shape` says. A loop ends as it begins.
std::string crowd(double seconds, double low, double high, const std::function<double(double)>& shape, bool loops) {
    constexpr int rate = 11025;
    constexpr double overlap = 0.5;
    Noise noise;
    Band voices(low, high, rate), body(low / 2, low * 1.5, rate);
    std::vector<double> all;
    for (int i = 0; i < static_cast<int>(std::ceil((seconds + overlap) * rate)); ++i) {
        const double value = noise();
        all.push_back(2.2 * voices(value) + 1.4 * body(value));
    }
    return wav(rate, seconds, [=](double t) {
        const auto place = static_cast<size_t>(t * rate);
        const double share = loops && t < overlap ? t / overlap : 1;
        const double after = share < 1 ? all[place + static_cast<size_t>(seconds * rate)] : 0;
        return shape(t) * (std::sqrt(share) * all[place] + std::sqrt(1 - share) * after);
    });
}

/// Hands that clap so many times in a bar of two seconds, over the voices.
double clapping(double t, std::initializer_list<double> beats) {
    double loud = 0.45;
    for (const double beat : beats) {
        const double since = std::fmod(t, 2) - beat;
        if (since >= 0) loud += 1.3 * std::exp(-28 * since);
    }
    return loud;
}

/// Plucked notes over a bass, for the lobby.
std::string tune() {
    constexpr double beat = 0.3, bass[] = {110, 87.31, 130.81, 98};
    constexpr int notes[] = {0, 7, 12, 7, 3, 7, 15, 12, 0, 8, 12, 8, 3, 8, 15, 17, 3, 7, 15, 7, 10, 7, 19, 15, 2, 7, 14, 10, 7, 14, 19, 14};
    return wav(11025, 32 * beat, [=](double t) {
        const auto step = static_cast<size_t>(t / beat);
        double sum = 0;
        for (size_t back = 0; back < 3; ++back) {      // notes ring on
            const size_t note = (step + 32 - back) % 32;
            const double since = std::fmod(t, beat) + static_cast<double>(back) * beat, pitch = 220 * std::exp2(notes[note] / 12.0);
            sum += std::exp(-4 * since) * std::min(1.0, since * 200) * (std::sin(turn * pitch * since) + 0.3 * std::sin(2 * turn * pitch * since));
        }
        const double bar = std::fmod(t, 8 * beat);
        return 0.28 * sum + 0.3 * std::min(1.0, bar * 50) * std::exp(-1.2 * bar) * std::sin(turn * bass[step / 8] * bar);
    });
}

}  // namespace

std::vector<std::pair<std::string, std::string>> makeSounds() {
    const auto even = [](double) { return 0.6; };
    return {
        {"click", thump(900, 0.35, 0.04)}, {"touch", thump(150, 0.5, 0.12)}, {"kick", thump(125, 0.8, 0.18)}, {"kick_hard", thump(100, 1.3, 0.25)},
        {"catch", thump(210, 0.7, 0.14)}, {"bounce", thump(95, 0.6, 0.16)}, {"body", thump(75, 0.9, 0.2)}, {"post", thump(320, 1.2, 0.5)},
        {"whistle", whistle({0.35})}, {"whistle_long", whistle({0.8})}, {"whistle_half", whistle({0.3, 0.9})}, {"whistle_end", whistle({0.3, 0.3, 1.2})},
        {"murmur", crowd(7, 180, 900, even, true)},
        {"song_1", crowd(4, 250, 1100, [](double t) { return clapping(t, {0, 0.5, 1, 1.25, 1.5}); }, true)},
        {"song_2", crowd(4, 300, 1500, [](double t) { return clapping(t, {0, 0.33, 0.66, 1, 1.5}); }, true)},
        {"cheer", crowd(3.5, 350, 1900, [](double t) { return 1.7 * std::min(1.0, 5 * t) * std::exp(-0.7 * t); }, false)},
        {"groan", crowd(1.8, 150, 600, [](double t) { return 1.6 * std::min(1.0, 7 * t) * std::exp(-2 * t); }, false)},
        {"lobby", tune()}};
}
