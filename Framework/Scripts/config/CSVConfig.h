#pragma once
#include "config/CSV.h"

struct CSVRows;

/// The base of every design table: where its text lies, and when it is read.
struct BaseConfig : Object {
    explicit BaseConfig(string fileName = {}) : _fileName(std::move(fileName)) {}
    void Created() override;    // reads the table, with the hooks of the whole class in force

    virtual string FileName() const { return _fileName; }
    virtual void OnParserBeginHandle() {}
    virtual void OnParserResetHandle();
    virtual void OnParserEndHandle() {}    // builds the table's indexes, each time anew

    /// The one instance of a table's class; that of every class, for whoever replaces their texts.
    static Ref<BaseConfig> SharedInstance(const Class& type);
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
    void ReloadTextAssetDataEnd() { EndLoad(); }

    const List<string>& Headers() const { return _headers; }
    const List<string>& Comments() const { return _comments; }
    virtual string IdName() const { return _headers.IsEmpty() ? string() : _headers[0]; }

    /// Shows the rows in the current language: the text of the cell Name of the row 1101 in Item.csv has the key item_Name_1101.
    /// A cell without one keeps its own.
    void Localize();
    static void LocalizeAll();
    /// "item"; empty: its rows ask for their texts themselves.
    virtual string TextPrefix() const;

protected:
    using CellOf = std::function<const string*(const string& name)>;
    /// Fills the described fields of a record with the cells of their names, and says what is missing or does not fit.
    /// What stands in brackets there may be missing.
    void ReadFields(Object& record, const string& place, const CellOf& cellOf);
    void ReadFields(Object& record, const CSVLine& line);

    // The table's own rows, and what its class makes of a line
    friend struct CSVRows;
    virtual CSVRows& Rows() = 0;
    virtual Ref<Object> Decode(const CSVLine& line, string& key) = 0;

    string _fileName;
    List<string> _headers, _comments;
private:
    void Parse(const CSV& csv);
    void EndLoad();
    struct OwnText {
        Ref<Object> row;
        string* place;
        string cell;
    };
    List<OwnText> _ownTexts;    // of the cells that show another language
    List<string> _missing;      // columns
};

/// The rows of a table by their keys, in the order of the file.
struct CSVRows {
    void InitCSV(const CSV& csv, BaseConfig& decoder);
    bool HasData(const string& key) const { return itemList.Contains(key); }
    const Dictionary<string, Ref<Object>>& ItemList() const { return itemList; }
    void Clear();
    string AssetName;
private:
    Dictionary<string, Ref<Object>> itemList;
    Dictionary<string, int> lineIndexList;
};
template <class T> struct CSVData : CSVRows {
    static Ref<T> Typed(const Ref<Object>& row) { return {static_cast<T*>(row.pointer), row.owner}; }
    Ref<T> Find(const string& key) const {    // none for one that the table lacks
        auto* row = ItemList().Find(key);
        return row ? Typed(*row) : nullptr;
    }
    /// None for the empty key; a new row, which is not kept, for one that the table lacks.
    Ref<T> GetDataBy(const string& key) const {
        if (key.empty()) return nullptr;
        auto* row = ItemList().Find(key);
        return row ? Typed(*row) : New<T>();
    }
    Ref<T> GetDataByIntId(int key) const { return GetDataBy(Text(key)); }
};

/// A design table with rows of one class: struct WishCfg : CSVConfig<WishVO, WishCfg>
/// It is read on first use. GetData never gives nothing: an unknown key gives an empty row.
template <class VO, class Cfg> struct CSVConfig : BaseConfig {
    explicit CSVConfig(string fileName = Cfg::File) : BaseConfig(std::move(fileName)) {}
    static Ref<Cfg> Instance() {
        static PerGame<Ref<BaseConfig>> instance;
        auto& table = instance.Get();
        if (!table.pointer) [[unlikely]]
            table = SharedInstance(Class::Of<Cfg>());
        return {static_cast<Cfg*>(table.pointer), table.owner};
    }
    static Ref<VO> RowOf(const string& key) { return Instance()->GetData(key); }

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
        if (cfgList.empty())
            for (auto& [key, row] : csvData.ItemList()) cfgList.push_back(csvData.Typed(row));
        return cfgList;
    }
    const List<Ref<VO>>& GetConfigList() { return ConfigList(); }
    CSVData<VO>& GetCSVData() { return csvData; }

    /// A row whose class is described reads itself: each field from the column of its name. The first column is the key.
    virtual Ref<VO> OnDecodeCSVHandle(const CSVLine& line, string& key) {
        auto row = New<VO>();
        key = line.data->cells[0];
        ReadFields(*row, line);
        return row;
    }
    virtual Ref<VO> OnGetData(const string& key, Ref<VO> row) { return row; }

    void OnParserResetHandle() override {
        cfgList.clear();
        BaseConfig::OnParserResetHandle();
    }
protected:
    CSVRows& Rows() override { return csvData; }
    Ref<Object> Decode(const CSVLine& line, string& key) override { return OnDecodeCSVHandle(line, key); }
    CSVData<VO> csvData;
private:
    List<Ref<VO>> cfgList;
};
