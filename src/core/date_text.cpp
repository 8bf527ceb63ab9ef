#include "core/date_text.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <ctime>

using namespace std::chrono;

static std::string digits(int64_t value, size_t atLeast) {
    const std::string text = std::to_string(value);
    return std::string(atLeast - std::min(atLeast, text.size()), '0') + text;
}

/// Names of days and months, "AM" and "PM", by the pattern of the C library.
static std::string named(const char* pattern, const std::tm& local) {
    std::array<char, 64> text{};
    return {text.data(), std::strftime(text.data(), text.size(), pattern, &local)};
}

/// What so many of one letter stand for; the letters themselves if they stand for nothing.
static std::string part(char letter, size_t count, const std::tm& local, nanoseconds fraction) {
    const size_t two = std::min<size_t>(count, 2);
    switch (letter) {
        case 'd':
            return count < 3 ? digits(local.tm_mday, count) : named(count == 3 ? "%a" : "%A", local);
        case 'M':
            return count < 3 ? digits(local.tm_mon + 1, count) : named(count == 3 ? "%b" : "%B", local);
        case 'y':
            return digits(count < 3 ? local.tm_year % 100 : local.tm_year + 1900, count);
        case 'H':
            return digits(local.tm_hour, two);
        case 'h':
            return digits((local.tm_hour + 11) % 12 + 1, two);
        case 'm':
            return digits(local.tm_min, two);
        case 's':
            return digits(local.tm_sec, two);
        case 'f':
            return digits(fraction.count(), 9).substr(0, count);
        case 't':
            return named("%p", local).substr(0, two);
        case 'z': {
            const int64_t minutes = std::abs(local.tm_gmtoff) / 60;
            return (local.tm_gmtoff < 0 ? "-" : "+") + digits(minutes / 60, two) +
                   (count < 3 ? "" : ":" + digits(minutes % 60, 2));
        }
        default:
            return std::string(count, letter);
    }
}

std::string dateText(std::string_view pattern, system_clock::time_point when) {
    const std::time_t second = system_clock::to_time_t(floor<seconds>(when));
    std::tm local{};
    localtime_r(&second, &local);
    std::string text;
    while (!pattern.empty()) {
        const char letter = pattern[0];
        size_t taken = 1;
        if (letter == '\\') {
            text += pattern.substr(1, 1);
            taken = 2;
        } else if (letter == '\'' || letter == '"') {
            const size_t end = std::min(pattern.find(letter, 1), pattern.size());
            text += pattern.substr(1, end - 1);
            taken = end + 1;
        } else {
            taken = std::min(pattern.find_first_not_of(letter), pattern.size());
            text += part(letter, taken, local, when - floor<seconds>(when));
        }
        pattern.remove_prefix(std::min(taken, pattern.size()));
    }
    return text;
}
