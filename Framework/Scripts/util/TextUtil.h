#pragma once

ENUM(EncodingType, Unknown, UTF8, BigEndianUnicode, Unicode, ASCII, GBK);

/// Text files whose encoding nobody noted.
struct TextUtil {
    static EncodingType GuessFileEncoding(const string& filename);    // throws when there is no such file
    static EncodingType GuessStreamEncoding(string_view sample);      // the first bytes of a text
    static bool IsUTF8BytesWithBom(string_view sample) { return sample.starts_with("\xEF\xBB\xBF"); }
    static bool IsUtf8WithoutBom(string_view sample);    // it may be cut off within a character
    static bool IsPlainASCII(string_view sample);
    /// The whole file as UTF-8. A byte order mark decides before the encoding given.
    static string ReadFile(const string& path, EncodingType encoding);
    static string Decode(string_view bytes, EncodingType encoding);
    static EncodingType IsGBKOrUTF8(const string& fileName);    // whichever gives fewer characters
};
