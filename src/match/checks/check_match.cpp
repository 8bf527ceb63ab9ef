#include "match/checks/check_match.h"

#include <algorithm>
#include <stdexcept>

#include "core/format.h"
#include "match/ball/football.h"
#include "match/checks/difference.h"
#include "match/game_match.h"
#include "match/pitch/ground_data.h"
#include "match/player/motion_state.h"
#include "match/team/match_team.h"

namespace {

class Checker {
  public:
    explicit Checker(const GameMatch& of) : match(of) {}

    std::vector<std::string> faults;

    void check() {
        checkPointers();
        for (const Owned<Player>& player : match.everybody) checkBody(*player);
        checkLists();
        for (const MatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) checkTeam(*team);
        checkBall();
        whose = "match";
        expect(!match.TeamA->isAttacking || !match.TeamB->isAttacking, "both sides attack");
        const bool isShootOut = match.halfState == HalfType::PenaltyGoalBattle;      // its clock runs on
        expect(match.matchTimePassed >= 0 && (match.matchTimePassed <= GameMatch::standerWholeTime || isShootOut),
               "the clock shows {0} s", match.matchTimePassed);
    }

  private:
    template <class... Values> void expect(bool holds, std::string_view otherwise, const Values&... values) {
        if (!holds) faults.push_back(whose + ": " + formatText(otherwise, values...));
    }

    /// All pointers in the match's records lead to somebody who takes part in it.
    void checkPointers() {
        everyGroupOfFrame(match, [this](const std::string& owner, const Record& record, const void* address) {
            whose = owner;
            checkPointers(*record.type, address, record.name);
        });
    }
    void checkPointers(const FieldType& type, const void* at, const char* name) {
        switch (type.shape) {
            case Shape::record:
                return eachField(type.record(), [&](const Field& field) {
                    checkPointers(*field.type, field.of(at), field.name);
                });
            case Shape::list:
                if (type.item->shape < Shape::record) return;
                for (size_t i = 0; i < type.list->size(at); ++i)
                    checkPointers(*type.item, type.list->at(const_cast<void*>(at), i), name);
                return;
            case Shape::optional: case Shape::pointer:
                if (const void* held = type.holder->get(const_cast<void*>(at))) checkPointers(*type.item, held, name);
                return;
            case Shape::custom:
                if (&type == &typeOf<Player*> || &type == &typeOf<const Player*>)
                    expect(isOfMatch(*static_cast<const Player* const*>(at)), "{0} is nobody of this match", name);
                return;
            default: return;
        }
    }
    bool isOfMatch(const Player* player) const {
        return !player || std::ranges::any_of(match.everybody, [=](const auto& one) { return one.get() == player; });
    }

    static bool isUnit(XVector3 direction) { return XIntMath::Abs(direction.magnitude() - 1) < 0.02_x; }
    bool isAround(XVector2 place, int metres) const { return match.groundData->CheckInDistance(place, -metres); }

    void checkBody(const Player& player) {
        whose = "player " + std::to_string(matchNumber(&player));
        // Drills with few men send the others away.
        const bool isDrill = match.playerList.size() < 14;
        const bool isPutAside = isDrill || XIntMath::Abs(player.position2D().x) > 80 || XIntMath::Abs(player.position2D().y) > 80;
        expect(isPutAside || isAround(player.position2D(), 20), "stands outside of the stadium, at {0}", player.position2D());
        expect(player.Position2D == player.Position3D.xz() && player.Forward2D == player.Forward3D.xz(),
               "his place or facing disagrees with itself");
        expect(isUnit(player.Forward3D) && isUnit(player.Right3D), "faces {0}, which is no direction", player.Forward3D);
        expect(player.stateMachine && player.stateMachine->playerState, "has no motion state");
        expect(player.curPhysical >= 0 && player.curPhysical <= 100 && player.upperPhysical <= 100, "has a stamina of {0}",
               player.curPhysical);
        // Only `TransportTo` brings him elsewhere at once, and leaves no speed here.
        const XNumber speed = player.motionEntity.CurSpeedValue;
        expect(speed < 30, "went at {0} m/s", speed);
    }

    void checkLists() {
        whose = "match";
        std::vector<Player*> both = match.TeamA->playerList;
        both.insert(both.end(), match.TeamB->playerList.begin(), match.TeamB->playerList.end());
        expect(both == match.playerList, "its list of footballers is not that of side A and then side B");
        std::vector<int> ids;
        for (const Player* player : match.playerList) ids.push_back(player->ID);
        std::ranges::sort(ids);
        expect(std::ranges::adjacent_find(ids) == ids.end(), "two footballers have one number");
    }

    void checkTeam(const MatchTeam& team) {
        whose = "team " + std::string(nameOf(team.camp));
        int keepers = 0;
        uint32_t taken = 0;
        for (const Player* player : team.playerList) {
            expect(player->team == &team && player->camp == team.camp && player->oppTeam == team.oppTeam,
                   "{0} thinks that he plays elsewhere", player->ID);
            keepers += player->IsGk();
            const uint32_t point = 1u << int(player->formationCurrent.formationPoint);
            expect(!(taken & point), "{0} has a place in the formation that somebody else has", player->ID);
            taken |= point;
        }
        constexpr size_t few = 7;                      // in drills and lessons
        const bool mayLackKeeper = team.playerList.size() < few || match.IsMatchNewbie();
        expect(keepers == 1 || (keepers == 0 && mayLackKeeper), "has {0} goalkeepers", keepers);
        expect(!team.controllPlayer || std::ranges::count(team.playerList, team.controllPlayer) == 1,
               "steers somebody who does not play for it");
        expect(team.oppTeam && team.position != team.oppTeam->position, "both sides defend one half");
    }

    void checkBall() {
        whose = "ball";
        const Football& ball = *match.ball;
        if (match.GameStateType() == MatchStateEnum::eEntry) return;   // somewhere out of sight
        expect(isAround(ball.position.xz(), 1000) && ball.position.y > -0.1_x && ball.position.y < 60, "is at {0}", ball.position);
        const XVector2 way = ball.curVelDirectionH;
        expect(way == XVector2() || isUnit(way.x0z()), "rolls towards {0}, which is no direction", way);
    }

    const GameMatch& match;
    std::string whose;
};

}  // namespace

std::vector<std::string> findFaults(const GameMatch& match) {
    Checker checker(match);
    checker.check();
    return std::move(checker.faults);
}

void checkMatch(const GameMatch& match) {
    std::string all;
    for (const std::string& fault : findFaults(match)) all += "\n  " + fault;
    if (!all.empty()) throw std::logic_error(formatText("frame {0} has broken the match:{1}", match.FrameIndex, all));
}
