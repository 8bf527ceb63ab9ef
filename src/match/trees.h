#pragma once
// The behaviour trees of a match, and when each of them is asked. One tree serves everybody for whom it is meant.
#include <memory>

struct GameMatch;
struct MatchTeam;
struct Player;
struct XBehaviorTree;

/// Null until a match is made; a tree without a good file fails whenever it is asked.
struct MatchTrees {
    using Tree = std::shared_ptr<const XBehaviorTree>;
    Tree controllerMode;                               ///< "MatchTeamControllerMode": how the user's buttons work
    Tree steered;                                      ///< "MainTree_Controller": whom the computer steers
    Tree others;                                       ///< "MainTree_NoController": all other footballers
    Tree defenceController;                            ///< "SwitchDefenceControllerTree": whom a defence steers next
    Tree moveType;                                     ///< "PlayerMoveType": how he runs without the ball
    Tree music;                                        ///< "Music_Atmosphere": what the spectators sing

    void load();
};

// ---- steps of the logic frame, in their order ----

/// Both sides.
void UpdateAI_ControllerMode(GameMatch& match);
/// Who is not steered decides, in turns. `operateA`, `operateB`: `isAttackOperateMode` of both sides before their update.
void UpdateHelpAI(GameMatch& match, bool operateA, bool operateB);
void UpdateMusicAI(GameMatch& match);

// ---- one footballer decides ----

void UpdateAI(MatchTeam& team);                        ///< the one whom it steers
void UpdateAi(Player& player);                         ///< anybody else
/// What the defence thinks of the footballer whom it steers. It may switch to another one.
void updateDefenceController(Player& player);
/// WRITES his `moveType`, and what else belongs to his run.
void updateMoveType(Player& player);
