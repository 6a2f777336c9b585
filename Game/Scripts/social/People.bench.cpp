/*
 * Measures how long frames take while a chat, a guild list and a friend list are scrolled or typed
 * into, with no service behind them. A case starts a fresh game with Neighbours as its NetModule,
 * opens the real window and fills it with made-up rows. Then PlayFrame steps and paints frame by
 * frame, and a check throws if the rows or the typed text are not there, so an empty window cannot
 * pass as a fast one. The budgets at the end either set a ceiling for the longest frame or compare
 * a long list with a short one.
 */
#include "Tests/Budget.h"
#include "account/service/NetDataModule.h"
#include "account/service/SQLCMDTool.h"
#include "config/settings/GlobalSettingCfg.h"
#include "core/Log.h"
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "guild/GuildMemberWindow.h"
#include "guild/GuildModule.h"
#include "input/Input.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/VokLCIMConversation.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "social/FriendListItem.h"
#include "social/FriendWindow.h"
#include "social/chat/ChatMessageItem.h"
#include "social/chat/ChatModule.h"
#include "social/chat/ChatWindow.h"
#include "ui/CanvasPainter.h"
#include "ui/Controls.h"
#include "ui/ViewManager.h"
#include "views/MainMenuView.h"

namespace {

// The game's clock moves on by this much in a frame, however long the frame really took, so runs
// on different machines do the same work.
constexpr float FrameOfAScreen = 1 / 60.0f;

/// Knows everybody, and asks nobody.
struct Neighbours : NetModule {
    Neighbours() { user->Load({{"objectId", "1"}, {"UserName", "maple"}, {"PlayerName", "栗子"}, {"UIDNum", "1"}}); }
    Task<DateTime> GetNetWorkTime() override { co_return DateTime::Now(); }
    // Whatever id is asked for, the same player comes back at once, so made-up senders such as
    // birch still find a user.
    Task<Ref<LCUserData>> FindUserDataBySystemId(string, bool) override { co_return user; }
    Task<Ref<LCUserData>> GetPlayerLC() override { co_return user; }
    Ref<LCUserData> user = New<LCUserData>();
};

// The stub has to stand before the main menu opens: views that ask for a player from then on reach
// it and not the network. Verbose logging is off, so that writing the log does not count as frame
// time.
void Begin() {
    Core::BeginFreshGame();
    LogSink::isVerbose = false;
    ModuleControl::NetModule = Ref<NetModule>(New<Neighbours>());
    Screen::SetSize(1920, 1080);
    Visitor::View->ChangeView(MainMenuView::Instance());
    Frame::Run(1);
}

// Nobody reads the painted quads, so they are handed to DoNotOptimize; otherwise the compiler
// could leave the painting out.
void PlayFrame() {
    Frame::Step(FrameOfAScreen);
    DrawList interface;
    CanvasPainter::Draw(interface);
    benchmark::DoNotOptimize(interface.quads.data());
}

/// As a finger does, up and down over the same stretch.
void Scroll(benchmark::State& state, const Ref<Entity>& list) {
    const auto scroll = list->FindComponent<ScrollView>();
    const Vector2 start = scroll->content->AnchoredPosition();
    int step = 0;
    for (auto _ : state) {
        // A triangle wave: way falls from 800 to 0 and climbs back while step * 7 runs through
        // 1600. Step 1 gives |7 - 800| = 793 and puts the content at 7; step 114 gives 2 and puts
        // it at 798; step 115 turns round and puts it at 795. A long and a short list are thus
        // moved over the same distance.
        const float way = std::abs(std::fmod(float(++step) * 7, 1600.0f) - 800);
        scroll->content->AnchoredPosition({start.x, 800 - way});
        PlayFrame();
    }
}

// ---- a chat

void Say(const Ref<VokLCIMConversation>& channel, int number) {
    auto message = New<VokLCIMTextMessage>(Format("第{0}句：晚上来我家吃面包吗？我带南瓜和蜂蜜，还有一点儿小麦。", number));
    message->id = Format("{0:00000}", number);
    message->senderId = number % 3 ? "maple" : "birch";
    message->createTime = DateTime::Now().ToText("yyyy-MM-dd HH:mm:ss");
    auto news = New<ReceiveMessageData>();
    news->conversation = channel;
    news->message = message;
    // The line comes in as an event of the chat module, so the cost of hearing it is measured
    // along with that of showing it.
    ModuleControl::ChatModule->ChatEvent->PostEvent(ChatEventName::ReceiveMessage, news);
}
Ref<VokLCIMConversation> OpenChat(int lines) {
    Begin();
    auto channel = New<VokLCIMConversation>();
    channel->ChannelId = "island";
    channel->isInitMessage = true;
    ModuleControl::ChatModule->islandConversation = channel;
    ChatWindow::Instance()->Show();
    Frame::Run(2);
    for (int i = 0; i < lines; ++i) Say(channel, i);
    Frame::Run(2);
    const auto list = ChatWindow::Instance()->Control()->chatMessageSelectUI;
    // The count alone is not enough: lines far from the window are folded, so an active last line
    // shows that the chat stands at its newest end.
    if (list->Count() != lines || !list->GetListAT().Last()->entity->IsActive())
        throw Error("{0} of {1} lines stand there", list->Count(), lines);
    return channel;
}
void ScrollChat(benchmark::State& state, int lines) {
    OpenChat(lines);
    Scroll(state, ChatWindow::Instance()->Control()->chatMessageSelectUI->entity);
    Core::BeginFreshGame();
}
void ScrollLongChat(benchmark::State& state) { ScrollChat(state, 1000); }
void ScrollShortChat(benchmark::State& state) { ScrollChat(state, 20); }

/// The longest frame after a new line in a long chat.
double HearLine() {
    const auto channel = OpenChat(1000);
    LongestFrame frame;
    // The numbers go on from 1000, as the chat already holds 0 to 999. The 30 frames after a line
    // are half a second of game time, so work that is put off to a later frame is measured too.
    for (int round = 0; round < 5; ++round) {
        Say(channel, 1000 + round);
        for (int i = 0; i < 30; ++i) frame.Measure(PlayFrame);
        frame.EndRound();
    }
    return frame.calmest;
}

// ---- a guild

void ScrollGuild(benchmark::State& state, int members) {
    Begin();
    auto guild = New<GuildItemInfo>();
    guild->guildName = "栗子会";
    ModuleControl::GuildModule->guildItemInfo = guild;
    GuildMemberWindow::Instance()->Show();
    Frame::Run(2);
    List<Ref<GuildMemberItemData>> people;
    for (int i = 0; i < members; ++i) {
        auto one = people.Add(New<GuildMemberItemData>());
        one->guildInfo = guild;
        one->membersID = one->uidNumber = ::Text(i);
        one->playerName = Format("第{0}位邻居", i);
        one->level = "8";
        one->playerAvatarId = ModuleControl::PlayerModule->GetDefaultAvatarId();
        one->state = {2, "刚刚"};
    }
    const auto list = GuildMemberWindow::Instance()->Control()->guildemberItemSelectUI;
    // The window has had two frames to open before its list gets these people. The count below
    // makes sure that they are what is scrolled.
    list->Open(people);
    Frame::Run(1);
    if (list->Count() != members) throw Error("the list shows {0}", list->Count());
    Scroll(state, list->entity);
    Core::BeginFreshGame();
}
void ScrollLargeGuild(benchmark::State& state) { ScrollGuild(state, 100); }
void ScrollSmallGuild(benchmark::State& state) { ScrollGuild(state, 20); }

// ---- a search

/// Services that take every row, and have none.
struct EmptyWorld : WendleGameService::NetDataModule {
    // A created row gets an id back, and whatever else is asked gets an empty list. Both are
    // successful answers, so the window goes the way of a player who has nobody yet, and not that
    // of a failed request.
    Task<WendleGameService::RequestOverData> Send(string apiKey, Ref<WendleGameService::JsonRequest>) override {
        const string body =
            apiKey == NetAPIKey::SQLCreate ? R"({"code":"200","data":[{"objectId":"n1"}]})" : R"({"code":"200","data":[]})";
        co_return WendleGameService::RequestOverData{.message = WebReply{.status = 200, .body = body}, .responseText = body};
    }
};

/// The longest frame when a letter comes into the search above as many players as the window can ever show.
double TypeAboveFriends() {
    Begin();
    // Read from the settings, so the list grows with the limit and the budget still covers the
    // fullest window.
    const int most = GlobalSettingCfg::Instance()->GetGlobalSettingData()->FriendMaxCount;
    Visitor::NetDataModule = Ref<WendleGameService::NetDataModule>(New<EmptyWorld>());
    ModuleControl::ObjectStateModule->SetUnlock("FriendButton", true);
    const auto param = New<FriendWindowData>();
    param->FriendUITagType = FriendUITagType::Find;
    FriendWindow::Instance()->Show(param);
    Frame::Run(2);
    const auto control = FriendWindow::Instance()->Control();
    List<Ref<LCUserData>> users;
    for (int i = 0; i < most; ++i)
        users.Add(New<LCUserData>())
            ->Load({{"WendleGameSystemUserId", ::Text(i)}, {"UserName", ::Text(i)}, {"PlayerName", Format("第{0}位邻居", i)},
                {"UIDNum", ::Text(i)}});
    control->friendUIViewSelectUI->OpenEach(users, [](auto& user, auto& entry) { entry->UserData = user; });
    Frame::Run(1);
    control->findInputField->Activate();
    LongestFrame frame;
    for (int round = 0; round < 5; ++round) {
        // A round begins with an empty field and one frame that is not measured, so clearing the
        // text does not count as typing.
        control->findInputField->Text("");
        PlayFrame();
        // Chinese, a digit, Latin letters, an emoji of several bytes and a percent sign: glyphs of
        // different kinds come in one by one, and the frame in which a letter arrives is the one
        // measured.
        for (auto* letter : {"第", "7", "位", "n", "e", "w", "🐱", "%"}) {
            Input::Feed({.kind = InputKind::Text, .text = letter});
            frame.Measure(PlayFrame);
        }
        frame.EndRound();
    }
    // If the field had lost its focus, the frames above would have timed nothing, so the whole
    // text has to have arrived.
    if (control->friendUIViewSelectUI->Count() != most || control->findInputField->Text() != "第7位new🐱%")
        throw Error("nobody types above the list");
    Core::BeginFreshGame();
    return frame.calmest;
}

// A ceiling in milliseconds depends on the machine. The two scroll budgets name a rival instead,
// the same scroll over 20 rows in the same run.
const Budget typing{
    "ms of the longest frame when somebody types above a full list of friends", {.figure = TypeAboveFriends, .most = 4}};
const Budget chat{"a chat of 1,000 lines scrolls as one of 20", {.work = ScrollLongChat, .rival = ScrollShortChat, .times = 0.7}};
const Budget line{"ms of the longest frame when a line comes into a chat of 1,000", {.figure = HearLine, .most = 2}};
const Budget guild{
    "a guild of 100 members scrolls as one of 20", {.work = ScrollLargeGuild, .rival = ScrollSmallGuild, .times = 0.7}};

}    // namespace
