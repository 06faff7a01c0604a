/*
 * Turns PNG and JPEG bytes into RGBA textures and textures back into PNG. ReadPicture picks the
 * decoder by the first bytes, and both decoders check the size in the header before they make a
 * texture. Files run from the top row down but textures from the bottom row up, so each path flips
 * the rows.
 */
#include "engine/render/Pictures.h"

#include <csetjmp>
#include <cstdio>
#include <cstring>

#include <jpeglib.h>
#include <png.h>

#include "engine/log/Log.h"
#include "engine/render/Texture.h"
#include "engine/text/Concat.h"

namespace engine {

namespace {
std::shared_ptr<Texture> ReadPng(std::string_view bytes, unsigned mostPixels) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size()))
        return nullptr;
    std::shared_ptr<Texture> texture;
    // Multiplied in 64 bits, since the product of two large 32-bit sides could wrap round and pass
    // the limit.
    if (static_cast<std::uint64_t>(image.width) * image.height <= mostPixels) {
        image.format = PNG_FORMAT_RGBA;
        texture = std::make_shared<Texture>(static_cast<int>(image.width), static_cast<int>(image.height));
        // A negative stride tells libpng that the buffer starts with the bottom row; a picture 3
        // pixels wide gives -12.
        const int fromBelow = -static_cast<int>(image.width * 4);
        if (!png_image_finish_read(&image, nullptr, texture->Bytes().data(), fromBelow, nullptr))
            texture = nullptr;
    }
    // Also needed when the picture was too large, as the reader opened above is then still held.
    png_image_free(&image);
    return texture;
}

// The library knows only the base; error_exit casts it back to reach the jump buffer.
struct JpegErrors : jpeg_error_mgr {
    std::jmp_buf Back;
};

// The library leaves by a jump when the data is damaged; nothing in here may need a destructor.
bool DecodeJpeg(jpeg_decompress_struct& jpeg, JpegErrors& errors, unsigned mostPixels, Texture*& texture,
                JSAMPLE*& row) {
    if (setjmp(errors.Back))
        return false;
    jpeg_read_header(&jpeg, TRUE);
    if (static_cast<std::uint64_t>(jpeg.image_width) * jpeg.image_height > mostPixels)
        return false;
    jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    // A plain pointer in the caller's variable survives the jump, so ReadJpeg can still release a
    // half-read texture.
    texture = new Texture(static_cast<int>(jpeg.output_width), static_cast<int>(jpeg.output_height));
    const std::size_t stride = jpeg.output_width * 4;
    while (jpeg.output_scanline < jpeg.output_height) {
        // In a picture 4 rows high, the first line read goes to row 3 and the last to row 0.
        row = texture->Bytes().data() + (jpeg.output_height - 1 - jpeg.output_scanline) * stride;
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_decompress(&jpeg);
    return true;
}

std::shared_ptr<Texture> ReadJpeg(std::string_view bytes, unsigned mostPixels) {
    jpeg_decompress_struct jpeg{};
    JpegErrors errors;
    jpeg.err = jpeg_std_error(&errors);
    // The library's own handler would end the program, and this one must not return either.
    errors.error_exit = [](j_common_ptr info) { std::longjmp(static_cast<JpegErrors*>(info->err)->Back, 1); };
    errors.output_message = [](j_common_ptr) {};
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    Texture* texture = nullptr;
    JSAMPLE* row = nullptr;
    const bool isFine = DecodeJpeg(jpeg, errors, mostPixels, texture, row);
    jpeg_destroy_decompress(&jpeg);
    // Takes over the texture even after a failure, so that it is deleted when null is returned.
    std::shared_ptr<Texture> result(texture);
    return isFine ? result : nullptr;
}
}

std::shared_ptr<Texture> ReadPicture(std::string_view bytes, unsigned mostPixels) {
    if (bytes.starts_with("\x89PNG"))
        return ReadPng(bytes, mostPixels);
    if (bytes.starts_with("\xff\xd8"))
        return ReadJpeg(bytes, mostPixels);
    return nullptr;
}

std::string WritePng(const Texture& picture) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(picture.Width());
    image.height = static_cast<png_uint_32>(picture.Height());
    image.format = PNG_FORMAT_RGBA;
    std::vector<Pixel> pixels;
    for (int y = 0; y < picture.Height(); ++y)
        for (int x = 0; x < picture.Width(); ++x)
            pixels.push_back(picture.At(x, y));

    const int fromBelow = -picture.Width() * 4;
    // An upper limit at first; writing replaces it with the true length, to which the string is
    // then cut. A failure gives an empty string.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, pixels.data(), fromBelow, nullptr)) {
        Log::Error(Concat("A picture could not be packed: ", std::string_view(image.message)));
        return {};
    }
    bytes.resize(size);
    return bytes;
}
}
