/*
 * Packs texts as gzip with zlib and unpacks them in one call each, into a buffer sized beforehand.
 * Unpacking therefore relies on the size in the trailer, which is checked for plausibility first
 * and against the real output afterwards.
 */
#include "net/Gzip.h"
#include <cstdint>
#include <stdexcept>
#include <zlib.h>

using std::string, std::string_view;

// The largest window, 15 bits; adding 16 makes zlib use the gzip wrapper instead of its own.
constexpr int WithGzipHeader = 15 + 16;
constexpr size_t HeaderBytes = 10, TrailerBytes = 8;
constexpr size_t MostGrowth = 1032;    // nothing can be packed smaller: who promises more is damaged, or lies

static z_stream Between(string_view from, string& to) {
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(from.data()));
    stream.avail_in = uInt(from.size());
    stream.next_out = reinterpret_cast<Bytef*>(to.data());
    stream.avail_out = uInt(to.size());
    return stream;
}

string Gzip::Pack(string_view text) {
    string packed(compressBound(text.size()) + HeaderBytes + TrailerBytes, '\0');
    auto stream = Between(text, packed);
    const bool isPacked = deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, WithGzipHeader, 8, Z_DEFAULT_STRATEGY) == Z_OK &&
                          deflate(&stream, Z_FINISH) == Z_STREAM_END;
    deflateEnd(&stream);
    if (!isPacked) throw std::runtime_error(std::to_string(text.size()) + " bytes can't be packed");
    packed.resize(stream.total_out);
    return packed;
}

size_t Gzip::Size(string_view packed) {
    if (!IsPacked(packed) || packed.size() <= HeaderBytes + TrailerBytes) return 0;
    size_t size = 0;    // in the last four bytes, the lowest first
    // Last bytes 2C 01 00 00 are read from the end and give 0x12C, 300.
    for (size_t i = 1; i <= 4; ++i) size = size << 8 | uint8_t(packed[packed.size() - i]);
    return size <= packed.size() * MostGrowth ? size : 0;
}

std::optional<string> Gzip::Unpack(string_view packed) {
    if (Size(packed) > Longest) return {};
    string text(Size(packed), '\0');
    auto stream = Between(packed, text);
    // Size gives 0 for an empty text and for an impossible one. Without room only the empty one
    // reaches Z_STREAM_END.
    const bool isWhole = inflateInit2(&stream, WithGzipHeader) == Z_OK && inflate(&stream, Z_FINISH) == Z_STREAM_END &&
                         stream.total_out == text.size();
    inflateEnd(&stream);
    if (!isWhole) return {};
    return text;
}
