#include "tools/collectors.h"

#include "config/settings/login.h"
#include "config/tables/dribble.h"
#include "core/date_text.h"
#include "football/sync_setting.h"
#include "match/game_match.h"
#include "match/team/match_team.h"
#include "match/touches/area_checker.h"
#include "math/geometry2d.h"
#include "serialization/files.h"

static XNumber angleOf(XVector2 direction) { return Math2D::Angle_Dir2Dir(direction, XVector2::up); }

LineData& DribbleDelayCollector::addRow(const GameMatch& match, int player, XVector2 forward) {
    LineData& row = table.AddNewLine();
    row.set("frame", match.FrameIndex);
    row.set("input_num", input_num);
    row.set("player_id", player);
    row.set("input_angle", angleOf(lastInputDir.xz()));
    row.set("forward_angle", angleOf(forward));
    return row;
}

static bool hasJustTouched(const GameMatch& match, const Player& player) {
    using enum XGoalTypeEnum;
    if (player.executionCom.lastExcuteTime != match.realTimePassed) return false;
    return std::ranges::any_of(std::array{DribbleKick, DribbleCloseDefencer, DribbleProtect, DribbleCloseLine},
                               [&](XGoalTypeEnum goal) { return player.isInActionGoal(goal); });
}

void DribbleDelayCollector::Collect(const GameMatch& match) {
    constexpr XNumber sameDirection = 3;               // degrees
    std::vector<const Player*> dribblers;
    for (const Player* player : match.TeamA->playerList)
        if (player->Goal() == XGoalHeadTypeEnum::Top_GetBall) dribblers.push_back(player);
    for (const Player* player : dribblers) {
        const XVector3 direction = player->inputWorldDirection();
        if (lastInputDir != XVector3::zero && direction != XVector3::zero &&
            XVector3::Angle(lastInputDir, direction) < sameDirection)
            continue;
        ++input_num;
        input_frame = match.FrameIndex;
        lastInputDir = direction;
        addRow(match, player->ID, player->Forward2D);
    }
    for (const Player* player : dribblers) {
        if (!hasJustTouched(match, *player)) continue;
        const Area3DChecker_Dribble& touch = *player->A3DChecker_Dribble;
        LineData& row = addRow(match, player->ID, player->Forward2D);
        if (touch.DribbleCfg) row.set("dribble_num", touch.DribbleCfg->id);
        row.set("delay_time", SyncSetting::interval * (match.FrameIndex - input_frame));
        row.set("dribble_dir", touch.Direction);
        input_frame = match.FrameIndex;
    }
}

bool DribbleDelayCollector::OnEditorSave(const std::string& folder) const {
    std::string text = table.Serialize();
    for (size_t at = 0; (at = text.find('\n', at)) != text.npos; at += 2) text.replace(at, 1, "\r\n");
    return XFile::WriteAllText(folder + "/DribbleDelayCollector.csv", text);
}

void PlayerVelocityCollector::Collect(const GameMatch& match) {
    for (const Player* player : match.playerList)
        datas[player->ID].push_back({match.FrameIndex, player->motionEntity.playerRealVelocity, player->forward()});
}

bool PlayerVelocityCollector::OnEditorSave(const std::string& folder) const {
    const std::string run = formatText("{0}/playerVelocity/{1}_{2}/", folder,
                                       LoginConfig::Singleton().GetSVNRevision(), dateText("MM_dd_HH_mm_ss"));
    bool isWritten = true;
    for (const auto& [id, frames] : datas) {
        std::string text = "frame\tspeed\tVx\tVy\tVz\tFx\tFy\tFz\r\n";
        for (const auto& [frame, v, f] : frames)
            text += formatText("{0}\t{1}\t{2}\t{3}\t{4}\t{5}\t{6}\t{7}\r\n", frame, v.magnitude(), v.x, v.y, v.z, f.x,
                               f.y, f.z);
        isWritten &= XFile::WriteAllText(formatText("{0}{1}.csv", run, id), text);
    }
    return isWritten;
}
