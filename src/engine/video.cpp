#include "engine/video.h"

#include "core/clock.h"

namespace engine {

void VideoPlayer::prepare() { if (state == State::empty) state = State::waiting; }

void VideoPlayer::play() {
    prepare();
    if (passed >= length()) passed = 0;
    isPlaying = active();
}
void VideoPlayer::stop() {
    isPlaying = false;
    passed = 0;
    state = State::empty;
}
void VideoPlayer::stepFrame() { passed = std::min(passed + 1 / rate, length()); }

void VideoPlayer::everyFrame() {
    if (state == State::waiting) {
        state = State::ready;
        ready();
    }
    if (!isPlaying) return;
    passed += frameClock.unscaledDelta * speed;
    if (passed < length()) return;
    passed = loop ? 0 : length();
    isPlaying = loop;
    ended();
}

}  // namespace engine
