#pragma once
// Pictures among letters, and texts that fit.
#include <map>

#include "engine/ui_text.h"

std::string coloured(const std::string& words, colour colour);           ///< as labels read it

/// Beside a label: "#" and two digits become the emoji that the table "emoji" has for them.
struct EmojiTextEffect : engine::Modifier {
    struct EmojiInfo { float x = 0, y = 0, size = 0; };         ///< its square in the sheet, in shares
    void created() override;
    void modify(engine::FlatMesh&) override;

    /// What is laid out: a square letter stands for each emoji. `places` says which letters those are.
    static std::string withPlaceholders(const std::string& text, std::map<size_t, EmojiInfo>& places);
};

/// Shows sprites in its lines: "Reward: <img name=icon_gold scale=1.2 y=-3 />". `scale` is the height by that of letters.
struct ImageText : engine::Label {
    static constexpr const char* imageName = "_text_sprite";
    std::string shownText() const override { return m_OutputText; }
    void fieldsSet() override;
    void created() override;
    void fill(engine::FlatMesh&) override;

  protected:
    /// The text with gaps for its pictures, which it prepares.
    virtual std::string GetOutputText(const std::string& outputText);

  private:
    struct Place { size_t letter; float y; };          // where a picture stands, and how far above the line
    std::string m_OutputText;
    std::vector<engine::Handle<engine::SpritePicture>> m_ImagesPool;
    std::vector<Place> places;
};

/// Writes words with pictures of letters into one texture.
class Texture2DWord {
  public:
    struct Cell {
        std::string Key;                               ///< one letter
        int Width = 0, Height = 0;
        std::string Path;                              ///< none: a gap
        FIELDS(Cell, Key, Width, Height, Path)
    };
    struct Config { std::vector<Cell> Cells; FIELDS(Config, Cells) };
    explicit Texture2DWord(const Config& config);
    engine::Asset<engine::Texture> getTexture(const std::string& word) const;

  private:
    struct CellData { int Width, Height; engine::Asset<engine::Texture> Texture; };
    std::map<char32_t, CellData> mConfig;
};

/// A label that is as wide as its text, up to a limit.
struct UITextSelfAdaption : engine::Component {
    float maxSizeFitter = 100;
    engine::Handle<engine::Label> targetText;
    engine::Handle<engine::FitContent> sizeFitter;
    void started() override { if (sizeFitter) sizeFitter->width = true; }
    void everyFrame() override;
    FIELDS(UITextSelfAdaption, maxSizeFitter, targetText, sizeFitter)
};

/// A text in the world that always faces the camera.
struct BillBoardText3D : engine::Component {
    void started() override;
};
