#pragma once
// What the tutorial tells the user while the match waits.
#include "football/commands.h"

struct Player;

/// A window over the match. When it closes, the user's side sends a `CmdNewbieUIEventData` with its answer, which no two
/// kinds of window share.
struct LessonPage {
    using Answer = CmdNewbieUIEventData::EventType;

    Answer answer = Answer::None;
    std::string window;                                ///< a script or a page of the help, where several give one answer
    std::string text;                                  ///< the title, the number of the talk, or why he has failed
    int summary = 0;                                   ///< its number
};

/// In a corner of the match's window.
struct LessonProgress {
    std::string title, info;                           ///< what to do, and how often he has
    int tries = 0, mostTries = 0;                      ///< 0: as many as he likes
};

/// Who shows the tutorial to its user. Like a `MatchAudience` it only watches: a match goes the same way without it, if
/// somebody answers the pages.
struct LessonAudience {
    virtual ~LessonAudience() = default;

    virtual void openPage(const LessonPage&) {}
    virtual void closePage(LessonPage::Answer) {}      ///< it has been answered elsewhere
    virtual void showProgress(const LessonProgress&) {}
    virtual void showGuide(int /*animation*/) {}       ///< what he has to do now; 0: none
    virtual void offerGuide(bool /*offered*/) {}       ///< he may ask to see that again
    virtual void finishGuide() {}                      ///< the last step has been passed
    virtual void allowTouches(bool /*allowed*/) {}     ///< of the match's own buttons
    virtual void chooseView(int /*row*/) {}            ///< how he sees play: a row of "match/BattleCameraConfig"
    virtual void followInPlay(const Player*) {}        ///< the camera does, in place of the ball; null: the ball again
    /// How he gets on: "0" when a step begins, then his successes, "-1" for a failed step.
    virtual void reportLesson(int /*step*/, const std::string& /*name*/, const std::string& /*result*/) {}

    static LessonAudience nobody;
};
