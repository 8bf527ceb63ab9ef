#pragma once
// The room before a match. Both teams stand side by side, with a footballer of each; the user chooses a kit and says
// that he is ready, or time does. Then the match loads behind the window, which goes as soon as both sides can play.
#include "net/services/battle_room.h"
#include "ui/framework/view.h"

struct CommonModelView;

struct Fight_waiting_uiup_Window final : UIWindow {
    static constexpr const char* path = "UI/Fight/Fight_waiting_uiup";
    enum Part { back, ready, readyTime, loading, versus, sideA, sideB };

    /// Which kit comes after one, or before it. Where one can tell the opponent by his colours already, those like his
    /// are left out; 0 when none remains.
    static int otherCloth(const BattleRoomData& room, bool next, bool avoidsOpponent);

  private:
    /// The half of one team.
    struct Side final : UIView {
        enum Part {
            readyFlag, name, level, badge, title, titleBack, titleText, titleEffect, guildEmblem, chooser, next,
            previous, kit, waits, progress, progressBar, figure, stars, front, middle, defence, overall, scores, tour
        };
        explicit Side(Fight_waiting_uiup_Window& window, bool isOwn) : window(window), isOwn(isOwn) {}
        void onAddListeners() override;
        void onOpened() override;
        void onClose() override { hideFigure(); }
        void showTitle();
        void showScores();
        void showFigure(const MatchPlayerInfo& man);
        void hideFigure();
        void show(Part part, bool isShown) { node(part)->setActive(isShown); }
        void write(Part part, const std::string& text) { component<engine::Label>(part)->text = text; }
        BattleTeamData& data() const { return isOwn ? window.room->ownTeam : window.room->oppTeam; }
        const TeamInfo& team() const {
            return *(isOwn == window.room->selfHolding ? window.room->info.teamA : window.room->info.teamB);
        }

        Fight_waiting_uiup_Window& window;
        const bool isOwn;
        CommonModelView* man = nullptr;                // ends with this view
    };

    void onAddListeners() override;
    void onOpened() override;
    void onLateUpdate() override;
    void onClose() override;
    void onClickReady();
    void onClickBack();
    void onClickCloth(bool next);
    void checkClothColor();
    void displayRoomState(msg_struct::RoomStateE state);
    void displayOwnState(BattlePlayerState state);
    void displayOppState(BattlePlayerState state);
    void showModelView();
    void onModelLoaded();
    void releaseShowModelViewCor();

    BattleRoomData* room = nullptr;
    Side *own = nullptr, *opp = nullptr;
    float readyCountDown = 25;                         ///< seconds
    uint64_t showModelViewCor = 0, entering = 0;
    int loadedModelCount = 0;                          ///< of two footballers; then the user may say that he is ready
    bool clickedReady = false;
    bool autoChangeCloth = false;                      ///< the user's kit was like the opponent's, and has been changed
};

/// A curtain over all windows, which opens again by itself.
struct FightTransitionWindow final : UIWindow {
    static constexpr const char* black = "UI/Fight/FightTransitionWindow_black";

  private:
    void onOpened() override;
    void onClose() override;
    std::vector<uint64_t> timers;
};

void registerWaitingRoom();
