#include "ui/windows/guidance.h"

#include <charconv>

#include "core/log.h"
#include "net/protocol/achievement_messages.h"
#include "net/services/online.h"
#include "net/transport/talk.h"
#include "serialization/action.h"
#include "ui/framework/windows.h"
#include "ui/windows/notices.h"

static constexpr const char* lobby = "UI/Main/MainWindow";
static Windows* windows() { return dynamic_cast<Windows*>(&UIManager::Singleton()); }

void GuidanceModule::OnGameStart() {
    if (GameOnlineManager::MainConnection)
        talk::listen<msg_struct::S2CQueryAchievedStages>(*GameOnlineManager::MainConnection, [this](const auto&) { stageDataInited = true; });
}

void GuidanceModule::OnLogOut() {
    stageDataInited = false;
    if (Windows* const all = windows()) all->RemoveWindowVisibleTask(lobby);
}

bool GuidanceModule::CheckHallGuide(float delay) {
    if (const std::optional<bool> begins = callService<bool>(service, "CheckHallGuide", delay)) return *begins;
    if (!NoticeModule::Instance().ShowNoticeWindow())  // then when the lobby is at the front
        if (Windows* const all = windows()) all->AddWindowVisibleTask(lobby, [] { NoticeModule::Instance().ShowNoticeWindow(); });
    return false;
}

void GuidanceModule::GetFirstOpenGuide(const std::string& winName,
                                       const std::function<void(int, const std::string&, const std::string&)>& action) const {
    using Guides = std::vector<std::vector<std::string>>;
    runGuarded("GetFirstOpenGuide", [&] {
        for (const auto& guide : ask("GetFirstOpenGuide", Guides(), winName.substr(winName.rfind('/') + 1)))
            action(std::stoi(guide.at(0)), guide.at(1), guide.at(2));
    });
}

void GuidanceModule::ShowSummarize(int summaryId, const std::function<void()>& goOn) const { tell("ShowSummarize", summaryId, Action(goOn)); }

std::optional<function_openConfigItem> GuidanceModule::getFunctionOpenConfig(int functionId) const {
    const std::string json = ask("CSGetFunctionOpenConfig", std::string(), functionId);
    if (json.empty()) return {};
    return XJsonUtility::FromJson<function_openConfigItem>(json, "what unlocks a function");
}

// ---- the text of a step ----

std::string GuideContent::part(size_t index) const {
    size_t from = 0;
    for (; index > 0; --index) {
        from = content.find(';', from);
        if (from++ == content.npos) return "";
    }
    return content.substr(from, content.find(';', from) - from);
}

std::vector<std::string> GuideContent::extraWindowParams() const {
    std::vector<std::string> params;
    if (type == GuideEnum::ExtraWindow)
        for (size_t i = 1; i <= size_t(std::ranges::count(content, ';')); ++i) params.push_back(part(i));
    return params;
}

std::string GuideContent::guideWindowName() const {
    if (type == GuideEnum::ExtraWindow) return "";
    const std::string place = part(1);
    return type == GuideEnum::Arrow ? place.substr(0, place.find('/')) : place;
}
std::string GuideContent::componentPath() const {
    const std::string place = part(1);
    const size_t slash = place.find('/');
    return type == GuideEnum::Arrow && slash != place.npos ? place.substr(slash + 1) : "";
}

int GuideContent::number(const std::string& text) {
    int value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() ? value : 0;
}
vec2 GuideContent::offset(size_t index) const {
    const std::string both = part(index);
    const size_t comma = std::min(both.find(','), both.size());
    return {float(number(both.substr(0, comma))), float(number(both.substr(std::min(comma + 1, both.size()))))};
}
