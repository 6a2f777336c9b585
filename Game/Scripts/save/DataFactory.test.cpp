/*
 * These tests put save maps into DataFactory, change records, and look at the texts and upload
 * marks that come out. The usual path is LoadData, SetDirty on a record, GetSaveJsonDataMap to
 * have it written, then GetPendingUploadDataMap for what would be sent. They share the factory
 * behind DataFactory::Instance(), so a test that needs certain records loads its own save first.
 * The last two tests compare the record classes themselves with their field descriptions and with
 * the list in Records.txt.
 */
#include <gtest/gtest.h>
#include <malloc.h>
#include "Tests/HeardLog.h"
#include "animals/AnimalDiskData.h"
#include "items/ItemDiskData.h"
#include "modules/ModuleControl.h"
#include "online/NetModule.h"
#include "progress/ObjectStateDiskData.h"
#include "progress/TimeModule.h"
#include "resources/Profile.h"
#include "save/DataFactory.h"
#include "tasks/TaskDiskData.h"

namespace {
// Stands in for the network: an upload notes what was waiting and is finished at once, so a test
// can count uploads and see what the latest one held.
struct FakeNet : NetModule {
    Task<> UploadPlayerSaveData(bool) override {
        ++uploads;
        // The texts have to be taken before the marks are cleared, or there would be nothing left
        // to note.
        sent = DataFactory::GetPendingUploadDataMap();
        DataFactory::ClearUploadPending(DataFactory::GetPendingUploadMarks());
        co_return;
    }
    int uploads = 0;
    Dictionary<string, string> sent;
};
// A record at version 2 that counts how many steps it takes to get there.
struct SecondVersion : BaseDiskData {
    int NowSaveDataVer() const override { return 2; }
    void OnUpdateDataVer(int) override { ++steps; }
    int steps = 0;
};
}    // namespace

TEST(DataFactory, WritesAndSendsWhatHasChanged) {
    auto net = New<FakeNet>();
    ModuleControl::NetModule = net;
    auto store = New<LightweightSaveData>();
    store->LoadData();
    store->RegisterSubData(GameSubSaveData::Instance());
    store->SaveDataNow();
    // At the first save every record is new, so all the keys go out together. This is the one
    // upload that the counts below start from.
    EXPECT_EQ(net->sent.Count(), DataFactory::GetSaveDataKey().Count());
    EXPECT_FALSE(DataFactory::HasPendingUpload());

    auto factory = DataFactory::Instance();
    factory->timeData->AddPlayGameTime(1);
    Frame::Run(6);
    EXPECT_EQ(net->uploads, 1);    // that can wait
    // Marking a record dirty is not enough to send it: its new text equals the stored one, so the
    // count stays at 1.
    factory->ItemDiskData->SetDirty();
    Frame::Run(6);
    EXPECT_EQ(net->uploads, 1) << "it holds the same as before";
    factory->ItemDiskData->AddItem("5001", 7);
    Frame::Run(6);
    EXPECT_EQ(net->uploads, 2);
    // The play time added earlier was not worth an upload of its own. It has waited, and now
    // travels along with the item.
    EXPECT_TRUE(net->sent.Contains("DataFactory_ItemDiskData") && net->sent.Contains("DataFactory_TimeData"));
    EXPECT_FALSE(net->sent.Contains("DataFactory_AnimalDiskData"));
    EXPECT_TRUE(Contains(net->sent.Get("DataFactory_ItemDiskData"), R"("SaveDataVer":1)"));

    auto again = New<LightweightSaveData>();
    again->SetInitialData(store->GetAllData());
    again->RegisterSubData(New<GameSubSaveData>());
    again->LoadData();
    // Loading puts a new factory in place of the old one. A reference held from before, like
    // factory here, still points to the old records.
    EXPECT_NE(DataFactory::Instance(), factory);
    EXPECT_EQ(DataFactory::Instance()->animalDiskData->SaveDataVer, 2);
}

TEST(DataFactory, KeepsWhatItCannotRead) {
    HeardLog log{"this is no valid JSON"};
    // The opening piece has 15 characters and the filling 700, which makes the 715 that the log
    // has to name below.
    const string broken = "{\"SaveDataVer\":" + string(700, 'x');
    // Three cases in one save: a text that breaks off, a key that no record has, and a record
    // without any members.
    const Dictionary<string, string> save{
        {"DataFactory_ItemDiskData", broken}, {"DataFactory_TownOfOld", "{}"}, {"DataFactory_TimeData", "{}"}};
    DataFactory::LoadData(&save, true);
    EXPECT_EQ(DataFactory::UnreadableKeys(), (List<string>{"DataFactory_ItemDiskData"}));
    EXPECT_EQ(log.Count("DataFactory_ItemDiskData  数据长度：715"), 1);
    DataFactory::Instance()->ItemDiskData->SetDirty();
    auto& map = DataFactory::GetSaveJsonDataMap();
    EXPECT_EQ(map.Get("DataFactory_ItemDiskData"), broken);
    EXPECT_EQ(map.Get("DataFactory_TownOfOld"), "{}");
    // The load above set everything pending, yet the unreadable text is held back, while the
    // record with the unknown key is sent on.
    EXPECT_FALSE(DataFactory::GetPendingUploadDataMap().Contains("DataFactory_ItemDiskData"));
    EXPECT_TRUE(DataFactory::GetPendingUploadDataMap().Contains("DataFactory_TownOfOld"));
}

TEST(DataFactory, LeavesARecordOfANewerGameAlone) {
    const HeardLog log{"is of version 99"};
    // Version 99 is far above the 1 that this game writes for the record, so it must neither be
    // rewritten nor sent, even when marked dirty.
    const string newer = R"({"SaveDataVer":99,"aquarium":{"fish":7}})";
    const Dictionary<string, string> save{{"DataFactory_ItemDiskData", newer}, {"DataFactory_TimeData", "{}"}};
    DataFactory::LoadData(&save, true);
    EXPECT_TRUE(DataFactory::IsFromNewerGame());
    DataFactory::Instance()->ItemDiskData->SetDirty();
    EXPECT_EQ(DataFactory::GetSaveJsonDataMap().Get("DataFactory_ItemDiskData"), newer);
    EXPECT_FALSE(DataFactory::GetPendingUploadDataMap().Contains("DataFactory_ItemDiskData"));
    // The mark belongs to the loaded save, not to the session: a save with known records only
    // takes it back.
    const Dictionary<string, string> known{{"DataFactory_TimeData", "{}"}};
    DataFactory::LoadData(&known, false);
    EXPECT_FALSE(DataFactory::IsFromNewerGame());
}

/// Somebody has played with a newer game, whose records have more in them.
TEST(DataFactory, WritesBackWhatItDoesNotKnow) {
    // ItemSaveData is written with a capital here and still fills itemSaveData, so it must not be
    // kept as an unknown member. The other two are unknown, with a nested list, an escaped quote,
    // a null and a name beyond ASCII to carry through.
    const Dictionary<string, string> save{{"DataFactory_ItemDiskData",
        R"({"aquarium":{"fish":[7,"a\"b"]},"ItemSaveData":{"5001":48275},"SaveDataVer":1,"深":null})"}};
    DataFactory::LoadData(&save, false);
    DataFactory::Instance()->ItemDiskData->SetDirty();
    DataFactory::GetSaveJsonDataMap();
    // Written a second time, because the unknown members have to outlast the first writing.
    DataFactory::Instance()->ItemDiskData->SetDirty();
    const string written = DataFactory::GetSaveJsonDataMap().Get("DataFactory_ItemDiskData");
    EXPECT_TRUE(written.ends_with(R"(,"aquarium":{"fish":[7,"a\"b"]},"深":null})")) << written;
    EXPECT_TRUE(written.starts_with(R"({"SaveDataVer":1,"itemSaveData":{"5001":48275})")) << written;
    const Dictionary<string, string> other{{"DataFactory_ItemDiskData", "{}"}};
    DataFactory::LoadData(&other, false);
    DataFactory::Instance()->ItemDiskData->SetDirty();
    EXPECT_FALSE(Contains(DataFactory::GetSaveJsonDataMap().Get("DataFactory_ItemDiskData"), "aquarium"))
        << "that was another player's";
}

/// Two thousand million steps would hold up whoever visits that island.
TEST(DataFactory, NoRecordIsOlderThanTheFirstGame) {
    SecondVersion record;
    record.SaveDataVer = -1000;
    record.CheckUpdateDataVer();
    // Version 2 takes two steps, not 1002: a version below zero counts as zero.
    EXPECT_EQ(record.steps, 2);
}

TEST(DataFactory, BringsOldTasksUpToDate) {
    const Dictionary<string, string> save{
        {"DataFactory_TaskDiskData", R"({"runingTaskMap":{"a":true,"b":true},"runingTaskList":["b"]})"},
        {"DataFactory_GameStageDiskData", R"({"SaveDataVer":1,"gameStage":0})"}};
    DataFactory::LoadData(&save, false);
    // The list keeps its order and comes first; a, which stood only in the map, is added behind b.
    EXPECT_EQ(DataFactory::Instance()->TaskDiskData->GetRunningTaskList(), (List<string>{"b", "a"}));
    EXPECT_EQ(DataFactory::Instance()->TaskDiskData->SaveDataVer, 1);
    EXPECT_EQ(DataFactory::Instance()->GameStageDiskData->GetGameStage(), 1);
    EXPECT_EQ(DataFactory::Instance()->animalDiskData->SaveDataVer, 2) << "a new record is not an old one";
    auto states = DataFactory::Instance()->ObjectStateDiskData;
    EXPECT_FALSE(states->HasDialogueSelect("hello", 0));
    states->AddDialogueSelect("hello", 0);
    EXPECT_TRUE(states->HasDialogueSelect("hello", 0));
}

/// One would be gone after a restart. The room that it takes gives it away.
TEST(DataFactory, NoRecordForgetsAField) {
    for (auto* type : Class::Of<BaseDiskData>().Subclasses()) {
        auto fields = type->AllFields();
        fields.SortBy([](auto* field) { return field->offset; });
        int end = sizeof(BaseDiskData);
        for (auto* field : fields) {
            // The alignment is judged from the size: multiples of 8 start at multiples of 8, those
            // of 4 at multiples of 4, others anywhere.
            const int size = int(field->type->size), step = size % 8 == 0 ? 8 : size % 4 == 0 ? 4 : 1;
            // With end at 33, a four-byte field may start at (33 + 3) / 4 * 4 = 36. If it starts
            // at 40, an undescribed field lies in between.
            EXPECT_LE(field->offset, (end + step - 1) / step * step)
                << "DESCRIBE(" << type->name << ", ..) lacks what stands before " << field->name;
            end = std::max(end, field->offset + size);
        }
        // After the last field no other can give a gap away, so the size of the allocation is
        // used. The allowance covers padding at the end and what the allocator adds.
        constexpr int Rounding = 24;
        EXPECT_LE(int(malloc_usable_size(type->make().pointer)), end + Rounding)
            << "DESCRIBE(" << type->name << ", ..) lacks its last field";
    }
}

/// What a record holds, with all that lies in it.
static string FieldsOf(const Class& type, List<const Class*> outer = {}) {
    string text;
    // The list is passed by value, so it names only the types around this one. A type that
    // contains itself is not opened again, while two fields of the same type both are.
    outer.Add(&type);
    for (auto* field : type.AllFields()) {
        if (!field->isSaved || field->name == "SaveDataVer") continue;
        auto* value = field->type;
        while (value->element) value = value->element;
        const bool isRecord = value->kind == ValueKind::Reference || value->kind == ValueKind::Record;
        text += (text.empty() ? "" : " ") + field->name;
        // A field a beside a field b whose record holds c gives "a b(c)", so a change deep inside
        // also shows in the outer record.
        if (isRecord && !outer.Contains(&value->Record())) text += "(" + FieldsOf(value->Record(), outer) + ")";
    }
    return text;
}

/// An older game would write such a record without its new fields, and say nothing. With a higher version it leaves it alone.
TEST(DataFactory, WhoeverChangesARecordRaisesItsVersion) {
    const string path = "Game/Scripts/save/Records.txt";
    Dictionary<string, string> known;    // "ItemDiskData 1" and what it holds
    for (auto& line : Split(ReadFile(path).value_or(""), "\n"))
        if (const auto colon = line.find(": "); colon != string::npos) known[line.substr(0, colon)] = line.substr(colon + 2);
    for (auto& key : DataFactory::GetSaveDataKey()) {
        // Twelve characters are the length of "DataFactory_"; what remains is the class name.
        const auto record = DataFactory::FindRecord(key.substr(12));
        const string name = ClassOf(record).name + " " + Text(record->NowSaveDataVer()), fields = FieldsOf(ClassOf(record));
        // The version is part of the name looked up. Changed fields under the same version find
        // the old line and differ; once the version is raised, no line is found and the new one is
        // asked for.
        auto* before = known.Find(name);
        if (before && *before == fields) continue;
        ADD_FAILURE() << (before ? "This record has changed: raise its NowSaveDataVer. Then this" : "This")
                      << " line belongs into " << path << ", in place of the one before:\n"
                      << name << ": " << fields;
    }
}
