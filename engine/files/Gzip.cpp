/*
 * Packs a text into the gzip format with zlib, in one call and one buffer.
 */
#include "engine/files/Gzip.h"

#include <stdexcept>

#include <zlib.h>

namespace engine {

std::string Gzip(std::string_view bytes) {
    // 15 is the largest window; the 16 added to it asks zlib for a gzip header and trailer instead
    // of its own.
    constexpr int GzipWindow = 15 + 16, UsualMemory = 8;
    z_stream stream{};
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GzipWindow, UsualMemory, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::runtime_error("nothing can be packed");
    // The upper bound for the packed size, so a single deflate with Z_FINISH has room to reach the
    // end.
    std::string packed(deflateBound(&stream, static_cast<uLong>(bytes.size())), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    const int result = deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    // Comes before the test of the result, so that zlib's memory is released on failure too.
    deflateEnd(&stream);
    if (result != Z_STREAM_END)
        throw std::runtime_error("nothing can be packed");
    return packed;
}
}
