/*
 * Keeps one text table for a primary and one for a secondary language and answers lookups by key.
 * Init must come first, as changes and reloads before it are ignored. A change resolves the
 * requested language, loads its table if the language differs from the current one, and then sends
 * CHANGED so that listeners can refresh. Lookups fall back from the table's text to a default or
 * to the key itself.
 */
#include "localization/LocalizationManager.h"
#include "config/ConfigUtil.h"
#include "frame/Visitor.h"
#include "localization/NewerTexts.h"
#include "resources/Device.h"

DESCRIBE(LanguageCfg, BaseConfig);

Ref<LocalizationManager> LocalizationManager::Instance() { return InstanceOf<LocalizationManager>(); }

Ref<LocalizationManager> Visitor::Localization() { return LocalizationManager::Instance(); }

Ref<LanguageVO> LanguageCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = New<LanguageVO>();
    row->inited = true;
    row->id = key = line.GetString("id");
    // The key was set on the line above, so it is known to the caller even when an unknown name
    // makes this throw.
    auto id = ValueOf<LanguageId>(key);
    if (!id) throw Error("no such language: {0}", key);
    row->languageId = *id;
    if (!NamesOfEnum(*id).Find(int(*id))) LogError("语言id配置错误：{0}", key);
    row->file = line.GetString("file");
    row->displayName = line.GetString("displayName");
    return row;
}
Ref<LocalizeVO> LocalizationCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = New<LocalizeVO>();
    row->inited = true;
    const auto cell = [&](const char* column) {
        // Applied to ids as well as texts, because a whole sentence can serve as a key and must
        // match its spelling in the code exactly.
        return Replace(line.GetString(column), "\r\n", "\n");
    };    // as sentences of the code have them
    row->id = key = cell("id");
    row->text = cell("text");
    return row;
}
string LocalizationCfg::GetText(const string& key) {
    auto row = csvData.Find(key);
    // A missing row and a row with an empty text give the same result, so callers cannot tell them
    // apart.
    return row ? row->text : string();
}

void LocalizationManager::Init(LanguageId primaryLanguage, LanguageId secondaryLanguage, LanguageId preferDefaultLanguage) {
    if (_isInit) return;
    Log("[LocalizationManager]初始化：primaryLanguage={0} secondaryLanguage={1} preferDefaultLanguage={2}", primaryLanguage,
        secondaryLanguage, preferDefaultLanguage);
    // Set before the event below, so a listener that changes the language in response is not
    // turned away.
    _isInit = true;
    _preferDefaultLanguageId = preferDefaultLanguage;
    Internal_ChangeLanguage(primaryLanguage, _primaryLanguageId, _primaryLocalizeData);
    if (secondaryLanguage != LanguageId::None)
        Internal_ChangeLanguage(secondaryLanguage, _secondaryLanguageId, _secondaryLocalizeData);
    // Sent once after both tables are loaded, so listeners never see just one of the two ready.
    DispatchEvent(EventName::CHANGED);
}
void LocalizationManager::ChangeLanguage(LanguageId id) {
    if (!_isInit) return;
    Internal_ChangeLanguage(id, _primaryLanguageId, _primaryLocalizeData);
    // Sent even if the language was already current and nothing was loaded.
    DispatchEvent(EventName::CHANGED);
}
void LocalizationManager::ChangeSecondaryLanguage(LanguageId id) {
    if (!_isInit) return;
    Internal_ChangeLanguage(id, _secondaryLanguageId, _secondaryLocalizeData);
    DispatchEvent(EventName::CHANGED);
}
// Loads again although the language is unchanged, which Internal_ChangeLanguage would skip. It
// sends no CHANGED, so listeners are not told.
void LocalizationManager::Reload() {
    if (!_isInit) return;
    Load(_primaryLanguageId, _primaryLocalizeData);
    if (_secondaryLanguageId != LanguageId::None) Load(_secondaryLanguageId, _secondaryLocalizeData);
}
void LocalizationManager::Internal_ChangeLanguage(LanguageId id, LanguageId& current, const Ref<LocalizationCfg>& texts) {
    id = CheckValid(id);
    // The exchange records the new language and compares it with the old one in a single step.
    // "current" refers to the manager's own field, so the field is already up to date while Load
    // runs.
    if (id != std::exchange(current, id)) Load(id, texts);
}
// Returns a reference so that a function can be installed by assigning to it. While it is empty,
// Load uses the file name as it is.
Func<string, string>& NewerTexts::Place() {
    static PerGame<Func<string, string>> place;
    return place.Get();
}
void LocalizationManager::Load(LanguageId id, const Ref<LocalizationCfg>& texts) {
    const string file = "Config/" + GetLanguageConfig(id)->file;
    texts->LoadFile(NewerTexts::Place() ? NewerTexts::Place()(file) : file);
    // Only the primary language refreshes the config texts; loading the secondary one leaves them
    // alone.
    if (texts == _primaryLocalizeData) BaseConfig::LocalizeAll();
}

string LocalizationManager::CheckLocalization(const string& key) {
    const string text = GetLocalization(key);
    return text.empty() ? key : text;
}
// A result equal to the key is taken as "not found". A row whose text is the same as its key
// therefore gives the default text too.
string LocalizationManager::CheckLocalization(const string& defaultText, const string& key) {
    const string text = CheckLocalization(key);
    return text == key ? defaultText : text;
}
string LocalizationManager::CheckLocalizationReplace(
    const string& defaultText, const string& key, const string& old, const string& replacement) {
    return Replace(CheckLocalization(defaultText, key), old, replacement);
}
string LocalizationManager::CheckLocalizationReplace(
    const string& defaultText, const string& key, const List<string>& old, const List<string>& replacements) {
    // Checked before the lookup, so lists of unequal length throw and no partly replaced text is
    // returned.
    if (old.Count() != replacements.Count()) throw Error("The number of characters that need to be replaced does not match!");
    string text = CheckLocalization(defaultText, key);
    // Later pairs also work on what earlier ones put in: with a to b and then b to c, "a" ends as
    // "c".
    for (int i = 0; i < old.Count(); ++i) text = Replace(text, old[i], replacements[i]);
    return text;
}

Ref<LanguageVO> LocalizationManager::GetLanguageConfig(LanguageId id) {
    auto languages = LanguageCfg();
    // A language without a row uses the file of the first row, although the manager still reports
    // the requested language as current.
    return languages->HasLanguage(id) ? languages->GetLanguageData(id) : languages->GetFirstLanguage();
}
LanguageId LocalizationManager::DefaultLanguage() {
    Log("默认语言强制为中文");
    return LanguageId::Chinese;
}
LanguageId LocalizationManager::DeviceLanguage() {
    const int number = Device::Language();
    // Apart from 40 and 43 the number is cast unchanged, so the values of LanguageId have to agree
    // with what Device::Language() returns.
    return number == 40 ? LanguageId::Chinese : number == 43 ? LanguageId::None : LanguageId(number);
}

// The sentence itself is the key here, so an untranslated one comes back as written.
string Localized(const string& text) { return LocalizationManager::Instance()->CheckLocalization(text); }
string Localized(const string& text, const string& key) { return LocalizationManager::Instance()->CheckLocalization(text, key); }
