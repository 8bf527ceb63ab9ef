#pragma once
// The commentator. The match tells its `Narrator` what happens, and a behaviour tree answers with a line: a row of the
// table "match/NarratorEvent". Here the line becomes a sentence of up to three clips, such as a footballer's name and
// what he does, and is spoken when its turn has come. Nothing of it reaches the match: it even has chances of its own.
#include <array>
#include <memory>

#include "config/tables/surroundings.h"
#include "core/event.h"
#include "engine/sound.h"
#include "math/random.h"
#include "modules/module.h"

struct GameMatch;
struct Narrator;
struct XBehaviorTree;

struct NarratorModule : ModuleSingleton<NarratorModule> {
    void OnGameStart() override;
    std::vector<NarratorEventConfigItem> eventConfigList;
};

/// A line, and the ways in which this match has heard it.
class DataCell {
  public:
    explicit DataCell(const NarratorEventConfigItem& config);
    const NarratorEventConfigItem& config;

    /// Chooses a way to say it now. False when none is left, or when it has no words.
    bool GetRandomAudios(XNumber now, RandomSequence& chances);
    int prefixClipId = 0, playerClipId = 0, suffixClipId = 0;    ///< as chosen last; 0: none

  private:
    struct AudioUnitData {
        const NarratorEventConfigItem::AudioUnit* unit;
        XNumber lastPlayTime;
        bool isPlayed = false;
        bool canUse(XNumber now) const {
            return !(unit->onlyOne && isPlayed) && (unit->cd <= 0 || now - lastPlayTime >= unit->cd);
        }
    };
    std::vector<AudioUnitData> units;
};

/// Sentences that wait for their turn, the most important one first. A new one drops all that matter less.
class WaitingSentences {
  public:
    void add(const DataCell& sentence, int whom = 0);
    void age(XNumber seconds);                         ///< what has waited for too long is old news
    struct Unit {
        const DataCell* data = nullptr;
        XNumber timeWaitPassed;
        int man = 0;
        bool isLive() const { return data && timeWaitPassed <= data->config.delay; }
    };
    /// The one that may be spoken now, which then no longer waits; null for none. Some interrupt whatever is said.
    const Unit* next(bool isSpeaking);

  private:
    std::array<Unit, 8> units;
    size_t unitIndex = 0;                              // of the next one; the others follow, round and round
};

/// What he has begun to say last, for developers.
struct UnitDebugInfo {
    XNumber timeWaitPassed, startTime;                 ///< seconds; match time
    int player_narrator_id = 0, prefixClipId = 0, playerClipId = 0, suffixClipId = 0, frameIndex = 0, nextId = 0;
};

class Commentary {
  public:
    explicit Commentary(GameMatch& match);
    ~Commentary();
    Commentary(const Commentary&) = delete;

    static inline bool isReviewed = false;             ///< who reviews the game hears none
    void logicUpdate(XNumber deltaTime);               ///< after each logic frame, also of a replay
    const UnitDebugInfo& getPlayingUnit() const { return playingUnit; }

  private:
    struct CooldownItem { int eventId; XNumber until; };
    bool isOffered() const;                            // whether or not the user listens just now
    void ExcuteEvent();
    void PlayAudio();
    bool isSpeaking() const;
    engine::Asset<engine::Sound> clip(const char* folder, int number) const;

    GameMatch& match;
    Narrator& narrator;
    std::string whoNarrator;                           // the folder of his voice
    std::vector<DataCell> cells;                       // empty when he is silent
    WaitingSentences waiting;
    std::vector<CooldownItem> coolList;
    RandomSequence chances;
    int whom = 0;                                      // the next line is about
    engine::Handle<engine::Node> node;
    std::array<engine::Handle<engine::SoundSource>, 3> sources;  // for the parts of a sentence
    std::shared_ptr<const XBehaviorTree> aiTree;
    Connection listening;
    UnitDebugInfo playingUnit;
};
