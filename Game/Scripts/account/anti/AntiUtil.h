#pragma once
#include "core/Core.h"

/// Identity numbers, ages and names.
struct AntiUtil {
    static bool CheckIDCard(const string& id);
    static bool CheckIDCard18(const string& id);              // GB 11643-1999 with its check character
    static bool CheckIDCard15(const string& id);              // the older form
    static string GetBrithdayFromIdCard(const string& id);    // "2012-03-04", of the older form "12-03-04"
    static string GetSexFromIdCard(const string& id);
    static int GetAge(const DateTime& birthDay, const DateTime& today = DateTime::Today());
    static bool IsBeyondAge(const DateTime& birthDay, int age) { return GetAge(birthDay) >= age; }
    static bool IsChineseName(const string& text);
    static bool ContainChinese(const string& text);
    static float MinutesToHour(int minutes) { return float(minutes) / 60; }
};
