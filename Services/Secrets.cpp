/*
 * Draws tokens, codes and passwords from OpenSSL's random numbers and turns texts into digests and
 * password hashes. Random values begin in RandomBytes, digests and hashes leave through Hex, and
 * if OpenSSL fails at one of these, an exception takes the place of a result.
 */
#include "Secrets.h"
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

static string RandomBytes(size_t count) {
    string bytes(count, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), int(count)) != 1)
        throw std::runtime_error("no random numbers");
    return bytes;
}

static string Hex(const unsigned char* bytes, size_t count) {
    string text;
    for (size_t i = 0; i < count; ++i) {
        text += "0123456789abcdef"[bytes[i] >> 4];
        text += "0123456789abcdef"[bytes[i] & 15];
    }
    return text;
}

static string HexDigest(const string& text, const EVP_MD* kind) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (EVP_Digest(text.data(), text.size(), digest, &size, kind, nullptr) != 1) throw std::runtime_error("no digest");
    return Hex(digest, size);
}

string Secrets::Base64(const string& bytes) {
    const char* letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
    string text;
    unsigned bits = 0;
    int count = 0;
    for (unsigned char byte : bytes) {
        bits = bits << 8 | byte;
        for (count += 8; count >= 6; count -= 6) text += letters[bits >> (count - 6) & 63];
    }
    // Bits left over are filled up with zeros for a last letter, and no padding signs follow. The
    // 32 bytes of a token are 256 bits: 42 letters, 4 bits left, 43 letters in all.
    if (count) text += letters[bits << (6 - count) & 63];
    return text;
}

string Secrets::Token() { return Base64(RandomBytes(32)); }

string Secrets::Code() {
    uint32_t number;
    do memcpy(&number, RandomBytes(4).data(), 4);
    while (number >= 4'000'000'000u);    // else some codes were likelier
    string digits = std::to_string(number % 1'000'000);
    return string(6 - digits.size(), '0') + digits;
}

string Secrets::Password() {
    const char* letters = "abcdefghjkmnpqrstuvwxyz23456789_";    // 32, without look-alikes
    string text;
    // A byte has 256 values, 8 for each of the 32 letters, so all are equally likely. 15 letters
    // of 5 bits make 75 random bits.
    for (unsigned char byte : RandomBytes(15)) text += letters[byte & 31];
    return text;
}

string Secrets::Digest(const string& text) { return HexDigest(text, EVP_sha256()); }
string Secrets::Md5(const string& text) { return HexDigest(text, EVP_md5()); }

string Secrets::Hash(const string& password, const string& salt, int lanes) {
    unsigned char key[32];
    // With 8 as block size, scrypt needs 128 * 8 * 16384 bytes, 16 MiB, and a little more. Twice
    // the rounds would exceed the limit of 32 MiB and throw.
    const uint64_t rounds = 1 << 14, memory = 32 << 20;
    if (EVP_PBE_scrypt(password.data(), password.size(), reinterpret_cast<const unsigned char*>(salt.data()), salt.size(), rounds,
            8, uint64_t(lanes), memory, key, sizeof key) != 1)
        throw std::runtime_error("no password hash");
    auto hash = Hex(key, sizeof key);
    return lanes == 1 ? hash : std::to_string(lanes) + "$" + hash;    // the first accounts have one, and no mark
}

bool Secrets::AreEqual(const string& a, const string& b) {
    // The sizes come first because CRYPTO_memcmp reads a.size() bytes from both.
    return a.size() == b.size() && !CRYPTO_memcmp(a.data(), b.data(), a.size());
}
