#pragma once
#include "config/CSVConfig.h"
#include "events/EventCenter.h"

ENUM(LanguageId, None = -1, Afrikaans = 0, Arabic, Basque, Belarusian, Bulgarian, Catalan, Chinese, Czech, Danish, Dutch, English,
    Estonian, Faroese, Finnish, French, German, Greek, Hebrew, Hungarian, Icelandic, Indonesian, Italian, Japanese, Korean,
    Latvian, Lithuanian, Norwegian, Polish, Portuguese, Romanian, Russian, SerboCroatian, Slovak, Slovenian, Spanish, Swedish,
    Thai, Turkish, Ukrainian, Vietnamese, ChineseTraditional = 41, Unknown = 42);

struct LanguageVO : Object {
    bool inited = false;    // read from the table
    string id;
    string file;    // of its texts, below Config/
    string displayName;
    LanguageId languageId = LanguageId::None;
};
/// The languages that there are.
struct LanguageCfg : CSVConfig<LanguageVO, LanguageCfg> {
    static constexpr const char* File = "Config/language";
    Ref<LanguageVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
    Ref<LanguageVO> GetLanguageData(LanguageId id) { return GetData(NameOf(id)); }
    bool HasLanguage(LanguageId id) { return HasData(NameOf(id)); }
    Ref<LanguageVO> GetFirstLanguage() { return ConfigList().IsEmpty() ? New<LanguageVO>() : ConfigList()[0]; }
    LanguageId DefaultLanguage() { return ConfigList().IsEmpty() ? LanguageId::English : ConfigList()[0]->languageId; }
};

struct LocalizeVO : Object {
    bool inited = false;
    string id, text;
};
/// The texts of one language by their keys. Its file is given when it is loaded.
struct LocalizationCfg : CSVConfig<LocalizeVO, LocalizationCfg> {
    static constexpr const char* File = "";
    Ref<LocalizeVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override;
    string GetText(const string& key);    // empty when there is none
    string TextPrefix() const override { return {}; }
};

/// Turns the keys of texts into the language that is shown. CHANGED tells of another one.
struct LocalizationManager : EventDispatcher {
    static Ref<LocalizationManager> Instance();
    void Init(LanguageId primaryLanguage, LanguageId secondaryLanguage, LanguageId preferDefaultLanguage);
    void ChangeLanguage(LanguageId id);
    void ChangeSecondaryLanguage(LanguageId id);
    void Reload();

    string GetLocalization(const string& key) { return _primaryLocalizeData->GetText(key); }
    string GetSecondaryLocalization(const string& key) { return _secondaryLocalizeData->GetText(key); }
    /// The text; without one the key, or the default given before it.
    string CheckLocalization(const string& key);
    string CheckLocalization(const string& defaultText, const string& key);
    string CheckLocalizationReplace(const string& defaultText, const string& key, const string& old, const string& replacement);
    string CheckLocalizationReplace(
        const string& defaultText, const string& key, const List<string>& old, const List<string>& replacements);

    Ref<LanguageVO> GetLanguageConfig(LanguageId id);
    static LanguageId DefaultLanguage();
    static LanguageId DeviceLanguage();
    static LanguageId CheckValid(LanguageId id) { return id == LanguageId::None ? DefaultLanguage() : id; }
    LanguageId CurrentLanguage() const { return _primaryLanguageId; }
    LanguageId SecondaryLanguage() const { return _secondaryLanguageId; }
    bool IsInit() const { return _isInit; }
    bool CheckInit() const { return _isInit; }
    Ref<::LanguageCfg> LanguageCfg() const { return ::LanguageCfg::Instance(); }
    Ref<LocalizationCfg> PrimaryLocalizeCfg() const { return _primaryLocalizeData; }
    Ref<LocalizationCfg> SecondaryLocalizeCfg() const { return _secondaryLocalizeData; }

private:
    void Internal_ChangeLanguage(LanguageId id, LanguageId& current, const Ref<LocalizationCfg>& texts);
    void Load(LanguageId id, const Ref<LocalizationCfg>& texts);
    Ref<LocalizationCfg> _primaryLocalizeData = New<LocalizationCfg>(), _secondaryLocalizeData = New<LocalizationCfg>();
    bool _isInit = false;
    LanguageId _primaryLanguageId = LanguageId::None, _secondaryLanguageId = LanguageId::None,
               _preferDefaultLanguageId = LanguageId::None;
};

/// A sentence in the language that is shown.
string Localized(const string& text, const string& key);
string Localized(const string& text);    // its own key: for what only code says
