/*
 * Turns tick counts into calendar fields and text and back, and leaves the date arithmetic to the
 * chrono calendar. CalendarOf and TicksOf are the two directions; the constructor, the getters,
 * AddMonths and ToText build on them. ToUtc and ToLocal shift ticks by the machine's offset at
 * that moment, which ToIso, SecondsSince and ToUnixSeconds depend on. Now and UtcNow read
 * WallClock::Ticks, so a single atomic value can replace the machine's clock for them.
 */
#include "core/Core.h"
#include <ctime>

static constexpr long long UnixEpoch = 621'355'968'000'000'000;      // ticks of 1970-01-01
static constexpr long long OfficeEpoch = 599'264'352'000'000'000;    // ticks of 1899-12-30

static std::atomic<long long> wallTicks = -1;    // the test clock; below 0: the machine's

long long WallClock::Ticks() {
    // Read once into a local: a Release on another thread between the test and the return could
    // otherwise hand out -1.
    const long long set = wallTicks;
    if (set >= 0) return set;
    const auto since = std::chrono::system_clock::now().time_since_epoch();
    // The system clock's own unit differs between platforms, so it is brought to nanoseconds
    // first; 100 of them make a tick.
    return UnixEpoch + std::chrono::duration_cast<std::chrono::nanoseconds>(since).count() / 100;
}
void WallClock::Set(long long utcTicks) { wallTicks = utcTicks; }
void WallClock::Release() { wallTicks = -1; }
bool WallClock::IsSet() { return wallTicks >= 0; }

using Days = std::chrono::days;
using std::chrono::year_month_day;

// Division rounds toward zero, so a moment before 1970 that is not a midnight needs one day less:
// one tick before 1970-01-01 divides to day 0, and the correction makes it -1, 1969-12-31.
static year_month_day CalendarOf(long long ticks) {
    return year_month_day(
        std::chrono::sys_days(Days((ticks - UnixEpoch) / DateTime::TicksPerDay -
                                   (ticks < UnixEpoch && (ticks - UnixEpoch) % DateTime::TicksPerDay ? 1 : 0))));
}

// Checks nothing: 31 April would silently become 1 May, so callers pass a day that exists.
static long long TicksOf(int year, int month, int day) {
    const std::chrono::sys_days date =
        std::chrono::year(year) / std::chrono::month(unsigned(month)) / std::chrono::day(unsigned(day));
    return UnixEpoch + (long long)date.time_since_epoch().count() * DateTime::TicksPerDay;
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, double second, TimeZone zone) : zone(zone) {
    // The month must be tested before DaysInMonth, which uses it as an index into its table.
    if (year < 1 || year > 9999 || month < 1 || month > 12 || day < 1 || day > DaysInMonth(year, month) || hour < 0 ||
        hour > 23 || minute < 0 || minute > 59 || second < 0 || second >= 60)
        throw Error("no such time: {0}-{1:00}-{2:00} {3:00}:{4:00}:{5}", year, month, day, hour, minute, second);
    // Rounds to the nearest tick: 1.25 seconds are 12'500'000. As this is a plain sum, 59.99999999
    // seconds carry into the next minute.
    ticks = TicksOf(year, month, day) + (hour * 3600LL + minute * 60LL) * TicksPerSecond + std::llround(second * TicksPerSecond);
}

int DateTime::DaysInMonth(int year, int month) {
    static constexpr int days[] = {31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
    return month == 2 && std::chrono::year(year).is_leap() ? 29 : days[month - 1];
}

DateTime DateTime::Now() { return UtcNow().ToLocal(); }
DateTime DateTime::UtcNow() { return DateTime(WallClock::Ticks(), TimeZone::Utc); }
DateTime DateTime::FromUnixSeconds(double seconds) {
    return DateTime(UnixEpoch + std::llround(seconds * TicksPerSecond), TimeZone::Utc);
}
// Goes through whole milliseconds, since for present-day dates a double holds days only in steps
// of several ticks. 0.5 gives 43'200'000 ms, noon on 1899-12-30.
DateTime DateTime::FromOfficeDate(double days) { return DateTime(OfficeEpoch + std::llround(days * 86'400'000) * 10'000); }
double DateTime::ToOfficeDate() const { return double(ticks - OfficeEpoch) / TicksPerDay; }
double DateTime::ToUnixSeconds() const { return double(ToUtc().ticks - UnixEpoch) / TicksPerSecond; }

int DateTime::Year() const { return int(CalendarOf(ticks).year()); }
int DateTime::Month() const { return int(unsigned(CalendarOf(ticks).month())); }
int DateTime::Day() const { return int(unsigned(CalendarOf(ticks).day())); }
int DateTime::DayOfYear() const { return int((ticks - TicksOf(Year(), 1, 1)) / TicksPerDay) + 1; }
// Tick 0 fell on a Monday, hence the 1: 1970-01-01 is day 719'162, and 719'163 % 7 is 4, a
// Thursday.
int DateTime::DayOfWeek() const { return int((ticks / TicksPerDay + 1) % 7); }

double DateTime::SecondsSince(const DateTime& other) const {
    const bool isKnown = zone != TimeZone::Unspecified && other.zone != TimeZone::Unspecified;
    // On a night when clocks jump from 2:00 to 3:00, 01:30 to 03:30 local is 3600 seconds by way
    // of UTC, not 7200. If either zone is unspecified, the bare ticks are subtracted.
    return double(isKnown ? ToUtc().ticks - other.ToUtc().ticks : ticks - other.ticks) / TicksPerSecond;
}

DateTime DateTime::AddMonths(int months) const {
    const auto date = CalendarOf(ticks);
    // Counts months with January as 0, so that division splits off the year: 2026-01-31 plus 1 is
    // 24'313, which gives 2026 and month 2, and the day is cut to 28.
    const int total = int(date.year()) * 12 + int(unsigned(date.month())) - 1 + months;
    const int year = total / 12, month = total % 12 + 1;
    return DateTime(
        TicksOf(year, month, std::min(int(unsigned(date.day())), DaysInMonth(year, month))) + ticks % TicksPerDay, zone);
}

/// Seconds that local clocks are ahead at that moment.
static long long LocalOffset(time_t moment) {
    tm local{};
    // Fills the caller's struct, so threads share no buffer; tm_gmtoff includes summer time.
    localtime_r(&moment, &local);
    return local.tm_gmtoff;
}

DateTime DateTime::ToLocal() const {
    if (zone == TimeZone::Local) return *this;
    return DateTime(ticks + LocalOffset(time_t((ticks - UnixEpoch) / TicksPerSecond)) * TicksPerSecond, TimeZone::Local);
}

DateTime DateTime::ToUtc() const {
    if (zone == TimeZone::Utc) return *this;
    const auto moment = time_t((ticks - UnixEpoch) / TicksPerSecond);
    // The offset depends on the UTC moment that is still being sought, so it is looked up twice.
    // If clocks go from +1 to +2 at 01:00 UTC, local 01:30 read as UTC gives a guess of 2 hours;
    // the moment 23:30 then gives 1 hour, and so 00:30 UTC.
    const long long guess = LocalOffset(moment);
    return DateTime(ticks - LocalOffset(time_t(moment - guess)) * TicksPerSecond, TimeZone::Utc);
}

string DateTime::ToIso() const {
    string text = ToText("yyyy-MM-ddTHH:mm:ss");
    if (long long rest = ticks % TicksPerSecond) {
        // Seven digits less the trailing zeros: 5'000'000 ticks become ".5". The rest is not 0, so
        // the loop stops before the point.
        string digits = Format(".{0:0000000}", rest);
        while (digits.ends_with('0')) digits.pop_back();
        text += digits;
    }
    if (zone == TimeZone::Utc) return text + "Z";
    if (zone == TimeZone::Unspecified) return text;
    const long long offset = (ticks - ToUtc().ticks) / TicksPerSecond / 60;
    // The sign is written apart, because at -30 minutes the hours are 0 and could not carry it.
    return text + Format("{0}{1:00}:{2:00}", offset < 0 ? "-" : "+", std::abs(offset) / 60, std::abs(offset) % 60);
}

string DateTime::ToText(string_view pattern) const {
    static constexpr const char* days[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
    const auto date = CalendarOf(ticks);
    string text;
    // Takes one run of equal characters per round; its length picks the form: on a Thursday the
    // 5th, d is 5, dd 05, ddd Thu and dddd Thursday.
    for (size_t place = 0; place < pattern.size();) {
        const char sign = pattern[place];
        size_t end = place;
        while (end < pattern.size() && pattern[end] == sign) ++end;
        const int count = int(end - place);
        auto number = [&](int value) { text += Format(count > 1 ? "{0:00}" : "{0}", value); };
        switch (sign) {
        case 'y': text += count == 2 ? Format("{0:00}", int(date.year()) % 100) : Format("{0:0000}", int(date.year())); break;
        case 'M': number(int(unsigned(date.month()))); break;
        case 'd':
            // Nine letters are enough for the longest name, Wednesday.
            if (count > 2) text += string(days[DayOfWeek()]).substr(0, count == 3 ? 3 : 9);
            else number(int(unsigned(date.day())));
            break;
        case 'H': number(Hour()); break;
        // Hour 0 gives 11 % 12 + 1 = 12, and 13 gives 24 % 12 + 1 = 1.
        case 'h': number((Hour() + 11) % 12 + 1); break;
        case 'm': number(Minute()); break;
        case 's': number(Second()); break;
        // Cuts and does not round: fff of 1'239'999 ticks is 123.
        case 'f': text += Format("{0:0000000}", ticks % TicksPerSecond).substr(0, size_t(count)); break;
        case 't': text += Hour() < 12 ? "AM" : "PM"; break;
        case '\'': {    // words stand between quotes
            const size_t close = pattern.find('\'', place + 1);
            // Without a closing quote the length is huge, and substr stops at the end of the
            // pattern.
            text += pattern.substr(place + 1, close - place - 1);
            end = close == string_view::npos ? pattern.size() : close + 1;
            break;
        }
        default: text.append(size_t(count), sign);
        }
        place = end;
    }
    return text;
}

optional<DateTime> DateTime::Parse(string_view text) {
    string given = Trim(text);
    // Year to second; a text without a time keeps the zeros and means midnight.
    int numbers[6] = {0, 1, 1, 0, 0, 0};
    size_t place = 0;
    int found = 0;
    for (; found < 6 && place < given.size(); ++found) {
        const size_t start = place;
        while (place < given.size() && std::isdigit((unsigned char)given[place])) ++place;
        auto number = ParseNumber<int>(string_view(given).substr(start, place - start));
        if (!number) return std::nullopt;
        numbers[found] = *number;
        // From the minute on, a minus is no separator but begins an offset, as in "10:00-03:00".
        if (place < given.size() && string_view("-/ T:").find(given[place]) != string_view::npos &&
            !(found >= 4 && given[place] == '-'))
            ++place;
        else {
            // The break skips the loop's own increment, and found must be the count of numbers
            // read.
            ++found;
            break;
        }
    }
    if (found < 3) return std::nullopt;
    double second = numbers[5];
    if (place < given.size() && given[place] == '.') {
        // The start includes the point, so that the zero put in front makes "0.25" of ".25".
        const size_t start = place++;
        while (place < given.size() && std::isdigit((unsigned char)given[place])) ++place;
        second += ParseNumber<double>("0" + given.substr(start, place - start)).value_or(0);
    }
    const string_view zone = string_view(given).substr(place);
    // Tested here because the constructor would throw, while a bad text is to give an empty
    // result.
    if (numbers[0] < 1 || numbers[0] > 9999 || numbers[1] < 1 || numbers[1] > 12 || numbers[2] < 1 ||
        numbers[2] > DaysInMonth(numbers[0], numbers[1]) || numbers[3] > 23 || numbers[4] > 59 || numbers[5] > 59)
        return std::nullopt;
    DateTime result(numbers[0], numbers[1], numbers[2], numbers[3], numbers[4], second);
    if (zone.empty()) return result;
    if (zone == "Z") {
        result.zone = TimeZone::Utc;
        return result;
    }
    if (zone.size() != 6 || (zone[0] != '+' && zone[0] != '-') || zone[3] != ':') return std::nullopt;
    const int minutes = ParseNumber<int>(zone.substr(1, 2)).value_or(0) * 60 + ParseNumber<int>(zone.substr(4)).value_or(0);
    // An offset says how far that clock is ahead, so it is taken off: 12:00+02:00 is 10:00 UTC.
    // The result is then given in the machine's local time; the offset itself is not kept.
    result.ticks -= (zone[0] == '-' ? -minutes : minutes) * 60 * TicksPerSecond;
    result.zone = TimeZone::Utc;
    return result.ToLocal();
}
