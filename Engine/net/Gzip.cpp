#include "net/Gzip.h"
#include <zlib.h>

constexpr int WithGzipHeader = 15 + 16, TrailerBytes = 8;

static z_stream Between(string_view from, string& to) {
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(from.data()));
    stream.avail_in = uInt(from.size());
    stream.next_out = reinterpret_cast<Bytef*>(to.data());
    stream.avail_out = uInt(to.size());
    return stream;
}

string Gzip::Pack(string_view text) {
    string packed(compressBound(text.size()) + 2 * TrailerBytes, '\0');
    auto stream = Between(text, packed);
    const bool isPacked = deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, WithGzipHeader, 8, Z_DEFAULT_STRATEGY) == Z_OK && deflate(&stream, Z_FINISH) == Z_STREAM_END;
    deflateEnd(&stream);
    if (!isPacked) throw Error("{0} bytes can't be packed", text.size());
    packed.resize(stream.total_out);
    return packed;
}

optional<string> Gzip::Unpack(string_view packed) {
    if (!IsPacked(packed) || packed.size() <= TrailerBytes) return {};
    size_t size = 0;                                     // its last four bytes say how long it was
    for (size_t i = 1; i <= 4; ++i) size = size << 8 | (unsigned char)packed[packed.size() - i];
    if (size > Longest) return {};
    string text(size, '\0');
    auto stream = Between(packed, text);
    const bool isWhole = inflateInit2(&stream, WithGzipHeader) == Z_OK && inflate(&stream, Z_FINISH) == Z_STREAM_END && stream.total_out == size;
    inflateEnd(&stream);
    if (!isWhole) return {};
    return text;
}
