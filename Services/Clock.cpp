/*
 * Gives the time in milliseconds since 1970 and turns such times into text and back. The time
 * comes from the system clock until Follow has mapped a file; from then on it comes from the ticks
 * that stand there. The pointer Follow sets is a plain one, so it belongs before the start of
 * threads that ask for the time. Text and Read deal in UTC, LocalText and ReadLocal in local time.
 */
#include "Clock.h"
#include <atomic>
#include <chrono>
#include <ctime>
#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

constexpr int64_t TicksPerMillisecond = 10'000, TicksAt1970 = 621'355'968'000'000'000;
static std::atomic<int64_t>* ticks = nullptr;
static std::atomic<int64_t> ahead = 0;

void Clock::Follow(const string& file) {
    int handle = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat about;
    // A file shorter than the eight bytes could be mapped, but reading beyond its last page would
    // end the process with a signal.
    if (handle < 0 || fstat(handle, &about) || about.st_size < 8) throw std::runtime_error("no clock in " + file);
    void* place = mmap(nullptr, 8, PROT_READ, MAP_SHARED, handle, 0);
    // The mapping stays valid without the handle.
    close(handle);
    if (place == MAP_FAILED) throw std::runtime_error("cannot map the clock " + file);
    ticks = static_cast<std::atomic<int64_t>*>(place);
    if (ticks->load() < TicksAt1970) throw std::runtime_error("the clock " + file + " holds no time yet");
}

int64_t Clock::Worked() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return int64_t(time.tv_sec) * 1'000'000 + time.tv_nsec / 1000;
}

void Clock::BeWrong(int64_t milliseconds) { ahead = milliseconds; }
int64_t Clock::Milliseconds() {
    // 10'000'000 ticks after 1970 give 1000 milliseconds. The shift from BeWrong counts only here,
    // not with the system clock.
    if (ticks) return (ticks->load(std::memory_order_relaxed) - TicksAt1970) / TicksPerMillisecond + ahead;
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

string Clock::Text(int64_t milliseconds) {
    time_t seconds = milliseconds / Second;
    tm parts;
    gmtime_r(&seconds, &parts);
    char text[40];
    size_t length = strftime(text, sizeof text, "%Y-%m-%dT%H:%M:%S", &parts);
    snprintf(text + length, sizeof text - length, ".%03dZ", int(milliseconds % Second));
    return text;
}

optional<int64_t> Clock::Read(const string& text) {
    tm parts{};
    int used = 0;
    // The separator is skipped and doesn't count among the six; %n tells where the fraction or the
    // zone begins.
    if (sscanf(text.c_str(), "%4d-%2d-%2d%*1[T ]%2d:%2d:%2d%n", &parts.tm_year, &parts.tm_mon, &parts.tm_mday, &parts.tm_hour,
            &parts.tm_min, &parts.tm_sec, &used) != 6 ||
        !used)
        return std::nullopt;
    if (parts.tm_mon < 1 || parts.tm_mon > 12 || parts.tm_mday < 1 || parts.tm_mday > 31 || parts.tm_hour > 23 ||
        parts.tm_min > 59)
        return std::nullopt;
    parts.tm_year -= 1900;
    parts.tm_mon -= 1;
    int64_t time = int64_t(timegm(&parts)) * Second;

    size_t place = size_t(used);
    if (place < text.size() && text[place] == '.') {
        int digits = 0;
        // Digits after the third are passed over: .5 adds 500, .0405 adds 40.
        for (++place; place < text.size() && isdigit(text[place]); ++place, ++digits)
            if (digits < 3) time += (text[place] - '0') * (digits == 0 ? 100 : digits == 1 ? 10 : 1);
    }
    string zone = text.substr(place);
    if (zone.empty() || zone == "Z") return time;
    int hours = 0, minutes = 0;
    if (zone.size() != 6 || sscanf(zone.c_str() + 1, "%2d:%2d", &hours, &minutes) != 2 || (zone[0] != '+' && zone[0] != '-'))
        return std::nullopt;
    // 02:00 at +02:00 is midnight in UTC, so a plus takes 120 minutes away.
    return time + (zone[0] == '+' ? -1 : 1) * (hours * 60 + minutes) * Minute;
}

string Clock::LocalText(const char* form, int64_t milliseconds) {
    time_t seconds = milliseconds / Second;
    tm parts;
    localtime_r(&seconds, &parts);
    char text[40];
    strftime(text, sizeof text, form, &parts);
    return text;
}

optional<int64_t> Clock::ReadLocal(const string& text) {
    auto form = text.size() > 10 ? "%Y-%m-%d %H:%M" : "%Y-%m-%d";
    tm parts{};
    auto* end = strptime(text.c_str(), form, &parts);
    if (!end || *end) return std::nullopt;
    // Lets mktime find out whether summer time holds on that day.
    parts.tm_isdst = -1;
    auto time = int64_t(mktime(&parts)) * Second;
    // mktime turns 2026-02-30 into 2026-03-02, which no longer equals the text. So 2026-5-2 is
    // refused, too.
    return LocalText(form, time) == text ? optional(time) : std::nullopt;    // no thirtieth of February
}
