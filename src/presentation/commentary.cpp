#include "presentation/commentary.h"

#include "ai/behaviour_tree.h"
#include "ai/tree_files.h"
#include "config/config_reader.h"
#include "config/settings/switches.h"
#include "core/format.h"
#include "core/log.h"
#include "engine/device.h"
#include "football/match_info.h"
#include "match/game_match.h"
#include "match/leaves/leaf_view.h"
#include "match/narrator.h"
#include "match/player/player.h"
#include "presentation/audio.h"
#include "presentation/narrator_debug.h"
#include "resources/manager.h"
#include "resources/settings.h"

using namespace engine;

void NarratorModule::OnGameStart() {
    eventConfigList = ConfigReader::ReadCSV<NarratorEventConfigItem>("match/NarratorEvent");
    for (NarratorEventConfigItem& row : eventConfigList)
        runGuarded(formatText("line {0} of the commentary", row.type), [&] { row.InitAudios(); });
}

// ---- a line ----

DataCell::DataCell(const NarratorEventConfigItem& config) : config(config) {
    for (const auto& unit : config.units)
        units.push_back({.unit = &unit, .lastPlayTime = -unit.cd});    // the first time at once
}

bool DataCell::GetRandomAudios(XNumber now, RandomSequence& chances) {
    prefixClipId = playerClipId = suffixClipId = 0;
    int sum = 0;
    for (const AudioUnitData& each : units) if (each.canUse(now)) sum += each.unit->weight;
    if (sum < 1) return false;
    int drawn = chances.Range(0, sum);
    const auto chosen = std::ranges::find_if(units, [&](const AudioUnitData& each) {
        if (each.canUse(now) && each.unit->weight >= drawn) return true;
        drawn -= each.unit->weight;
        return false;
    });
    if (chosen == units.end()) return false;
    const auto oneOf = [&](const IntList& range) {     // a clip, or the first and the last of several
        if (range.size() < 2) return range.empty() ? 0 : range[0];
        return range[0] + chances.Range(0, std::max(1, range[1] - range[0] + 1));
    };
    const IntList& names = chosen->unit->playerAudios;
    prefixClipId = oneOf(chosen->unit->prefixAudios);
    if (!names.empty()) playerClipId = names[size_t(chances.Range(0, int(names.size())))];
    suffixClipId = oneOf(chosen->unit->suffixAudios);
    chosen->isPlayed = true;
    chosen->lastPlayTime = now;
    return prefixClipId || playerClipId || suffixClipId;
}

// ---- whose turn it is ----

void WaitingSentences::add(const DataCell& sentence, int whom) {
    bool placed = false;
    for (size_t i = 0; i < units.size(); ++i) {
        Unit& unit = units[(unitIndex + i) % units.size()];
        if (placed) {
            unit = {};
        } else if (!unit.isLive() || unit.data->config.priority < sentence.config.priority) {
            unit = {&sentence, 0, whom};
            placed = true;
        }
    }
}

void WaitingSentences::age(XNumber seconds) {
    for (Unit& unit : units) if (unit.isLive()) unit.timeWaitPassed += seconds;
}

const WaitingSentences::Unit* WaitingSentences::next(bool isSpeaking) {
    const Unit& head = units[unitIndex];
    if (!head.isLive() || (isSpeaking && head.data->config.delay != 0)) return nullptr;
    unitIndex = (unitIndex + 1) % units.size();
    return &head;
}

// ---- the commentator ----

bool Commentary::isOffered() const {
    return FuncSwitchConfig::Singleton().enableNarrator && !PerformanceTestConfig::Singleton().CloseNarrator &&
           !whoNarrator.empty() && !isReviewed && app().mode != Mode::headless;
}

Commentary::Commentary(GameMatch& match)
    : match(match), narrator(*match.narrator), whoNarrator(GameSettingModule::Instance().GetNarratorWho()) {
    if (!isOffered()) return;
    chances.setSeed(uint64_t(match.matchInfo->pRandomSeed));
    for (const NarratorEventConfigItem& row : NarratorModule::Instance().eventConfigList) cells.emplace_back(row);
    node = newNode("__Narrator__");
    for (Handle<SoundSource>& source : sources) source = node->add<SoundSource>();
    if (DebugSwichConfig::Singleton().enableNarratorDebug) NarratorDebug::Attach(node)->watch(match, *this);
    if (!FuncSwitchConfig::Singleton().useNarratorAITree) return;
    aiTree = AICreator::createTree<MatchView>("Narrator");
    listening = narrator.onFocus.add([this](NarratorEvent, Player* man) {
        const int waits = std::exchange(narrator.nextEventId, 0);      // until it may be said again
        aiTree->OnUpdate(MatchView(this->match));
        if (!narrator.nextEventId) return void(narrator.nextEventId = waits);
        whom = man && man->info ? man->info->config.narrate_id : 0;
        if (this->match.enableNarrator()) ExcuteEvent();
    });
}

Commentary::~Commentary() { if (node) destroyNow(node); }

void Commentary::logicUpdate(XNumber deltaTime) {
    if (cells.empty() || !match.enableNarrator()) return;
    ExcuteEvent();
    waiting.age(deltaTime);
    PlayAudio();
}

/// A line that has been said a short while ago waits until it may be said again, unless another one comes up.
void Commentary::ExcuteEvent() {
    if (narrator.nextEventId == 0) return;
    const XNumber now = match.realTimePassed;
    std::erase_if(coolList, [&](const CooldownItem& each) { return now >= each.until; });
    if (std::ranges::count(coolList, narrator.nextEventId, &CooldownItem::eventId)) return;
    const int id = std::exchange(narrator.nextEventId, 0);
    const auto cell = std::ranges::find(cells, id, [](const DataCell& each) { return each.config.type; });
    if (cell == cells.end() || !cell->GetRandomAudios(now, chances)) return;
    waiting.add(*cell, whom);
    PlayAudio();
    coolList.push_back({id, now + cell->config.cdTime});
}

bool Commentary::isSpeaking() const {
    return std::ranges::any_of(sources, [](const Handle<SoundSource>& source) { return source && source->playing(); });
}

Asset<Sound> Commentary::clip(const char* folder, int number) const {
    return number ? ResManger::loadNar(whoNarrator + folder + std::to_string(number)) : nullptr;
}

void Commentary::PlayAudio() {
    if (!AudioModule::Instance().enable || match.isFastReach || !node) return;
    const GameSettingModule& settings = GameSettingModule::Instance();         // which may change during the match
    const float volume = settings.IsEnableNarrtor() ? settings.narratorVolume() : 0;
    if (volume <= 0) return;
    const WaitingSentences::Unit* const turn = waiting.next(isSpeaking());
    if (!turn) return;
    const DataCell* const sentence = turn->data;
    constexpr int tones = 100;                         // in which each name may be said
    const int man = turn->man;
    const int named = man && sentence->playerClipId ? sentence->playerClipId + man * tones : 0;
    const Asset<Sound> name = clip("/player/", named);
    const bool lacksName = sentence->playerClipId && !name;      // then what leads up to it makes no sense
    const Asset<Sound> parts[] = {clip("/", lacksName ? 0 : sentence->prefixClipId), name,
                                  clip("/", sentence->suffixClipId)};
    playingUnit = {turn->timeWaitPassed, match.realTimePassed, man, sentence->prefixClipId, sentence->playerClipId,
                   sentence->suffixClipId, match.FrameIndex, sentence->config.type};
    if (!parts[0] && !parts[1] && !parts[2]) return;

    // The parts run into each other, as if he said them in one breath.
    float begin = 0;
    for (size_t i = 0; i < sources.size(); ++i) {
        sources[i]->stop();
        sources[i]->sound = parts[i];
        sources[i]->volume = volume;
        if (!parts[i]) continue;
        sources[i]->play(begin);
        begin += i == 0 ? parts[i]->length() - 0.01f : 0.75f * parts[i]->length();
    }
}
