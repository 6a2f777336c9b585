/*
 * Finds the computer behind an address, and reads JSON only after counting its parts.
 */
#include "Limits.h"

string Limits::ComputerOf(const string& address) {
    if (address.starts_with("127.") || address == "::1") return isEachLocalAddressAnother ? address : "here";
    if (address.starts_with("::ffff:")) return ComputerOf(address.substr(7));
    size_t place = 0;    // of the longer addresses a household has all with the same first half
    // Looks for the fourth colon: "a:b:c:d:e:f:g:h" becomes "a:b:c:d".
    for (int part = 0; part < 4 && place != string::npos; ++part) place = address.find(':', place ? place + 1 : 0);
    return address.find(':') == string::npos ? address : address.substr(0, place);
}

optional<json::value> Limits::Parse(string_view text) {
    size_t parts = 0;
    bool isText = false;
    // A text of at most Parts bytes can't hold more commas than that and isn't counted. Commas
    // inside strings don't count, and a backslash skips the character after it.
    for (size_t i = 0; i < text.size() && text.size() > Parts; ++i) {
        if (text[i] == '"') isText = !isText;
        else if (isText) i += text[i] == '\\';
        else parts += text[i] == ',';
    }
    if (parts > Parts) throw TooLong();
    boost::system::error_code error;
    auto value = json::parse(text, error);
    return error ? std::nullopt : optional(std::move(value));
}
