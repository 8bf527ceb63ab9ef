#pragma once
// Short questions about one footballer that trees, goals and his team share.
#include <span>

#include "football/formation.h"
#include "match/fields.h"
#include "math/vectors.h"

struct DefenceAreaResult;

// ---- his places in the formation ----

const Formation& GetForamtion(const Player& player, FormationState state);
bool IsFormation(const Player& player, const FormationConfig& config);
bool IsFormationMatch(const Player& player, std::span<const FormationConfig> configs);     ///< one of them
/// He belongs to the back line, or to a slot that counts as such in his team's formation.
bool IamDF(const Player& player, FormationState state = FormationState::FormationCurrent);
bool IsMiddleBacker(const Player& player);             ///< in the middle of the back line, now

XVector2 GetBasePosition(const Player& player);        ///< where he belongs now, as he attacks or defends
XVector2 GetBasePositionPredict(const Player& player); ///< where an attack wants him: foreseen, out of others' way
XVector2 GetAttackDir(const Player& player);           ///< his team's, from where he is
XVector2 getAttackSideDir(const Player& player);       ///< towards the long axis of the pitch
bool isInRegion(const Player& player, int regionHash); ///< of his own team

// ---- what he is about ----

Player* Defencer(const Player& player);                ///< whom he marks, or null
inline constexpr XNumber hipsOfWhoLies = 0.4_x;        ///< metres: lower ones are those of a man who lies, sits or dives
bool IsInGround(const Player& player);                 ///< he does
bool isInKickAnimation(const Player& player);          ///< a touch is under way, and the ball has still to come
/// He has the ball at his feet, lying still, and somebody is near who would take it. REMEMBERS the answer for the frame.
bool needKeepBall(Player& player);
/// He is much farther from his target than his facing allows.
bool HasLostedPosition(const Player& player);
/// Whom his user has just been given runs on for a moment, until he is asked for something or has run past the place that he was heading for.
bool IsCanKeepMove(const Player& player);
/// He goes for the ball that others have: his user holds that button, or leaves him alone for the moment. Not who is to keep his distance.
bool isPressing(const Player& player);
/// He has just lost the ball to a user's tackle, or as a user's man to one of a good side: for a moment he cannot play it, not even with
/// a foot that swings already.
bool isTackled(const Player& player);
/// The ball was played so recently, by another man, that he cannot have noticed. Or he has lost it in such a tackle.
bool CanNotResponse(const Player& player);
/// He keeps away from a ball that is not his, and his stick may say where: upfield, once he is clear of it.
bool maySteerAway(const Player& player);
/// How much danger a goalkeeper sees, by how far the ball is from his goal line and who has it.
enum class GuardStatus { Comfortable, Normal, Pressure };
GuardStatus getGuardStatus(const Player& player);
/// He comes short for his team's goal kick: the centre-back on the ball's side.
bool IsConditionIAmGoalKickSupplyPlayer(const Player& player);
