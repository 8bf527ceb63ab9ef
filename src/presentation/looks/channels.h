#pragma once
// Pictures without colours: they say how much of each layer every pixel shows, and are painted in whatever colours a club
// has chosen. So one pattern dresses everybody. A pixel is one word, four bits a layer: 0 nothing, 15 covers all below.
#include "presentation/looks/pixels.h"

/// The word for these shares of the layers, 0 to 1, from the lowest to the highest. What they leave open stays open.
uint32_t layersOf(std::span<const float> shares);

/// An emblem's floor or pattern: up to eight layers.
class XTexture2D {
  public:
    using Texture = ResManger::Texture;
    /// The opacity of each picture becomes a layer.
    XTexture2D(int width, int height, const std::vector<Texture>& texture2ds);
    /// Throws std::runtime_error for what is no such picture, or a broken one.
    explicit XTexture2D(std::span<const uint8_t> bytes);
    Bytes toBytes() const;

    int width() const { return mWidth; }
    int height() const { return mHeight; }
    int channelLength() const { return layers; }

    /// Layer by layer in its colour: on white, for pictures without opacity,
    Texture parse(std::span<const Colour> colors) const;
    void parse(const Texture& ret, std::span<const Colour> colors) const;
    std::vector<Colour>& parse(std::span<const Colour> colors, std::vector<Colour>& texPiexls) const;
    /// or on nothing.
    void parseWithA(const Texture& ret, std::span<const Colour> colors) const;

  private:
    void setChannel(size_t index, int channel, Colour color);
    int mWidth = 0, mHeight = 0, layers = 0;
    std::vector<uint32_t> channels;
};

/// A kit's pattern. The lower square of the picture, the shirt, has the first three of the kit's seven colours; what lies
/// above it, shorts and socks, the other four. Both squares share their words.
class XCloth2D {
  public:
    using Texture = ResManger::Texture;
    static constexpr int lowerColours = 3, allColours = 7;

    XCloth2D(int width, int height);                   ///< all white
    /// Throws std::runtime_error for what is no such pattern, or a broken one.
    explicit XCloth2D(std::span<const uint8_t> bytes);
    Bytes toBytes() const;

    int width() const { return mWidth; }
    int height() const { return mHeight; }
    /// The shares of the colours at a pixel, three below and four above the middle.
    void setLayers(int x, int y, std::span<const float> shares);

    /// To show it: the pixels go to the card, and nobody can read them any more.
    Texture parse(std::span<const Colour> colors) const;
    /// The picture as it is, which still has to be applied.
    Texture parseWithoutCompressAndReadable(std::span<const Colour> colors) const;
    Texture parseWithoutCompressAndReadable(std::span<const Colour> colors, std::vector<Colour>& texPiexls) const;
    void parse(const Texture& ret, std::span<const Colour> colors, std::vector<Colour>& texPiexls) const { parse2(colors, texPiexls, ret); }
    /// After a change of one colour: only the square that shows it is painted anew, and opacities stay.
    std::vector<Colour>& parse(std::span<const Colour> colors, std::vector<Colour>& texPiexls, int changedChannel) const;
    void parse2(std::span<const Colour> colors, std::vector<Colour>& texPiexls, const Texture& ret) const;
    /// Block by block, with little memory.
    void parse3(std::span<const Colour> colors, int blockWidth, int blockHeight, const Texture& ret) const;
    std::vector<Colour> getPixels() const { return std::vector<Colour>(size_t(mWidth) * size_t(mHeight)); }

  private:
    Colour at(int x, int y, std::span<const Colour> colors) const;
    size_t wordAt(int x, int y) const { return size_t(y % mWidth) * size_t(mWidth) + size_t(x); }
    int mWidth, mHeight;
    std::vector<uint32_t> channels;                    // of a square
};
