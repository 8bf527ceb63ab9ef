#include "core/date_text.h"

#include <ctime>

std::string dateText(std::string_view pattern, std::chrono::system_clock::time_point when) {
    using namespace std::chrono;
    const std::time_t second = system_clock::to_time_t(floor<seconds>(when));
    std::tm local{};
    localtime_r(&second, &local);
    const struct { std::string_view letters; int value; } parts[] = {
        {"yyyy", local.tm_year + 1900}, {"MM", local.tm_mon + 1}, {"dd", local.tm_mday}, {"HH", local.tm_hour},
        {"mm", local.tm_min}, {"ss", local.tm_sec},
        {"fff", static_cast<int>(duration_cast<milliseconds>(when - floor<seconds>(when)).count())}};
    std::string text;
    while (!pattern.empty()) {
        size_t taken = 1;
        for (const auto& [letters, value] : parts) {
            if (!pattern.starts_with(letters)) continue;
            const std::string digits = std::to_string(value);
            text.append(letters.size() - std::min(letters.size(), digits.size()), '0').append(digits);
            taken = letters.size();
            break;
        }
        if (taken == 1) text += pattern[0];            // no part has a single letter
        pattern.remove_prefix(taken);
    }
    return text;
}
