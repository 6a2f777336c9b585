#pragma once
#include "core/Text.h"

ENUM(TimeZone, Unspecified, Utc, Local);

/// A point on the calendar: ticks of 100 ns since the year 1, and whose clock shows it.
struct DateTime {
    static constexpr long long TicksPerSecond = 10'000'000;
    static constexpr long long TicksPerDay = 86'400 * TicksPerSecond;

    DateTime() = default;
    explicit DateTime(long long ticks, TimeZone zone = TimeZone::Unspecified) : ticks(ticks), zone(zone) {}
    DateTime(
        int year, int month, int day, int hour = 0, int minute = 0, double second = 0, TimeZone zone = TimeZone::Unspecified);

    static DateTime Now();    // local; follows the test clock
    static DateTime UtcNow();
    static DateTime Today() { return Now().Date(); }
    static DateTime FromUnixSeconds(double seconds);    // UTC
    static DateTime FromOfficeDate(double days);        // days since 1899-12-30
    /// ISO 8601 and "2026-05-01 10:00[:00]", "2026/5/1 10:00".
    static optional<DateTime> Parse(string_view text);
    static int DaysInMonth(int year, int month);

    int Year() const;
    int Month() const;
    int Day() const;
    int DayOfYear() const;
    int DayOfWeek() const;    // 0 is Sunday
    int Hour() const { return int(ticks / (3600 * TicksPerSecond) % 24); }
    int Minute() const { return int(ticks / (60 * TicksPerSecond) % 60); }
    int Second() const { return int(ticks / TicksPerSecond % 60); }
    int Millisecond() const { return int(ticks / 10'000 % 1000); }
    DateTime Date() const { return DateTime(ticks - ticks % TicksPerDay, zone); }
    double SecondsOfDay() const { return double(ticks % TicksPerDay) / TicksPerSecond; }

    DateTime AddSeconds(double seconds) const { return DateTime(ticks + std::llround(seconds * TicksPerSecond), zone); }
    DateTime AddMinutes(double minutes) const { return AddSeconds(minutes * 60); }
    DateTime AddHours(double hours) const { return AddSeconds(hours * 3600); }
    DateTime AddDays(double days) const { return AddSeconds(days * 86'400); }
    DateTime AddMonths(int months) const;    // the 31st becomes the month's last day

    /// Time that has really passed, also when the clocks were put forward in between. Days are those of the calendar.
    double SecondsSince(const DateTime& other) const;
    double MillisecondsSince(const DateTime& other) const { return SecondsSince(other) * 1000; }
    double MinutesSince(const DateTime& other) const { return SecondsSince(other) / 60; }
    double HoursSince(const DateTime& other) const { return SecondsSince(other) / 3600; }
    double DaysSince(const DateTime& other) const { return double(ticks - other.ticks) / TicksPerDay; }

    DateTime ToUtc() const;    // unspecified counts as local here, as UTC in ToLocal
    DateTime ToLocal() const;
    double ToUnixSeconds() const;
    double ToOfficeDate() const;
    string ToIso() const;                                                // round trip, with the mark of its zone
    string ToText(string_view pattern = "yyyy-MM-dd HH:mm:ss") const;    // y M d H h m s f, tt, dddd

    std::strong_ordering operator<=>(const DateTime& other) const {
        return IsComparable(other) ? ticks <=> other.ticks : ToUtc().ticks <=> other.ToUtc().ticks;
    }
    bool operator==(const DateTime& other) const { return (*this <=> other) == 0; }

    long long ticks = 0;
    TimeZone zone = TimeZone::Unspecified;
private:
    bool IsComparable(const DateTime& other) const {
        return zone == other.zone || zone == TimeZone::Unspecified || other.zone == TimeZone::Unspecified;
    }
};

/// The clock on the wall. A test or a script sets it; it then stands still until set again.
struct WallClock {
    static long long Ticks();    // UTC
    static void Set(long long utcTicks);
    static void Set(const DateTime& time) { Set(time.ToUtc().ticks); }
    static void Release();    // back to the machine's own time
    static bool IsSet();
};
