#include "util/FloatEx.h"
#include "localization/LocalizationManager.h"

namespace {
/// Whole seconds, cut into the units of a clock.
struct Parts {
    explicit Parts(double display) : total(ToInt(display)) {}
    int total;
    int days = total / 86400, totalHours = total / 3600, hours = totalHours % 24, totalMinutes = total / 60,
        minutes = totalMinutes % 60, seconds = total % 60;
};
string Part(int value, string_view word) { return value >= 1 ? Text(value) + string(word) : ""; }
string TwoDigits(int value, string_view word) { return Format("{0:00}{1}", value, word); }
}

string FloatEx::ShortTime(float seconds, bool limitByHour) {
    return GetTimeStringLimitFirstOfTwo(seconds, Localized("天", "UI_TimeShow_Day"), Localized("时", "UI_TimeShow_Hour"),
        Localized("分", "UI_TimeShow_Minute"), Localized("秒", "UI_TimeShow_Second"), limitByHour);
}
string FloatEx::GetTimeStringOnlyM(float display, string_view m) { return Text(Parts(display).totalMinutes) + string(m); }
string FloatEx::GetTimeStringH(float display, string_view h, string_view m) {
    const Parts time(display);
    return TwoDigits(time.totalHours, h) + TwoDigits(time.minutes, m);
}
string FloatEx::GetTimeStringD(float display, string_view d) { return Text(Parts(display).days) + string(d); }
int FloatEx::GetTimeIntD(float display) { return Parts(display).days; }

string FloatEx::GetTimeStringAuto(float display, string_view day, string_view h, string_view m, string_view s) {
    const Parts time(display);
    string text = time.total >= 86400 ? TwoDigits(time.days, day) : "";
    if (time.hours >= 1) text += TwoDigits(time.hours, h);
    if (time.minutes >= 1) text += TwoDigits(time.minutes, m);
    if (time.seconds >= 1) text += TwoDigits(time.seconds, s);
    return Trim(text);
}

string FloatEx::GetTimeStringLimitFirstOfTwo(
    float display, string_view day, string_view h, string_view m, string_view s, bool limitByHour) {
    const Parts time(display);    // "1h 5m": some languages have a space after a unit
    if (time.days >= 1) return Trim(Part(time.days, day) + Part(time.hours, h));
    if (time.hours >= 1) return Trim(Part(time.hours, h) + Part(time.minutes, m));
    if (limitByHour) return Trim("1" + string(h));
    if (time.minutes >= 1) return Trim(Part(time.minutes, m) + Part(time.seconds, s));
    return Text(time.seconds) + string(s);
}
string FloatEx::GetTimeStringLimitFirstOfTwoByHour(float display, string_view day, string_view h) {
    return GetTimeStringLimitFirstOfTwo(
        display, day, h, Localized("分", "UI_TimeShow_Minute"), Localized("秒", "UI_TimeShow_Second"), true);
}

string FloatEx::ToDisplayString(float value, bool remainHole) {
    return remainHole ? Text(std::trunc(value)) : Format("{0:0.##}", value);
}

string DoubleEx::GetTimeStringM(double display, string_view m, string_view s) {
    const Parts time(display);
    return Text(time.totalMinutes) + string(m) + Text(time.seconds) + string(s);
}
