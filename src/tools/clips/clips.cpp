#include "tools/clips/clips.h"

#include <stdexcept>

#include "coach/match/clip_fitting.h"
#include "config/table.h"
#include "config/tables/coach.h"
#include "football/coach_records.h"
#include "match/ball/football.h"
#include "match/headless/played_match.h"
#include "match/kinds/set_up.h"
#include "match/replay/clip_files.h"
#include "match/replay/coach_recorder.h"
#include "match/replay/snapshots.h"
#include "match/team/match_team.h"
#include "serialization/data_files.h"

/// Side A takes it, some way before their goal or where the ball goes out there.
static void giveSetPiece(GameMatch& match, MatchStateEnum piece, int frame) {
    constexpr int shootingDistance = 26, goalLine = 49;
    const int along = piece == MatchStateEnum::eCornerKick ? goalLine : shootingDistance, across = frame * 7 % 25 - 12;
    const RunningMatch running(match);
    const XVector3 place{match.TeamA->isLeft() ? along : -along, 0, across};
    match.ball->LastOutPosition = place;
    match.changeStateNoDead(piece, TeamCamp::A, place);
}

void recordClips(const std::string& of, int seed, const std::string& folder, std::optional<MatchStateEnum> piece) {
    MatchInfo setUp = readSetUp(of);
    setUp.pRandomSeed = seed;
    setUp.skipOpenShow = false;
    PlayedMatch played(std::move(setUp));
    played.match.coachRecorder = makeOwned<CoachRecorder>(played.match, folder);
    played.frame.TeamAInputs = played.frame.TeamBInputs = FrameInput{};        // who is there wants to see everything
    constexpr int longest = 60'000;
    constexpr XNumber between = 5;                     // seconds of open play
    for (int frame = 0; frame < longest && !played.match.over; ++frame) {
        GameMatch& match = played.match;
        const bool isOpenPlay = match.GameStateType() == MatchStateEnum::eRunning && match.playMode == PlayMode::Normal;
        if (piece && isOpenPlay && match.realTimePassed - match.lastMatchStateChangedTime > between) giveSetPiece(match, *piece, frame);
        played.step();
    }
}

namespace {

using Row = CoachRecorderConfigItem;

std::vector<Row> rowsOf(const std::string& file) {
    return parseTable<Row>(XFile::ReadAllText(file).value_or(""), file);
}

/// Where ball and men are at its start when it is shown in the mirror.
Row mirrored(Row row, coach::HDMirrorType type) {
    for (XVector2* const place : {&row.ball_pos, &row.key0_pos, &row.key1_pos, &row.key2_pos, &row.key3_pos})
        *place = MirrorHDPos(type, place->x0z()).xz();
    return row;
}

}  // namespace

void keepClip(const std::string& folder, const std::string& name, const std::string& keptAs, std::vector<int> cameras) {
    const std::string file = folder + name + ".snap";
    auto clip = loadRecordedClip(file);
    const std::vector<Row> recorded = rowsOf(folder + "config.csv");
    const auto found = std::ranges::find(recorded, name, &Row::name);
    if (!clip || found == recorded.end()) throw std::runtime_error(file + " is no recorded clip");

    const std::string data = ResPath::ResEditor, table = data + "config/coach/CoachRecorder.csv";
    std::vector<Row> rows = rowsOf(table);
    std::erase_if(rows, [&](const Row& row) { return row.name == keptAs; });
    Row row = *found;
    row.name = keptAs;
    row.cameraType = std::move(cameras);
    using enum coach::HDMirrorType;
    // Coach matches take it that side A defends the left goal. After half-time it was the other one.
    if (clip->SnapDatas.front().playerList.front().Position3D.x > 0) {
        SnapManager turned(std::move(clip->SnapDatas));
        MirrorHD(turned, Symmetry);
        clip->SnapDatas = std::move(turned.datas);
        row = mirrored(std::move(row), Symmetry);
    }
    for (const coach::HDMirrorType type : {None, UpDown, LeftRight, Symmetry}) {
        rows.push_back(mirrored(row, type));
        rows.back().mirror_type = int(type);
    }
    if (!writePlayedClip(data + "coachrhds/" + keptAs + ".snap", *clip) || !XFile::WriteAllText(table, tableText(rows)))
        throw std::runtime_error("cannot write " + keptAs);
}
