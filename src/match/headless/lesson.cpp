#include "match/headless/lesson.h"

#include <deque>
#include <stdexcept>

#include "core/format.h"
#include "match/ball/football.h"
#include "match/checks/check_match.h"
#include "match/headless/played_match.h"
#include "match/kinds/set_up.h"
#include "match/kinds/tutorial/stage.h"
#include "match/kinds/tutorial/tutorial_match.h"
#include "match/team/match_team.h"
#include "serialization/binary.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

std::vector<Lesson> readLessons(const std::string& file) {
    const std::optional<std::string> text = XFile::ReadAllText(file);
    if (!text) throw std::runtime_error("there is no file " + file);
    std::vector<Lesson> lessons;
    std::vector<std::string> unknown;
    mergeJson(parseJson(*text, file), typeOf<std::vector<Lesson>>, &lessons, file, &unknown);
    if (!unknown.empty()) throw std::runtime_error(unknown.front() + ": nobody reads this");
    return lessons;
}

namespace {

MatchInfo setUpFor(const Lesson& lesson) {
    MatchInfo setUp = readSetUp("derby");
    setUp.teamA->controllType = ControllerType::Manual;
    beginTutorial(setUp, {.stageId = lesson.stage, .sub_stageId = lesson.step});
    setUp.newbieGuiding = lesson.newcomer;
    return setUp;
}

/// He reads every page, closes it, and does with his thumbs what he has been told.
class Pupil final : public LessonAudience {
  public:
    using Tell = std::function<void(const std::string&)>;
    Pupil(const Lesson& lesson, Tell tell) : lesson(lesson), tell(std::move(tell)) {}

    void openPage(const LessonPage& page) override {
        tell(formatText("{0} {1}", nameOf(page.answer), page.text));
        answers.push_back(page.answer);
    }
    void showGuide(int guide) override { if (guide) tell(formatText("guide {0}", guide)); }

    FrameInput next(const MatchPractice_Newbie& match) {
        FrameInput input;
        if (!answers.empty()) {
            auto answer = std::make_shared<CmdNewbieUIEventData>();
            answer->type = answers.front();
            answers.pop_front();
            input.Command = std::move(answer);
        }
        const bool isPlaying = match.curSubState == TutorialStepKept::SubState::Continue && !match.isGuiding();
        frame = isPlaying ? frame + 1 : 0;
        input.Operation = wordOf(lesson.thumbs, frame, match).word;
        return input;
    }

  private:
    const Lesson& lesson;
    const Tell tell;
    std::deque<LessonPage::Answer> answers;
    int frame = 0;                                     // of this attempt; 0 while he waits
};

}  // namespace

void saveSnapVideo(const MatchSnapVideo& video, const std::string& name) {
    Writer out;
    write(out, video);
    const std::string path = std::string(ResPath::ResEditor) + ResPath::SnapVideo + name + ResSuffix::SnapVideo;
    if (!XLz4File::writeBytes(path, out.bytes())) throw std::runtime_error("cannot write " + path);
}

static MatchSnapData seenNow(const MatchPractice_Newbie& match) {
    MatchSnapData seen;
    seen.playerList.resize(match.playerList.size());
    match.TakeSnapShootData(seen);
    if (const Player* const steered = match.TeamA->GetControllPlayer()) seen.teamACtrInputEnergy = steered->pInputInfo.pEnergy();
    return seen;
}

/// The computer needs no button. Whoever watches shall see how long he would hold it for the shot that leaves now: until the bar is half full,
/// so that a beginner may let go late. Then it stands still until he kicks, as over a user's man.
static void showCharge(std::vector<MatchSnapData>& snaps) {
    constexpr int shown = 10;                          // frames
    for (int i = 0; i < std::min(shown, int(snaps.size())); ++i)
        snaps[snaps.size() - 1 - size_t(i)].teamACtrInputEnergy = std::min(0.12_x * (shown - i), 0.48_x);
}

std::string play(const Lesson& lesson, const std::function<void(const std::string&)>& hear, MatchSnapVideo* guidedRun) {
    std::vector<std::string> told;
    int frame = 0;
    const auto tell = [&](const std::string& news) {
        told.push_back(news);
        if (hear) hear(formatText("{0} {1}", frame, news));
    };
    MatchInfo setUp = setUpFor(lesson);
    Pupil pupil(lesson, tell);
    MatchPractice_Newbie match;
    match.lessonAudience = &pupil;
    match.Create(setUp);
    match.Back2Init();
    MatchDiary diary(match, tell);
    FrameInfo next;
    auto state = match.curSubState;
    int successes = 0;
    std::string wrong;
    for (; frame < lesson.frames && match.halfState != HalfType::Over && wrong.empty(); ++frame) {
        ++next.FrameNum;
        next.TeamAInputs = pupil.next(match);
        match.FixedUpdate(next);
        diary.afterFrame();
        const bool isShown = match.isGuiding() && !match.isReplay && match.curSubState >= TutorialStepKept::SubState::Continue;
        if (guidedRun && isShown) {
            guidedRun->snapDatas.push_back(seenNow(match));
            if (match.ball->isKickedThisTime() && match.ball->CheckKickType(BallKickType::Shoot)) showCharge(guidedRun->snapDatas);
        }
        if (match.num > successes) tell(formatText("success {0}", match.num));
        successes = match.num;
        if (match.curSubState != state) tell(std::string(nameOf(state = match.curSubState)));
        if (match.playMode == PlayMode::Normal) for (const std::string& fault : findFaults(match)) wrong += fault + "\n";
    }
    if (match.halfState == HalfType::Over) tell("over");
    wrong += wrongNews(told, lesson.then, lesson.never) + wrongPlaces(match, lesson.ends);
    if (wrong.empty()) return wrong;
    for (const std::string& news : told) wrong += "  " + news + "\n";
    return wrong + whereabouts(match);
}
