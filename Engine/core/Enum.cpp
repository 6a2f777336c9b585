#include "core/Core.h"

EnumNames::EnumNames(const char* name, std::initializer_list<Member> given) : name(name) {
    for (auto& [text, value] : given) members.emplace_back(string(text, std::strcspn(text, " =")), value);      // "Dry = 10" is Dry
}

const string* EnumNames::Find(int value) const {
    for (auto& [member, known] : members) if (known == value) return &member;
    return nullptr;
}

optional<int> EnumNames::Find(string_view member) const {
    for (auto& [known, value] : members) if (known == member) return value;
    return ParseNumber<int>(member);
}

string Core::EnumText(const EnumNames& names, int value) {
    auto* member = names.Find(value);
    return member ? *member : std::to_string(value);
}
