/*
 * Draws a running log of commentary events over the picture, and beside it what the narrator knows
 * and the unit being spoken. watch() comes first: it keeps the match and the speaker, listens to
 * two events of the narrator and reads the words of the clips. The listeners only add text to the
 * history, while debugGui() reads that text and the present values of narrator and commentary
 * whenever it draws.
 */
#include "presentation/narrator_debug.h"

#include "config/cells.h"
#include "core/format.h"
#include "engine/debug_gui.h"
#include "match/game_match.h"
#include "match/narrator.h"
#include "match/team/match_team.h"
#include "presentation/commentary.h"
#include "serialization/data_files.h"

using namespace engine;

// The 501st entry closes a block, so a full block holds 501 of them.
static constexpr int linesOfBlock = 501;
static void tell(const std::string& line) { gui::label(line, {.colour = {1, 0, 0, 1}, .size = 20}); }

// Looks for a component before adding one, so a second call gives the same log again.
Handle<NarratorDebug> NarratorDebug::Attach(Handle<Node> object) {
    const Handle<NarratorDebug> known = object->get<NarratorDebug>();
    return known ? known : object->add<NarratorDebug>();
}

void NarratorDebug::watch(const GameMatch& watched, const Commentary& speaker) {
    match = &watched;
    commentary = &speaker;
    Narrator& narrator = *watched.narrator;
    // The handlers reach the frame number through the stored match, so that pointer is set before
    // they are connected. The text puts {1}, the frame, ahead of {0}, the event.
    listening = narrator.onFocus.add([this](NarratorEvent event, Player*) {
        addHistory(formatText("[{1}]\u00a0Event:\u00a0{0}\n", event, match->FrameIndex));
    });
    listeningToLines = narrator.onDoEvent.add([this](int id) {
        addHistory(formatText("[{1}]\u00a0Event\u00a0Id:\u00a0{0}\n", id, match->FrameIndex));
    });

    // Clips and their words, under three lines that say what they are.
    const std::string words = DataFiles::loadRawString("narrator/words.csv").value_or("");
    // The parts are views into words, which therefore has to stay a named variable until the loop
    // is done.
    const auto lines = splitAt(words, '\n');
    for (size_t i = 3; i < lines.size(); ++i) {
        const auto parts = splitAt(lines[i], '\t');
        // Rows without exactly one tab are passed over. Where an id comes twice, try_emplace keeps
        // the first text.
        if (parts.size() == 2) soundContentDic.try_emplace(std::atoi(std::string(parts[0]).c_str()), parts[1]);
    }
}

// New text goes in front. Entries 1 to 500 stay in narratorHistory; the 501st moves the whole text
// to the front of historyList, and the exchange leaves an empty string for the next block.
void NarratorDebug::addHistory(const std::string& content) {
    narratorHistory = content + narratorHistory;
    if (++historyLine < linesOfBlock) return;
    historyList.insert(historyList.begin(), std::exchange(narratorHistory, {}));
    historyLine = 0;
}

std::string NarratorDebug::getContentBySoundId(int id) const {
    const auto found = soundContentDic.find(id);
    return found == soundContentDic.end() ? "" : found->second;
}

void NarratorDebug::debugGui() {
    // Nothing is drawn before watch(). It sets commentary together with match, so this one test
    // covers both pointers.
    if (!match) return;
    gui::space(50);
    // The row lasts until the method ends but the scroll only until its brace, so the two columns
    // below stand beside the log and not inside it.
    const gui::Row row;
    {
        const gui::Scroll log({0, 0, 300, 600});
        tell(narratorHistory);
        for (const std::string& block : historyList) tell(block);
    }
    showFacts();
    showPlayingUnit();
}

void NarratorDebug::showFacts() const {
    const gui::Column column;
    const Narrator& narrator = *match->narrator;
    // A player, team or value may be missing at any time: the first two then show as empty text,
    // the last as "null".
    const auto idOf = [](const Player* player) { return player ? toText(player->ID) : ""; };
    const auto campOf = [](const MatchTeam* team) { return team ? std::string(nameOf(team->camp)) : ""; };
    const auto valueOf = [](const std::optional<XNumber>& value) { return value ? toText(*value) : "null"; };
    for (int i = 0; i < 10; ++i) tell(formatText("{0}: {1}", i, narrator.getHistoryEvent(i)));
    tell("kicker: " + idOf(narrator.kicker));
    tell("last kicker: " + idOf(narrator.lastKicker));
    tell("free kick pos: " + toText(narrator.freeKickPos));
    tell("last goal team: " + campOf(narrator.lastGoalTeam));
    tell("last shoot angle: " + toText(narrator.lastShootAngle));
    tell("last shoot ball2center: " + toText(narrator.lastShootBallToDefenceDoorCenterDistance));
    tell("last shoot team: " + campOf(narrator.lastShootTeam));
    tell("pass by stop angle: " + valueOf(narrator.passByStopAngleBetweenPdAndAd));
    tell("pass by stop distance: " + valueOf(narrator.passByStopDistance));
}

void NarratorDebug::showPlayingUnit() const {
    const gui::Column column;
    const UnitDebugInfo& unit = commentary->getPlayingUnit();
    tell("NextID: " + toText(unit.nextId));
    tell("playFrame: " + toText(unit.frameIndex));
    tell("startTime: " + toText(unit.startTime));
    tell("timeWaitPassed: " + toText(unit.timeWaitPassed));
    tell("player_narrator_id: " + toText(unit.player_narrator_id));
    for (const auto& [name, id] : {std::pair("prefixClipId: ", unit.prefixClipId),
                                   {"playerClipId: ", unit.playerClipId}, {"suffixClipId: ", unit.suffixClipId}}) {
        tell(name + toText(id));
        tell(" => " + getContentBySoundId(id));
    }
}
