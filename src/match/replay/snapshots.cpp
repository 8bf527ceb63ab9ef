/*
 * Keeps the ring of snapshots in order and blends two of them for a time in between. Each new
 * snapshot takes the slot after the newest, so a full ring loses its oldest. A replay asks
 * getTimeData for the two neighbours of a time and can hand them to lerp with the share it
 * returns.
 */
#include "match/replay/snapshots.h"

namespace {

/// The shorter way round. Yaws lie within half a turn.
XNumber lerpYaw(XNumber left, XNumber right, XNumber lerp) {
    // One correction by 360 is enough, as both yaws lie within 180. From 170 to -170 the
    // difference of -340 becomes 20; at 0.75 that makes 185, which comes back as -175.
    const auto within = [](XNumber yaw) { return yaw > 180 ? yaw - 360 : yaw < -180 ? yaw + 360 : yaw; };
    return within(left + within(right - left) * lerp);
}

PlayerSnapData between(const PlayerSnapData& left, const PlayerSnapData& right, XNumber lerp) {
    const auto turn = [&](XQuat48 from, XQuat48 to) { return XQuat48(XQuaternion::Lerp(from, to, lerp)); };
    PlayerSnapData made;
    made.Position3D = XVector3::Lerp(left.Position3D, right.Position3D, lerp);
    made.HipY = XNumShort(XIntMath::Lerp(left.HipY, right.HipY, lerp));
    made.Yaw = lerpYaw(left.Yaw, right.Yaw, lerp);
    for (int bone = 0; bone < PlayerSnapData::bones; ++bone)
        made.Rotations[bone] = turn(left.Rotations[bone], right.Rotations[bone]);
    made.RotationUpSpine1 = turn(left.RotationUpSpine1, right.RotationUpSpine1);
    return made;
}

}  // namespace

MatchSnapData newSnapshot() {
    MatchSnapData made;
    made.playerList.resize(22);
    return made;
}

MatchSnapData lerp(const MatchSnapData& left, const MatchSnapData& right, XNumber lerp) {
    MatchSnapData made;
    made.realTime = XIntMath::Lerp(left.realTime, right.realTime, lerp);
    made.ballpos = XVector3::Lerp(left.ballpos, right.ballpos, lerp);
    made.rotate_w = XIntMath::Lerp(left.rotate_w, right.rotate_w, lerp);
    made.teamACtrInputEnergy = XIntMath::Lerp(left.teamACtrInputEnergy, right.teamACtrInputEnergy, lerp);
    // Footballers are paired by their place in the list, so both snapshots must hold them in the
    // same order. Those that only the longer list has are left out.
    for (size_t i = 0; i < std::min(left.playerList.size(), right.playerList.size()); ++i)
        made.playerList.push_back(between(left.playerList[i], right.playerList[i], lerp));
    made.referees = between(left.referees, right.referees, lerp);
    made.leftLinesman = between(left.leftLinesman, right.leftLinesman, lerp);
    made.rightLinesman = between(left.rightLinesman, right.rightLinesman, lerp);
    return made;
}

MatchSnapData& SnapManager::next() {
    count = std::min(count + 1, size());
    // From the -1 of an empty ring this gives slot 0.
    curIdx = (curIdx + 1) % size();
    return datas[curIdx];
}

std::optional<SnapPair> SnapManager::getTimeData(XNumber time) const {
    if (count < 1 || time < beginTime || time > endTime) return {};
    const MatchSnapData* left = nullptr;
    for (int step = 0; step < count; ++step) {
        const MatchSnapData& snap = datas[(oldest() + step) % size()];
        if (snap.realTime == time) return SnapPair{&snap, &snap, 0};
        if (snap.realTime > time) {
            if (!left || time < left->realTime) return {};
            // The divisor is above 0, since the left time is below the wanted one and this one
            // above it. With 10.0 and 10.5 around 10.2 the share is 0.4. The pointers lead into
            // the ring, so a later setSnap may overwrite what they show.
            return SnapPair{left, &snap, (time - left->realTime) / (snap.realTime - left->realTime)};
        }
        left = &snap;
    }
    return {};
}

void SnapManager::setSnapDatas(std::vector<MatchSnapData> snapDatas) {
    datas = std::move(snapDatas);
    count = size();
    // With the last slot as the newest, oldest() gives 0, the start of the clip.
    curIdx = count - 1;
    beginTime = datas.front().realTime;
    endTime = datas.back().realTime;
}

void SnapManager::release() {
    callback = nullptr;
    for (MatchSnapData& snap : datas) snap.realTime = 0;
    count = 0;
    curIdx = -1;
    beginTime = endTime = 0;
}
