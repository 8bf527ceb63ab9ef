#include "presentation/stadium_screen.h"

#include "core/lists.h"
#include "engine/engine.h"
#include "football/match_info.h"
#include "match/game_match.h"
#include "match/team/match_team.h"
#include "serialization/data_files.h"

using namespace engine;

// ---- the picture ----

void MatchTelevision::started() {
    const Handle<Camera> camera = node->get<Camera>();
    if (!useTelevision || !camera || DataFiles::LowMemoryDevice()) return destroy(this);
    drawing = camera->drawn.add([this] { capture(); });
}

void MatchTelevision::capture() {
    Painter* const painter = Engine::current()->painter();
    if (!rt || rt->width() != screen().width || rt->height() != screen().height) rt = takeTarget(screen().width, screen().height, false);
    painter->blit({}, rt.get());
    if (!mat) mat = load<Material>("models/match_television");
    if (mat) mat->set("_MainTex", rt);
}

void MatchTelevision::ending() {
    if (mat) mat->set("_MainTex", Texture::black());
    rt = nullptr;
    mat = nullptr;
}

// ---- the score ----

void MatchTVInfo::setTextMeshValue(const Texts& texts, const std::string& value) {
    for (const Handle<ShownText>& one : texts) if (one) one->text = value;
}

void MatchTVInfo::show(GameMatch& match) {
    const bool isValid = validMatchTypes.empty() || contains(validMatchTypes, match.matchInfo->pMatchType);
    const auto follow = [&](const MatchTeam& team, const Texts& name, const Texts& score) {
        setTextMeshValue(name, isValid ? team.name : "");
        setTextMeshValue(score, isValid ? std::to_string(team.score) : "");
    };
    follow(*match.TeamA, teamAName, teamAScore);
    follow(*match.TeamB, teamBName, teamBScore);
    goalsOfA = {}, goalsOfB = {};
    if (!isValid) return;
    goalsOfA = match.TeamA->EventOnGoal.add([this](int score) { setTextMeshValue(teamAScore, std::to_string(score)); });
    goalsOfB = match.TeamB->EventOnGoal.add([this](int score) { setTextMeshValue(teamBScore, std::to_string(score)); });
}
