#pragma once
// All that a match asks of the world outside. It plays the same when nobody is there: then every function does nothing
// and gives the plainest answer.
//
// Two kinds stand apart. A `MatchAudience` only watches, and nothing that it does or answers may reach the match. A
// `BattleRoom` answers questions that do: all devices of one match must give the same.
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "football/camera_state.h"
#include "football/formation.h"
#include "football/match_info.h"
#include "math/vectors.h"

struct CameraReplay;
struct ICommand;
struct LockCameraDataConfigItem;
struct MatchTeam;
struct OpeningCameraConfigItem;
struct Player;
struct PlaygroundConfigData;
struct StoryGuideConfigData;

/// How the camera shall look at the match. What a state does not need stays empty.
struct CameraShot {
    CameraStateEnum state = CameraStateEnum::Normal;
    bool onlyIfNew = false;                            ///< it goes on as it is when it is in this state already
    const Player* player = nullptr;                    ///< whom it follows
    const LockCameraDataConfigItem* close = nullptr;   ///< how it shows him from near
    const CameraReplay* replay = nullptr;              ///< how it moves in a replay
};

/// A line that tells what has happened. Texts are keys of the player's language.
struct BattleInfo {
    std::string type;                                  ///< what: a goal, a corner
    std::string time;                                  ///< on the match clock
    const MatchTeam* team = nullptr;
    std::string name, location;                        ///< of the footballer, if there is one
    int card = 0;                                      ///< a `ReferManCard`
    int positionType = 0, show = 1;                    ///< which form of the line
    std::string goalType;                              ///< in special matches, how a goal counts
    const MatchPlayerInfo* footballer = nullptr;
};

struct MatchAudience {
    virtual ~MatchAudience() = default;

    // ---- cameras ----

    virtual void changeCamera(const CameraShot&) {}
    virtual void resetCamera() {}                      ///< it finds its place anew, without a journey
    /// A camera of the stadium takes over, with one of its movements, -1 for none. Null gives back to the match's own.
    virtual void useStadiumCamera(const OpeningCameraConfigItem*, int /*movement*/) {}

    // ---- sounds ----

    virtual void playSound3D(int /*sound*/, XVector3 /*position*/, XNumber /*ballSpeed*/) {}
    virtual void playSound2D(int /*sound*/) {}
    virtual void playCrowd(int /*song*/) {}   ///< 0: the spectators fall silent
    virtual void playMusic(int /*music*/) {}
    static constexpr int murmur = 24;                  ///< of the spectators: the music of a match
    virtual void vibrate() {}                          ///< a goal

    // ---- windows. Their names are those of files in "UI/Fight/". ----

    virtual void openWindow(std::string_view) {}
    virtual void closeWindow(std::string_view) {}
    virtual void showWindow(std::string_view, bool /*shown*/) {}   ///< an open one
    virtual void showTopBar(bool /*shown*/) {}
    /// The buttons leave while play rests, and come back.
    virtual void UICrossFade01(bool /*enter*/) {}
    /// So does everything else, for scenes that are only looked at.
    virtual void UICrossFade02(bool /*enter*/) {}
    virtual void showMinimap(bool /*shown*/) {}
    virtual void showMinimapBackground(bool /*shown*/) {}   ///< not while a set piece is aimed
    virtual void showBattleInfo(const BattleInfo&) {}
    virtual void hideBattleInfo(XNumber /*seconds*/) {}
    /// A team has played passively. The text is a key, with room for the team's name.
    virtual void warnOfPassivePlay(const std::string& /*text*/, const MatchTeam&, XNumber /*seconds*/) {}
    virtual void showPenaltyKick(TeamCamp, int /*number*/) {}   ///< of a shoot-out: from 1 for each side
    virtual void showSuddenDeath() {}                  ///< five each have decided nothing
    virtual void showTip(std::string_view /*key*/) {}
    virtual void showTeamEmblems() {}                  ///< over the centre circle
    virtual void openChat(bool /*open*/) {}
    /// It wants to see how the footballers walk off. Otherwise a match is over at once; nothing counts by then.
    virtual bool watchesEnd() const { return false; }
    virtual bool keepsClips() const { return false; }  ///< of the match's moments, as files

    // ---- cuts between two scenes: the match says when, see `MatchTransitionAnim` ----

    virtual void coverPicture(bool /*black*/) {}
    virtual void photographPicture() {}                ///< and show the photograph over the picture
    virtual void fadePhotograph(XNumber /*left*/) {}   ///< 1 to 0; with 0 it is gone

    // ---- aids on the grass. The arrow of a set piece is the match's own: `AimArrowOnGround`. ----

    /// The user's input begins or ends to choose a receiver. The next two count only in between: the search for a pass
    /// calls them for everybody, the computer's men too.
    virtual void choosePass(bool /*begins*/) {}
    virtual void aimPass(const Player*, XVector2 /*forward*/) {}
    virtual void markReceiver(const Player*, TeamCamp) {}   ///< null: none
    virtual void lockPassArrow(const Player* /*passer*/, const Player* /*receiver*/) {}
    virtual void clearPassArrow(bool /*atOnce*/) {}
    virtual void markFreeKickLine(XVector2 /*position*/, XVector3 /*direction*/) {}
    virtual void markFreeKickCircle(XVector2 /*position*/, XVector3 /*direction*/) {}
    virtual void hideFreeKickMarks() {}
    /// It is seen while a replay shows these match times.
    virtual void showOffsideLine(XNumber /*x*/, XNumber /*from*/, XNumber /*to*/) {}
    virtual void hideOffsideLine() {}

    static MatchAudience nobody;
};

struct BattleRoom {
    virtual ~BattleRoom() = default;

    // ---- answers that count ----

    /// Whose boards hold the ball and whose regions the teams know. A scene may look otherwise by night, but plays alike.
    virtual PlaygroundConfigData groundOf(int sceneId);
    virtual bool couldExchange() { return false; }     ///< footballers may be changed
    virtual bool isPlayBack() { return false; }        ///< a recorded match is played
    /// Values that the game's designers may change, see `DefaultValueData`.
    virtual int getDefaultValueInt(int /*id*/) { return 0; }
    virtual std::string getDefaultValueStr(int /*id*/) { return {}; }
    /// The lobby's card with this number; a blank one when there is none. Officials have theirs from here.
    virtual PlayerPropertyConfigData cardOf(int /*templateId*/) { return {}; }
    /// What windows call a place of a formation.
    virtual FormationPosition shownPosition(int /*formationId*/, FormationPoint) { return FormationPosition::None; }

    /// Texts, windows and sounds of a lesson: of one of its steps, or of one of a step's set-ups.
    virtual std::optional<StoryGuideConfigData> guideOf(int id, bool isSetUp);
    virtual bool isStageCompleted(int /*stageId*/) { return false; }
    virtual bool canStageFailed(int /*stageId*/) { return false; }

    /// The user leads the computer by far. The match stands still until he has answered.
    virtual void offerEarlyWin(int /*score*/, int /*others*/,
                               std::function<void(bool accepts, bool neverAgain)> /*answer*/) {}

    /// How good he is in a place of the formation, and his card as it counts there.
    virtual int scoreInPlace(const PlayerPropertyConfigData& card, int /*formationId*/, int /*place*/) {
        return card.score;
    }
    virtual void fitToPlace(MatchPlayerInfo&, int /*formationId*/, int /*place*/) {}

    // ---- news ----

    /// The user wants something. It comes back in a frame, on all devices alike.
    virtual void sendCommand(std::shared_ptr<ICommand>) {}
    virtual void saveRebattle(const RebattleInfo&) {}  ///< with it a match goes on that was interrupted
    virtual void reportScore(int /*frame*/, int /*scoreA*/, int /*scoreB*/) {}
    virtual void admitDefeat() {}                      ///< the user's side gives up
    virtual void admitDefeatForFouls() {}              ///< it has too few men left
    virtual void admitDefeatForPassivePlay(const std::string& /*text*/) {}
    virtual void endBattle() {}
    virtual void leaveBattle() {}                      ///< the match may go, but not before this frame has ended

    static BattleRoom none;
};
