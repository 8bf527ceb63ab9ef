#include "ui/widgets/marquee.h"

#include "scripting/script_class.h"

vec2 Notice_post_marquee::halves() const { return {Content->node->box()->size().x / 2, Content->preferredWidth() / 2}; }

void Notice_post_marquee::run(vec3 from, vec3 to, float seconds, std::function<void()> whenOver) {
    engine::tween::kill(running);
    Content->node->setLocalPosition(from);
    running = engine::tween::move(Content->node, to, seconds).onDone(std::move(whenOver));
}

void Notice_post_marquee::rollTheMarqueeContent(float seconds, float distanceAdd, bool needClear) {
    if (!Content) return;
    const auto [place, text] = halves();
    if (text <= place) return;
    run({place + text + distanceAdd, 0, 0}, {-(place + text), 0, 0}, seconds, [this, needClear] {
        Content->node->setLocalPosition({});
        if (needClear) Content->text = "";
    });
}

void Notice_post_marquee::rollTheMarqueeContentByTimes(float seconds, float distanceAdd, bool needClear,
                                                       int timeCount) {
    if (!Content) return;
    const auto [place, text] = halves();
    if (text + distanceAdd / 2 <= place) return;
    const vec3 home = Content->node->localPosition();
    run({place + text + distanceAdd, 0, 0}, {-(2 * place + 2 * text + distanceAdd), 0, 0}, seconds, [=, this] {
        Content->node->setLocalPosition(home);
        if (timeCount != 0)
            rollTheMarqueeContentByTimes(seconds, distanceAdd, needClear, std::max(timeCount - 1, -1));
        else if (needClear)
            Content->text = "";
    });
}

void registerMarquee() {
    using Line = Notice_post_marquee;
    engine::registerType<Line>("Notice_post_marquee");
    [[maybe_unused]] static const bool offered =
        (offerComponent<Line>({method<&Line::rollTheMarqueeContent>("rollTheMarqueeContent"),
                               method<&Line::rollTheMarqueeContentByTimes>("rollTheMarqueeContentByTimes")}),
         true);
}
