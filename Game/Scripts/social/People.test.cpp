/*
 * Checks the friend, guild, mail and chat windows in Chinese and in English, filled with many rows
 * and awkward texts. The fixture puts Village in the place of the NetModule, sets the language and
 * unlocks two features before a test opens its window. The test then fills the lists itself or
 * posts chat messages, runs some frames so that the layout can settle, and looks at row positions,
 * counts and label texts. Keep hands the states worth seeing to Shots, under a name that ends in
 * the language.
 */
#include "Tests/HeardLog.h"
#include "Tests/Shots.h"
#include "frame/Visitor.h"
#include "guild/GuildMemberWindow.h"
#include "guild/GuildModule.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/VokLCIMConversation.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "social/FriendListItem.h"
#include "social/FriendWindow.h"
#include "social/chat/ChatHeadItem.h"
#include "social/chat/ChatMessageItem.h"
#include "social/chat/ChatModule.h"
#include "social/chat/ChatWindow.h"
#include "social/mail/EmailWindow.h"
#include "social/mail/LCEmailData.h"
#include "text/Label.h"
#include "ui/LocalizationLabel.h"
#include "ui/Controls.h"

namespace {
/// A village in which nobody asks the services.
struct Village : NetModule {
    // Very short, very long and very wide names in both scripts. The 50 users take them in turn,
    // so user 8 has the name of user 0 again.
    static constexpr const char* Names[] = {
        "栗子", "Marshmallow", "爱吃南瓜的熊", "Butterworths", "青豆", "W", "蜂蜜柚子茶哦", "MMMMMMMMMMMM"};
    Village() {
        for (int i = 0; i < 50; ++i) {
            auto& user = users.Add(New<LCUserData>());
            // Levels run from 3 to 62: user 9 gets 3 + 63 % 60 = 6. The last update lies i * i * i
            // minutes back: now for user 0, about 17 hours for user 10 and about 82 days for user
            // 49, so the texts for how long somebody has been away differ in length.
            user->Load({{"objectId", ::Text(i)}, {"WendleGameSystemUserId", ::Text(i)},
                {"PlayerName", Names[size_t(i) % std::size(Names)]}, {"Level", 3 + i * 7 % 60},
                {"UIDNum", ::Text(100370 + i * 97)}, {"updatedAt", DateTime::Now().AddMinutes(-i * i * i)}});
        }
    }
    Task<DateTime> GetNetWorkTime() override { co_return DateTime::Now(); }
    Task<Ref<LCUserData>> FindUserDataBySystemId(string id, bool) override {
        co_return users.Find([&](auto& user) { return user->WendleGameSystemId() == id; });
    }
    Task<Ref<LCUserData>> GetPlayerLC() override { co_return users[0]; }
    List<Ref<LCUserData>> users;
};

struct People : testing::TestWithParam<LanguageId>, ModuleControl {
    People() {
        village = New<Village>();
        // Inside the fixture the plain name means the member inherited from ModuleControl, so the
        // type needs the leading colons. The same object is also kept as village, through which
        // the tests reach its users.
        NetModule = Ref<::NetModule>(village);
        Visitor::Localization()->Init(GetParam(), LanguageId::None, LanguageId::English);
        Visitor::Window.Get();
        for (auto feature : {"FriendButton", "EMailButton"}) ObjectStateModule->SetUnlock(feature, true);
    }
    /// No word leaves its row, and none lies on another one.
    static void ExpectTidy(const Ref<Entity>& row) {
        const Rect room = row->rect->WorldRect();
        // Hidden and empty labels take no part, as they may share a place with others.
        List<Ref<SdfText>> labels;
        for (auto& label : row->FindComponents<SdfText>())
            if (label->entity->IsActiveInScene() && !label->text.empty()) labels.Add(label);
        for (auto& label : labels) {
            const Rect own = label->entity->rect->WorldRect();
            // Only the left and right edges are compared, with one unit to spare for rounding; a
            // label that is taller than its row passes.
            EXPECT_TRUE(own.x >= room.x - 1 && own.Max().x <= room.Max().x + 1) << label->text << " leaves " << row->Path();
            for (auto& other : labels)
                if (other != label) {
                    const Rect its = other->entity->rect->WorldRect();
                    // The overlap in both directions: spans 10 to 50 and 45 to 80 share 50 - 45 =
                    // 5, while 10 to 40 and 45 to 80 give -5. Two labels clash when both numbers
                    // are above 2, so boxes that merely touch are fine.
                    const Vector2 common = glm::min(own.Max(), its.Max()) - glm::max(own.Min(), its.Min());
                    EXPECT_FALSE(common.x > 2 && common.y > 2) << label->text << " lies on " << other->text;
                }
        }
    }
    static void Keep(const string& name) { Shots::KeepSizes(name + (GetParam() == LanguageId::English ? "_en" : "_cn")); }
    Ref<Village> village;
    ~People() override {
        for (auto* silence : {"is no address", "未找到数据"}) log.Count(silence);
    }    // the windows ask first; nobody is signed in
    HeardLog log;
};
}    // namespace

TEST_P(People, ManyFriendsWithLongNames) {
    FriendWindow::Instance()->Show();
    Frame::Run(1);
    const auto list = FriendWindow::Instance()->Control()->friendUIViewSelectUI;
    EXPECT_TRUE(FriendWindow::Instance()->Control()->noAnswer->IsActive()) << "nobody has said that he has no friends";
    // Hidden by hand, because the rows below come from the test and not from an answer that would
    // have hidden it.
    FriendWindow::Instance()->Control()->noAnswer->SetActive(false);
    for (auto tag : {FriendUITagType::List, FriendUITagType::Request, FriendUITagType::Find}) {
        list->OpenEach(village->users, [tag](auto& user, auto& entry) {
            entry->UserData = user;
            // The tag belongs to the entry, so the same 50 users are laid out in the three forms
            // that a row can take here.
            entry->friendUITagType = tag;
        });
        Frame::Run(1);
        // The names repeat after eight, so the first eight rows hold every one of them.
        for (auto& row : list->GetListAT().Range(0, 8)) ExpectTidy(row->entity);
        Keep(Format("friends_{0}", int(tag)));
    }
}

TEST_P(People, ALargeGuild) {
    auto guild = New<GuildItemInfo>();
    guild->guildName = "蜂蜜柚子茶";
    // Users 0, 1 and 3 have these ids, so the president, two admins and a plain member stand among
    // the first four rows.
    guild->guildPresidentID = "0";
    guild->guildAdmins = {"1", "3"};
    GuildModule->guildItemInfo = guild;
    GuildMemberWindow::Instance()->Show();
    Frame::Run(1);
    const auto list = GuildMemberWindow::Instance()->Control()->guildemberItemSelectUI;
    List<Ref<GuildMemberItemData>> members;
    for (auto& user : village->users) {
        auto& one = members.Add(New<GuildMemberItemData>());
        one->guildInfo = guild;
        one->userInfo = user;
        one->membersID = user->WendleGameSystemId();
        one->playerName = user->PlayerName();
        one->level = ::Text(user->Level());
        one->playerAvatarId = PlayerModule->GetDefaultAvatarId();
        one->state = NetModule->GetUserOnLineState(user).Result();
        // The member has been added already, so the count starts at 1: the points grow from 37 to
        // 50 * 50 * 37 = 92500, and the column has to hold two digits as well as five.
        guild->guildMembersIntegral.MembersIntegral[one->membersID] = members.Count() * members.Count() * 37;
    }
    list->Open(members);
    Frame::Run(1);
    for (auto& row : list->GetListAT()) ExpectTidy(row->entity);
    Keep("guild_members");
}

TEST_P(People, AFullMailbox) {
    EmailWindow::Instance()->Show();
    Frame::Run(1);
    const auto window = EmailWindow::Instance()->Control();
    EXPECT_TRUE(window->noAnswer->IsActive()) << "nobody has said that there is no letter";
    window->noAnswer->SetActive(false);
    static constexpr const char* Titles[] = {"欢迎上岛", "A present from the harbour master and all his sailors",
        "蜂蜜节的礼物：给所有在雨天里帮过忙的邻居", "Thanks!"};
    List<Ref<LocalEmailData>> letters;
    for (int i = 0; i < 60; ++i) {
        auto& letter = letters.Add(New<LocalEmailData>());
        letter->objectId = ::Text(i);
        letter->title = Titles[size_t(i) % std::size(Titles)];
        letter->sender = i % 2 ? "Ripple" : "小岛管理处";
        letter->info = "谢谢你！\n\n" + letter->title;
        letter->updatedTime = DateTime::Now();
        letter->expirationDate = DateTime::Now().AddDays(1 + i);
        letter->items = New<EmailItems>();
        // Letters carry 0, 1, 2 or 3 gifts in turn. The second gift is 12500 pieces, to try a wide
        // number beside small ones.
        for (int item = 0; item < i % 4; ++item) {
            auto& gift = letter->items->itemList.Add(New<ItemCount>());
            gift->ItemId = Text(5301 + item);
            gift->Count = item == 1 ? 12500 : 2;
        }
    }
    letters[3]->info = ToJson(List<string>{"{1} in {0}.", "5", "No. 3"});    // a sentence of the services, and its values
    window->emailSelectUI->OpenEach(letters, [](auto& letter, auto& entry) { entry->emailData = letter; });
    // The letters did not come through the window's own loading, so the test switches from the
    // empty view to the full one itself.
    window->hasEmailShow->SetActive(true);
    for (auto& one : window->noEmailShow) one->SetActive(false);
    window->emailSelectUI->SetSelectLoopIndex(3);
    Frame::Run(1);
    // Letter 3 holds the sentence "{1} in {0}." with the values "5" and "No. 3". They are named in
    // reverse, so the text comes out right only if they are placed by number and not in the order
    // in which they stand.
    EXPECT_EQ(window->contentLabel->CurrentText(), "No. 3 in 5.");
    for (auto& row : window->emailSelectUI->GetListAT().Range(0, 8)) ExpectTidy(row->entity);
    Keep("mail");
}

TEST_P(People, ALongEvening) {
    auto channel = New<VokLCIMConversation>();
    channel->ChannelId = "island";
    channel->isInitMessage = true;
    ChatModule->islandConversation = channel;
    for (int i = 1; i < 12; ++i) {
        const string id = Format("c{0}", i);
        // Both caches are filled, from friend to conversation and from channel id back to friend:
        // c11 leads to 11, which is opened at the end.
        auto chat = ChatModule->FriendsConversationsCache[::Text(i)] = New<VokLCIMConversation>();
        chat->ChannelId = id;
        chat->isInitMessage = true;
        ChatModule->FriendsConversationsIdCache[id] = ::Text(i);
        // Friend 3 gets a count of three digits, the others 1 to 4.
        ChatModule->CheckPostNewMessage(id, i == 3 ? 120 : i % 4 + 1);
    }
    ChatWindow::Instance()->Show();
    Frame::Run(2);
    static constexpr const char* Lines[] = {"晚上好！",
        "晚上来我家吃面包吗？我带南瓜和蜂蜜，还有一点儿小麦，大家都可以来，记得带上自己的杯子和椅子哦。", "好",
        "Does anybody have a spare lantern for the harbour? I could trade three jars of honey for it.", "来啦来啦！"};
    const auto list = ChatWindow::Instance()->Control()->chatMessageSelectUI;
    for (int i = 0; i < 200; ++i) {
        auto message = New<VokLCIMTextMessage>(Lines[size_t(i) % std::size(Lines)]);
        message->id = Format("{0:00000}", i);
        // Five senders in the order 0, 3, 1, 4, 2, so no two lines in a row come from the same
        // one. Sender 0 is the player himself, who thus says every fifth line.
        message->senderId = ::Text(i * 3 % 5);
        message->createTime = DateTime::Now().AddMinutes(i - 200).ToText("yyyy-MM-dd HH:mm:ss");
        auto news = New<ReceiveMessageData>();
        news->conversation = channel;
        news->message = message;
        ChatModule->ChatEvent->PostEvent(ChatEventName::ReceiveMessage, news);
    }
    Frame::Run(2);
    EXPECT_EQ(list->Count(), 200);
    Keep("chat");

    // What is far away is folded; the way up is as long as ever, and all is there
    const auto scroll = list->FindComponent<ScrollView>();
    const float height = scroll->content->Size().y;
    // Asked anew at each use, as the set of active lines changes with the scroll position.
    const auto unfolded = [&] { return list->GetListAT().Where([](auto& line) { return line->entity->IsActive(); }); };
    EXPECT_LT(unfolded().Count(), 60);
    EXPECT_EQ(unfolded().Last()->index, 199);
    // From the bottom at 0 to the top at 1 in 21 places.
    for (int i = 0; i <= 20; ++i) {
        scroll->VerticalPosition(float(i) / 20);
        Frame::Run(0.1f);
        EXPECT_NEAR(scroll->content->Size().y, height, 1);
        const Rect window = scroll->Viewport()->WorldRect();
        float seen = 0;
        for (auto& line : unfolded()) {
            const Rect own = line->RectTransform()->WorldRect();
            // Adds up how much of the window is covered by active lines: in a window from 0 to
            // 600, a line from -40 to 80 adds 80, and one outside adds 0. Less than 70 percent
            // would mean that lines stayed folded in plain sight.
            seen += std::max(0.0f, std::min(own.Max().y, window.Max().y) - std::max(own.y, window.y));
        }
        EXPECT_GT(seen, window.height * 0.7f) << "at " << i;
    }
    EXPECT_EQ(unfolded().First()->index, 0);
    Keep("chat_top");
    for (auto* id : {"00001", "00150"})
        ChatModule->ChatEvent->PostEvent(ChatEventName::HideMessage, id);    // the second one is folded
    for (float place : {0.2f, 0.5f, 0.25f, 1.0f}) {
        scroll->VerticalPosition(place);
        Frame::Run(0.1f);
        for (int line : {1, 150}) EXPECT_FALSE(list->GetListAT()[line]->entity->IsActive()) << line;
    }

    // Whoever writes to a friend far below finds him
    ChatWindow::Instance()->Close();
    Frame::Run(1);
    ChatWindow::ShowChannel("11");
    Frame::Run(2);
    const auto heads = ChatWindow::Instance()->Control()->chatHeadSelectUI;
    const Rect window = heads->FindComponent<ScrollView>()->Viewport()->WorldRect(),
               chosen = heads->SelectItemAT()->entity->rect->WorldRect();
    EXPECT_EQ(heads->SelectDataAT()->friendId, "11");
    // Being selected is not enough: the middle of the chosen head has to lie inside the visible
    // part of the list.
    EXPECT_TRUE(window.Contains(chosen.Center()));
    Keep("chat_friend");
}

INSTANTIATE_TEST_SUITE_P(Languages, People, testing::Values(LanguageId::Chinese, LanguageId::English));
