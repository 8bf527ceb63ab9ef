#pragma once
#include "config/setting.h"

/// The Redis server that hands out matches to play again. Its address may also come with the command line.
struct VerifyConfig : XBaseLocalSetting<VerifyConfig> {
    std::string ip = "127.0.0.1";
    int port = 6380;
    int bufferSize = 2 << 20;                          ///< bytes that a job may have
    FIELDS(VerifyConfig, ip, port, bufferSize)
};
