#pragma once

/// Durations in seconds and numbers, as players read them. The words for the units are the caller's, in the current language.
struct FloatEx {
    /// The two largest units, in the game's own words: 1天1时. With limitByHour everything below an hour is one hour.
    static string ShortTime(float seconds, bool limitByHour = false);
    static string GetTimeStringOnlyM(float display, string_view m);               // 2分
    static string GetTimeStringH(float display, string_view h, string_view m);    // 01时02分
    static string GetTimeStringH2(float display, string_view h, string_view m) { return GetTimeStringH(display, h, m); }
    static string GetTimeStringD(float display, string_view d);    // 1天
    static int GetTimeIntD(float display);
    static string GetTimeStringAuto(
        float display, string_view day, string_view h, string_view m, string_view s);    // 01天01时01分01秒, without empty parts
    /// The two largest units: 1天1时. With limitByHour everything below an hour is one hour.
    static string GetTimeStringLimitFirstOfTwo(
        float display, string_view day, string_view h, string_view m, string_view s, bool limitByHour = false);
    static string GetTimeStringLimitFirstOfTwoByHour(float display, string_view day, string_view h);
    static string ToDisplayString(float value, bool remainHole = false);    // at most two decimals, or none
    static float FAbs(float value) { return value < 0 ? -value : value; }
};

struct DoubleEx {
    static string GetTimeStringM(double display, string_view m, string_view s);    // 62分5秒
};

struct BoolEx {
    static int GetInt(bool b) { return b ? 1 : 0; }
};

struct EnumEx {
    template <Core::Described E> static string ToIntString(E e) { return Text(int(e)); }
    /// All values, in ascending order as unsigned numbers.
    template <Core::Described E> static List<int> GetEnumInts() {
        List<int> values;
        for (E value : ValuesOf<E>()) values.Add(int(value));
        return values.SortBy([](int value) { return unsigned(value); });
    }
};
