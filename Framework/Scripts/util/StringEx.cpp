/*
 * Reads a time stamp and cuts strings at the last place where a marker or a slash stands.
 */
#include "util/StringEx.h"

DateTime StringEx::GetDateTimeByStamp(string_view value) {
    const auto seconds = ParseNumber<long long>(Trim(value));
    return seconds ? DateTime::FromUnixSeconds(double(*seconds)) : DateTime::Now();
}
string StringEx::GetRemoveLastPreLastIndexOf(const string& changeString, string_view removeString) {
    const auto place = changeString.rfind(removeString);
    // "a/b/c" with "/" gives "c"; a text without removeString comes back whole.
    return place == string::npos ? changeString : changeString.substr(place + removeString.size());
}
string StringEx::GetFileLastPath(const string& value) {
    if (value.empty()) return value;
    const auto place = value.find_last_of("/\\");
    if (place == string::npos) throw Error("{0} names no folder", value);
    return value.substr(0, place);
}
