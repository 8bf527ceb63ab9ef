#include "ui/effects/rich_text.h"

#include "config/config_reader.h"
#include "config/tables/surroundings.h"
#include "core/format.h"
#include "core/regex.h"
#include "core/utf8.h"
#include "engine/extensions.h"
#include "resources/manager.h"
#include "ui/effects/language.h"
#include "ui/framework/view.h"

using engine::FlatMesh;
using engine::Handle;
using engine::Label;
using engine::Vertex;

static size_t lettersIn(std::string_view text) {
    size_t count = 0;
    for (size_t at = 0; at < text.size(); ++count) nextCharacter(text, at);
    return count;
}

// ---- emojis ----

static const std::map<std::string, EmojiTextEffect::EmojiInfo, std::less<>>& emojis() {
    static const auto all = [] {
        std::map<std::string, EmojiTextEffect::EmojiInfo, std::less<>> known;
        for (const emojiConfigItem& row : ConfigReader::ReadCSV<emojiConfigItem>("emoji"))
            if (!known.try_emplace(row.Key, EmojiTextEffect::EmojiInfo{float(row.X), float(row.Y), float(row.Size)}).second)
                XLogger::LogErrorFormat("emoji: two rows for {0}", row.Key);
        return known;
    }();
    return all;
}

std::string coloured(const std::string& words, colour colour) {
    const auto part = [](float share) { return formatText("{0:X2}", static_cast<int>(share * 255)); };
    return "<color=#" + part(colour.r) + part(colour.g) + part(colour.b) + ">" + words + "</color>";
}

void EmojiTextEffect::created() {
    if (const Handle<Label> text = node->get<Label>()) text->material = ResManger::loadMaterial("material/emoji");
}

std::string EmojiTextEffect::withPlaceholders(const std::string& text, std::map<size_t, EmojiInfo>& places) {
    static const Regex code("#[0-9]{2}");
    constexpr std::string_view colourMark = "<color=", placeholder = "口";
    std::string laidOut;
    size_t from = 0;
    for (const Regex::Match& match : code.matches(text)) {
        const bool isColour = match.at >= colourMark.size() && text.substr(match.at - colourMark.size(), colourMark.size()) == colourMark &&
                              text.find('>', match.at) != std::string::npos;
        const auto found = emojis().find(match.groups[0]);
        if (isColour || found == emojis().end()) continue;
        laidOut += text.substr(from, match.at - from);
        places[lettersIn(laidOut)] = found->second;
        laidOut += placeholder;
        from = match.at + match.groups[0].size();
    }
    return laidOut + text.substr(from);
}

void EmojiTextEffect::modify(FlatMesh& mesh) {
    const Handle<Label> text = node->get<Label>();
    if (!text || !text->marks || text->text().empty()) return;
    std::map<size_t, EmojiInfo> places;
    const std::vector<Vertex> vertices = text->quads(withPlaceholders(text->text, places));
    const float side = 1.2f * float(text->size());
    mesh.clear();
    for (size_t letter = 0; 4 * letter + 4 < vertices.size(); ++letter) {
        std::array<Vertex, 4> quad;
        std::copy_n(&vertices[4 * letter], 4, quad.begin());
        const auto emoji = places.find(letter);
        if (emoji == places.end()) {
            for (Vertex& vertex : quad) vertex.uv[1] = {-1, -1};         // the font's own picture counts
        } else {
            const vec3 low = quad[3].position, high = quad[2].position;  // of its lower edge
            const EmojiInfo& cell = emoji->second;
            const float left = (low.x + high.x - side) / 2;
            constexpr vec2 corners[] = {{0, 1}, {1, 1}, {1, 0}, {0, 0}};
            for (size_t i = 0; i < 4; ++i) {
                quad[i].position = {left + corners[i].x * side, low.y + corners[i].y * side, low.z};
                quad[i].uv[1] = {cell.x + corners[i].x * cell.size, cell.y + corners[i].y * cell.size};
            }
        }
        mesh.quad(quad);
    }
}

// ---- sprites ----

void ImageText::created() {
    marks = true;
    for (const Handle<engine::SpritePicture>& image : node->all<engine::SpritePicture>(engine::Inactive::see))
        m_ImagesPool.push_back(image), image->setOn(false);
    fieldsSet();
}

void ImageText::fieldsSet() {
    m_OutputText = GetOutputText(text);
    Label::fieldsSet();
}

std::string ImageText::GetOutputText(const std::string& outputText) {
    static const Regex tag(R"((?s)<img name=(.+?) scale=(\d*\.?\d+%?) y=(-?\d*\.?\d+%?)\W*/>)");
    const auto number = [](std::string_view written) {           // "120%" is 1.2
        const float value = std::strtof(std::string(written).c_str(), nullptr);
        return written.ends_with('%') ? value / 100 : value;
    };
    places.clear();
    std::erase_if(m_ImagesPool, [](const Handle<engine::SpritePicture>& image) { return !image; });
    std::string laidOut;
    size_t from = 0, count = 0;
    for (const Regex::Match& match : tag.matches(outputText)) {
        if (count >= m_ImagesPool.size()) {
            const Handle<engine::Node> made = engine::newNode(imageName, node);
            made->layer = node->layer;
            made->add<engine::Box>()->pivot = vec2{0, 0.5f};
            m_ImagesPool.push_back(made->add<engine::SpritePicture>());
            m_ImagesPool.back()->takesTouches = false;
        }
        const Handle<engine::SpritePicture> image = m_ImagesPool[count++];
        const std::string name(match.groups[1]);
        if (!image->sprite() || image->sprite()->name != name) image->sprite = GetSprite(name);
        const engine::Area part = image->sprite() ? image->sprite()->part() : engine::Area{};
        const float high = number(match.groups[2]) * float(size()), aspect = part.height > 0 ? part.width / part.height : 1;
        image->node->box()->setSize({high * aspect, high});
        image->setOn(true);
        laidOut += outputText.substr(from, match.at - from);
        places.push_back({lettersIn(laidOut), number(match.groups[3])});
        laidOut += formatText("<quad size={0} width={1} height=1 />", high, aspect);
        from = match.at + match.groups[0].size();
    }
    for (size_t i = count; i < m_ImagesPool.size(); ++i) m_ImagesPool[i]->setOn(false);
    return laidOut + outputText.substr(from);
}

void ImageText::fill(FlatMesh& mesh) {
    Label::fill(mesh);
    for (size_t i = 0; i < places.size() && i < m_ImagesPool.size(); ++i) {
        const size_t low = 4 * places[i].letter + 3;   // the gap's lower left corner
        if (low >= mesh.vertices.size() || !m_ImagesPool[i]) continue;
        const vec3 at = mesh.vertices[low].position;
        const engine::Box& box = *m_ImagesPool[i]->node->box();
        m_ImagesPool[i]->node->setLocalPosition({at.x, at.y + box.size().y / 2 + places[i].y, 0});
    }
}

// ---- words as textures ----

Texture2DWord::Texture2DWord(const Config& config) {
    for (const Cell& cell : config.Cells) {
        size_t at = 0;
        if (cell.Key.empty()) continue;
        mConfig[nextCharacter(cell.Key, at)] = {cell.Width, cell.Height, cell.Path.empty() ? nullptr : ResManger::loadTexture2D(cell.Path)};
    }
}

engine::Asset<engine::Texture> Texture2DWord::getTexture(const std::string& word) const {
    std::vector<const CellData*> cells;
    int width = 0, height = 0;
    for (size_t at = 0; at < word.size();)
        if (const auto found = mConfig.find(nextCharacter(word, at)); found != mConfig.end()) {
            cells.push_back(&found->second);
            width += found->second.Width;
            height = std::max(height, found->second.Height);
        }
    const engine::Asset<engine::Texture> made = ResManger::newT2d(width, height);
    made->name = "Texture2DWord 71";
    int cursor = 0;
    for (const CellData* cell : cells) {
        const engine::Asset<engine::Texture>& letter = cell->Texture;
        const int left = letter ? cursor + cell->Width / 2 - letter->width() / 2 : 0, low = letter ? height / 2 - letter->height() / 2 : 0;
        for (int y = 0; letter && y < letter->height(); ++y)
            for (int x = 0; x < letter->width(); ++x) {
                const colour over = letter->pixel(x, y), under = made->pixel(left + x, low + y);
                if (over.a <= 0 || left + x < 0 || low + y < 0 || left + x >= width || low + y >= height) continue;
                made->setPixel(left + x, low + y, lerp(under, over.withAlpha(1), over.a).withAlpha(over.a + under.a * (1 - over.a)));
            }
        cursor += cell->Width;
    }
    made->apply();
    return made;
}

// ---- texts that fit ----

void UITextSelfAdaption::everyFrame() {
    if (!targetText || !sizeFitter) return;
    const bool isTooWide = targetText->preferredWidth() > maxSizeFitter;
    sizeFitter->setOn(!isTooWide);
    engine::Box& box = *targetText->node->box();
    if (isTooWide) box.setSize({maxSizeFitter, box.size().y});
}

void BillBoardText3D::started() {
    const Handle<engine::ShownText> text = node->get<engine::ShownText>();
    if (!text) return;
    if (!text->font()) text->font = MultiLanguageTextHelper::getUsedLanguageFont();
    const engine::Asset<engine::Material> billboardMat = ResManger::loadMaterial("material/TextBillboard");
    if (!billboardMat) return;
    billboardMat->set("_Color", text->colour);
    engine::MaterialExtension::setSharedMaterial(*text, billboardMat);
}
