#pragma once
// Two sides of a few men on a whole pitch, for rules that ask a match. Nothing moves by itself.
#include "football/footballer_card.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/goals/goal_manager.h"
#include "match/pitch/ground_component.h"
#include "match/pitch/ground_data.h"
#include "match/player/motion_state.h"
#include "match/player/property.h"
#include "match/replay/transitions.h"
#include "match/shove.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"

/// Gives a setting its value back when the test ends: matches of other tests go by it too.
template <class T> class Restored {
  public:
    explicit Restored(T& of) : setting(of) {}
    ~Restored() { setting = before; }

  private:
    T& setting;
    const T before = setting;
};

struct SmallMatch : GameMatch {
    MatchInfo info;
    GroundData pitch;
    RunningMatch running{*this};

    /// Side A is on the left. Men 1000, 1001... and 2000, 2001... have the points 0 (the goalkeeper), 1...
    explicit SmallMatch(int men = 4) {
        info.mySide = TeamCamp::A;
        matchInfo = &info;
        groundData = &pitch;
        ball = makeOwned<Football>();
        ball->match = this;
        TeamA = makeOwned<MatchTeam>();
        TeamB = makeOwned<MatchTeam>();
        for (const TeamCamp camp : {TeamCamp::A, TeamCamp::B}) {
            MatchTeam& team = *GetTeam(camp);
            team.match = this;
            team.camp = camp;
            team.position = camp == TeamCamp::A ? TeamPosition::Left : TeamPosition::Right;
            team.oppTeam = GetTeam(team.oppositeCamp());
            team.statiticsData = makeOwned<MatchStatiticsData>();
            for (int place = 0; place < men; ++place) addMan(team, place);
        }
        comGround = makeOwned<MatchGroundComponent>(*this);
        comShove = makeOwned<MatchShoveComponent>(*this);
        mTransitionAnim = makeOwned<MatchTransitionAnim>(*audience);
        addStates();
        for (MatchTeam* team : {TeamA.get(), TeamB.get()}) team->InitRuntimeData();
        ball->reset({});
        realTimePassed = 10;
    }
    Player& man(int id) { return *GetPlayer(id); }
    void place(int id, XNumber x, XNumber z = 0) {
        man(id).setPosition({x, 0, z});
        man(id).positionAfter200ms = {x, 0, z};
    }
    void be(MatchStateEnum state) { mStateMachine->changeState(state, TeamCamp::A, 0); }

  private:
    /// Restarts need whole teams, so here they have no rules.
    void addStates() {
        mStateMachine = makeOwned<MatchStateMachine>(*this);
        for (int state = 0; state <= int(MatchStateEnum::SigleTrainning); ++state)
            if (state != int(MatchStateEnum::eRunning) && state != int(MatchStateEnum::eCatchingBall))
                mStateMachine->AddState<MatchBaseState>(MatchStateEnum(state));
    }
    void addMan(MatchTeam& team, int place) {
        Player& player = *everybody.emplace_back(makeOwned<Player>());
        player.ID = int(team.camp) * 1000 + place;
        player.match = this;
        player.ball = ball.get();
        player.team = &team;
        player.oppTeam = team.oppTeam;
        player.camp = team.camp;
        player.formationOrigion.formationPoint = FormationPoint(place);
        player.formationCurrent = player.formationOrigionRuning = player.formationOrigion;
        static const XGoalConfig idling = XGoalConfig::parse(
            R"({"pHeadGoals": [{"pHeadGoalType": "Top_None", "pNode": {"pGoalType": "Idle"}}]})", "idling");
        static PlayerPropertyConfigData card;
        std::vector<int> started;
        card.setValue(100);
        player.property = makeOwned<PlayerProperty>(card, 1, started);
        player.stateMachine = makeOwned<PlayerStateMachine>(player);
        player.pXGoalManager = makeOwned<XGoalManager>(player, idling);
        team.playerList.push_back(&player);
        playerList.push_back(&player);
    }
};
