/*
 * Turns PNG and JPEG files in memory into RGBA pixels, and pixels back into a PNG file. The first
 * bytes of a file pick the decoder; both decoders read the header, let `checkSize` refuse the
 * picture, and only then make room for the pixels. The libraries count rows from the top while
 * `Picture` starts at the bottom, so the rows are flipped on the way in and out. What the
 * libraries report as an error ends as BadPicture.
 */
#include "engine/images.h"

#include <csetjmp>
#include <cstdio>
#include <jpeglib.h>
#include <png.h>

#include "core/format.h"

namespace engine {
namespace {

// The limit itself still passes: with 8192, a width of 8192 is taken and 8193 throws. A negative
// limit counts as 0 and refuses everything; cast directly, -1 would have become 4294967295.
void checkSize(uint32_t width, uint32_t height, int maxSize) {
    const uint32_t most = static_cast<uint32_t>(std::max(maxSize, 0));
    if (width == 0 || height == 0 || width > most || height > most)
        throw BadPicture(formatText("the picture is {0} x {1} pixels, of at most {2}", width, height, maxSize));
}

Picture decodePng(std::string_view file, int maxSize) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    const auto check = [&](int done) {
        if (done) return;
        const std::string reason = image.message;
        png_image_free(&image);
        throw BadPicture(reason);
    };
    // From here until the read is finished, libpng keeps memory behind `image`, and no destructor
    // gives it back.
    check(png_image_begin_read_from_memory(&image, file.data(), file.size()));
    try {
        checkSize(image.width, image.height, maxSize);
    } catch (...) {
        png_image_free(&image);
        throw;
    }
    // Reading the header has put the file's own format here; replacing it asks libpng to convert
    // to four bytes a pixel.
    image.format = PNG_FORMAT_RGBA;
    Picture picture{static_cast<int>(image.width), static_cast<int>(image.height), {}};
    picture.pixels.resize(size_t{4} * image.width * image.height);
    // A negative stride makes libpng fill the buffer from its last row upwards: -400 for a picture
    // 100 wide. The pointer is still the start of the buffer.
    check(png_image_finish_read(&image, nullptr, picture.pixels.data(), -static_cast<int>(image.width * 4), nullptr));
    return picture;
}

// libjpeg reports errors by a call that must not return. Between setjmp and the jump lies nothing that needs an end.
struct JpegError : jpeg_error_mgr {
    std::jmp_buf back;
    char reason[JMSG_LENGTH_MAX];
};
void leave(j_common_ptr info) {
    auto* error = static_cast<JpegError*>(info->err);
    error->format_message(info, error->reason);
    std::longjmp(error->back, 1);
}

bool jpegSize(jpeg_decompress_struct& info, std::string_view file) {
    if (setjmp(static_cast<JpegError*>(info.err)->back)) return false;
    jpeg_create_decompress(&info);
    jpeg_mem_src(&info, reinterpret_cast<const unsigned char*>(file.data()), file.size());
    jpeg_read_header(&info, TRUE);
    return true;
}
bool jpegRows(jpeg_decompress_struct& info, uint8_t* pixels) {
    // Set anew, because the jump target of `jpegSize` died when that function returned.
    if (setjmp(static_cast<JpegError*>(info.err)->back)) return false;
    // Must stand between reading the header, which chooses a default, and the start of
    // decompression.
    info.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&info);
    while (info.output_scanline < info.output_height) {
        // In a picture 3 high, scanline 0 goes to row 2 and scanline 2 to row 0. Reading a line
        // advances `output_scanline`, so the target is worked out anew each time.
        JSAMPROW row = pixels + size_t{4} * info.output_width * (info.output_height - 1 - info.output_scanline);
        jpeg_read_scanlines(&info, &row, 1);
    }
    jpeg_finish_decompress(&info);
    return true;
}

Picture decodeJpeg(std::string_view file, int maxSize) {
    JpegError error;
    jpeg_decompress_struct info{};
    info.err = jpeg_std_error(&error);
    error.error_exit = leave;
    // By default libjpeg prints its warnings to stderr. Here they are dropped, and only errors
    // lead to `leave`.
    error.output_message = [](j_common_ptr) {};
    // Releases the decoder on every way out. `info` starts zeroed, so this also works when
    // creating the decoder failed.
    const std::unique_ptr<jpeg_decompress_struct, void (*)(j_decompress_ptr)> end(&info, jpeg_destroy_decompress);
    if (!jpegSize(info, file)) throw BadPicture(error.reason);
    checkSize(info.image_width, info.image_height, maxSize);
    Picture picture{static_cast<int>(info.image_width), static_cast<int>(info.image_height), {}};
    picture.pixels.resize(size_t{4} * info.image_width * info.image_height);
    if (!jpegRows(info, picture.pixels.data())) throw BadPicture(error.reason);
    return picture;
}

}  // namespace

Picture decodePicture(std::string_view file, int maxSize) {
    if (file.starts_with("\x89PNG")) return decodePng(file, maxSize);
    if (file.starts_with("\xff\xd8")) return decodeJpeg(file, maxSize);
    throw BadPicture("neither PNG nor JPEG");
}

std::string encodePng(const Picture& picture) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(picture.width);
    image.height = static_cast<png_uint_32>(picture.height);
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;                           // three times as fast, a little larger
    const int stride = -picture.width * 4;
    // An upper bound that depends on the width, height and format set above. The write then puts
    // the true length into `size`, and the string is cut to it.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string file(size, '\0');
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, picture.pixels.data(), stride, nullptr))
        throw BadPicture(image.message);
    file.resize(size);
    return file;
}

}  // namespace engine
