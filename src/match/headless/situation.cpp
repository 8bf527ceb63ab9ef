#include "match/headless/situation.h"

#include <stdexcept>

#include "core/format.h"
#include "core/lists.h"
#include "match/ball/ball_predictor.h"
#include "match/ball/football.h"
#include "match/headless/errand.h"
#include "match/headless/played_match.h"
#include "match/kinds/set_up.h"
#include "match/team/match_team.h"
#include "serialization/files.h"
#include "serialization/json.h"

std::vector<Situation> readSituations(const std::string& file) {
    const std::optional<std::string> text = XFile::ReadAllText(file);
    if (!text) throw std::runtime_error("there is no file " + file);
    std::vector<Situation> situations;
    std::vector<std::string> unknown;
    mergeJson(parseJson(*text, file), typeOf<std::vector<Situation>>, &situations, file, &unknown);
    if (!unknown.empty()) throw std::runtime_error(unknown.front() + ": nobody reads this");
    return situations;
}

std::string wrongNews(const std::vector<std::string>& told, const std::vector<std::string>& then, const std::vector<std::string>& never) {
    std::string wrong;
    auto next = told.begin();
    for (const std::string& news : then) {
        next = std::find(next, told.end(), news);
        if (next == told.end()) { wrong += "no \"" + news + "\"\n"; break; }
        ++next;
    }
    for (const std::string& news : never) if (contains(told, news)) wrong += "\"" + news + "\"\n";
    return wrong;
}

namespace {

/// Missing numbers are 0, so that a place on the ground needs two.
XVector2 onGround(const std::vector<XNumber>& place) {
    return {!place.empty() ? place[0] : 0, place.size() > 1 ? place.back() : 0};
}
XVector3 inAir(const std::vector<XNumber>& place) {
    const XVector2 ground = onGround(place);
    return {ground.x, place.size() > 2 ? place[1] : 0, ground.y};
}

/// Two goalkeepers, and whom the situation names.
MatchInfo sidesFor(const Situation& situation) {
    MatchInfo setUp = readSetUp("derby");
    if (situation.level) setUp.teamB->controllerAIID = situation.level;
    for (TeamInfo* team : {&*setUp.teamA, &*setUp.teamB})
        for (size_t slot = 1; slot < team->playerList.size(); ++slot) {
            auto& man = team->playerList[slot];
            const auto isHim = [&](const SituationPlace& named) { return named.who == man->uniqID; };
            if (!situation.all && situation.restart.empty() && std::ranges::none_of(situation.men, isHim)) man.reset();
        }
    return setUp;
}

Player& find(GameMatch& match, int who) {
    if (Player* player = match.GetPlayer(who)) return *player;
    throw std::runtime_error(formatText("nobody has the number {0}", who));
}

/// Side A takes a set piece. A corner or throw-in is where the ball went out.
void restart(GameMatch& match, const std::string& state, XVector3 ball) {
    const RunningMatch running(match);
    match.ball->LastOutPosition = ball;
    for (int type = 0; type <= int(MatchStateEnum::SigleTrainning); ++type)
        if (nameOf(MatchStateEnum(type)) == state)
            return match.changeStateNoDead(MatchStateEnum(type), TeamCamp::A, ball);
    throw std::runtime_error(formatText("there is no state {0}", state));
}

std::string playOnce(const Situation& situation, int chances) {
    MatchInfo setUp = sidesFor(situation);
    setUp.pRandomSeed += situation.seed + chances;
    if (!situation.thumbs.empty()) setUp.teamA->controllType = ControllerType::Manual;
    PlayedMatch played(std::move(setUp));
    GameMatch& match = played.match;
    std::vector<std::string> told;
    played.openPlay();
    std::optional<RunningMatch> settingUp(match);      // with its own chances, or one situation would change the next
    match.authorityController = nullptr;               // the ball is nobody's yet
    const bool isPlayed = situation.play || !situation.restart.empty() || !situation.thumbs.empty();
    if (!isPlayed) {                                   // they do what they are sent to do, and nothing else
        match.SetUpdateFlag(GameMatch::UpdateFlag::NoUpdateOperate, true);
        for (Player* player : match.playerList) {
            player->executionCom.inputGoalType = XGoalHeadTypeEnum::Top_None;
            player->executionCom.secondaryGoalType.reset();
        }
    }
    MatchDiary diary(match, [&](const std::string& news) { told.push_back(news); });
    for (const SituationPlace& man : situation.men) {
        Player& player = find(match, man.who);
        player.TransportTo(onGround(man.at) + XVector2(0.1_x * chances, 0));
        if (!man.runs.empty()) sendTo(player, onGround(man.runs));
    }
    if (!situation.thumbs.empty() && !situation.men.empty()) {
        match.SetUpdateFlag(GameMatch::UpdateFlag::ManualOperate, true);
        match.TeamA->SetControllPlayer(&find(match, situation.men.front().who));
        match.TeamA->pLastControllPlayerId = 0;        // his user has had him for long
    }
    match.ball->resetPos(inAir(situation.ball));
    if (!situation.flies.empty() && !situation.kicker) played.kick(inAir(situation.flies));
    Connection firstFrame;                             // in which footballers kick, as they do in play
    if (situation.kicker) firstFrame = match.hook_onLogicUpdatePrePlayer.add([&](XNumber) {
        match.ball->Kick(&find(match, situation.kicker), inAir(situation.flies));
        match.ball->SetKickType(situation.kick).SetTargetPoint(match.ball->mBallPredictor->getEndPos());
        firstFrame = {};
    });
    const Connection wishes = match.hook_onLogicUpdatePrePlayer.add([&](XNumber) {
        for (const SituationPlace& man : situation.men) {
            if (man.wants == XGoalHeadTypeEnum::Top_None) continue;
            Execution& execution = find(match, man.who).executionCom;
            execution.inputGoalType = man.wants;
            execution.secondaryGoalType.reset();
        }
    });
    settingUp.reset();
    if (!situation.restart.empty()) restart(match, situation.restart, inAir(situation.ball));
    ControllMode buttons = match.TeamA->pControllMode.getProperty();
    for (int frame = 0; frame < situation.frames; ++frame) {
        if (!situation.thumbs.empty())
            played.frame.TeamAInputs = FrameInput{.Operation = wordOf(situation.thumbs, frame + 1, match).word, .Command = {}};
        played.step();
        diary.afterFrame();
        const ControllMode before = std::exchange(buttons, match.TeamA->pControllMode.getProperty());
        if (buttons != before) told.push_back(formatText("buttons {0}", nameOf(buttons)));
    }

    std::string wrong = wrongNews(told, situation.then, situation.never) + wrongPlaces(match, situation.ends);
    if (wrong.empty()) return wrong;
    for (const std::string& news : told) wrong += "  " + news + "\n";
    return wrong;
}

}  // namespace

std::string wrongPlaces(GameMatch& match, const std::vector<SituationPlace>& ends) {
    std::string wrong;
    for (const SituationPlace& end : ends) {
        const XVector3 place = end.who ? find(match, end.who).position() : match.ball->position, off = place - inAir(end.at);
        const bool isInAir = end.at.size() > 2;
        if ((isInAir ? off.magnitude() : off.xz().magnitude()) <= end.within) continue;
        const std::string where = isInAir ? formatText("{0}", place) : formatText("{0}", place.xz());
        wrong += formatText("{0} is at {1}\n", end.who ? std::to_string(end.who) : "the ball", where);
    }
    return wrong;
}

std::vector<Situation> variantsOf(const Situation& situation) {
    std::vector<Situation> variants(2, situation);
    for (Situation& variant : variants) variant.seed = int(&variant - variants.data()) + 1;
    if (!situation.restart.empty()) return variants;
    for (const XVector2 way : {XVector2(0.1_x, 0), XVector2(0, 0.1_x), XVector2(0, -0.1_x)}) {
        const auto move = [&](std::vector<XNumber>& place) {
            place.resize(std::max<size_t>(place.size(), 2));
            place.front() += way.x;
            place.back() += way.y;
        };
        Situation& variant = variants.emplace_back(situation);
        move(variant.ball);
        for (auto* places : {&variant.men, &variant.ends})
            for (SituationPlace& place : *places) {
                move(place.at);
                if (!place.runs.empty()) move(place.runs);
            }
    }
    return variants;
}

std::string play(const Situation& situation) {
    std::string wrong;
    for (int chances = 0; chances < situation.tries; ++chances) {
        wrong = playOnce(situation, chances);
        if (wrong.empty()) break;
    }
    return wrong;
}
