#include "modules/abilities.h"

#include "config/config_reader.h"
#include "core/log.h"

void BufferModule::OnGameStart() {
    mDict_buffers.clear();
    for (BufferConfigItem& row : ConfigReader::ReadCSV<BufferConfigItem>("match/Buffer"))
        if (!mDict_buffers.insert(int{row.id}, row).second)
            throw TableError(formatText("match/Buffer: {0} stands there twice", row.id));
}

void SpmoveModule::OnGameStart() {
    mDict_spmove.clear();
    for (SpmoveConfigConfigItem& row : ConfigReader::ReadCSV<SpmoveConfigConfigItem>("match/SpmoveConfig"))
        if (row.enable) {                              // the first of an id counts
            row.Init();
            mDict_spmove.insert(int{row.id}, std::move(row));
        }
}

const SpmoveConfigConfigItem* SpmoveModule::GetConfig(int id) const {
    const SpmoveConfigConfigItem* const row = mDict_spmove.find(id);
    if (!row) writeLog(LogType::Error, formatText("出现错误：找不到特技动作配置{0}", id));
    return row;
}

void SprintSpeeds::OnGameStart() {
    rows.clear();
    for (auto& row : ConfigReader::ReadCSV<TestSprintSpeedConfigItem>("match/Practice/TestSprintSpeed"))
        rows.insert(int{row.value}, std::move(row));
}
