#pragma once
// The big screen of a stadium: the picture that everybody sees at home, and the score.
#include "core/event.h"
#include "engine/shown.h"
#include "engine/ui_text.h"
#include "football/match_state.h"
#include "football/sides.h"

struct GameMatch;

/// On each camera whose picture the screen may show: it copies what the camera has drawn, before windows cover it, so the
/// screen costs no second drawing of the match. All share one picture and one material, "models/match_television".
struct MatchTelevision : engine::Component {
    bool useTelevision = true;
    void started() override;                           ///< small phones do without
    void ending() override;
    FIELDS(MatchTelevision, useTelevision)

    static inline engine::Asset<engine::Target> rt;
    static inline engine::Asset<engine::Material> mat;

  private:
    void capture();
    Connection drawing;
};

/// On the screen itself: who plays, and how it stands.
struct MatchTVInfo : engine::Component {
    using Texts = std::vector<engine::Handle<engine::ShownText>>;
    Texts teamAName, teamAScore, teamBName, teamBScore;
    std::vector<MatchTypeEnum> validMatchTypes;        ///< without any: all
    /// For the whole match, which must live as long. In matches of other types the screen stays dark.
    void show(GameMatch& match);
    FIELDS(MatchTVInfo, teamAName, teamAScore, teamBName, teamBScore, validMatchTypes)

  private:
    static void setTextMeshValue(const Texts& texts, const std::string& value);
    Connection goalsOfA, goalsOfB;
};
