/*
 * Turns bytes into Base64 letters and back through OpenSSL, whose block calls know only whole
 * groups of three bytes and four letters.
 */
#include "net/Base64.h"

#include <openssl/evp.h>

string ToBase64(string_view bytes) {
    string text((bytes.size() + 2) / 3 * 4 + 1, '\0');    // one more for the zero behind it
    text.resize(size_t(EVP_EncodeBlock(
        reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size()))));
    return text;
}

optional<string> FromBase64(string_view text) {
    string code = Replace(Replace(Trim(string(text)), "-", "+"), "_", "/");
    while (code.ends_with('=')) code.pop_back();
    // Rebuilt from the length: "APv_gA" has 6 letters and gets 2. A remainder of one letter would
    // need 3, which no bytes give.
    const size_t padding = (4 - code.size() % 4) % 4;
    if (padding == 3 || code.find("=") != string::npos) return std::nullopt;
    code.append(padding, '=');
    string bytes(code.size() / 4 * 3, '\0');
    const int length = EVP_DecodeBlock(
        reinterpret_cast<unsigned char*>(bytes.data()), reinterpret_cast<const unsigned char*>(code.data()), int(code.size()));
    if (length < 0) return std::nullopt;
    // The decoder counts padding as zero bytes: 8 letters give 6, less 2 leaves 4.
    bytes.resize(size_t(length) - padding);
    return bytes;
}
