#pragma once
#include "engine/tween.h"
#include "engine/ui_text.h"

/// A line of news that runs through its place from the right to the left, if it is too long to stand there. Scripts
/// write it into `Content`.
struct Notice_post_marquee : engine::Component {
    engine::Handle<engine::Label> Content;
    void rollTheMarqueeContent(float seconds, float distanceAdd, bool needClear);
    /// And again so many times; -1: for ever.
    void rollTheMarqueeContentByTimes(float seconds, float distanceAdd, bool needClear, int timeCount);
    void ending() override { engine::tween::kill(running); }
    FIELDS(Notice_post_marquee, Content)

  private:
    /// Half the width of the place, and of the text.
    vec2 halves() const;
    void run(vec3 from, vec3 to, float seconds, std::function<void()> whenOver);
    engine::TweenId running;
};

void registerMarquee();  ///< for templates and scripts
