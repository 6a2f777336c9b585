/*
 * Enciphers texts with DES through OpenSSL and wraps the result in Base64, or goes the same way
 * back. Both directions share RunCipher, which throws for a wrong key or vector size and returns
 * none when the last block doesn't fit. Encrypt turns that none into an error, Decrypt into an
 * empty text.
 */
#include "util/DesHelper.h"
#include "net/Base64.h"
#include <openssl/evp.h>

/// Whole blocks with the key three times are what plain DES gives, which OpenSSL has put away. None: the last block doesn't fit.
static optional<string> RunCipher(
    bool encrypts, string_view bytes, const string& key, const string& iv, CipherMode model, PaddingMode padding) {
    constexpr size_t Block = 8;
    // ECB uses no vector, so its size matters only for CBC.
    if (key.size() != Block || (model == CipherMode::CBC && iv.size() != Block))
        throw Error("DES takes a key and a vector of {0} bytes", Block);
    // The cipher reads 24 bytes of key; with 8 it would read past their end.
    const string whole = key + key + key;
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    auto letters = [](const string& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    if (!EVP_CipherInit_ex(cipher.get(), model == CipherMode::ECB ? EVP_des_ede3_ecb() : EVP_des_ede3_cbc(), nullptr,
            letters(whole), letters(iv), encrypts))
        throw Error("this machine has no DES");
    EVP_CIPHER_CTX_set_padding(cipher.get(), padding == PaddingMode::PKCS7);
    // Padding adds up to a whole block: 16 bytes become 24.
    string made(bytes.size() + Block, '\0');
    auto* to = reinterpret_cast<unsigned char*>(made.data());
    int size = 0, last = 0;
    if (!EVP_CipherUpdate(cipher.get(), to, &size, reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size())) ||
        !EVP_CipherFinal_ex(cipher.get(), to + size, &last))
        return std::nullopt;
    // Cuts off the unused room: 10 bytes get 18 places, but padded they fill 16.
    made.resize(size_t(size + last));
    return made;
}

string DesHelper::Encrypt(const string& data, const string& key, const string& iv, CipherMode model, PaddingMode padding) {
    const auto made = RunCipher(true, data, key, iv, model, padding);
    if (!made) throw Error("without padding only whole blocks can be enciphered");
    return ToBase64(*made);
}
string DesHelper::Decrypt(const string& encData, const string& key, const string& iv, CipherMode model, PaddingMode padding) {
    const auto bytes = FromBase64(encData);
    if (!bytes) throw Error("the text is no Base64");
    // An enciphered empty text comes back empty, too, so the result alone doesn't tell it from a
    // failure.
    return RunCipher(false, *bytes, key, iv, model, padding).value_or("");
}
