/*
 * Runs file stores against a test profile and checks three promises: what is saved can be read
 * back, plain or enciphered; a file that can't be read is left as it is; and a failed write keeps
 * the old file and is tried again. Each test works in folders of its own, and a second store on
 * the same folder shows what really reached the disk.
 */
#include "save/SaveDataForFile.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "Tests/SmallDisk.h"
#include "graphics/Texture.h"
#include "resources/Profile.h"
#include "save/SaveSlotManager.h"
#include "util/FileControll.h"

namespace {
// Makes a store without loading it, so a test can prepare the disk first. The user id goes into
// the file name and before each key: with u7, coins is kept as u7_coins in savedata_u7.sav.
Ref<SaveDataForFile> Store(const string& folder, EncryptType encryptType = EncryptType::None, const string& user = "u7") {
    auto setting = New<SaveSettingForFile>();
    setting->autoBackup = true;
    setting->encryptType = encryptType;
    setting->encryptKey = "12345678";
    setting->encryptIV = "87654321";
    return New<SaveDataForFile>(user, Profile::Path(folder), "savedata", setting);
}
}    // namespace

TEST(SaveDataForFile, KeepsTextsInFiles) {
    // The clock is fixed because the backup's name is built from it without leading zeros: 2024,
    // 3, 5, 9 and 7 give 20243597.
    WallClock::Set(DateTime(2024, 3, 5, 9, 7, 0, TimeZone::Local));
    for (auto encryptType : {EncryptType::None, EncryptType::DES}) {
        const string folder = NameOf(encryptType);
        auto store = Store(folder, encryptType);
        store->LoadData();
        store->SetInt("coins", 35);
        store->SetString("name", "潮栖岛");
        auto picture = New<SlotSaveParam>();
        picture->icon = New<Texture>(3, 2);
        string saved;
        store->SaveSlot("s2", picture, {nullptr, [&](const string& slot) { saved = slot; }}, {});
        EXPECT_EQ(saved, "s2");
        EXPECT_TRUE(store->IsDirty()) << "a slot is a copy";
        store->SaveDataNow();
        const string text = *ReadFile(Profile::Path(folder + "/savedatas/savedata_u7_s2.sav"));
        EXPECT_EQ(text == R"({"u7_coins":"35","u7_name":"潮栖岛"})", encryptType == EncryptType::None) << text;
        EXPECT_EQ(Contains(text, "coins") || Contains(text, "潮"), encryptType == EncryptType::None) << text;

        auto again = Store(folder, encryptType);
        again->LoadData();
        // 35 from the file and the 3 given for an absent key make 38.
        EXPECT_EQ(again->GetInt("coins") + again->GetInt("none", 3), 38);
        // The key is there but its text is no number, so the result is 0 and not the 3 meant for
        // an absent key.
        EXPECT_EQ(again->GetInt("name", 3), 0) << "no number";
        EXPECT_EQ(again->GetString("name"), "潮栖岛");
        EXPECT_EQ(again->Internal_LoadSlotSaveParam("s2")->icon->Width(), 3);
        again->DeleteKey("coins");
        EXPECT_FALSE(again->HasKey("coins"));
        again->DeleteSlot("s2", {}, {});
        EXPECT_FALSE(again->HasSlot("s2"));
        EXPECT_TRUE(FileControll::FileExist(again->GetCapturePath("s2")));
        EXPECT_TRUE(FileControll::FileExist(Profile::Path(folder + "/savedatas_backup/savedata_u7_20243597.sav")));
    }
    EXPECT_EQ(Store("x", EncryptType::None, "")->GetFilePath(), Profile::Path("x/savedatas/savedata.sav"));
    // This setting asks for DES but is no SaveSettingForFile, so it has no key to give and the
    // store can't be created.
    auto noKey = New<BaseSaveSetting>();
    noKey->encryptType = EncryptType::DES;
    EXPECT_THROW(New<SaveDataForFile>("", "x", "savedata", noKey), Error);
}

TEST(SaveDataForFile, WritesOverNothingThatItCannotRead) {
    auto first = Store("a");
    const string path = first->GetFilePath();
    FileControll::CreateFolder(first->FolderPath());
    FileControll::WriteTxtFile(path, R"({"u7_coins":"35)");    // cut off
    auto store = Store("a");
    string why;
    store->LoadData({}, {nullptr, [&](const string&, const string& reason) { why = reason; }});
    EXPECT_TRUE(why.starts_with("存档读取失败:")) << why;
    store->SetInt("coins", 1);
    store->SaveDataNow();
    // Frames pass so that a delayed save or a retry would show up too.
    Frame::Run(10);
    EXPECT_EQ(*ReadFile(path), R"({"u7_coins":"35)");
    // Deleting everything is what permits writing again; the new file holds an empty object.
    store->DeleteAll();
    store->SaveDataNow();
    EXPECT_EQ(*ReadFile(path), "{}");
}

TEST(SaveDataForFile, KeepsTheOldFileOnAFullDiskAndTriesAgain) {
    const HeardLog log{"can't be written"};
    auto store = Store("b");
    store->LoadData();
    store->SetInt("coins", 35);
    store->SaveDataNow();
    const string path = store->GetFilePath(), old = *ReadFile(path);
    string why;
    store->OnSaveErrorHandle += {nullptr, [&](const string&, const string& reason) { why = reason; }};
    store->SetInt("coins", 20);
    {
        // The disk is small only while this object lives, so the retry after the block can
        // succeed.
        const SmallDisk disk;
        store->SaveDataNow();
    }
    EXPECT_TRUE(Contains(why, path)) << why;
    EXPECT_TRUE(store->IsDirty());
    EXPECT_EQ(*ReadFile(path), old);
    // Nobody asks for a save here; the store itself writes the 20 within six frames.
    Frame::Run(6);
    EXPECT_EQ(*ReadFile(path), Replace(old, "35", "20"));
}
