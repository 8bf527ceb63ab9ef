#pragma once
// Who watches a coach match. It plays the same when nobody does, but for recorded clips: they take the place of play for
// some seconds, and go on from where they end.
#include "football/coach.h"
#include "match/audience.h"

struct CoachAudience : MatchAudience {
    virtual void showTransition(int /*state*/) {}      ///< a window between two phases: 3 half-time, 2 after it, 1 the end
    virtual void endBattle() {}

    // ---- its camera, which has other states than that of a full match ----

    /// Also when it is in this state already: then it begins anew.
    virtual void changeCoachCamera(coach::CameraStateEnum) {}
    virtual void updateCoachCamera(XNumber /*deltaTime*/) {}   ///< in each frame of play, or of a clip

    // ---- what only windows read, see `BattleRoom` ----

    virtual PlayerPropertyConfigData cardOf(int /*templateId*/) { return {}; }
    virtual FormationPosition shownPosition(int /*formationId*/, FormationPoint) { return FormationPosition::None; }

    // ---- clips ----

    virtual bool showsClips() const { return false; }  ///< otherwise all is played out
    virtual bool skipsEntry() { return false; }        ///< the user has seen enough of how they walk on

    static CoachAudience nobody;
};
