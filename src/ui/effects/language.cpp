/*
 * Asks the script module for translated texts, fonts and the language, and switches nodes on or
 * off by language, edition, region and shop. Where the scripts give no answer, texts stay as they
 * came in. localizeTemplate() treats a whole tree of nodes at once, while the components act when
 * they come to life. Visibility is decided just once for each component: setRegion() only stores
 * its value, so it must come before the nodes that depend on it are created.
 */
#include "ui/effects/language.h"

#include <map>

#include "engine/ui_controls.h"
#include "platform/sdk.h"
#include "scripting/lua_helper.h"
#include "scripting/script.h"
#include "ui/widgets/gates.h"

using engine::Asset;
using engine::Font;
using engine::Handle;
using engine::Node;

static constexpr const char* service = "MultiLanguage";

// Empty texts do not reach the scripts. Without an answer the content itself comes back, so a
// missing translation shows its key.
static std::string translated(const char* function, const std::string& content) {
    return content.empty() ? "" : callService<std::string>(service, function, content).value_or(content);
}
std::string MultiLanguageTextHelper::translate(const std::string& content) { return translated("translate", content); }
std::string MultiLanguageTextHelper::translateServerCfg(const std::string& content) { return translated("translateServerCfg", content); }
void MultiLanguageTextHelper::vlSetSdkLanguage() { callService(service, "vlSetSdkLanguage"); }
// Until the scripts are loaded this is false, so ZhcnVisible then shows the objects that are meant
// for all others.
bool MultiLanguageTextHelper::isZHCN() { return LuaHelper::loaded && callService<bool>(service, "isZHCN").value_or(false); }

Asset<Font> MultiLanguageTextHelper::getUsedLanguageFont() {
    static std::map<std::string, Asset<Font>> languageFontDict;        // with those that could not be loaded, which are asked for once
    const std::string name = callService<std::string>(service, "CSGetUsedFontName").value_or("");
    if (name.empty()) return {};
    // The name is asked for on each call and is the key here, so another language gets its own
    // entry. A failed load leaves an empty one, which keeps the error from being logged again.
    const auto [place, isNew] = languageFontDict.try_emplace(name);
    if (isNew && !(place->second = engine::load<Font>(name))) XLogger::LogErrorFormat("there is no font {0}", name);
    return place->second;
}

void MultiLanguageTextHelper::created() {
    if (const Handle<engine::Label> target = node->get<engine::Label>()) target->text = translate(target->text);
}

void localizeTemplate(Handle<Node> instance) {
    const std::vector<Handle<engine::Label>> labels = instance->all<engine::Label>(engine::Inactive::see);
    const Asset<Font> font = labels.empty() ? Asset<Font>() : MultiLanguageTextHelper::getUsedLanguageFont();
    for (const Handle<engine::Label>& label : labels) {
        if (font) label->font = font;
        // A label with a LocalizedText beside it still gets the font, but its text is left to that
        // component.
        if (!label->text().empty() && !label->node->get<LocalizedText>()) label->text = MultiLanguageTextHelper::translate(label->text);
    }
    for (const Handle<engine::ChoiceBox>& box : instance->all<engine::ChoiceBox>(engine::Inactive::see)) {
        std::vector<engine::ChoiceOption> options = box->options;
        for (engine::ChoiceOption& option : options) option.text = MultiLanguageTextHelper::translate(option.text);
        box->options = options;
    }
}

// ---- who sees what ----

void ZhcnVisible::started() {
    const bool isZhcn = MultiLanguageTextHelper::isZHCN();
    for (const VisibleData& data : datas) if (data.target) data.target->setActive(data.needZhcn == isZhcn);
}

/// Whether a list with commas between its entries has this one.
static bool lists(std::string_view list, std::string_view entry) {
    // Entries are compared whole, so "1" is not found in "10,12". For "tw" in "cn,tw" the first
    // pass compares "cn" from 0 to 2, the second "tw" from 3 to 5. The last entry has no comma
    // after it, hence the cut to the list's size.
    for (size_t from = 0, end; from <= list.size(); from = end + 1) {
        end = std::min(list.find(',', from), list.size());
        if (list.substr(from, end - from) == entry) return true;
    }
    return false;
}

bool UIVisible::isSeen(const VisibleData& data) {
    const std::string& edition = SdkManager::edition();
    // Counts only if both regions are known. With region "cn,tw", regionMatchPass false and a
    // player in "tw", true differs from false and the object is hidden.
    if (!data.region.empty() && !currentRegion.empty() && lists(data.region, currentRegion) != data.regionMatchPass) return false;
    if (data.visibileType == GameID::Kp27 && edition != "kp27") return false;
    if (data.visibileType == GameID::Kp27xe && edition != "kp27xe") return false;
    if (data.visiblePlantform == Plantform::iOS) return false;
    if (edition != "kp27" || !data.appChannelData || data.appChannelData->appChannels.empty()) return true;
    const AppChannel& shops = *data.appChannelData;
    const std::string shop = SdkManager::getAppChannel();
    // An unknown shop counts as not listed: it hides what is for the listed shops and shows what
    // is for all others.
    const bool isListed = !shop.empty() && std::ranges::find(shops.appChannels, shop) != shops.appChannels.end();
    return isListed == shops.visible;
}

void UIVisible::created() {
    // An object that stands in several entries ends up as the last of them says.
    for (const VisibleData& data : datas)
        for (const Handle<Node>& object : data.gameobjects) if (object) object->setActive(isSeen(data));
}
