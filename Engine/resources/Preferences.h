#pragma once
#include "core/Core.h"

/// Small values that this device remembers. A write reads back at once; it reaches the disk within a second, and by Flush.
struct Preferences {
    static void Set(const string& name, const string& text);
    static void Set(const string& name, float value);
    static void Set(const string& name, int value);
    static string Get(const string& name, const string& otherwise = {});
    static string Get(const string& name, const char* otherwise) { return Get(name, string(otherwise)); }
    static float Get(const string& name, float otherwise);
    static int Get(const string& name, int otherwise);
    static bool Has(const string& name);
    static void Delete(const string& name);
    static void DeleteAll();
    static void Flush();
};
