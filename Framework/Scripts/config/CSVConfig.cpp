#include "config/CSVConfig.h"
#include "resources/Resources.h"

DESCRIBE(BaseConfig, Object);

static PerGame<Dictionary<const Class*, Ref<BaseConfig>>> instances;

Ref<BaseConfig> BaseConfig::SharedInstance(const Class& type, Ref<Object> (*make)()) {
    if (auto known = instances.Get().Get(&type)) return known;
    auto made = Cast<BaseConfig>(make());                // reads the table, and perhaps others
    return instances.Get()[&type] = made;
}
List<Ref<BaseConfig>> BaseConfig::AllInstances() {
    List<Ref<BaseConfig>> all;
    for (auto* type : Class::Of<BaseConfig>().Subclasses()) Guard([&] { all.Add(SharedInstance(*type, type->make)); });
    return all;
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
    return New<CSV>(path.substr(path.rfind('/') + 1), std::move(*text));
}
void BaseConfig::SetCSV(const CSV& csv) {
    OnParserBeginHandle();
    OnParserHandle(csv);
    OnParserEndHandle();
}
void BaseConfig::LoadCSV(const CSV& csv) {
    OnParserResetHandle();
    SetCSV(csv);
}
void BaseConfig::LoadFile(const string& path) {
    _fileName = path;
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
void BaseConfig::ReloadTextAssetDataReady(const CSV& csv) {
    OnParserResetHandle();
    OnParserBeginHandle();
    OnParserHandle(csv);
}
