/*
 * Gathers figures on how each side plays and gives them as rows of two values, side A first, with
 * titles in the same order. `afterFrame` has to see the match frame by frame: it notes touches of
 * the ball, runs and begun goals, and samples where the men stand in every tenth frame of open
 * play. A possession lasts from a side's first touch until the other side touches the ball or play
 * stops, and is counted only then. Other figures come from the match's own statistics, read when
 * `values` is called. A goal here is mostly what a footballer is set on doing, not a score.
 */
#include "tools/match_figures.h"

#include <limits>

#include "core/lists.h"
#include "football/sync_setting.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/regions.h"
#include "match/player/questions.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "modules/goal_tables.h"

namespace {

// Not a number means that there was nothing to measure, which a reader can tell from a true 0.
// `percent` passes it on.
double share(double part, double whole) { return whole == 0 ? std::numeric_limits<double>::quiet_NaN() : part / whole; }

using Side = MatchFigures::Side;
using Counts = MatchStatiticsData;
double percent(Side::Share one) { return 100 * share(one.of, one.all); }

// Title and formula stand in one row, so they can't drift apart. The lambdas capture nothing and
// so fit a plain function pointer in a constant table.
constexpr struct { const char* title; double (*of)(const Side& side, const Counts& counts); } figures[] = {
    {"goals", [](const Side&, const Counts& counts) { return double(counts.goalCount); }},
    {"shots", [](const Side&, const Counts& counts) { return double(counts.shootKickCount); }},
    {"shots on target", [](const Side&, const Counts& counts) { return double(counts.shootHitCount); }},
    {"shots from the penalty area", [](const Side& side, const Counts&) { return double(side.shotsFromBox); }},
    {"headers", [](const Side& side, const Counts&) { return double(side.headers); }},
    {"passes", [](const Side&, const Counts& counts) { return double(counts.passCount); }},
    {"passes that arrived", [](const Side&, const Counts& counts) { return double(counts.passRecvCount); }},
    {"passes in a possession", [](const Side& side, const Counts&) { return share(side.passes, side.possessions); }},
    {"possessions of three passes and more", [](const Side& side, const Counts&) { return double(side.longPossessions); }},
    {"dribble touches", [](const Side& side, const Counts&) { return double(side.dribbleTouches); }},
    {"steals that met the ball", [](const Side& side, const Counts&) { return double(side.steals); }},
    {"slides", [](const Side& side, const Counts&) { return double(side.slides); }},
    {"fouls", [](const Side&, const Counts& counts) { return double(counts.foulCount); }},
    {"offsides", [](const Side&, const Counts& counts) { return double(counts.offsideCount); }},
    {"corners", [](const Side&, const Counts& counts) { return double(counts.cornerKickCount); }},
    {"footballers changed", [](const Side& side, const Counts&) { return double(side.changes); }},
    {"metres that a man runs in a minute", [](const Side& side, const Counts&) { return share(side.run, side.minutes); }},
    {"team-mates within 10 m of the ball", [](const Side& side, const Counts&) { return share(side.helpers, side.moments); }},
    {"% of attackers near the goal left free", [](const Side& side, const Counts&) { return 100 * share(side.freeAttackers, side.attackers); }},
    {"% of pressed men with a mate within 10 m", [](const Side& side, const Counts&) { return percent(side.helped); }},
    {"% of runs that face a second man", [](const Side& side, const Counts&) { return percent(side.met); }},
    {"% of centre-backs' gaps filled", [](const Side& side, const Counts&) { return percent(side.filled); }},
};

constexpr std::array headers{XGoalTypeEnum::FakeHeadKick, XGoalTypeEnum::PassHead,      XGoalTypeEnum::PassHighHead,
                             XGoalTypeEnum::ShootHead,    XGoalTypeEnum::ShootHighHead, XGoalTypeEnum::ClearanceHead};

// Goals that never began have no entry in the map, and looking one up adds none.
template <class Enum> int countOf(const std::map<Enum, int>& begun, int64_t goal) {
    const auto found = begun.find(Enum(goal));
    return found == begun.end() ? 0 : found->second;
}

}  // namespace

const std::vector<MatchFigures::Title>& MatchFigures::titles() {
    static const std::vector<Title> all = [] {
        std::vector<Title> titles;
        for (const auto& figure : figures) titles.push_back({figure.title});
        // Only the first title of a group carries the heading: `exchange` hands it over and leaves
        // an empty one for the rest.
        const auto add = [&](const EnumNames& names, std::string heading) {
            for (const EnumNames::Value& goal : names.all()) titles.push_back({goal.name, std::exchange(heading, {})});
        };
        add(enumNames(XGoalHeadTypeEnum{}), "how often each head goal began");
        add(enumNames(XGoalTypeEnum{}), "how often each goal began");
        return titles;
    }();
    return all;
}

// Goes through the same three lists in the same order as `titles`, so row i here belongs to title
// i there. Change both together.
std::vector<std::array<double, 2>> MatchFigures::values() const {
    std::vector<std::array<double, 2>> all;
    const auto add = [&](auto&& of) { all.push_back({of(sides[0], *match.TeamA), of(sides[1], *match.TeamB)}); };
    for (const auto& figure : figures)
        add([&](const Side& side, const MatchTeam& team) { return figure.of(side, *team.statiticsData); });
    for (const EnumNames::Value& goal : enumNames(XGoalHeadTypeEnum{}).all())
        add([&](const Side& side, const MatchTeam&) { return double(countOf(side.headGoals, goal.value)); });
    for (const EnumNames::Value& goal : enumNames(XGoalTypeEnum{}).all())
        add([&](const Side& side, const MatchTeam&) { return double(countOf(side.goals, goal.value)); });
    return all;
}

Side& MatchFigures::sideOf(const Player& man) { return sides[man.camp == TeamCamp::B]; }

void MatchFigures::afterFrame() {
    const bool isOpen = match.GameStateType() == MatchStateEnum::eRunning;
    // Before the possession is closed below, so that a touch in the frame in which play stops
    // still belongs to one.
    if (match.ball->isKickedThisTime()) noteTouch();
    if (!isOpen) endPossession();
    for (const MatchTeam* const team : {match.TeamA.get(), match.TeamB.get()})
        sides[team->camp == TeamCamp::B].changes = int(team->subsLogs.size() / 2);   // one goes off, one comes on

    // Each outfield man adds this for himself, so run by minutes is the mean for one man: ten men
    // who run 100 m each in a minute give 1000 / 10.
    const double minutes = SyncSetting::intervalFloat() / 60;
    for (const Player* man : match.playerList) {
        const XVector2 place = man->position2D();
        // A man seen for the first time, such as a substitute, starts from where he stands and
        // adds no way.
        Before& before = men.try_emplace(man, Before{place}).first->second;
        noteGoals(*man, before);
        const XNumber way = XVector2::Distance(place, before.place);
        if (isOpen && !man->IsGk() && way < 1) {       // else he was put there
            sideOf(*man).run += float(way);
            sideOf(*man).minutes += minutes;
        }
        // Also kept up while play is stopped, or the first open frame would measure the whole way
        // walked meanwhile. `noteGoals` needs the old head goal, so this comes last.
        before = {place, man->executionCom.currentGoalType};
    }
    // `frames` counts open frames only, as `&&` skips the increment in others.
    if (isOpen && ++frames % 10 == 0) notePlaces();
}

// A head goal counts when it differs from that of the frame before. An action goal counts when its
// time is this frame's, so the same kind begun twice in a row counts twice.
void MatchFigures::noteGoals(const Player& man, const Before& before) {
    const Execution& does = man.executionCom;
    Side& side = sideOf(man);
    if (does.currentGoalType != before.headGoal) ++side.headGoals[does.currentGoalType];
    if (does.lastExcuteTime != match.realTimePassed) return;
    ++side.goals[does.mCurrentActionGoalType];
    side.slides += does.mCurrentActionGoalType == XGoalTypeEnum::SlideTackle;
}

void MatchFigures::noteTouch() {
    using enum BallKickType;
    const Player* const by = match.ball->pLastKickPlayer();
    const BallKickType kind = match.ball->LastKickType();
    const MatchStateEnum state = match.GameStateType();
    const bool isInNet = state == MatchStateEnum::Dead || state == MatchStateEnum::Cheers;
    if (!by || kind == Reset || kind == PutDown || kind == PostBounceKick || isInNet) return;
    // Hands that carry it play it anew in each frame.
    const bool isHeld = by == lastToucher && int(kind) == lastTouchKind && match.FrameIndex <= lastTouchFrame + 2;
    // Also set for a held ball, so that a long hold goes on from touch to touch. After a touch in
    // frame 100, the same man and kind in 102 still hold it; in 103 it is a new touch.
    lastTouchKind = int(kind), lastTouchFrame = match.FrameIndex;
    if (isHeld) return;

    // Must come before the next line: closing a possession clears `lastToucher`, and that is what
    // makes the new side's count of passes start here.
    if (lastToucher && lastToucher->camp != by->camp) endPossession();
    if (!lastToucher) passesBefore = by->team->statiticsData->passRecvCount;
    lastToucher = by;

    const XGoalTypeEnum does = by->executionCom.mCurrentActionGoalType;
    Side& side = sideOf(*by);
    side.headers += contains(headers, does);
    side.dribbleTouches += kind == Dribble;
    side.steals += kind == Steal;
    // Before a shot he may lay it before him.
    if (kind == Shoot && InCollection(does, ChildGoalType::IsShoot))
        side.shotsFromBox += by->oppTeam->IsInRegion(GroundDataConfig::RegionData::PenaltyArea, match.ball->kickPoint);
}

// Clears `lastToucher` at the end, so calling it in each stopped frame counts a possession once.
// If the team's received passes stood at 12 when it began and are 15 now, it had three and is a
// long one.
void MatchFigures::endPossession() {
    if (!lastToucher) return;
    Side& side = sideOf(*lastToucher);
    const int passes = lastToucher->team->statiticsData->passRecvCount - passesBefore;
    ++side.possessions;
    side.passes += passes;
    side.longPossessions += passes >= 3;
    lastToucher = nullptr;
}

/// Who helps the man on the ball, whom the defenders leave alone, and who covers for others.
void MatchFigures::notePlaces() {
    constexpr XNumber help = 10, nearGoal = 25, guarded = 4;
    constexpr XNumber pressed = 4, runsFrom = 45, inTheWay = 12, gone = 10, filled = 8;
    const Player* const owner = match.authorityController;
    if (!owner) return;
    // The goal that the owner attacks is the one that the other team defends.
    const XVector2 goal = owner->oppTeam->OwnDoor->getCenter();
    Side& side = sideOf(*owner);
    ++side.moments;
    const auto count = [](Side::Share& share, bool holds) { ++share.all, share.of += holds; };
    // Goalkeepers are left out. `but` leaves out one man more, so that nobody counts as his own
    // helper; null leaves out no one.
    const auto countWithin = [](const MatchTeam& team, const Player* but, XVector2 of, XNumber metres) {
        return std::ranges::count_if(team.playerList, [&](const Player* man) {
            return man != but && !man->IsGk() && XVector2::Distance(man->position2D(), of) < metres;
        });
    };
    const XVector2 his = owner->position2D(), toGoal = goal - his;
    // Enters the share only while an opponent is near, so unpressed moments don't weigh on it.
    if (countWithin(*owner->oppTeam, nullptr, his, pressed) > 0) count(side.helped, countWithin(*owner->team, owner, his, help) > 0);
    // The dot product is the part of his speed that leads to the goal: 5 at 60 degrees off gives
    // 2.5 and is no run. It is met if two opponents are near and less than 60 degrees off his way.
    if (!owner->IsGk() && toGoal.magnitude() < runsFrom && XVector2::Dot(owner->motionEntity.recordVelocity, toGoal.normalized()) > 3)
        count(side.met, std::ranges::count_if(owner->oppTeam->playerList, [&](const Player* man) {
            const XVector2 way = man->position2D() - his;
            return !man->IsGk() && way.magnitude() < inTheWay && XVector2::Angle(way, toGoal) < 60;
        }) >= 2);
    for (const Player* back : owner->team->playerList) {
        const XVector2 place = GetBasePosition(*back);
        // Only the way forward from his base place counts, so a back drawn sideways leaves no gap
        // by this measure. Another outfield mate near that place fills it.
        if (IsMiddleBacker(*back) && XVector2::Dot(back->position2D() - place, owner->team->GetForwardDir()) > gone)
            count(side.filled, countWithin(*owner->team, back, place, filled) > 0);
    }
    for (const Player* mate : owner->team->playerList) {
        if (mate == owner || mate->IsGk()) continue;
        const auto isWithin = [&](XNumber metres, XVector2 of) { return XVector2::Distance(mate->position2D(), of) < metres; };
        // Measured from the ball, not from its owner, and divided by `moments` later: the mean
        // number of mates near it.
        side.helpers += isWithin(help, match.ball->position2D());
        if (!isWithin(nearGoal, goal)) continue;
        ++side.attackers;
        // Counted per sample, so an attacker left alone for ten samples weighs ten times. A
        // goalkeeper close by doesn't count as guarding him.
        side.freeAttackers += std::ranges::none_of(owner->oppTeam->playerList, [&](const Player* opponent) {
            return !opponent->IsGk() && isWithin(guarded, opponent->position2D());
        });
    }
}
