#pragma once

ENUM(CipherMode, CBC = 1, ECB = 2);
ENUM(PaddingMode, None = 1, PKCS7 = 2);

/// Texts enciphered with DES, as Base64. Key and vector are 8 bytes each. It hides a save from a glance, and keeps no secret.
struct DesHelper {
    static string Encrypt(const string& data, const string& key, const string& iv, CipherMode model = CipherMode::CBC,
        PaddingMode padding = PaddingMode::PKCS7);
    /// Empty when it was enciphered with something else. Throws when it is no Base64.
    static string Decrypt(const string& encData, const string& key, const string& iv, CipherMode model = CipherMode::CBC,
        PaddingMode padding = PaddingMode::PKCS7);
};
