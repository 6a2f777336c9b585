#include "Limits.h"

string Limits::ComputerOf(const string& address) {
    if (address.starts_with("127.") || address == "::1") return isEachLocalAddressAnother ? address : "here";
    if (address.starts_with("::ffff:")) return ComputerOf(address.substr(7));
    size_t place = 0;    // of the longer addresses a household has all with the same first half
    for (int part = 0; part < 4 && place != string::npos; ++part) place = address.find(':', place ? place + 1 : 0);
    return address.find(':') == string::npos ? address : address.substr(0, place);
}
