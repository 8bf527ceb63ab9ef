#pragma once
// A defender goes for the ball of a dribbler, so many times in a row. Each attempt is judged by what his tackle came to, and
// by whether that is what their abilities had promised.
#include "match/kinds/benches/pass_balancing.h"

struct QorStealTrain final : BalancingRun {
    struct QorStealEditorData {
        int playerAStealValue = 126, playerBDribbleValue = 126;    ///< the abilities that count
        XVector2 playerAPos{10, 0}, playerBPos;        ///< of the defender and of the dribbler, if he runs; else the other way round
        XNumber playerATriggerRadius = 10;             ///< so near the dribbler must be before the button is pressed
        QorTrainMoveType playerBMoveType{};
        int runCount = 1;                              ///< attempts
    };
    /// What came of an attempt. They add up.
    enum QorStealResultEnum {
        None = 0, ActionKickSuccess = 2, StealerStillHoldBall = 4, StealerLoseBall = 8, ActionPlayerEmptyBox = 16,
        ActionKickFail = 32, NotTriggerSteal = 64
    };
    struct QorStealResultState {
        XNumber playerASpeed;                          ///< when he went for it
        std::optional<bool> storyParamA, storyParamB;  ///< the defender should win: clearly, or narrowly
        int result = None;
    };
    static constexpr int conditions = 6;
    struct MultiResultCounter {
        int aCounter = 0, bCounter = 0, cCounter = 0;
        std::array<int, conditions> c1Conter{};        ///< one for each result, from `ActionKickSuccess` on
    };

    void LoadDataFromEditor(const QorStealEditorData& given) { data = given; }
    void Start();
    // It notices the first two by itself.
    void OnStealAniStart(const Player& player);
    void OnStealSuccess(const Player& player);
    void SetStoryParamB(const Player& player, bool ratio);
    Player* GetPlayerA() const { return GetPlayer(1001); }         ///< the defender
    Player* GetPlayerB() const { return GetPlayer(2001); }

    std::string resultStr, multiResultStr;             ///< of the last attempt, and of all
    std::vector<QorStealResultState> results;
    MultiResultCounter multiResultCouter;

    void tryOut() override;
    bool isOver() const override { return !isTestStart; }
    std::string report() const override { return resultStr + "\n\n" + multiResultStr + "\n"; }
    void Back2Init() override;

  protected:
    TeamCamp whoAttacks() const override { return TeamCamp::B; }
    TeamCamp whoBegins() const override { return TeamCamp::B; }
    void InitCompleted() override;
    void onLogicUpdate(XNumber deltaTime, const FrameInfo& frame) override;

  private:
    QorStealEditorData data;
    XNumber playerATriggerRadius;                      // in force
    bool isStealBegin = false, isTestStart = false, holdsButton = false;
    int stealSuccessFrame = 0, curRunCount = 0;
    XNumber notEnterHoldBallTimeCurrent;
    Connection thumbs;

    void playBothThumbs();
    void StartOneTest();
    void ResetTrainData();
    bool isStealing() const;
    void noticeSteal();
    void End(QorStealResultEnum result);
    std::string describePrediction() const;
    std::string describeMotion() const;
};
