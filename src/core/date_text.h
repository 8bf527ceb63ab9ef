#pragma once
// Local dates and times as texts: dateText("yyyy_MM_dd"), dateText("HH:mm:ss:fff").
#include <chrono>
#include <string>
#include <string_view>

/// Letters stand for parts: d day (ddd, dddd its name), M month (MMM, MMMM), y year, H hour, h of twelve with t for AM
/// and PM, m minute, s second, f its fraction, z the time zone. As many letters, as many digits: "yyyy_MM_dd". All else
/// stands for itself, as does what is quoted or behind a "\".
std::string dateText(std::string_view pattern,
                     std::chrono::system_clock::time_point when = std::chrono::system_clock::now());
