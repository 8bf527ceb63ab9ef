#include "animation/motions.h"

#include "animation/motion_files.h"
#include "core/log.h"
#include "serialization/data_files.h"

void QAVMotionModule::OnGameStart() {
    loadCoroutine.IsDone = hasFailed = false;
    start(load());
}

Routine QAVMotionModule::load() {
    try {
        co_await loadQAVMotion(DataFiles::loadLz4Bytes, controller);
        loadCoroutine.IsDone = true;
    } catch (...) {
        logCurrentException("reading the motion set");
        hasFailed = true;
    }
}

Routine QAVMotionModule::loaded() const {
    co_await until([this] { return !isLoading(); });
    if (hasFailed) throw std::runtime_error("no match without the motion set, which cannot be read");
}

Owned<QAVAvatar> QAVMotionModule::loadAvatar(int id, const XNumber& matchTime) const {
    if (!controller) throw std::logic_error("nobody can be made before the motion set has been read");
    return makeOwned<QAVAvatar>(id, *controller, matchTime);
}

std::optional<QAVMotionModule::FitData> QAVMotionModule::GetFitData(int hash) const {
    const QAVBlendState* const state = controller->GetState(hash);
    if (!state) return {};
    return FitData{state->LFoot, state->RFoot, state->HipY, state->Speed};
}
