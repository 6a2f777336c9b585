#pragma once
#include "ui/BaseObject.h"

/// A value that a tag can take: its text is written behind the "=".
struct IRichTagParam : Object {
    virtual string ToText() const = 0;
};

/// What becomes of a tag's beginning and end. The parameter is the tag's own, or a default, or what the settings say
/// for its name.
struct BaseRichReplaceData : Object {
    string GetResult(const string& tagKey, string parameter);
    Ref<IRichTagParam> GetTagParamRich(const string& parameter) const { return paramReplaceData.Get(parameter); }
    virtual string OnStartRichText(const string& parameter) = 0;
    virtual string OnEndRichText() = 0;

    static string CombineStartTag(const string& tag, const string& value) {
        return value.empty() ? "<" + tag + ">" : "<" + tag + "=" + value + ">";
    }
    static string CombineEndTag(const string& tag) { return "</" + tag + ">"; }

    string replaceTag;
    Ref<IRichTagParam> replaceValue;
    Dictionary<string, Ref<IRichTagParam>> paramReplaceData;
};

/// One of the game's own tags.
struct BaseRichTagData : Object {
    bool IsMatchTag(const string& tagKey) const;    // <item> and </item> alike
    string GetResult(const string& tagKey, const string& parameter) { return OnGetResult(tagKey, parameter); }
    virtual bool IsAction() const { return false; }                                   // it does something in the game
    virtual string OnGetResult(const string& tagKey, const string& parameter) = 0;    // empty: the tag stays as it is
    string matchTag;
};
struct RichTagData : BaseRichTagData {
    string OnGetResult(const string& tagKey, const string& parameter) override {
        return replaceData ? replaceData->GetResult(tagKey, parameter) : string();
    }
    Ref<BaseRichReplaceData> replaceData;
};

/// RichTagSettings.asset: the game's own tags.
struct RichTagSettings : SettingsAsset {
    static Ref<RichTagSettings> Instance();
    Ref<BaseRichTagData> FindMatchTagData(const string& tagKey) const;
    List<Ref<BaseRichTagData>> richTagDatas;
};

/// Turns the game's own tags in a text into what labels understand. All other tags pass.
struct RichTagManager : Object {
    static Ref<RichTagManager> Instance();
    string CovertText(const string& text, bool isFromTable = false);    // only the game's own texts may start actions
    static string WithoutTags(const string& text);                      // what another player has written
    static std::pair<string, string> GetTagKeyAndValue(string_view tag);
};
