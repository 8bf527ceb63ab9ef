#pragma once
// Pictures as files: PNG and JPEG.
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Four bytes a pixel (red, green, blue, opacity), the bottom row first.
struct Picture {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;
};

struct BadPicture : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Width and height are checked before anything is decoded: a small file may claim to be a huge picture.
/// Throws BadPicture with the reason.
Picture decodePicture(std::string_view file, int maxSize = 8192);
std::string encodePng(const Picture&);

}  // namespace engine
