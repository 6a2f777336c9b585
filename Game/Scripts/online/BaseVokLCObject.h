#pragma once
#include "online/LCClassName.h"

namespace WendleGameService {
struct FailResponse;
}

struct VokLCObjectKey {
    static constexpr const char *objectId = "objectId", *_version = "_version";
};

/// How a save has ended.
ENUM(RowSave, Done, Outrun, Failed);    // Outrun: another player has changed the same
ENUM(RowLoad, Done, Gone, Failed);      // Gone: there is no such row any more

/// A row of the services, as this device knows it. Only what has changed is sent, and it counts as changed until it has arrived.
/// Each save tells the version of the row that it was built on. Where that has been outrun, also by an earlier save that was
/// given up and arrived all the same, the services refuse it, and it is made anew on what stands there now.
struct BaseVokLCObject : Object {
    explicit BaseVokLCObject(string className) : ClassName(std::move(className)) {}

    /// What could not be sent goes with the next save. Where another player has changed the same, his value stands.
    Task<Ref<BaseVokLCObject>> Save();
    Task<bool> TrySave();    // true: the services have it all
    /// One try. Outrun: nothing of it was stored, and the row now holds what stands there instead.
    Task<RowSave> SaveOnce();
    Task<> Delete();
    Task<> ReLoadNetData() { co_await TryReLoad(); }
    Task<bool> TryReLoad() { co_return co_await LoadAnew() == RowLoad::Done; }
    Task<RowLoad> LoadAnew() { return Read(false); }    // own changes stay
    void Load(Dictionary<string, Value> row);
    virtual void OnSaveHandle() {}    // before each save
    virtual void OnLoadDataHandle() {}
    /// For rows that others write: what can't be read is not empty, so Load and LoadAnew don't take such a row.
    virtual void ReadAll() const {}

    /// Changes a value that others change as well, and saves it: user->Change<List<string>>(UserDataKey::Friends,
    /// {nullptr, [id](auto& friends) { return friends.AddOnce(id); }}). False from it: there is nothing to change.
    template <class T> Task<bool> Change(string column, Func<bool, T&> change) {
        return ChangeShared({this, [this, column, change] {
            T value = GetJsonObject<T>(column);
            if (!change(value)) return false;
            SetJsonObject(column, value);
            return true;
        }});
    }
    /// The same for any columns: `change` runs again on the newer row when another player was faster. True once all has arrived.
    Task<bool> ChangeShared(Func<bool> change);

    /// A column by its type, as COLUMNS below uses it: enumerations by name, lists and records as JSON.
    template <class T> T Read(const string& column) const {
        T value{};
        Read(column, TypeOf<T>(), &value);
        return value;
    }
    template <class T> void Write(const string& column, const T& value) { Write(column, TypeOf<T>(), &value); }
    /// The described fields of a record stand in the columns of their names, `guildName` in GuildName; `others` tells where not.
    using ColumnNames = Dictionary<string, string>;
    void ReadInto(Object& record, const ColumnNames& others = {}) const;
    void WriteFrom(const Object& record, const ColumnNames& others = {});    // never the id

    // Columns. One that is absent reads as the empty value; GetInt, GetBool and GetFloat throw when it does not fit
    const Value& operator[](const string& column) const;
    void Set(const string& column, Value value);    // the same value again changes nothing
    void SetDirty(const string& column);
    bool IsDirty() const { return !fieldsDirty.IsEmpty(); }
    string GetString(const string& column) const { return (*this)[column].ToText(); }
    string GetName(const string& column) const;    // as its player wrote it, without tags
    void SetString(const string& column, const string& text) { Set(column, text); }
    int GetInt(const string& column) const { return (*this)[column].To<int>(); }
    bool GetBool(const string& column) const { return (*this)[column].To<bool>(); }
    float GetFloat(const string& column) const { return (*this)[column].To<float>(); }
    template <class T> T Get(const string& column) const {
        try {
            return (*this)[column].template To<T>();
        } catch (const std::exception& error) { TellWrongType(column, TypeOf<T>().name, error); }
        return T();
    }
    template <class E> E GetEnum(const string& column) const { return Read<E>(column); }    // by name or by number
    template <class E> void SetEnum(const string& column, E value) { Write(column, value); }
    template <class T> T GetJsonObject(const string& column) const {
        T value{};
        ReadJson(column, TypeOf<T>(), &value);
        return value;
    }
    template <class T> void SetJsonObject(const string& column, const T& value) { SetString(column, ToJson(value)); }
    DateTime GetDateTime(const string& column) const;    // as JSON; here in the device's time, there in UTC
    void SetDateTime(const string& column, const DateTime& time);

    string objectId() const { return GetString(VokLCObjectKey::objectId); }
    void objectId(const string& value) { SetString(VokLCObjectKey::objectId, value); }
    int _version() const { return GetInt(VokLCObjectKey::_version); }
    DateTime createdAt() const { return GetTime("createdAt"); }
    DateTime updatedAt() const { return GetTime("updatedAt"); }
    string createUserId() const { return GetString("createUserId"); }

    const string ClassName;
    Ref<WendleGameService::FailResponse> refusal;    // why the last save was refused; none: it was not
protected:
    Dictionary<string, Value> fields;
    Dictionary<string, Value> fieldsDirty;    // the changed columns, each with what the services had there
private:
    void Read(const string& column, const ValueType& type, void* value) const;
    void ReadJson(const string& column, const ValueType& type, void* value) const;    // leaves it as it is where there is none
    void Write(const string& column, const ValueType& type, const void* value);
    Task<RowSave> SendChanges(List<string> missing = {});    // columns that the services lack
    Task<> Turn();
    Task<RowLoad> Read(bool isSending);
    bool IsOutrunByItself(const string& column, const Value& stored) const;
    void Merge(Dictionary<string, Value> row);
    void TakeIn();
    void Revert(const string& column);
    DateTime GetTime(const string& column) const;
    void TellWrongType(const string& column, const string& wanted, const std::exception& error) const;
    Task<RowSave> sending;               // the last save
    Dictionary<string, int> wishes;      // the changed columns, each with the number of its latest change
    List<string>* changing = nullptr;    // what ChangeShared touches
    int untoldSaves = 0;                 // that have arrived, and nobody said which version they made
    mutable int unreadColumns = 0;
};

/// Columns as properties: COLUMNS(int, Level, Likes) gives `int Level() const`, `void Level(const int& value)` and the
/// same for Likes.
/// (UIDNumber, "UIDNum") has another name in the table; a type with a comma stands in brackets.
#define COLUMNS(type, ...) FOR_EACH(ROW_COLUMN, type, __VA_ARGS__) static_assert(true)
#define ROW_COLUMN(type, item) IF_BRACKETED(item)(ROW_PROPERTY(type, CORE_STRIP item))(ROW_PROPERTY(type, item, #item))
#define ROW_PROPERTY(type, ...) ROW_PROPERTY_(ROW_TYPE(type), __VA_ARGS__)
#define ROW_PROPERTY_(type, name, column)                                                                                        \
    type name() const { return Read<type>(column); }                                                                             \
    void name(const type& value) { Write(column, value); }
#define ROW_TYPE(type) IF_BRACKETED(type)(CORE_STRIP type)(type)
