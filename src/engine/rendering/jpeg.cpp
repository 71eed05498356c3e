#include "engine/rendering/jpeg.h"

#include <csetjmp>
#include <cstdio>

// jpeglib.h needs the headers above.
#include <jpeglib.h>

namespace engine {

namespace {

// The library tells of damage by a jump, which passes no destructor: the steps must keep their objects outside.
template <class Steps>
bool DecodeJpeg(std::span<const uint8_t> file, const Steps& steps) {
    jpeg_decompress_struct decoder{};
    jpeg_error_mgr errors;
    std::jmp_buf failure;
    decoder.client_data = &failure;
    decoder.err = jpeg_std_error(&errors);
    errors.error_exit = [](j_common_ptr self) { std::longjmp(*static_cast<std::jmp_buf*>(self->client_data), 1); };
    errors.emit_message = [](j_common_ptr self, int level) {
        if (level < 0) self->err->error_exit(self);
    };
    if (setjmp(failure)) return jpeg_destroy_decompress(&decoder), false;
    jpeg_create_decompress(&decoder);
    jpeg_mem_src(&decoder, file.data(), file.size());
    jpeg_read_header(&decoder, TRUE);
    steps(decoder);
    jpeg_destroy_decompress(&decoder);
    return true;
}

}  // namespace

bool ReadJpegSize(std::span<const uint8_t> file, int& width, int& height) {
    return DecodeJpeg(file, [&](jpeg_decompress_struct& decoder) {
        width = int(decoder.image_width);
        height = int(decoder.image_height);
    });
}

std::vector<Color32> ReadJpeg(std::span<const uint8_t> file) {
    std::vector<Color32> pixels;
    bool isWhole = DecodeJpeg(file, [&](jpeg_decompress_struct& decoder) {
        decoder.out_color_space = JCS_EXT_RGBA;
        jpeg_start_decompress(&decoder);
        while (decoder.output_scanline < decoder.output_height) {
            pixels.resize(pixels.size() + decoder.output_width);
            JSAMPROW row = &pixels[pixels.size() - decoder.output_width].r;
            jpeg_read_scanlines(&decoder, &row, 1);
        }
    });
    return isWhole ? pixels : std::vector<Color32>();
}

}  // namespace engine
