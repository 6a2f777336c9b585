/*
 * Makes the one instance of each table class on demand, reads its text into rows and shows those
 * rows in the current language. A load runs the begin hook, empties the table, decodes line by
 * line through the class's own Decode, then runs the end hook and localizes. Texts replaced by a
 * translation are remembered in _ownTexts, so that a later change of language starts from the
 * table's own.
 */
#include "config/CSVConfig.h"
#include "config/ConfigUtil.h"
#include "localization/LocalizationManager.h"
#include "resources/Resources.h"

DESCRIBE(BaseConfig, Object);

static PerGame<Dictionary<const Class*, Ref<BaseConfig>>> instances;

Ref<BaseConfig> BaseConfig::SharedInstance(const Class& type) {
    if (auto known = instances.Get().Get(&type)) return known;
    if (!type.make) throw Error("{0} needs a DESCRIBE", type.name);
    auto made = Cast<BaseConfig>(type.make());    // reads the table, and perhaps others
    // Looks the dictionary up again, because making the table may have entered others meanwhile.
    return instances.Get()[&type] = made;
}
List<Ref<BaseConfig>> BaseConfig::AllInstances() {
    List<Ref<BaseConfig>> all;
    // The Guard is there for each table, so one that throws is missing from the result and the
    // others still load.
    for (auto* type : Class::Of<BaseConfig>().Subclasses()) Guard([&] { all.Add(SharedInstance(*type)); });
    return all;
}

void CSVRows::InitCSV(const CSV& csv, BaseConfig& decoder) {
    AssetName = csv.AssetName();
    Clear();
    CSVLine line;
    int number = 3;    // after the header, its comments and its types
    for (auto& data : csv.LineDatas()) {
        line.SetData(data);
        Guard([&] {
            string key;
            auto row = decoder.Decode(line, key);
            if (key.empty()) return;
            // The first row of a key wins here, whereas CSV::Datas points to the last.
            if (auto* first = lineIndexList.Find(key))
                return LogError("{0}文件键值重复:{1} 行: {2} ====> {3}", AssetName, key, number, *first);
            lineIndexList[key] = number;
            itemList[key] = row;
        });
        // Stands outside the Guard, so rows that throw or are left out count too: with rows soup,
        // soup, bad and 7, the last is 6.
        ++number;
    }
}
void CSVRows::Clear() {
    itemList.Clear();
    lineIndexList.Clear();
}

void BaseConfig::Created() {
    if (_fileName.empty()) return;
    if (auto csv = ReadCSV(_fileName)) SetCSV(*csv);
}
Ref<CSV> BaseConfig::ReadCSV(const string& path) {
    auto text = LoadText(path);
    if (!text) {
        LogError("csv文件不存在：{0}", path);
        return nullptr;
    }
    // "Config/Dish" gives "Dish". Without a slash, rfind gives npos, and adding 1 wraps to 0, so
    // the whole path is the name.
    return New<CSV>(path.substr(path.rfind('/') + 1), std::move(*text));
}
void BaseConfig::SetCSV(const CSV& csv) {
    OnParserBeginHandle();
    Parse(csv);
    EndLoad();
}
void BaseConfig::OnParserResetHandle() { Rows().Clear(); }
void BaseConfig::Parse(const CSV& csv) {
    _headers = csv.Headers();
    _comments = csv.Comments().value_or(List<string>());
    OnParserResetHandle();
    Rows().InitCSV(csv, *this);
}
void BaseConfig::EndLoad() {
    // Runs before Localize, so indexes built in the hook see the texts of the file and not their
    // translations.
    OnParserEndHandle();
    if (!_missing.IsEmpty()) LogWarning("{0}表里没有{1}，都按空的算。", _fileName, Join(std::exchange(_missing, {}), "、"));
    Localize();
}
// Empties the table before the begin hook runs, and Parse does so again, so an OnParserResetHandle
// must bear being called twice in a load.
void BaseConfig::LoadCSV(const CSV& csv) {
    OnParserResetHandle();
    SetCSV(csv);
}
void BaseConfig::LoadFile(const string& path) {
    _fileName = path;
    // Comes before reading, so a missing file leaves an empty table and not the old rows; the end
    // hook does not run then.
    OnParserResetHandle();
    if (auto csv = ReadCSV(path)) SetCSV(*csv);
}
void BaseConfig::Reload() {
    Log("重新读取:{0}", _fileName);
    if (!_fileName.empty()) LoadFile(_fileName);
}
void BaseConfig::OnCSVFileReload(const string& changedPath) {
    if (Contains(changedPath, _fileName)) Reload();
}
// Half a load: the end hook, the warning about missing columns and the translation wait for
// ReloadTextAssetDataEnd, which must follow.
void BaseConfig::ReloadTextAssetDataReady(const CSV& csv) {
    OnParserResetHandle();
    OnParserBeginHandle();
    Parse(csv);
}

void BaseConfig::ReadFields(Object& record, const string& place, const CellOf& cellOf) {
    for (auto* field : Class::Of(record).AllFields()) {
        if (field->offset < 0) continue;
        auto* cell = cellOf(field->name);
        if (!cell) {
            // Collected once per column for a single warning in EndLoad; the field keeps the value
            // it was made with.
            if (field->isSaved) _missing.AddOnce(field->name);
        } else if (!ConfigUtil::ReadCell(*field->type, reinterpret_cast<char*>(&record) + field->offset, *cell))
            LogError("{0}表里{1}的{2}读不懂：{3}", _fileName, place, field->name, *cell);
    }
}

void BaseConfig::ReadFields(Object& record, const CSVLine& line) {
    ReadFields(record, line.data->cells[0], [&](const string& name) { return line.data->Find(name); });
}

string BaseConfig::TextPrefix() const {
    string name = _fileName.substr(_fileName.rfind('/') + 1);
    // The check for an empty name is needed, as substr(1) throws on an empty string.
    return ToLower(name.substr(0, 1)) + (name.empty() ? name : name.substr(1));
}
void BaseConfig::Localize() {
    // Puts the table's own texts back first, even when nothing is translated below, so no text of
    // the former language lingers. Each entry holds its row, so place stays valid after a reload
    // has emptied the table.
    for (auto& [row, place, cell] : _ownTexts) *place = cell;
    _ownTexts.Clear();
    const string prefix = TextPrefix();
    auto texts = LocalizationManager::Instance();
    if (prefix.empty() || !texts->IsInit()) return;
    for (auto& [key, row] : Rows().ItemList()) {
        for (auto* field : Class::Of(*row).AllFields()) {
            if (field->type->kind != ValueKind::Text || field->offset < 0) continue;
            auto* place = reinterpret_cast<string*>(reinterpret_cast<char*>(row.pointer) + field->offset);
            // A cell that is empty in the table stays empty, even if a translation has its key.
            if (place->empty()) continue;
            const string text = texts->GetLocalization(prefix + "_" + field->name + "_" + key);
            if (text.empty()) continue;
            // Must copy the old text before the next line overwrites it.
            _ownTexts.Add({row, place, *place});
            *place = text;
        }
    }
}
void BaseConfig::LocalizeAll() {
    // Reaches the tables made so far; one made later localizes itself at the end of its load.
    for (auto& table : instances.Get().Values()) table->Localize();
}
