#pragma once
// For whoever tunes the commentary: over the picture it tells what happens, which lines the tree picks, and what the
// commentator knows and says. The switch `enableNarratorDebug` attaches it.
#include <map>

#include "core/event.h"
#include "engine/node.h"
#include "football/narrator_event.h"

class Commentary;
struct GameMatch;

struct NarratorDebug : engine::Component {
    /// The object's own; it gets one if it has none.
    static engine::Handle<NarratorDebug> Attach(engine::Handle<engine::Node> object);
    /// Both end later than the object.
    void watch(const GameMatch& match, const Commentary& commentary);
    void debugGui() override;

  private:
    void addHistory(const std::string& content);
    void showFacts() const;
    void showPlayingUnit() const;
    std::string getContentBySoundId(int id) const;

    const GameMatch* match = nullptr;
    const Commentary* commentary = nullptr;
    std::string narratorHistory;                       // the newest line first
    std::vector<std::string> historyList;              // full blocks of lines, the newest first
    int historyLine = 0;
    std::map<int, std::string> soundContentDic;        // what each clip says
    Connection listening, listeningToLines;
};
