/*
 * Finds the listed words in a lower-case copy, marks their bytes in a second copy, then turns the
 * marks into stars. Both copies keep the text's length, so one position fits all three.
 */
#include "Words.h"
#include <algorithm>

// The first byte alone decides which rule an entry follows: "傻b" counts as not Latin and is found
// inside longer text too.
static const vector<string> Rude{// lower case; Latin ones count as whole words only
    "傻逼", "傻b", "煞笔", "操你", "草你妈", "去死", "妈的", "他妈的", "你妈逼", "王八蛋", "狗娘养", "狗日的", "贱人", "贱货",
    "婊子", "妓女", "嫖娼", "裸聊", "约炮", "强奸", "色情", "黄片", "鸡巴", "阴茎", "阴道", "毒品", "冰毒", "海洛因", "赌博",
    "赌场", "博彩", "六合彩", "代练代充", "刷钻", "外挂", "加微信", "办假证", "枪支", "自杀", "脑残", "智障", "废物", "fuck",
    "fucking", "fucker", "shit", "bitch", "asshole", "cunt", "whore", "slut", "nigger", "faggot", "porn", "casino"};

string Words::Clean(const string& text) {
    string lower = text, clean = text;
    // Only A to Z change; the bytes of Chinese letters have to stay as they are.
    std::transform(lower.begin(), lower.end(), lower.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
    auto isLatin = [&](size_t place) { return place < lower.size() && lower[place] >= 'a' && lower[place] <= 'z'; };
    for (auto& word : Rude)
        for (size_t place = lower.find(word); place != string::npos; place = lower.find(word, place + 1)) {
            // "casinos" stays, but "Casino1" becomes "******1", since a digit is no Latin letter.
            if (word[0] >= 'a' && word[0] <= 'z' && ((place && isLatin(place - 1)) || isLatin(place + word.size()))) continue;
            // The search goes on in `lower`, which keeps its words, so overlapping ones like "他妈的"
            // and "妈的" are both found.
            std::fill_n(clean.begin() + long(place), word.size(), '\1');
        }
    if (clean == text) return text;
    string stars;    // one for each letter, not for each byte
    for (size_t i = 0; i < clean.size(); ++i) {
        // UTF-8 bytes of the form 10xxxxxx continue a letter and get no star: the six bytes of
        // "外挂" give two.
        if (clean[i] != '\1') stars += clean[i];
        else if ((static_cast<unsigned char>(text[i]) & 0xC0) != 0x80) stars += '*';
    }
    return stars;
}
