#include "online/BaseVokLCObject.h"
#include "account/service/NetDataModule.h"
#include "account/service/SQLCMDTool.h"
#include "frame/Visitor.h"
#include "localization/RichTagManager.h"

using WendleGameService::RowMap;

constexpr const char* Conflict = "1310";    // somebody else has changed it since we read it
constexpr int MostTries = 10;

// ---- the classes of the tables

static Dictionary<string, VokLCObjectUtil::Factory>& Factories() {
    static Dictionary<string, VokLCObjectUtil::Factory> factories;
    return factories;
}
VokLCObjectUtil::Factory VokLCObjectUtil::CreateVokLCObjectFunc(const string& className) { return Factories().Get(className); }
void VokLCObjectUtil::RegisterSubclass(const string& className, Factory factory) { Factories()[className] = factory; }

// ---- columns

const Value& BaseVokLCObject::operator[](const string& column) const {
    static const Value none;
    auto* value = fields.Find(column);
    return value ? *value : none;
}
string BaseVokLCObject::GetName(const string& column) const { return RichTagManager::WithoutTags(GetString(column)); }
/// What this game has sent of each column, with the number of the change. Two objects may hold the same row, and an answer may be
/// lost: then it meets its own earlier change, which must not pass for another player's.
struct SentWish {
    int number;
    size_t value;
};
static PerGame<Dictionary<string, List<SentWish>>> sentWishes;
static int lastWish = 0;
/// Of several tries to make one row the latest counts, also after a restart.
static int NextTry() {
    constexpr double Latest = 2e9;    // a clock may be wrong
    static int last = 0;
    return last = std::max(last + 1, int(std::min(DateTime::Now().ToUtc().ToUnixSeconds(), Latest)));
}
static size_t Mark(const Value& value) {
    auto* text = std::get_if<string>(&value.content);    // records of the island are long
    return std::hash<string>()(text ? *text : value.ToText());
}
static void NoteSent(const string& cell, int number, const Value& value) {
    constexpr int MostCells = 2000, MostOfEach = 100;    // an hour without an answer
    auto& sent = *sentWishes;
    if (sent.Count() > MostCells) sent.Clear();
    auto& all = sent[cell];
    if (!all.IsEmpty() && all.Last().number == number) return;    // the same once more
    if (all.Count() >= MostOfEach) all.RemoveAt(0);
    all.Add({number, Mark(value)});
}

static bool IsSame(const Value& one, const Value& other) {
    return one.IsText() && other.IsText() ? one == other : one.ToText() == other.ToText();    // an empty text is as good as none
}
void BaseVokLCObject::Set(const string& column, Value value) {
    if (auto* known = fields.Find(column); known && IsSame(*known, value)) return;
    wishes[column] = ++lastWish;
    Value& held = fields[column];
    if (!fieldsDirty.Contains(column)) fieldsDirty[column] = std::move(held);
    held = std::move(value);
    if (changing) changing->AddOnce(column);
}
void BaseVokLCObject::SetDirty(const string& column) {
    fieldsDirty.Add(column, (*this)[column]);
    wishes[column] = ++lastWish;
    if (changing) changing->AddOnce(column);
}
void BaseVokLCObject::TellWrongType(const string& column, const string& wanted, const std::exception& error) const {
    LogError("类型转换错误 {0},{1}: {2} ==> {3}", column, GetString(column), (*this)[column].content.index(), wanted);
    LogException(error);
}

DateTime BaseVokLCObject::GetDateTime(const string& column) const {
    const auto time = GetJsonObject<DateTime>(column);
    return time.ticks ? time.ToLocal() : time;
}
void BaseVokLCObject::SetDateTime(const string& column, const DateTime& time) { SetJsonObject(column, time.ToUtc()); }
DateTime BaseVokLCObject::GetTime(const string& column) const {
    const auto time = Get<DateTime>(column);
    return time.ticks ? time.ToLocal() : time;
}

void BaseVokLCObject::Read(const string& column, const ValueType& type, void* value) const {
    switch (type.kind) {
    case ValueKind::Text: *static_cast<string*>(value) = GetString(column); return;
    case ValueKind::Flag: *static_cast<bool*>(value) = GetBool(column); return;
    case ValueKind::Integer: *static_cast<int*>(value) = GetInt(column); return;
    case ValueKind::Decimal: *static_cast<float*>(value) = GetFloat(column); return;
    case ValueKind::Date: *static_cast<DateTime*>(value) = GetDateTime(column); return;
    case ValueKind::Enumeration:
        if (const string text = GetString(column); !text.empty() && !type.Parse(value, text))
            throw Error("{0} is no {1}", text, type.name);
        return;
    default: ReadJson(column, type, value);
    }
}
void BaseVokLCObject::ReadJson(const string& column, const ValueType& type, void* value) const {
    auto* text = std::get_if<string>(&(*this)[column].content);
    if (!text || text->empty()) return;
    try {
        const auto read = type.Make();    // half a record is none
        Core::ReadJson(*text, type, read.get());
        type.copy(value, read.get());
    } catch (const std::exception&) {
        ++unreadColumns;
        LogError("Json转换错误 {0}: {1} ==> {2}", column, *text, type.name);
    }
}
void BaseVokLCObject::Write(const string& column, const ValueType& type, const void* value) {
    switch (type.kind) {
    case ValueKind::Flag: return Set(column, *static_cast<const bool*>(value));
    case ValueKind::Integer: return Set(column, *static_cast<const int*>(value));
    case ValueKind::Decimal: return Set(column, *static_cast<const float*>(value));
    case ValueKind::Date: return SetDateTime(column, *static_cast<const DateTime*>(value));
    case ValueKind::Text:
    case ValueKind::Enumeration: return SetString(column, type.Print(value));
    default: break;
    }
    string json;
    Core::WriteJson(json, type, value);
    SetString(column, json);
}

static string ColumnOf(const FieldInfo& field, const BaseVokLCObject::ColumnNames& others) {
    return others.Get(field.name, ToUpper(field.name.substr(0, 1)) + field.name.substr(1));
}
void BaseVokLCObject::ReadInto(Object& record, const ColumnNames& others) const {
    for (auto* field : Class::Of(record).AllFields()) {
        const auto value = field->type->Make();    // what the row lacks is empty, whatever stood there
        Read(ColumnOf(*field, others), *field->type, value.get());
        field->type->copy(reinterpret_cast<char*>(&record) + field->offset, value.get());
    }
}
void BaseVokLCObject::WriteFrom(const Object& record, const ColumnNames& others) {
    for (auto* field : Class::Of(record).AllFields())
        if (const string column = ColumnOf(*field, others); column != VokLCObjectKey::objectId)
            Write(column, *field->type, reinterpret_cast<const char*>(&record) + field->offset);
}

void BaseVokLCObject::Load(RowMap row) {
    for (auto& [column, value] : row) fields[column] = std::move(value);
    TakeIn();
}
void BaseVokLCObject::TakeIn() {
    OnLoadDataHandle();
    const int before = unreadColumns;
    ReadAll();
    if (unreadColumns != before) throw Error("the row {0} of {1} can't be read", objectId(), ClassName);
}

// ---- saving

Task<Ref<BaseVokLCObject>> BaseVokLCObject::Save() {
    co_await TrySave();
    co_return this;
}
Task<RowSave> BaseVokLCObject::SaveOnce() {
    while (!sending.IsDone()) co_await Turn();
    sending = SendChanges();
    co_return co_await sending;
}
Task<bool> BaseVokLCObject::TrySave() {
    if (const RowSave end = co_await SaveOnce(); end != RowSave::Outrun) co_return end == RowSave::Done;
    // What nobody else has touched is still to be sent. If that is refused as well, it may not be ours to change
    while (!sending.IsDone()) co_await Turn();
    const auto kept = fieldsDirty;
    sending = SendChanges();
    const RowSave end = co_await sending;
    if (end == RowSave::Outrun)
        for (auto& [column, stored] : kept) Revert(column);
    co_return end == RowSave::Done;
}
Task<> BaseVokLCObject::Turn() {
    const auto other = sending;    // one save after the other: two of a new row would make two rows
    try {
        co_await other;
    } catch (const std::exception&) {}    // whoever began it has heard of it
}

/// The host may not have updated yet: his services know one column less, and shall store all the rest.
static string ColumnThatIsMissing(const string& message) {
    static constexpr string_view Sentence = "没有这样的数据：";
    return message.starts_with(Sentence) ? message.substr(Sentence.size()) : string();
}

Task<RowSave> BaseVokLCObject::SendChanges(List<string> missing) {
    OnSaveHandle();
    const string id = objectId();
    const auto sent = std::exchange(fieldsDirty, {});
    RowMap columns;
    for (auto& [column, stored] : sent)
        if (column != VokLCObjectKey::objectId && !missing.Contains(column)) {
            columns[column] = (*this)[column];
            if (!id.empty()) NoteSent(id + column, wishes.Get(column), columns[column]);
        }
    if (columns.IsEmpty()) co_return RowSave::Done;

    Ref<WendleGameService::NetDatasAPIResult> reply;
    std::exception_ptr problem;
    optional<int> version;
    if (id.empty()) version = NextTry();
    else if (!(*this)[VokLCObjectKey::_version].IsNull()) version = _version();
    try {
        reply = co_await Visitor::NetDataModule->SaveTableData(ClassName, id, std::move(columns), version);
    } catch (...) { problem = std::current_exception(); }
    refusal = nullptr;
    if (WendleGameService::RequestManager::IsSuccess(reply)) {
        untoldSaves += reply->data.IsEmpty() || !reply->data.First().Contains(VokLCObjectKey::_version);
        if (!reply->data.IsEmpty())    // what the services keep there instead: a number that they drew, stars for a rude word
            for (auto& [column, value] : reply->data.First())
                if (column == VokLCObjectKey::_version || (sent.Contains(column) && !fieldsDirty.Contains(column)))
                    fields[column] = value;
        if (!objectId().empty()) co_return RowSave::Done;
        if (const string given = reply->GetResult<string>(VokLCObjectKey::objectId); !given.empty())
            fields[VokLCObjectKey::objectId] = given;
        else LogError("objectId为空, 保存失败: {0} {1}，备用Id：{2}", ClassName, objectId(), id);
        co_return RowSave::Done;
    }
    for (auto& [column, stored] : sent) fieldsDirty[column] = stored;    // as far as we know, nothing of it has arrived
    if (problem) std::rethrow_exception(problem);
    if (!reply) LogError("保存数据失败: {0} objectId={1}, result为null", ClassName, id);
    else if (reply->code != Conflict) {
        LogError("保存数据失败: {0} objectId={1}, {2} {3}", ClassName, id, reply->code, reply->message);
        if (const string column = ColumnThatIsMissing(reply->message); sent.Contains(column) && missing.AddOnce(column))
            co_return co_await SendChanges(missing);
        refusal = New<WendleGameService::FailResponse>();
        refusal->code = reply->code;
        refusal->message = reply->message;
    } else {
        LogWarning(
            "版本冲突: {0} objectId={1}, _version不匹配. 错误信息: {2}. 数据已被其他客户端修改，请重新拉取最新数据后再操作。",
            ClassName, id, reply->message);
        if (co_await Read(true) == RowLoad::Done) co_return RowSave::Outrun;
    }
    co_return RowSave::Failed;
}

Task<bool> BaseVokLCObject::ChangeShared(Func<bool> change) {
    for (int tries = 0; tries < MostTries; ++tries) {
        while (!sending.IsDone()) co_await Turn();
        List<string> columns;
        changing = &columns;
        bool hasChanged = false;
        std::exception_ptr problem;
        try {
            hasChanged = change();
        } catch (...) { problem = std::current_exception(); }
        changing = nullptr;
        if (problem) std::rethrow_exception(problem);
        if (!hasChanged && fieldsDirty.IsEmpty()) co_return true;    // what has not arrived yet is sent again
        sending = SendChanges();
        const RowSave end = co_await sending;
        if (end != RowSave::Outrun) co_return end == RowSave::Done;
        for (auto& column : columns) Revert(column);    // it is made anew, on what stands there now
    }
    LogError("保存数据失败: {0} objectId={1}, 一直有人抢先修改", ClassName, objectId());
    co_return false;
}
void BaseVokLCObject::Revert(const string& column) {
    auto* stored = fieldsDirty.Find(column);
    if (!stored) return;
    fields[column] = std::move(*stored);
    fieldsDirty.Remove(column);
}

Task<> BaseVokLCObject::Delete() { co_await Visitor::NetDataModule->DeleteTableData(ClassName, objectId()); }

// ---- what the services have now

Task<RowLoad> BaseVokLCObject::Read(bool isSending) {
    const string id = objectId();
    if (id.empty()) {
        LogWarning("无法重新加载数据: {0} objectId为空", ClassName);
        co_return RowLoad::Gone;
    }
    const int known = _version(), before = untoldSaves;
    try {
        auto rows = co_await Visitor::NetDataModule->FindTableDatas(
            ClassName, "SELECT * FROM " + ClassName + " WHERE objectId = ? LIMIT 1", {id});
        while (!isSending && !sending.IsDone()) co_await Turn();                    // it has changed what this answer tells
        if (!isSending && untoldSaves != before) co_return co_await Read(false);    // was it asked before that save, or after it?
        if (!rows.IsEmpty()) {
            const int now = _version(), told = rows.First().Get(VokLCObjectKey::_version).To<int>();
            if (told >= known && told < now)
                co_return RowLoad::Done;    // asked before that save. Below `known` an older world has come back
            Merge(std::move(rows.First()));
            Log("重新加载数据成功: {0} objectId={1}, _version={2}", ClassName, id, _version());
            co_return RowLoad::Done;
        }
        LogError("重新加载数据失败: {0} objectId={1} 未找到数据", ClassName, id);
        co_return RowLoad::Gone;
    } catch (const std::exception& error) {
        LogError("重新加载数据异常: {0} objectId={1}", ClassName, id);
        LogException(error);
    }
    co_return RowLoad::Failed;
}

/// What stands there this game has sent itself, before it made the change that waits here.
bool BaseVokLCObject::IsOutrunByItself(const string& column, const Value& stored) const {
    auto* sent = sentWishes->Find(objectId() + column);
    return sent &&
           sent->Any([&, mark = Mark(stored)](auto& wish) { return wish.number < wishes.Get(column) && wish.value == mark; });
}
/// Own changes stay, except where another player has changed the same.
void BaseVokLCObject::Merge(RowMap row) {
    const auto known = fields, own = fieldsDirty;
    for (auto& [column, value] : row) {
        if (auto* stored = fieldsDirty.Find(column)) {
            if (IsSame(*stored, value)) continue;
            if (IsOutrunByItself(column, value)) {
                *stored = std::move(value);
                continue;
            }
            fieldsDirty.Remove(column);
        }
        fields[column] = std::move(value);
    }
    try {
        TakeIn();
    } catch (...) {
        fields = known;
        fieldsDirty = own;
        throw;
    }
}
