/*
 * Drives the stores through their public calls, with two small sub data: one notes which of its
 * handlers ran and in what order, the other fails a set number of saves. Frame::Run lets game time
 * pass, so that automatic saves fall due. The last test goes through a login and the stores it
 * makes, then the user's settings and the achievements.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "frame/LoginFlow.h"
#include "frame/SocialManager.h"
#include "frame/Visitor.h"
#include "save/SaveDataManager.h"
#include "save/SaveSlotManager.h"
#include "save/UserData.h"

namespace {
struct Notes : SubSaveData<Notes> {
    void OnLoadAfterHandle(const string&) override { said += "load "; }
    void OnSaveBeforeHandle(const string&) override {
        said += "save ";
        Owner()->SaveDataNow();
    }    // a save within a save: none
    string said;
};
struct Broken : SubSaveData<Broken> {
    void OnSaveBeforeHandle(const string&) override {
        // With failures at 1 the first save throws and the second is counted.
        if (failures-- > 0) throw Error("no more ink");
        ++saves;
    }
    int failures = 1, saves = 0;
};
}    // namespace

TEST(SaveData, OneFailureDoesNotEndAllSaving) {
    const HeardLog log{"no more ink"};
    auto store = New<LightweightSaveData>();
    store->LoadData();
    auto broken = New<Broken>();
    auto notes = New<Notes>();
    store->RegisterSubData(broken);
    store->RegisterSubData(notes);
    // Drops the "load " that came from registering with a loaded store.
    notes->said.clear();
    broken->SetDirty();
    store->SaveDataNow();
    // It was registered after the broken one, and still had its turn.
    EXPECT_EQ(notes->said, "save ");
    EXPECT_FALSE(store->IsSaving());
    EXPECT_TRUE(broken->IsDirty());    // the next one takes it along
    // One second past the default interval of 5, counted from the failed save. The store itself is
    // unchanged; the dirty sub data brings the save about.
    Frame::Run(6);
    EXPECT_EQ(broken->saves, 1);
    EXPECT_FALSE(broken->IsDirty());
}

TEST(SaveData, SavesByItselfWhatHasChanged) {
    auto store = New<LightweightSaveData>("u1");
    auto notes = New<Notes>();
    store->RegisterSubData(notes);
    store->SetInt("a", 4);
    EXPECT_EQ(store->GetAllData(), (Dictionary<string, string>{{"u1_a", "4"}}));
    Frame::Run(10);
    EXPECT_EQ(notes->said, "");    // never before it was loaded
    string loaded;
    store->LoadData({nullptr, [&](const string&) { loaded = notes->said; }});
    // The save that follows a load has already run when the callback is called.
    EXPECT_EQ(loaded, "load save ");
    // Registering again does nothing, or a second "load " would turn up below.
    store->RegisterSubData(notes);
    store->SetFloat("b", 0.5f);
    // The save after loading began the interval of 5, so at 4 seconds the change still waits.
    Frame::Run(4);
    EXPECT_EQ(notes->said, "load save ");
    Frame::timeScale = 0;
    Frame::Run(4);
    EXPECT_EQ(notes->said, "load save ");    // a paused game saves nothing
    Frame::timeScale = 1;
    // 4 seconds before the pause and 1.2 after it make 5.2, just past the interval.
    Frame::Run(1.2f);
    EXPECT_EQ(notes->said, "load save save ");
    // The store's own values are untouched here; the sub data alone must be enough.
    notes->SetDirty();
    Frame::Run(5.2f);
    EXPECT_EQ(notes->said, "load save save save ");
    // The sub data is let go and the frame check removed, so the change below is never saved.
    store->Dispose();
    store->SetInt("a", 5);
    Frame::Run(6);
    EXPECT_EQ(notes->said, "load save save save ");
}

TEST(SaveData, ReadsBackWhatItHas) {
    const HeardLog log{"该存档模块不支持槽!", "不允许删除所有数据"};
    // Both stores must behave alike, though one holds texts in memory and the other asks the
    // preferences.
    for (Ref<BaseSaveData> store : {Ref<BaseSaveData>(New<LightweightSaveData>()), Ref<BaseSaveData>(New<SaveDataForPrefs>())}) {
        store->SetString("text", "abc");
        store->SetFloat("float", 0.1f);
        store->SetBool("flag", true);
        EXPECT_EQ(store->GetString("text"), "abc");
        EXPECT_EQ(store->GetFloat("float"), 0.1f);
        // The fallback counts for the missing key, with true and with the default false.
        EXPECT_TRUE(store->GetBool("flag") && store->GetBool("none", true) && !store->GetBool("none"));
        EXPECT_EQ(store->GetFloat("text", 7), 7);
        store->DeleteKey("text");
        EXPECT_FALSE(store->HasKey("text"));
        bool isCalled = false;
        store->SaveSlot("one", nullptr, {nullptr, [&](const string&) { isCalled = true; }},
            {nullptr, [&](const string&, const string&) { isCalled = true; }});
        EXPECT_FALSE(isCalled);    // neither knows slots
        // The preferences refuse DeleteAll, which logs the second expected line, and are then
        // emptied as the save file.
        store->DeleteSaveFile();
        EXPECT_FALSE(store->HasKey("flag"));
    }
}

TEST(SaveData, LoginMakesTheStores) {
    auto first = Visitor::SaveData()->Default();
    int saves = 0;
    Visitor::SaveData()->defaultEvent->OnSaveSuccessHandle = {nullptr, [&] { ++saves; }};
    first->SaveDataNow();
    EXPECT_EQ(saves, 0);    // nobody has set that one
    int logins = 0;
    auto flow = LoginFlow::SmartLoginFlow();
    flow->StartLogin({nullptr,
                         [&] {
        // The second login starts inside the first one's callback, so the flow must be ready for
        // another by then.
        if (++logins == 1) flow->StartLogin({nullptr, [&] { ++logins; }}, {});
    }},
        {});
    EXPECT_EQ(logins, 2);
    EXPECT_TRUE(flow->IsSuccess());
    EXPECT_EQ(saves, 2);
    EXPECT_NE(Visitor::SaveData()->Global(), Visitor::SaveData()->Default());

    auto user = Visitor::UserData();
    int news = 0;
    user->AddListener(EventName::SOUND_VOLUME_CHANGED, {nullptr, [&] { ++news; }});
    EXPECT_EQ(user->SoundVolume(), 1);
    EXPECT_EQ(user->LanguageId(), LanguageId::None);
    user->SoundVolume(0.25f);
    // The volume lands in the global store, as text.
    EXPECT_EQ(Visitor::SaveData()->Global()->GetString("SoundVolume"), "0.25");
    EXPECT_EQ(news, 1);

    auto social = Visitor::Social();
    string unlocked;
    social->On_AchievementUnlockHandle = {nullptr, [&](const string& id) { unlocked += id; }};
    // The unlock must be heard once, though the reports go on.
    for (int i = 0; i < 3; ++i) social->ReportAchievementProgress("a", 60.0f, true);
    social->ReportAchievementProgress("b", 3u, 10u, false);
    EXPECT_EQ(unlocked, "a");
    // 3 out of 10, kept as a percentage.
    EXPECT_EQ(social->GetAchieveProgress("b"), 30);
}
