/*
 * Guesses the encoding of a text from its bytes and turns it into UTF-8. Files are read whole by
 * ReadBytes; the guesses look at marks and bit patterns, and Decode converts through iconv where
 * that is needed.
 */
#include "util/TextUtil.h"
#include <iconv.h>

static string ReadBytes(const string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw Error("文件 {0} 不存在!", path);
    return string(std::istreambuf_iterator<char>(file), {});
}

EncodingType TextUtil::GuessFileEncoding(const string& filename) {
    return GuessStreamEncoding(string_view(ReadBytes(filename)).substr(0, 100));
}

EncodingType TextUtil::GuessStreamEncoding(string_view sample) {
    if (sample.starts_with("\xFE\xFF")) return EncodingType::BigEndianUnicode;
    if (sample.starts_with("\xFF\xFE")) return EncodingType::Unicode;
    return IsUTF8BytesWithBom(sample) || IsUtf8WithoutBom(sample) ? EncodingType::UTF8 : EncodingType::Unknown;
}

bool TextUtil::IsUtf8WithoutBom(string_view sample) {
    // Counts the continuation bytes still due. The leading one bits tell the kind of byte: none is
    // ASCII, one a continuation, two to six a start. E4 BD A0 has three at its start, so two more
    // bytes must follow.
    int expected = 0;
    for (const char sign : sample) {
        const int ones = std::countl_one((unsigned char)sign);
        if (expected > 0) {
            if (ones != 1) return false;
            --expected;
        } else if (ones == 1 || ones >= 7) return false;
        else expected = std::max(ones - 1, 0);
    }
    return true;
}

bool TextUtil::IsPlainASCII(string_view sample) {
    return std::all_of(sample.begin(), sample.end(), [](char sign) { return (unsigned char)sign < 0x80; });
}

string TextUtil::Decode(string_view bytes, EncodingType encoding) {
    if (IsUTF8BytesWithBom(bytes)) return string(bytes.substr(3));
    // Two bytes are enough for a UTF-16 mark, which then overrides the encoding passed in.
    if (auto guess = GuessStreamEncoding(bytes.substr(0, 2));
        guess == EncodingType::Unicode || guess == EncodingType::BigEndianUnicode) {
        encoding = guess;
        bytes.remove_prefix(2);
    }
    const char* name = encoding == EncodingType::GBK                ? "GBK"
                       : encoding == EncodingType::Unicode          ? "UTF-16LE"
                       : encoding == EncodingType::BigEndianUnicode ? "UTF-16BE"
                                                                    : nullptr;
    // UTF8, ASCII and Unknown have no converter, and their bytes are returned unchanged.
    if (!name) return string(bytes);
    const auto converter = iconv_open("UTF-8", name);
    if (converter == iconv_t(-1)) throw Error("this machine can't read {0}", name);
    // Three bytes of room for each byte read also cover the case that every one of them turns into
    // a replacement mark.
    string text(bytes.size() * 3 + 4, '\0');
    char *from = const_cast<char*>(bytes.data()), *to = text.data();
    size_t left = bytes.size(), room = text.size();
    // On an error iconv leaves the pointers at the bad spot, so the loop skips one byte there and
    // carries on.
    while (left > 0 && iconv(converter, &from, &left, &to, &room) == size_t(-1) &&
           left > 0) {    // what is no character becomes one mark
        ++from;
        --left;
        std::memcpy(to, "\xEF\xBF\xBD", 3);
        to += 3;
        room -= 3;
    }
    iconv_close(converter);
    text.resize(text.size() - room);
    return text;
}

string TextUtil::ReadFile(const string& path, EncodingType encoding) { return Decode(ReadBytes(path), encoding); }

EncodingType TextUtil::IsGBKOrUTF8(const string& fileName) {
    const string bytes = ReadBytes(fileName);
    // The three bytes E4 BD A0 are one character as UTF-8 but two as GBK, so UTF8 wins. A tie, as
    // with plain ASCII, also gives UTF8.
    return Utf16Length(Decode(bytes, EncodingType::GBK)) < Utf16Length(Decode(bytes, EncodingType::UTF8)) ? EncodingType::GBK
                                                                                                          : EncodingType::UTF8;
}
