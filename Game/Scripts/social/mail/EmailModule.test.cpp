/*
 * Plays the mailbox as a signed-in player and checks what the stored rows hold afterwards. The
 * Mail tests start with Begin and then wait for each answer, so an expectation sees a finished
 * request. A changed row or a fault has to be in place before the call that is meant to meet it.
 * The MailRows tests do without a player and turn letters and announcements into rows and back in
 * memory.
 */
#include "social/mail/EmailModule.h"
#include "Tests/OnlineGame.h"
#include "config/KeyRecords.h"
#include "items/ItemModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TimeModule.h"
#include "social/mail/EmailDiskData.h"
#include "social/mail/LCAnnouncement.h"
#include "social/mail/LCEmailData.h"
#include "ui/RedPointModule.h"

namespace {
struct Mail : Online {
    void Begin(const string& name) {
        SignUp(name);
        SignIn(name);
        Play(1);
    }
    // Calls CheckEmailReceived on every use, so a test can compare the mailbox before and after a
    // step.
    static List<string> Titles() {
        return OwnServices::Get(EmailModule->CheckEmailReceived(true)).Select([](auto& letter) { return letter->title; });
    }
    static bool Redeem(const string& code) { return OwnServices::Get(EmailModule->CheckRedeemCode(code)); }
};
}    // namespace

TEST_F(Mail, ACodeBringsItsLetterOnce) {
    const HeardLog log{"保存数据失败", "JSON解析失败"};
    Begin(Russet);
    EmailModule->SendEmailToSelf("Party", "Bring a lamp.", {ItemCount::Of("5001", 7)});
    Play(1);
    EXPECT_EQ(Titles().Count(), 2) << "and the one that greets everybody";
    // The row now carries a code and names nobody, so the second player can only get it by
    // redeeming.
    Store(Russet, "LCEmailData", "RedeemCode", "MAPLE");    // the same letter, as the operator gives it away
    Store(Russet, "LCEmailData", "InfoMembers", "[]");
    OwnServices::Get(NetModule->CheckLogOut());

    Begin(Slate);
    EXPECT_EQ(Titles().Count(), 1);
    EXPECT_FALSE(Redeem("OAK"));
    Fault("refuse", "insert");
    EXPECT_FALSE(Redeem("MAPLE"));
    EXPECT_EQ(Titles().Count(), 1) << "it was not taken, so nothing came";
    Fault("garble", "insert");
    EXPECT_FALSE(Redeem("MAPLE")) << "nobody knows yet";
    // The garbled try left open whether the insert went through. Trying again has to end in true
    // either way, or the player would be told no for a letter that is his.
    EXPECT_TRUE(Redeem("MAPLE"));
    EXPECT_TRUE(Titles().Contains("Party"));
    EXPECT_FALSE(Redeem("MAPLE"));
    // The greeting and the redeemed letter make 2; using the code again adds none.
    EXPECT_EQ(Titles().Count(), 2);
}

TEST_F(Mail, OneLetterThatCantBeReadHidesNoOther) {
    const HeardLog log{"Json转换错误", "can't be read", "加载失败"};
    Begin(Russet);
    EmailModule->SendEmailToSelf("Party", "", {});
    Play(1);
    // Items should hold an object with an itemList. A bare list of numbers can't be turned into
    // one, so reading this row fails while the greeting still comes through.
    Store(Russet, "LCEmailData", "Items", "[1]");
    EXPECT_EQ(Titles().Count(), 1) << "the one that greets everybody";
}

TEST_F(Mail, ThrowsAwayOnlyWhatIsDone) {
    Begin(Russet);
    // One letter for each reason to stay, and one without any: not read, read but still full,
    // emptied but kept, and emptied with nothing to hold it.
    for (auto* title : {"unread", "full", "kept", "done"}) {
        EmailModule->SendEmailToSelf(title, "", {ItemCount::Of("5001", 1)});
        Play(1);
    }
    const auto letters = OwnServices::Get(EmailModule->CheckEmailReceived(true));
    for (auto& letter : letters) {
        const string& title = letter->title;
        if (title != "unread") EmailModule->CheckReadEmail(letter->objectId);
        if (title == "kept") EmailModule->CheckCollectionEmail(letter->objectId);
        if (title == "kept" || title == "done") EmailModule->CheckGetEmailItem(letter->objectId);
    }
    OwnServices::Get(EmailModule->AddReadedAndGetetEmailToFilt());
    const auto left = Titles();
    EXPECT_FALSE(left.Contains("done"));
    // The loop reads the greeting too but never marks it as emptied, so it stays beside unread,
    // full and kept: 4.
    EXPECT_EQ(left.Count(), 4) << Join(left, " ");
    EXPECT_EQ(Stored(Russet, "LCEmailData", "Title"), "kept") << "of the newest one only its place is left";
}

TEST_F(Mail, AMarkWaitsForItsButton) {
    Begin(Russet);
    const auto marks = RedPointModule::Instance();
    EXPECT_FALSE(marks->GetRedPointActive(RedPath::UIGroup_Email)) << "the mailbox is still locked";
    ObjectStateModule->SetUnlock(UnlockId::EMailButton, true);
    Play(0.1f);
    EXPECT_TRUE(marks->GetRedPointActive(RedPath::UIGroup_Email));
    EXPECT_TRUE(marks->GetRedPointActive("UIGroup")) << "and whatever leads there";
    OwnServices::Get(NetModule->CheckLogOut());
    EXPECT_FALSE(marks->GetRedPointActive("UIGroup")) << "the next player has his own";
}

TEST(MailRows, SayWhenALetterIsGone) {
    const DateTime noon(2026, 5, 1, 12, 0, 0, TimeZone::Local);
    ModuleControl::TimeModule->SetOverwriteTime(noon);
    auto letter = New<LocalEmailData>();
    letter->objectId = "m1";
    letter->effectDayCount = 7;
    // The earlier of two ends counts. With 3 days to the expiration date that date wins; with 30,
    // the 7 days of effectDayCount do.
    for (const int days : {3, 30}) {
        letter->expirationDate = noon.AddDays(days);
        EXPECT_EQ(ModuleControl::EmailModule->GetEnd(letter), noon.AddDays(std::min(days, 7)));
    }
}

TEST(MailRows, KeepWhatTheyWereGiven) {
    auto letter = New<LocalEmailData>();
    letter->title = "Hello";
    letter->effectDayCount = 7;
    letter->expirationDate = DateTime(2026, 5, 8, 10, 0, 0, TimeZone::Local);
    letter->items->itemList = {ItemCount::Of("5001", 3)};
    letter->infoMembers = {"u1", "u2"};
    LCEmailData row;
    row.LoadData(letter);
    EXPECT_EQ(row.GetString("EffectDayCount"), "7");
    const auto read = row.CastData();
    EXPECT_EQ(read->effectDayCount, 7);
    EXPECT_EQ(read->expirationDate, letter->expirationDate);
    EXPECT_EQ(read->items->itemList[0]->Count, 3);
    EXPECT_EQ(read->infoMembers, letter->infoMembers);
    EXPECT_FALSE(LCEmailData().CastData()->HasItems());

    LCAnnouncement news;
    news.AnnouncementInfo("stays");
    // LoadData copies the title and the path only, so a text already in the row has to outlast it.
    news.LoadData(New<LocalAnnouncement>());
    EXPECT_EQ(news.AnnouncementInfo(), "stays");
}
