/*
 * Rewrites the tags in a text by rules from the settings. CovertText cuts the text into symbols,
 * splits each tag into key and value, and asks RichTagSettings for the first entry that matches
 * the key. That entry's GetResult then picks the opening or the closing text. Whatever finds no
 * entry, or gets an empty result, is copied as it was written.
 */
#include "localization/RichTagManager.h"
#include "frame/Visitor.h"
#include "text/Typer.h"

DESCRIBE(IRichTagParam, Object);
DESCRIBE(BaseRichReplaceData, Object, replaceTag, replaceValue, paramReplaceData);
DESCRIBE(BaseRichTagData, Object, matchTag);
DESCRIBE(RichTagData, BaseRichTagData, replaceData);
DESCRIBE(RichTagSettings, SettingsAsset, richTagDatas);

Ref<RichTagManager> RichTagManager::Instance() { return InstanceOf<RichTagManager>(); }

Ref<RichTagManager> Visitor::RichTag() { return RichTagManager::Instance(); }

// Removes each repeat of the sign at the chosen ends. The result is a view into the caller's text
// and must not outlive it.
static string_view Without(string_view text, char sign, bool atStart, bool atEnd) {
    while (atStart && text.starts_with(sign)) text.remove_prefix(1);
    while (atEnd && text.ends_with(sign)) text.remove_suffix(1);
    return text;
}

// A slash in the key marks a closing tag, which ignores the parameter. An opening tag without a
// value takes replaceValue, and that default is not looked up among the names.
string BaseRichReplaceData::GetResult(const string& tagKey, string parameter) {
    if (Contains(tagKey, "/")) return OnEndRichText();
    if (parameter.empty()) {
        if (replaceValue) parameter = replaceValue->ToText();
    } else {
        // "<Icon=1101/>" arrives with the value "1101/", so the slash has to go before the name
        // can be found in paramReplaceData.
        parameter = Without(parameter, '/', false, true);
        if (auto named = GetTagParamRich(parameter)) parameter = named->ToText();
    }
    return OnStartRichText(parameter);
}

// Case does not matter, and an entry with an empty matchTag matches nothing.
bool BaseRichTagData::IsMatchTag(const string& tagKey) const {
    return !matchTag.empty() && ToLower(matchTag) == ToLower(Without(tagKey, '/', true, true));
}

Ref<RichTagSettings> RichTagSettings::Instance() {
    return SettingsOf<RichTagSettings>("RichTagSettings", "项目未设置RichTagSettings");
}
Ref<BaseRichTagData> RichTagSettings::FindMatchTagData(const string& tagKey) const {
    return richTagDatas.Find([&](auto& data) { return data && data->IsMatchTag(tagKey); });
}

std::pair<string, string> RichTagManager::GetTagKeyAndValue(string_view tag) {
    const auto parts = Split(Without(Without(tag, '<', true, false), '>', false, true), "=");
    return {parts.empty() ? string() : parts[0], parts.size() > 1 ? parts[1] : string()};
}
string RichTagManager::CovertText(const string& text, bool isFromTable) {
    if (!Contains(text, "<")) return text;
    string result;
    for (auto& symbol : TagReader::Symbols(text)) {
        string changed;
        if (TagReader::IsTag(symbol)) {
            auto [key, value] = GetTagKeyAndValue(symbol);
            auto settings = key.empty() ? nullptr : RichTagSettings::Instance();
            if (auto tag = settings ? settings->FindMatchTagData(key) : nullptr) {
                // An action tag in a text that is not from a table is dropped entirely, not even
                // shown as written.
                if (tag->IsAction() && !isFromTable) continue;
                changed = tag->GetResult(key, value);
            }
        }
        result += changed.empty() ? symbol : changed;
    }
    return result;
}
string RichTagManager::WithoutTags(const string& text) {
    const string plain = Replace(text, "~", "～");    // in a sentence it would place a picture
    return Contains(plain, "<")
               ? Join(TagReader::Symbols(plain).Where([](auto& symbol) { return !TagReader::IsTag(symbol); }), "")
               : plain;
}
