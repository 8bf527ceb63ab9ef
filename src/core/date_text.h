#pragma once
// Local dates and times as texts: dateText("yyyy_MM_dd"), dateText("HH:mm:ss:fff").
#include <chrono>
#include <string>
#include <string_view>

/// yyyy, MM, dd, HH, mm, ss and fff (thousandths) stand for their parts, with leading zeros; all else for itself.
std::string dateText(std::string_view pattern,
                     std::chrono::system_clock::time_point when = std::chrono::system_clock::now());
