/*
 * Checks Chinese identity numbers of 15 and 18 characters, reads birthday and sex out of them,
 * works out ages and tells Chinese names from others. The check goes from length to digits, region
 * and date, and for the long form on to the check character. The two readers of birthday and sex
 * look only at the length, so CheckIDCard has to come first where the number must be real. The
 * reset of the stored play record is here too.
 */
#include "account/anti/AntiUtil.h"
#include "account/anti/AntiSaveDB.h"

void AntiSaveDB::CleanPlayInfo() {
    PlayDay("");
    PlaySeconds(0);
    GuestPlaySeconds(0);
    IsGuest(false);
    HasAgreePrivacy(false);
}

static bool AreDigits(string_view text) {
    return !text.empty() && std::all_of(text.begin(), text.end(), [](char c) { return c >= '0' && c <= '9'; });
}
// The x between the codes lets a pair of digits match only a whole code: without it 45 and 54 side
// by side would also admit 55. Callers test for digits first, since a text such as "1x" would be
// found.
static bool IsRegion(string_view id) {
    static constexpr string_view regions =
        "11x22x35x44x53x12x23x36x45x54x13x31x37x46x61x14x32x41x50x62x15x33x42x51x63x21x34x43x52x64x65x71x81x82x91";
    return regions.find(id.substr(0, 2)) != string_view::npos;
}
// The month is tested before DaysInMonth is asked, so that it gets a month from 1 to 12. 29
// February 2011 fails, as that month has 28 days.
static bool IsDate(int year, int month, int day) {
    return year > 0 && month >= 1 && month <= 12 && day >= 1 && day <= DateTime::DaysInMonth(year, month);
}
static int Number(string_view digits) { return ParseNumber<int>(digits).value_or(0); }

bool AntiUtil::CheckIDCard(const string& id) {
    return id.size() == 18 ? CheckIDCard18(id) : id.size() == 15 && CheckIDCard15(id);
}

bool AntiUtil::CheckIDCard18(const string& id) {
    // The last character is left out of the digit test because it may be an X.
    if (id.size() != 18 || !AreDigits(string_view(id).substr(0, 17)) || id[0] == '0') return false;
    const string_view all = id;
    if (!IsRegion(all) || !IsDate(Number(all.substr(6, 4)), Number(all.substr(10, 2)), Number(all.substr(12, 2)))) return false;
    static constexpr int weights[] = {7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2};
    int sum = 0;
    for (size_t i = 0; i < 17; ++i) sum += (id[i] - '0') * weights[i];
    // The remainder picks the expected character: 0 wants 1, 2 wants x. Lower case makes X and x
    // equal, and the cast keeps tolower from getting a negative value.
    return "10x98765432"[sum % 11] == std::tolower((unsigned char)id[17]);
}

bool AntiUtil::CheckIDCard15(const string& id) {
    const string_view all = id;
    // The short form has a year of two digits and no check character: 85 is read as 1985.
    return id.size() == 15 && AreDigits(all) && id[0] != '0' && IsRegion(all) &&
           IsDate(1900 + Number(all.substr(6, 2)), Number(all.substr(8, 2)), Number(all.substr(10, 2)));
}

string AntiUtil::GetBrithdayFromIdCard(const string& id) {
    if (id.size() == 18) return id.substr(6, 4) + "-" + id.substr(10, 2) + "-" + id.substr(12, 2);
    if (id.size() == 15) return id.substr(6, 2) + "-" + id.substr(8, 2) + "-" + id.substr(10, 2);
    return "1900-01-01";
}
string AntiUtil::GetSexFromIdCard(const string& id) {
    // The last digit of the three-digit sequence decides: 003 is odd and gives "男", 012 gives "女".
    // If no number can be read there, it throws instead of choosing one.
    const auto sequence = ParseNumber<int>(id.size() == 18 ? id.substr(14, 3) : id.size() == 15 ? id.substr(12, 3) : "");
    if (!sequence) throw Error("this is no identity number");
    return *sequence % 2 ? "男" : "女";
}

int AntiUtil::GetAge(const DateTime& birthDay, const DateTime& today) {
    // Counts as 1 in the subtraction while this year's birthday is still to come. Born on
    // 2012-03-04, one is 11 on 2024-03-03 and 12 a day later.
    const bool isBefore = std::pair(today.Month(), today.Day()) < std::pair(birthDay.Month(), birthDay.Day());
    return today.Year() - birthDay.Year() - isBefore;
}

/// How many characters there are, and how many of them are Chinese: U+4E00 to U+9FBB.
static std::pair<int, int> CountChinese(const string& text) {
    int all = 0, chinese = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        // Continuation bytes of UTF-8 are passed over, so a character counts once, at its first
        // byte.
        if (((unsigned char)text[i] & 0xC0) == 0x80) continue;
        ++all;
        // UTF-8 sorts bytewise in the order of the code points, so comparing three bytes is
        // enough. ASCII lies below the range, and characters of four bytes above it.
        const auto letter = text.substr(i, 3);
        chinese += letter >= "\xE4\xB8\x80" && letter <= "\xE9\xBE\xBB";
    }
    return {all, chinese};
}
bool AntiUtil::IsChineseName(const string& text) {
    const auto [all, chinese] = CountChinese(text);
    // A single other character, even a space, makes it false.
    return all >= 2 && all == chinese;
}
bool AntiUtil::ContainChinese(const string& text) { return CountChinese(text).second > 0; }
