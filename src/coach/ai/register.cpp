/*
 * Hands the ten leaf tables of the coach mode, each a span over an array that stays where it was
 * defined, to `registerLeaves` one after another, in the order listed.
 */
#include "coach/ai/view.h"

extern const std::span<const Leaf> coachActionLeaves, coachBallLeaves, coachDefenceLeaves, coachDueEventLeaves,
    coachPassLeaves, coachPlaceLeaves, coachPlanLeaves, coachPlayerLeaves, coachScriptLeaves, coachSupportLeaves;

void registerCoachLeaves() {
    for (const auto leaves : {coachActionLeaves, coachBallLeaves, coachDefenceLeaves, coachDueEventLeaves, coachPassLeaves,
                              coachPlaceLeaves, coachPlanLeaves, coachPlayerLeaves, coachScriptLeaves,
                              coachSupportLeaves})
        registerLeaves(leaves);
}
