#pragma once
// What developers measure while a match runs:
//
//     football --play derby --collect figures
#include <map>

#include "config/table.h"
#include "match/data_collector.h"

/// How long a dribbler of side A takes to follow his stick: a row for each new direction, and one for each touch.
class DribbleDelayCollector final : public IDataCollector {
  public:
    void Collect(const GameMatch& match) override;
    /// False, with a line in the log, when it could not be written.
    bool OnEditorSave(const std::string& folder) const;
    const TableData& collected() const { return table; }

  private:
    LineData& addRow(const GameMatch& match, int player, XVector2 forward);
    TableData table{"帧数\t输入编号\t趟球球员ID\t趟球动作编号\t延迟时间\tdribbleDirection参数\t当前输入角度\t当前面向角度\r\n"
                    "int\tint\tint\tint\tint\tfloat\tfloat\tfloat\r\n"
                    "frame\tinput_num\tplayer_id\tdribble_num\tdelay_time\tdribble_dir\tinput_angle\tforward_angle"};
    XVector3 lastInputDir;
    int input_num = 0, input_frame = 0;             // directions so far; the frame from which the next touch is counted
};

/// How fast everybody runs, and where he looks: a file for each footballer.
class PlayerVelocityCollector final : public IDataCollector {
  public:
    void Collect(const GameMatch& match) override;
    bool OnEditorSave(const std::string& folder) const;

  private:
    struct data { int frame; XVector3 velocity, forward; };
    std::map<int, std::vector<data>> datas;            // by the footballers' `ID`s
};
