#pragma once
// The numbers on shirts that one sees from close by, as in the showroom. Each digit of a font is a file with three
// pictures: its colour, how it shines, and how it stands out from the cloth. One or two digits are laid out on a square.
#include "presentation/looks/pixels.h"

struct XClothNumber2D {
    using Texture = ResManger::Texture;
    static constexpr int TEXTURE_WIDTH = 256;

    /// A picture of a digit, and its place on the square when it stands alone.
    struct Data {
        int startX = 1, startY = 1, width = 0, height = 0;
        std::vector<Colour> pixels;

        Data() = default;
        explicit Data(std::span<const uint8_t> bytes); ///< one that ends too early is empty
        Bytes toBytes() const;
        bool isEmpty() const { return pixels.size() <= 1; }
        /// Null for an empty one.
        Texture getTexture2D(bool compress, bool noLongerReadable) const;
        /// With a second digit at its right.
        Texture getTexture2DWith(const Data& right, bool compress, bool noLongerReadable) const;
    };
    struct DataPack {
        Data colorMap, mixMap, normalMap;
        DataPack() = default;
        explicit DataPack(std::span<const uint8_t> bytes);
        Bytes toBytes() const;
    };

    /// Of a number with more than two digits, the last two.
    XClothNumber2D(int fontId, int number);
    std::optional<DataPack> leftNumber, rightNumber;   ///< a single digit is the left one

    // Plain white where the font has none of the digits.
    Texture getColorMap(bool compress, bool noLongerReadable) const { return layer(&DataPack::colorMap, compress, noLongerReadable); }
    Texture getMixMap(bool compress, bool noLongerReadable) const { return layer(&DataPack::mixMap, compress, noLongerReadable); }
    Texture getNormalMap(bool compress, bool noLongerReadable) const { return layer(&DataPack::normalMap, compress, noLongerReadable); }

  private:
    Texture layer(Data DataPack::*, bool compress, bool noLongerReadable) const;
};

/// The same three pictures with the digits in the middle, and the last two numbers kept for whoever asks again.
struct XClothNumber2DNoGC {
    using Texture = ResManger::Texture;
    Texture AlbedoTex, MixmapTex, NormalMapTex;
    static XClothNumber2DNoGC Get(int fontId, int number);
};
