/*
 * Reads an enumeration's names and values from the text of its declaration and looks them up in
 * both directions, by a linear search in which the first match wins.
 */
#include "core/Core.h"

EnumNames::EnumNames(const char* name, const char* given) : name(name) {
    int next = 0;
    for (auto& member : Split(given, ",", true)) {
        const size_t equals = member.find('=');
        if (equals != string::npos) {
            // With Merry as 1 and Dry as 10, "Merry | Dry" starts from 0 and gives 11; a member
            // after it without a value gets 12. Only earlier members are found, as later ones are
            // not in the list yet.
            next = 0;
            for (auto& part : Split(member.substr(equals + 1), "|")) {
                auto value = Find(string_view(Trim(part)));
                if (!value) throw Error("{0}: the value of {1} is no number and no earlier member", name, member);
                next |= *value;
            }
        }
        members.emplace_back(Trim(member.substr(0, equals)), next++);
    }
}

const string* EnumNames::Find(int value) const {
    for (auto& [member, known] : members)
        if (known == value) return &member;
    return nullptr;
}

optional<int> EnumNames::Find(string_view member) const {
    for (auto& [known, value] : members)
        if (known == member) return value;
    return ParseNumber<int>(member);
}

string Core::EnumText(const EnumNames& names, int value) {
    auto* member = names.Find(value);
    return member ? *member : std::to_string(value);
}
