#pragma once
// A clip was recorded in another match, on either half, with other men. It is made to fit before it is played.
#include "football/coach.h"
#include "math/vectors.h"

struct CGameMatch;
struct CoachPlaybackConf;
struct CoachRecordInfo;
struct CoachRecorderConfigItem;
struct SnapManager;

/// All that is in the ring, as if it had happened on the other side of the pitch, or towards the other goal.
void MirrorHD(SnapManager& clip, coach::HDMirrorType type);
XVector3 MirrorHDPos(coach::HDMirrorType type, XVector3 place);

/// Puts the match's `playerList` into the order of the clip, in which it then stays. Whom the script means gets the
/// part of who did the same in the clip.
void fixHDPlayerSort(CGameMatch& match, const CoachRecorderConfigItem& clip, const CoachPlaybackConf& playback);

/// Those who play their parts may be taller: the ball's way bends so that it meets them. Kicks are those of `info`.
void FixHDBallPath(const CGameMatch& match, SnapManager& clip, const CoachRecordInfo& info);
