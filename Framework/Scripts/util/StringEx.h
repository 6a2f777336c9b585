#pragma once

struct Sprite;

/// Texts read and cut. Lengths are those that players see in a form.
struct StringEx {
    static int ToInt(string_view value) { return ParseNumber<int>(Trim(value)).value_or(-1); }
    static DateTime GetDateTimeByStamp(string_view value);    // seconds since 1970, in UTC; now when it is no number
    static string SubstringByLength(const string& value, int length, string_view addString) {
        return Utf16Length(value) <= length ? value : Utf16Cut(value, 0, length) + string(addString);
    }
    static string GetRemoveIndexOf(const string& value, char ch) { return value.substr(0, value.find(ch)); }
    static string GetRemoveLastPreLastIndexOf(
        const string& changeString, string_view removeString);    // what stands behind the last one
    static string GetFileLastPath(const string& value);           // the folder; throws when there is none
    static string MakePathPerfect(const string& path) { return Replace(path, "\\", "/"); }
    // Written beside ItemModule
    static Ref<Sprite> GetItemIcon(const string& itemId);
    static string GetItemName(const string& itemId);    // empty, and logged, when there is no such item
};
