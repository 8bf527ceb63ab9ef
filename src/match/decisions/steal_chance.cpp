/*
 * Decides by draws whether a defender goes for the ball, his steals set against the dribbles of
 * the opponent in control. couldSteal asks haveProtectConsciousness first and, if that fails,
 * draws again itself. Time and answer are stored on the player.
 */
#include "match/decisions/steal_chance.h"

#include "config/settings/match.h"
#include "config/settings/tackling.h"
#include "match/decisions/attribute_contest.h"
#include "match/game_match.h"
#include "match/player/property.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "math/random.h"

static XNumber steals(const Player& man) { return man.property->GetPropertyValue(PropertyType::steals); }
static XNumber dribbles(const Player& man) { return man.property->GetPropertyValue(PropertyType::dribble); }

bool haveProtectConsciousness(const Player& player) {
    if (!AutoStealConfig::Singleton().protectConsciousnessForAutoSteal || player.type != PlayerType::Player) return false;
    const Player* const opponent = player.oppTeam->GetControllPlayer();
    if (!opponent) return false;
    const auto& duel = MatchCommonConfig::Singleton().attributionConfig.haveProtectConsciousnessCofig;
    return XRandom::Success(PropertyFight::Attribution_difference(steals(player), dribbles(*opponent), duel));
}

void couldSteal(Player& player) {
    player.timecouldSteal = player.match->realTimePassed;
    const Player* const opponent = player.oppTeam->GetControllPlayer();
    if (haveProtectConsciousness(player) || !opponent) {
        player.lastCheckCouldStealResult = true;
        return;
    }
    const XNumber his = PropertyFaircounterforce1::calValue(dribbles(*opponent), steals(player));
    const XNumber dares = PropertyPercentage1::calValue(steals(player) * (1 - AutoStealConfig::Singleton().steal_desire * his), 1);
    // The skill fills part of what dares leaves open: dares 0.4 and skill 0.5 give 0.4 + 0.6 * 0.5
    // = 0.7, so the draw is made at 70.
    player.lastCheckCouldStealResult = XRandom::Success(100 * (dares + (1 - dares) * skillAgainstUser(*player.team)));
}
