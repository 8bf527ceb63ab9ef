#pragma once
// How a footballer's figure is made up, as the files below "player/sample/" and "shoes/sample/" say: once for the
// showroom, and once, plainer, for matches.
#include <optional>

#include "serialization/values.h"

struct ColorRGB {
    int r = 255, g = 255, b = 255;
    operator colour() const { return {float(r) / 255, float(g) / 255, float(b) / 255, 1}; }
    static constexpr bool storedAsValue = true;
    FIELDS(ColorRGB, r, g, b)
};

/// A part of the figure. The first folder of its mesh says which: "hair/", "cloth/".
struct PlayerModelDataUnit {
    std::string meshFilePath, matFilePath;
    FIELDS(PlayerModelDataUnit, meshFilePath, matFilePath)
};

/// The pieces that a face is painted of; there may be none.
struct PlayerModelFaceTexFilePathPack {
    std::string headTex, hairTex, beardTex;
    FIELDS(PlayerModelFaceTexFilePathPack, headTex, hairTex, beardTex)
};

struct PlayerModelFaceTexData {
    bool needCompress = false;
    ColorRGB colorHair, colorBeard, colorEyebrow;
    PlayerModelFaceTexFilePathPack colorTexPack, grayTexPack, normalTexPack;
    ColorRGB colorShortHair;                           ///< of hair that is painted on the head
    FIELDS(PlayerModelFaceTexData, needCompress, colorHair, colorBeard, colorEyebrow, colorTexPack, grayTexPack, normalTexPack, colorShortHair)
};

struct PlayerModelData {
    std::string rootFilePath;                          ///< skeleton and size of the collar: "root/thin_a_short"
    std::vector<PlayerModelDataUnit> units;
    std::optional<PlayerModelFaceTexData> faceData;    ///< none: the head's material shows his face
    XNumber neckScale = 1;
    std::vector<PlayerModelDataUnit> lodUnits;
    FIELDS(PlayerModelData, rootFilePath, units, faceData, neckScale, lodUnits)
};

struct PlayerModelDataPack {
    PlayerModelData high, low;
    FIELDS(PlayerModelDataPack, high, low)
};

struct PlayerModelShoesDataPack {
    std::string poseRes;
    PlayerModelDataUnit high, low;
    FIELDS(PlayerModelShoesDataPack, poseRes, high, low)
};

struct PinchFaceColorRGB { uint8_t r = 0, g = 0, b = 0; };
struct PinchFaceColorRGBA { uint8_t r = 0, g = 0, b = 0, a = 0; };
RAW_TYPE(PinchFaceColorRGB, uint8_t, "r g b")
RAW_TYPE(PinchFaceColorRGBA, uint8_t, "r g b a")

/// A piece of a face: a whole picture, or what lies over one. Both go column by column.
struct PinchFaceSrcData {
    int width = 0, height = 0;
    int minPixelX = 0, maxPixelX = 0, minPixelY = 0, maxPixelY = 0;              ///< where something is painted, the edges included
    std::vector<PinchFaceColorRGB> pixelColors;        ///< of the whole picture; or
    std::vector<PinchFaceColorRGBA> pixelColorsWithAlpha;      ///< of the painted part
    FIELDS(PinchFaceSrcData, width, height, minPixelX, maxPixelX, minPixelY, maxPixelY, pixelColors, pixelColorsWithAlpha)
};
