#pragma once
#include "config/CSV.h"

/// The base of every design table: where its text lies, and when it is read.
struct BaseConfig : Object {
    explicit BaseConfig(string fileName = {}) : _fileName(std::move(fileName)) {}
    void Created() override;                         // reads the table, with the hooks of the whole class in force

    virtual string FileName() const { return _fileName; }
    virtual void OnParserBeginHandle() {}
    virtual void OnParserHandle(const CSV& csv) = 0;
    virtual void OnParserResetHandle() {}
    virtual void OnParserEndHandle() {}              // builds the table's indexes, each time anew

    /// The one instance of a table's class; that of every class, for whoever replaces their texts.
    static Ref<BaseConfig> SharedInstance(const Class& type, Ref<Object> (*make)());
    static List<Ref<BaseConfig>> AllInstances();

    /// None, and an error in the log, when there is no such text.
    static Ref<CSV> ReadCSV(const string& path);
    void SetCSV(const CSV& csv);
    void LoadCSV(const CSV& csv);
    void LoadFile(const string& path);
    void Reload(const string& path) { LoadFile(path); }
    void Reload();
    void OnCSVFileReload(const string& changedPath);
    bool IsSameFile(const string& path) const { return !_fileName.empty() && _fileName == path; }

    // A downloaded text in place of the built-in one: first all tables are decoded, then each ends its load
    void ReloadTextAssetDataReady(const CSV& csv);
    void ReloadTextAssetDataEnd() { OnParserEndHandle(); }

    const List<string>& Headers() const { return _headers; }
    const List<string>& Comments() const { return _comments; }
    virtual string IdName() const { return _headers.IsEmpty() ? string() : _headers[0]; }

protected:
    string _fileName;
    List<string> _headers, _comments;
};

/// The rows of a table by their keys, in the order of the file.
template <class T> struct CSVData {
    using DecodeDataHandle = std::function<Ref<T>(const CSVLine& line, string& key)>;
    void InitCSV(const CSV& csv, const DecodeDataHandle& decode) {
        AssetName = csv.AssetName();
        itemList.Clear();
        lineIndexList.Clear();
        CSVLine line;
        int number = 3;                              // after the header, its comments and its types
        for (auto& data : csv.LineDatas()) {
            line.SetData(data);
            Guard([&] {
                string key;
                auto row = decode(line, key);
                if (key.empty()) return;
                if (auto* first = lineIndexList.Find(key)) return LogError("{0}文件键值重复:{1} 行: {2} ====> {3}", AssetName, key, number, *first);
                lineIndexList[key] = number;
                itemList[key] = row;
            });
            ++number;
        }
    }
    /// None for the empty key; a new row, which is not kept, for one that the table lacks.
    Ref<T> GetDataBy(const string& key) const {
        if (key.empty()) return nullptr;
        auto* row = itemList.Find(key);
        return row ? *row : New<T>();
    }
    Ref<T> GetDataByIntId(int key) const { return GetDataBy(Text(key)); }
    bool HasData(const string& key) const { return itemList.Contains(key); }
    const Dictionary<string, Ref<T>>& ItemList() const { return itemList; }
    void Clear() { itemList.Clear(); lineIndexList.Clear(); }
    string AssetName;
private:
    Dictionary<string, Ref<T>> itemList;
    Dictionary<string, int> lineIndexList;
};

/// A design table with rows of one class: struct WishCfg : CSVConfig<WishVO, WishCfg>
/// It is read on first use. GetData never gives nothing: an unknown key gives an empty row.
template <class VO, class Cfg> struct CSVConfig : BaseConfig {
    using BaseConfig::BaseConfig;
    static Ref<Cfg> Instance() {
        static PerGame<Ref<Cfg>> instance;
        if (!instance.Get().pointer) [[unlikely]] instance = Cast<Cfg>(SharedInstance(Class::Of<Cfg>(), [] { return Ref<Object>(New<Cfg>()); }));
        return instance;
    }

    Ref<VO> GetData(const string& key) {
        auto row = OnGetData(key, csvData.GetDataBy(key));
        return row ? row : New<VO>();
    }
    Ref<VO> GetData(int key) { return csvData.GetDataByIntId(key); }
    virtual bool HasData(const string& key) {
        if (key.empty()) LogError("key is null");
        return !key.empty() && csvData.HasData(key);
    }
    /// All rows, in the order of the file.
    const List<Ref<VO>>& ConfigList() {
        if (!cfgList) cfgList = csvData.ItemList().Values();
        return *cfgList;
    }
    const List<Ref<VO>>& GetConfigList() { return ConfigList(); }
    CSVData<VO>& GetCSVData() { return csvData; }

    virtual Ref<VO> OnDecodeCSVHandle(const CSVLine& line, string& key) = 0;
    virtual Ref<VO> OnGetData(const string& key, Ref<VO> row) { return row; }

    void OnParserHandle(const CSV& csv) override {
        _headers = csv.Headers();
        _comments = csv.Comments().value_or(List<string>());
        cfgList.reset();
        csvData.InitCSV(csv, [this](const CSVLine& line, string& key) { return OnDecodeCSVHandle(line, key); });
    }
    void OnParserResetHandle() override {
        cfgList.reset();
        csvData.Clear();
    }
protected:
    CSVData<VO> csvData;
private:
    optional<List<Ref<VO>>> cfgList;
};
