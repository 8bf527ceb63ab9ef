#include "presentation/showroom.h"

#include <cmath>

#include "animation/motions.h"
#include "core/clock.h"
#include "core/crc.h"
#include "core/log.h"
#include "engine/tween.h"
#include "math/random.h"
#include "scripting/script.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

using namespace engine;

const XPlayableStateMachine& XPlayableStateMachine::usual() {
    static const XPlayableStateMachine machine = [] {
        const std::string path = std::string(ResPath::XPlayable) + "config.json";
        return XJsonUtility::FromJson<XPlayableStateMachine>(DataFiles::loadRawString(path).value_or("{}"), path);
    }();
    return machine;
}

// ---- movements ----

XPlayableGraphic::XPlayableGraphic(Handle<Node> figure, const XPlayableStateMachine& machine,
                                   const std::string& defaultState)
    : machine(machine), lastTime(Clock::real()), body(*QAVMotionModule::Instance().controller), rig(figure) {
    static const XPlayableState nothing;
    rig.stay();
    curState = &nothing;
    play(defaultState, 0);
    body.frame();                                      // he is shown on his way from a pose, and had none before the first
}

bool XPlayableGraphic::loops() const {
    const int last = int(curState->clipNames.size()) - 1;
    if (curState->mode == XPlayableState::Loop) return last == 0;
    return curState->mode == XPlayableState::EndLoop && curChildIdx == last;
}

void XPlayableGraphic::play(const std::string& stateName, int childIdx, float normalizedTime) {
    const auto found = std::ranges::find(machine.states, stateName, &XPlayableState::name);
    if (found == machine.states.end() || childIdx < 0 || size_t(childIdx) >= found->clipNames.size()) return;
    curState = &*found;
    curChildIdx = childIdx;
    const std::string& wanted = found->clipNames[size_t(childIdx)];
    if (clip == wanted) return;
    clip = wanted;
    normalizeTime = normalizedTime;
    body.avatar.Play(CRCHelper::CRC32(clip), toFixed(normalizedTime));
    sinceFrame = 0;
    body.frame();
}

void XPlayableGraphic::advance(float seconds) {
    const float interval = SyncSetting::intervalFloat();
    normalizeTime += seconds / length();
    if (normalizeTime > 1 && loops()) {
        normalizeTime -= std::floor(normalizeTime);
        if (!body.avatar.pCurStateLoop()) body.avatar.Play(body.avatar.pCurAnimationHash(), 0);
    }
    normalizeTime = std::min(normalizeTime, 1.f);
    for (sinceFrame += seconds; sinceFrame >= interval; sinceFrame -= interval)
        if (normalizeTime < 1) body.frame();
}

void XPlayableGraphic::update() {
    constexpr float longest = 0.5f;                    // nobody has looked for a while
    const double now = Clock::real();
    advance(std::min(float(now - std::exchange(lastTime, now)), longest));
    const int clips = int(curState->clipNames.size());
    const bool isLast = curChildIdx + 1 >= clips, goesRound = curState->mode == XPlayableState::Loop;
    if (normalizeTime >= 1 && clips > 1 && curState->mode != XPlayableState::Single && (goesRound || !isLast))
        play(curState->name, (curChildIdx + 1) % clips, 0);
    rig.pose(body.avatar, sinceFrame / SyncSetting::intervalFloat());
}

// ---- what it does next ----

using Rows = HighModelAnimatorController::Rows;

/// Those of the first controller that the script names.
static const Rows& rowsOfScript() {
    static const Rows rows = [] {
        auto list = callService<PlayerUIAnimationConfigDataList>("GamePlayerService",
                                                                 "CSGetPlayerUIAnimationConfigDataList");
        Rows all = list ? std::move(list->configs) : Rows();
        const std::string first = all.empty() ? "" : all[0].ControllerName;
        std::erase_if(all, [&](const auto& row) { return row.ControllerName != first; });
        return all;
    }();
    return rows;
}

const PlayerUIAnimationConfigData* HighModelAnimatorController::choose(
    const Rows& rows, const std::string& current, bool mirror, bool onlyInHall,
    const std::function<int(int sum)>& draw) {
    const auto fits = [&](const PlayerUIAnimationConfigData& row) {
        const bool follows = current.empty() || row.CurActionName.empty() || row.CurActionName == current;
        return follows && row.mirror == mirror && row.onlyInHall == onlyInHall;
    };
    int sum = 0;
    for (const auto& row : rows) if (fits(row)) sum += row.weight;
    if (sum <= 0) return nullptr;
    int drawn = draw(sum);
    for (const auto& row : rows) {
        if (!fits(row)) continue;
        if (row.weight > drawn) return &row;
        drawn -= row.weight;
    }
    return nullptr;
}

const PlayerUIAnimationConfigData* HighModelAnimatorController::getRandomActionData() const {
    const std::string current = playingConfig    ? playingConfig->ActionName
                                : noOnlyHallAnim ? "" : playable->GetCurAnimationName();
    return choose(rowsOfScript(), current, mirrored, !noOnlyHallAnim, [](int sum) { return UIRandom::Range(0, sum); });
}

Handle<HighModelAnimatorController> HighModelAnimatorController::GetOrAdd(Handle<Node> model) {
    if (!model) {
        XLogger::LogError("HighModelAnimatorController.GetOrAdd model is null.");
        return {};
    }
    const Handle<HighModelAnimatorController> known = model->get<HighModelAnimatorController>();
    return known ? known : model->add<HighModelAnimatorController>();
}

void HighModelAnimatorController::SetNoOnlyHallAnim(bool yes) {
    noOnlyHallAnim = switchAnim = yes;
    nextRandomTime = 0;
    part = yes ? Part::after : Part::main;
    step();
}

void HighModelAnimatorController::Play(const std::string& stateName, int childIdx, float normalizedTime) {
    if (playable) playable->play(stateName, childIdx, normalizedTime);
}

/// From one thing to the next: how the last one ends, how the new one begins, and then that itself, until somebody
/// wants another one.
void HighModelAnimatorController::step() {
    if (!playable) {
        if (!QAVMotionModule::Instance().loadCoroutine.IsDone) return;
        playable = std::make_unique<XPlayableGraphic>(node, XPlayableStateMachine::usual(), "Idle1");
    }
    playable->update();
    const double now = Clock::real();
    if ((!switchAnim && part == Part::main) || now < nextRandomTime) return;
    std::string next;
    if (!playingConfig) {
        playingConfig = getRandomActionData();
    } else if (part == Part::main) {
        const PlayerUIAnimationConfigData* const chosen = getRandomActionData();
        if (chosen == playingConfig) return;           // it draws again in the next picture
        playingConfig = chosen;
        if (!chosen) return;
        if (chosen->limitDrag) tween::rotate(node, {0, 180, 0}, 1);
        next = chosen->CurActionPostName;
        if (!next.empty()) part = Part::after;
    }
    if (next.empty() && playingConfig) {
        const bool isReady = part == Part::before || playingConfig->PreActionName.empty();
        next = isReady ? playingConfig->ActionName : playingConfig->PreActionName;
        part = isReady ? Part::main : Part::before;
    }
    if (next.empty()) return;
    playable->play(next, 0);
    nextRandomTime = now + double(playable->length() - SyncSetting::intervalFloat());
    switchAnim = false;
}
