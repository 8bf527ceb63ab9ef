#include "core/text_template.h"

#include "core/format.h"

static constexpr std::string_view LOOPHOLDER = "#TEMP_LOOP_HOLDER#";      // stands where the loop will go

static void replaceAll(std::string& text, std::string_view key, std::string_view value) {
    if (key.empty()) return;
    for (size_t at = text.find(key); at != text.npos; at = text.find(key, at + value.size())) text.replace(at, key.size(), value);
}

/// The places of the first `from` and of the last `to` behind it; false when there are none.
static bool findPart(const std::string& text, std::string_view from, std::string_view to, size_t& begin, size_t& end) {
    begin = text.find(from);
    end = text.rfind(to);
    return !from.empty() && begin != text.npos && end != text.npos && end >= begin + from.size();
}

void XTemplate::setValue(std::string_view key, std::string_view value) { replaceAll(filled(), key, value); }

void XTemplate::setCondition(std::string_view condition, bool value) {
    keepPart(formatText("#IF_{0}#", condition), formatText("#END_{0}#", condition), value);
}

void XTemplate::keepPart(std::string_view from, std::string_view to, bool value) {
    std::string& text = filled();
    size_t begin, end;
    if (!findPart(text, from, to, begin, end)) return;
    const std::string inside = value ? text.substr(begin + from.size(), end - begin - from.size()) : "";
    text.replace(begin, end + to.size() - begin, inside);
}

bool XTemplate::beginLoop(std::string_view key) {
    size_t begin, end;
    if (!findPart(mContent, key, key, begin, end)) return false;
    mLoopTemplate_Cell = mLoopContent_Cell = mContent.substr(begin + key.size(), end - begin - key.size());
    mLoopContent_All.clear();
    mContent.replace(begin, end + key.size() - begin, LOOPHOLDER);
    return mIsLooping = true;
}

void XTemplate::nextLoop() {
    mLoopContent_All += mLoopContent_Cell;
    mLoopContent_Cell = mLoopTemplate_Cell;
}

void XTemplate::endLoop() {
    std::string all = std::exchange(mLoopContent_All, {});
    for (const std::string_view line : {"\r\n", "\n"}) {
        const std::string twice = std::string(line) + std::string(line);
        while (all.find(twice) != all.npos) replaceAll(all, twice, line);
    }
    const size_t first = std::min(all.find_first_not_of("\r\n"), all.size());
    all = all.substr(first, all.find_last_not_of("\r\n") + 1 - first);
    mIsLooping = false;
    mLoopTemplate_Cell.clear();
    mLoopContent_Cell.clear();
    setValue(LOOPHOLDER, all);
}
