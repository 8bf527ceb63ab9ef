#pragma once
// The last 45 seconds of a match, as they were seen. Replays show them again; nothing is computed anew.
#include <functional>

#include "football/snapshots.h"

/// Two neighbouring snapshots, and how far a time lies between them.
struct SnapPair {
    const MatchSnapData *left, *right;
    XNumber lerp;                                      ///< 0 at the left one; it is both for its own time
};

/// Room for a snapshot of 22 footballers, which can then be filled again and again.
MatchSnapData newSnapshot();
/// Between two snapshots. 0 gives the left one.
MatchSnapData lerp(const MatchSnapData& left, const MatchSnapData& right, XNumber lerp);

/// A ring that the match fills once a frame, without allocating. Whoever reads a stored clip puts it here instead.
struct SnapManager {
    static constexpr int capacity = 900;

    SnapManager() : datas(capacity, newSnapshot()) {}
    explicit SnapManager(std::vector<MatchSnapData> clip) { setSnapDatas(std::move(clip)); }

    std::vector<MatchSnapData> datas;
    int count = 0;                                     ///< how many of them hold something
    int curIdx = -1;                                   ///< the newest
    XNumber beginTime, endTime;                        ///< of the oldest and the newest, by match time
    std::function<void(const MatchSnapData&)> callback;   ///< gets every new one

    /// `take` overwrites a snapshot with the match as it stands.
    template <class Take> void setSnap(Take&& take) {
        MatchSnapData& snap = next();
        take(snap);
        endTime = snap.realTime;
        beginTime = datas[oldest()].realTime;
        if (callback) callback(snap);
    }
    /// Nothing outside the times that it holds.
    std::optional<SnapPair> getTimeData(XNumber time) const;
    /// A whole clip in place of the ring; it must not be empty.
    void setSnapDatas(std::vector<MatchSnapData> snapDatas);
    void release();                                    ///< empties it and keeps its memory

  private:
    MatchSnapData& next();
    int size() const { return int(datas.size()); }
    int oldest() const { return count < size() ? 0 : (curIdx + 1) % size(); }
};
