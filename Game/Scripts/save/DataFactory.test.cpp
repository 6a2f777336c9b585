#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "modules/ModuleControl.h"
#include "online/NetModule.h"
#include "save/DataFactory.h"
#include "save/Records.h"

namespace {
struct FakeNet : NetModule {
    Task<> UploadPlayerSaveData(bool) override { ++uploads; sent = DataFactory::GetPendingUploadDataMap(); DataFactory::ClearUploadPending(sent); co_return; }
    int uploads = 0;
    Dictionary<string, string> sent;
};
}  // namespace

TEST(DataFactory, WritesAndSendsWhatHasChanged) {
    auto net = New<FakeNet>();
    ModuleControl::NetModule = net;
    auto store = New<LightweightSaveData>();
    store->LoadData();
    store->RegisterSubData(GameSubSaveData::Instance());
    store->SaveDataNow();
    EXPECT_EQ(net->sent.Count(), 44);
    EXPECT_FALSE(DataFactory::HasPendingUpload());

    auto factory = DataFactory::Instance();
    factory->timeData->SetMinorDirty();
    Frame::Run(6);
    EXPECT_EQ(net->uploads, 1);                          // that can wait
    factory->ItemDiskData->SetDirty();
    Frame::Run(6);
    EXPECT_EQ(net->uploads, 2);
    EXPECT_EQ(net->sent.Keys(), (List<string>{"DataFactory_ItemDiskData", "DataFactory_TimeData"}));
    EXPECT_EQ(net->sent.Get("DataFactory_ItemDiskData"), R"({"SaveDataVer":1})");

    auto again = New<LightweightSaveData>();
    again->SetInitialData(store->GetAllData());
    again->RegisterSubData(New<GameSubSaveData>());
    again->LoadData();
    EXPECT_NE(DataFactory::Instance(), factory);
    EXPECT_EQ(DataFactory::Instance()->animalDiskData->SaveDataVer, 2);
}

TEST(DataFactory, KeepsWhatItCannotRead) {
    HeardLog log;
    const string broken = "{\"SaveDataVer\":" + string(700, 'x');
    const Dictionary<string, string> save{{"DataFactory_ItemDiskData", broken}, {"DataFactory_TownOfOld", "{}"}, {"DataFactory_TimeData", "{}"}};
    DataFactory::LoadData(&save, true);
    EXPECT_EQ(DataFactory::UnreadableKeys(), (List<string>{"DataFactory_ItemDiskData"}));
    EXPECT_EQ(log.Count("DataFactory_ItemDiskData  数据长度：715"), 1);
    DataFactory::Instance()->ItemDiskData->SetDirty();
    auto& map = DataFactory::GetSaveJsonDataMap();
    EXPECT_EQ(map.Get("DataFactory_ItemDiskData"), broken);
    EXPECT_EQ(map.Get("DataFactory_TownOfOld"), "{}");
    EXPECT_FALSE(DataFactory::GetPendingUploadDataMap().Contains("DataFactory_ItemDiskData"));
    EXPECT_TRUE(DataFactory::GetPendingUploadDataMap().Contains("DataFactory_TownOfOld"));
}
