// For tuning: how soon free running follows its input. Rows gather while a footballer runs freely. When he does
// something else they replace those of his file, where a developer has laid one out.
#include "config/settings/switches.h"
#include "core/log.h"
#include "match/game_match.h"
#include "match/player/player.h"
#include "math/geometry2d.h"
#include "serialization/files.h"

static bool runsFreely(const Player& man) {
    using enum XGoalTypeEnum;
    // One of these three action goals is enough, but he has to be a footballer of type Player as
    // well.
    const bool runs = man.isInActionGoal(FreeMoveIdle) || man.isInActionGoal(FreeMoveTransMoves) ||
                      man.isInActionGoal(FreeMoveTurnAndRun);
    return runs && man.type == PlayerType::Player;
}

static std::string tableOf(const std::vector<FreeMoveResponseTime>& rows) {
    // The columns must stay in the order of the format below. They are parted by tabs, although
    // the file ends in .csv.
    std::string table = "帧数\t输入编号\t跑法id\tFreeMoveId\t延迟帧数\tDirection参数\tSwitchAngle参数\t当前输入角度\t当前面向角度\t\n";
    for (const FreeMoveResponseTime& r : rows)
        table += formatText("{0}\t{1}\t{2}\t{3}\t{4}\t{5}\t{6}\t{7}\t{8}\t\n", r.time, r.inputNum, r.id_moveType,
                            r.id_action, r.time_delay, r.param_direction, r.param_switchAngle, r.angle_Input,
                            r.angle_forward);
    return table;
}

// Adds a row when the direction to his run's point has changed, and writes all rows out once he
// stops running freely or the switch goes off.
void Player::recordResponse() {
    std::vector<FreeMoveResponseTime>& rows = responseData;
    if (!FuncSwitchConfig::Singleton().MakeFreeMoveResponseData || !runsFreely(*this)) {
        // The first row is a blank one, put there so that `last` exists below. A single row
        // therefore means that nothing was recorded.
        if (rows.size() <= 1) return;
        const std::string file = formatText("FreeMoveResponseData/{0}.csv", ID);
        if (XFile::Exists(file)) {
            if (XFile::WriteAllText(file, tableOf(rows))) writeLog(LogType::Log, "保存成功！");
            else writeLog(LogType::Error, "保存失败，请检查是否关闭了文档！");
        }
        // The rows go even when there was no file or writing failed, so the next spell of free
        // running starts afresh.
        rows.clear();
        return;
    }
    if (rows.empty()) rows.emplace_back();
    const FreeMoveResponseTime last = rows.back();
    const XVector2 way = motionEntity.pFreeMoveTempPoint.xz() - Position2D;
    // A direction within 3 degrees of the last one is the same input and gets no row. A zero
    // direction has no angle to compare, so the row after it is taken at once.
    if (last.dir_input != XVector2::zero && XVector2::Angle(way, last.dir_input) <= 3) return;
    const XNumber now = match->realTimePassed, angle = Math2D::Angle_Dir2Dir(XVector2::up, way);
    const bool isSameInput = isPlayerFreeMoveAction && angle == last.angle_Input;
    rows.push_back({now, last.inputNum + SyncSetting::interval, int(motionEntity.moveType), animation.hash,
                    isSameInput ? now - last.time : 0, parameter(pMoveDirection), parameter(pSwitchAngle), way, angle,
                    Math2D::Angle_Dir2Dir(XVector2::up, Forward2D)});
}
