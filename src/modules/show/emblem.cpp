#include "modules/show/emblem.h"

#include "config/cells.h"
#include "config/settings/presentation.h"
#include "core/colour_text.h"
#include "core/tasks.h"
#include "football/lobby_teams.h"
#include "net/http/request.h"
#include "resources/pictures.h"
#include "resources/settings.h"

using Texture2D = ResManger::Texture;

// ---- any emblem ----

int TeamEmblemModule::getNearSize(int size) {
    int nearest = 0, distance = 9999;
    for (const int one : sizeArr)
        if (std::abs(one - size) < distance) nearest = one, distance = std::abs(one - size);
    return nearest;
}

TeamEmblemModule::Colours TeamEmblemModule::transColorArr(Colours colorArr) {
    if (colorArr.size() == 2) colorArr.push_back(colorArr[0]);
    return colorArr;
}

/// Layers are painted on nothing, so their edges come out dark: an edge has the colour of what it bounds, only thinner.
static void clearEdges(const Texture2D& picture) {
    std::vector<Colour> pixels = picture->pixels();
    for (Colour& pixel : pixels)
        if (pixel.a > 0 && pixel.a < 1) pixel = (pixel * (1 / pixel.a)).withAlpha(pixel.a);
    picture->setBlock(0, 0, picture->width(), picture->height(), pixels);
}

Texture2D TeamEmblemModule::layer(const char* folder, const std::string& name, const Colours& colours, int size, const char* label) {
    const std::string path = folder + name + std::to_string(size);
    Texture made;
    const std::optional<Bytes> file = ResManger::loadTeamEmblem(path);
    if (!file) return XLogger::LogErrorFormat("there is no emblem {0}", path), made;
    runGuarded(path, [&] {
        const XTexture2D picture(*file);
        made = newPicture(size, size, label);
        made->wrap = engine::Wrap::clamp;
        picture.parseWithA(made, transColorArr(colours));
        clearEdges(made);
    });
    return made;
}

Texture2D TeamEmblemModule::loadEmblemfloor(const std::string& floorName, const std::string& patternName, const Colours& floorColorList,
                                            const Colours& patternColorList, int size, int xoffSet, int yOffset, float scale, bool needUncompressedColor) {
    const int width = getNearSize(size);
    const Texture floor = layer(OutFilePathofFloor, floorName, floorColorList, width, "TeamEmblemModule 42");
    if (!floor) return {};
    if (const Texture pattern = layer(OutFilePathofPattern, patternName, patternColorList, width, "TeamEmblemModule 52")) {
        const std::vector<Colour> before = floor->pixels();
        Texture2DExtension::combinewithAWithScale(floor, pattern, xoffSet + pattern->width() / 2, yOffset + pattern->height() / 2, scale, false);
        // Where the pattern's edge is thin, the floor is still there: no shirt may show through.
        std::vector<Colour> after = floor->pixels();
        for (size_t i = 0; i < after.size(); ++i) after[i].a = std::max(after[i].a, before[i].a);
        floor->setBlock(0, 0, width, width, after);
    }
    Texture2DExtension::cleanBorder(floor);
    if (needUncompressedColor) return floor;
    floor->compress();
    floor->apply();
    return floor;
}

Texture2D TeamEmblemModule::loadEmblemFloorOrpattern(const std::string& fileName, const Colours& floorColorList, int type, int size) {
    const Texture made = layer(type == 1 ? OutFilePathofFloor : OutFilePathofPattern, fileName, floorColorList, getNearSize(size), "TeamEmblemModule 95");
    if (made) made->apply();
    return made;
}

Texture2D TeamEmblemModule::GetTeamEmblemTexture2D(const std::string& fileName) { return GetTexture2D(fileName); }

/// Colours that nobody has chosen are those with which the lobby knows the emblem.
Texture2D TeamEmblemModule::compose(const EmblemInfo& emblem, int floorId, int patternId, bool needUncompressedColor, const char* label) const {
    const EmblemConfigData floor = GetEmblemConfigByIdAndType(floorId, 1), pattern = GetEmblemConfigByIdAndType(patternId, 2);
    if (floor.resource.empty()) return {};             // nobody knows any emblems
    const EmblemTeamConfigData usual = emblem.floorColor.empty() || emblem.patternColor.empty() ? getEmblemConfigById(emblem.emblemID) : EmblemTeamConfigData();
    const std::vector<std::string_view> place = splitAt(floor.deviant, ';');
    if (place.size() < 3) XLogger::LogErrorFormat("the emblem's floor {0} does not say where its pattern lies: {1}", floorId, floor.deviant);
    const auto number = [&](size_t i, float otherwise) { return i < place.size() ? std::strtof(std::string(place[i]).c_str(), nullptr) : otherwise; };
    const Texture made = loadEmblemfloor(floor.resource, pattern.resource, emblem.floorColor.empty() ? usual.floorColor : emblem.floorColor,
                                         emblem.patternColor.empty() ? usual.patternColor : emblem.patternColor, 256,
                                         int(number(0, 0)), int(number(1, 0)), number(2, 1), needUncompressedColor);
    if (made) made->name = label;
    return made;
}

Texture2D TeamEmblemModule::GetTeamEmblemTexture2D(const EmblemInfo& emblem) const {
    constexpr int ownLayers = 1, usual = 2;
    if (emblem.emblemType == usual) return compose(emblem, 0, 0, false, "EmblemInfo 116");
    if (emblem.emblemType != ownLayers) return {};
    const std::string icon = emblem.emblemIcon.empty() ? getEmblemConfigById(emblem.emblemID).icon_emblem : emblem.emblemIcon;
    return icon.empty() ? compose(emblem, emblem.floorId, emblem.patternId, false, "EmblemInfo 109") : GetTexture2D(icon);
}

Texture2D TeamEmblemModule::GetTeamGuildEmblemTexture2D(const EmblemInfo& emblem) const {
    const bool hasLayers = emblem.floorId >= 1;
    if (hasLayers && !emblem.emblemIcon.empty()) return GetTexture2D(emblem.emblemIcon);
    const std::string icon = getEmblemConfigById(emblem.emblemID).icon_emblem;
    return icon.empty() ? compose(emblem, hasLayers ? emblem.floorId : 0, hasLayers ? emblem.patternId : 0, false, "EmblemInfo 109") : GetTexture2D(icon);
}

Texture2D TeamEmblemModule::GetCommonGuildEmblem(const common::TeamEmblem& guildEmblem) {
    return callService<Texture2D>("GuildService", "GetGuildEmblem", guildEmblem).value_or(nullptr);
}

// ---- the user's own ----

void TeamEmblemModule::OnLogin(const SimplePlayerData& loginData) {
    onGameStartCor();
    const int id = loginData.defaultTeamEmbleId;
    teamEmblemInfo.setProperty({.emblemID = id, .emblemType = loginData.defaultTeamEmbleType,
                                .floorId = loginData.defaultTeamEmbleFloorID, .floorColor = ColorExtension::parseInt(loginData.defaultTeamFloorColor),
                                .patternId = loginData.defaultTeamEmblePatternID, .patternColor = ColorExtension::parseInt(loginData.defaultTeamPatternColor),
                                .emblemIcon = getEmblemConfigById(id).icon_emblem});
    usedCustomTeamEmblem = nullptr;
    GetUsedTeamEmblemTexture2D();
}

Texture2D TeamEmblemModule::paintOwn() const {
    const EmblemInfo& emblem = teamEmblemInfo.getProperty();
    if (emblem.emblemIcon.empty()) return compose(emblem, emblem.floorId, emblem.patternId, true, "TeamEmblemModule 504");
    const Texture icon = GetTexture2D(emblem.emblemIcon);
    if (!icon) return {};
    const Texture own = Texture2DExtension::copy(icon, false);                   // which later emblems are painted into
    own->name = "TeamEmblemModule 483";
    return own;
}

Texture2D TeamEmblemModule::GetUsedTeamEmblemTexture2D() {
    if (teamEmblemInfo.getProperty().emblemType == 2) return {};
    if (usedCustomTeamEmblem) return usedCustomTeamEmblem;
    usedCustomTeamEmblem = paintOwn();
    if (usedCustomTeamEmblem) usedCustomTeamEmblem->apply();
    generateSmallEmble();
    return usedCustomTeamEmblem;
}

void TeamEmblemModule::setSelfEmblemInfoById(const msg_struct::S2CSetDefaultTeamEmblem& msg) {
    if (msg.Ret != 0) return;
    const EmblemConfigNew emblem = ask<EmblemConfigNew>("setSelfEmblemInfoById", msg.ID);
    teamEmblemInfo.setProperty({.emblemID = msg.ID, .floorId = emblem.floorID, .floorColor = emblem.floorColor, .patternId = emblem.patternID,
                                .patternColor = emblem.patternColor, .emblemIcon = getEmblemConfigById(msg.ID).icon_emblem});
    repaint();
}

void TeamEmblemModule::S2CSaveCustomTeamEmblem(const msg_struct::S2CSaveCustomTeamEmblem& msg) {
    if (msg.Ret != 0 || !msg.Emblem || msg.Emblem->ID != teamEmblemInfo.getProperty().emblemID) return;
    const common::TeamEmblem& emblem = *msg.Emblem;
    teamEmblemInfo.setProperty({.emblemID = emblem.ID, .floorId = emblem.FloorID, .floorColor = ColorExtension::parseInt(emblem.FloorColor),
                                .patternId = emblem.PatternID, .patternColor = ColorExtension::parseInt(emblem.PatternColor)});
    repaint();
}

/// In place, since windows already show it.
void TeamEmblemModule::repaint() {
    const Texture painted = usedCustomTeamEmblem ? paintOwn() : nullptr;
    if (painted) {
        const Texture fitting = Texture2DExtension::resizeBilinear(painted, usedCustomTeamEmblem->width(), usedCustomTeamEmblem->height());
        usedCustomTeamEmblem->setBlock(0, 0, fitting->width(), fitting->height(), fitting->pixels());
        usedCustomTeamEmblem->apply();
    }
    generateSmallEmble();
}

void TeamEmblemModule::generateSmallEmble() {
    if (!usedCustomTeamEmblem) return void(usedCustomTeamEmblem_small = nullptr);
    const Texture small = Texture2DExtension::cleanBorder(Texture2DExtension::scaleBilinear(usedCustomTeamEmblem, 0.25f));
    if (usedCustomTeamEmblem_small && usedCustomTeamEmblem_small->width() == small->width() && usedCustomTeamEmblem_small->height() == small->height()) {
        usedCustomTeamEmblem_small->setBlock(0, 0, small->width(), small->height(), small->pixels());
    } else {
        usedCustomTeamEmblem_small = small;
        small->name = "Team Emblem Module 312";
        small->wrap = engine::Wrap::clamp;
    }
    usedCustomTeamEmblem_small->apply();
}

// ---- a picture from elsewhere ----

Texture2D TeamEmblemModule::UrlTeamEmblem::NewEmblem() { return newPicture(128, 128, "TeamEmblemModule 158"); }

void TeamEmblemModule::UrlTeamEmblem::Download(const std::string& address) {
    XCoroutineManager::Singleton().stopCoroutine(running);
    running = XCoroutineManager::Singleton().startCoroutine(download(address));
}

void TeamEmblemModule::UrlTeamEmblem::Reset() {
    XCoroutineManager::Singleton().stopCoroutine(running);
    running = {};
    resource = nullptr;
    url.clear(), msg.clear();
    state = State::idle;
    progress = 0;
}

Routine TeamEmblemModule::UrlTeamEmblem::download(std::string address) {
    url = address;
    if (!resource) resource = NewEmblem();
    const auto request = HttpRequest::get(url);
    state = State::downloading;
    for (; !request->done(); co_await nextFrame()) {
        progress = request->progress();
        SetProperty();
    }
    progress = 1;
    if (request->error().empty()) take(request->text());
    else state = State::failed, msg = request->error();
    SetProperty();
}

void TeamEmblemModule::UrlTeamEmblem::take(const std::string& file) {
    engine::Picture picture;
    try {
        picture = engine::decodePicture(file);
    } catch (const engine::BadPicture& bad) {
        state = State::failed, msg = bad.what();
        return;
    }
    const XVector2 most = UIParameterConfig::Singleton().TeamEmblemMaxSize;
    if (float(picture.width) * float(picture.height) > toFloat(most).x * toFloat(most).y) {
        state = State::tooLarge;
        const std::string text = LocalizationDataModule::Instance().GetLocalizedText("UI_TEAMWINDOW_EMBLEM_IMAGE_DOWNLOAD_MSG_01");
        msg = formatText(text, picture.width, picture.height);
        return;
    }
    state = State::done;
    const Texture whole = engine::makeAsset<engine::Texture>(std::move(picture), false);
    whole->wrap = engine::Wrap::clamp;
    const Texture fitting = Texture2DExtension::resizeBilinear(whole, resource->width(), resource->height());
    resource->setBlock(0, 0, fitting->width(), fitting->height(), fitting->pixels());
    resource->apply();
}
