#include "Tests/OnlineGame.h"
#include "account/service/NetDataModule.h"
#include "guild/GuildData.h"
#include "guild/GuildModule.h"
#include "online/KeptSave.h"
#include "online/LCUserData.h"
#include "player/LCPlayerCustomization.h"
#include "player/PlayerModule.h"
#include "progress/TimeModule.h"

// Two things under way at once. Whatever was confirmed stands there in the end, and of two choices the last one.

namespace {
struct RowKind {
    const char *name, *call, *table, *column;    // call: as the orders of the services name it
    bool isList;                                 // each change adds to it
    const char* written;                         // what a change leaves there, by its number
    Task<bool> (*change)(int number);            // through the game's own doors. False: he is told that it has failed
    Task<> (*read)();
    const char* beside;    // another column of that row
};
enum class Meets { Another, OldReading, OtherDevice, Refusal, Silence, LostAnswer, NextSignIn, NextPlayer };
const char* const meetings[] = {
    "Another", "OldReading", "OtherDevice", "Refusal", "Silence", "LostAnswer", "NextSignIn", "NextPlayer"};
struct Game : ModuleControl {
    static Task<bool> Befriend(int number) {
        co_return co_await (co_await NetModule->GetPlayerLC())->Follow(Format("friend{0}", number));
    }
    static Task<bool> Talk(int number) {
        const auto own = co_await NetModule->GetPlayerLC();
        co_await own->CheckFriendChatChannel(Format("friend{0}", number), "channel");
        co_return !own->IsDirty();
    }
    static Task<bool> CloseBoard(int number) { return PlayerModule->SetMessagePermission(PlayerMessagePermission(number)); }
    static Task<bool> DescribeGuild(int number) {
        try {
            co_await GuildModule->ChangeGuild(
                BaseModule::GuildData()->guildItemInfo->guildID, {nullptr, [number](const auto& guild) {
                guild->guildDesc = Format("words{0}", number);
                return true;
            }});
        } catch (const WendleGameService::NoAnswer&) { co_return false; }
        co_return true;
    }
    static Task<bool> Play(int number) {
        DataFactory::Instance()->PlayerDiskData->SetPlayerName(Format("name{0}", number));
        NetModule->UploadPlayerSaveData(true);
        co_await Until([] { return NetModule->IsSaved(); });    // it is sent until it arrives
        co_return true;
    }
    static Task<bool> Try() {
        try {
            co_await NetModule->UploadPlayerSaveData(true);
        } catch (const WendleGameService::NoAnswer&) { co_return false; }
        co_return true;
    }
    static Task<> ReadOwn() { co_await NetModule->GetReCachePlayerLC(); }
    static Task<> ReadGuild() { co_await GuildModule->GetLcGuildItemInfo(false); }
    static Task<> ReadSave() { co_await NetModule->ReFindGameSaveData(NetModule->SystemId()); }
};
const RowKind kinds[] = {
    {"Friends", "insert", "UserData", "Friends", true, "friend{0}", &Game::Befriend, &Game::ReadOwn, "Signature"},
    {"Talks", "insert", "UserData", "FriendChatChannels", true, "friend{0}", &Game::Talk, &Game::ReadOwn, "Signature"},
    {"Board", "insert", "UserData", "MessagePermission", false, "{0}", &Game::CloseBoard, &Game::ReadOwn, "Signature"},
    {"Guild", "insert", "LCGuildData", "GuildDesc", false, "words{0}", &Game::DescribeGuild, &Game::ReadGuild, "GuildLabel"},
    {"Island", "save", "GameSaveData", "DataFactory_PlayerDiskData", false, "name{0}", &Game::Play, &Game::ReadSave,
        "DataFactory_None"},
};

struct SlowLine : Online {
    void Meet(const string& name) {
        SignUp(name);
        Change(name);
        EXPECT_TRUE(IsSaved());
    }
    /// The next answer comes with Deliver. "slow": it is also done only then, though the game has long given it up.
    void Hold(const char* order, const char* call) {
        services.Order(Format("{{\"order\":\"{0}\",\"kind\":\"{1}\",\"count\":1,\"delay\":1}}", order, call));
    }
    void Deliver() {
        usleep(2000);
        services.Order(R"({"order":"deliver"})");
        Play(0.5f);
    }
    /// Thrown out in the middle of it.
    void GoOnAs(const string& name) {
        Visitor::user->Logout();
        SignIn(name);
        Play(1);
    }
    ~SlowLine() { log.Count(""); }    // it tells of refusals and silence
    const HeardLog log;
};
struct Overlap : SlowLine, testing::WithParamInterface<std::tuple<RowKind, int>> {};
INSTANTIATE_TEST_SUITE_P(Each, Overlap, testing::Combine(testing::ValuesIn(kinds), testing::Range(0, int(std::size(meetings)))),
    [](auto& info) { return string(std::get<0>(info.param).name) + "Meets" + meetings[std::get<1>(info.param)]; });
}    // namespace

TEST_P(Overlap, UndoesNothing) {
    const auto& [row, meeting] = GetParam();
    const auto meets = Meets(meeting);
    const auto change = [&](int number) { return OwnServices::Get(row.change(number)); };
    Meet(Slate);
    Meet(Russet);
    if (row.change == &Game::DescribeGuild) {
        auto plan = New<GuildItemInfo>();
        plan->guildName = "Snails";
        plan->guildLabel = "GT1";
        OwnServices::Get(GuildModule->CreateGuild(plan));
        ASSERT_TRUE(IsSaved());
    }
    switch (meets) {
    case Meets::Another: {
        const auto first = row.change(1);
        if (row.change == &Game::DescribeGuild) Play(Frame::TestStep);    // both read it first, and either answer may overtake
        const auto second = row.change(2);
        EXPECT_TRUE(OwnServices::Get(first) && OwnServices::Get(second));
        break;
    }
    case Meets::OldReading: {
        Hold("late", row.call == string("save") ? "load" : "query");
        const auto reading = row.read();
        Play(0.3f);
        EXPECT_TRUE(change(1));
        Deliver();
        Wait([&] { return reading.IsDone(); });
        EXPECT_TRUE(change(2));
        break;
    }
    case Meets::OtherDevice:
        EXPECT_TRUE(change(1));
        Store(Russet, row.table, row.beside, "theirs");
        EXPECT_TRUE(change(2));
        EXPECT_EQ(Stored(Russet, row.table, row.beside), "theirs");
        break;
    case Meets::Refusal:
    case Meets::Silence:
    case Meets::LostAnswer:
        if (meets == Meets::Silence) Hold("slow", row.call);
        else Fault(meets == Meets::Refusal ? "refuse" : "garble", row.call);
        change(1);
        EXPECT_TRUE(change(2));
        Deliver();
        break;
    case Meets::NextSignIn:
    case Meets::NextPlayer:
        Hold("slow", row.call);
        row.change(1);
        Play(0.3f);
        if (meets == Meets::NextPlayer) {
            GoOnAs(Slate);
            EXPECT_FALSE(Contains(Stored(Slate, row.table, row.column), Format(row.written, 1)));
        }
        GoOnAs(Russet);
        EXPECT_TRUE(change(2));
        Deliver();
    }
    const string stands = Stored(Russet, row.table, row.column);
    EXPECT_TRUE(Contains(stands, Format(row.written, 2))) << stands;
    if (row.isList && meets < Meets::NextSignIn) EXPECT_TRUE(Contains(stands, Format(row.written, 1))) << stands;
}

/// What arrived first stands there, and each later save is refused without his hearing of it.
TEST_F(SlowLine, AnHourWithoutAnswersUndoesNothing) {
    Meet(Russet);
    constexpr int Changes = 15;
    Fault("garble", "save", Changes);
    for (int i = 1; i <= Changes + 1; ++i) {
        DataFactory::Instance()->PlayerDiskData->SetPlayerName(Format("name{0}.", i));
        OwnServices::Get(Game::Try());
    }
    ASSERT_TRUE(IsSaved());
    EXPECT_TRUE(Contains(StoredPlayer(), Format("name{0}.", Changes + 1))) << StoredPlayer();
}

TEST_F(SlowLine, TheVeryFirstSaveUndoesNoLaterOne) {
    SignUp(Russet);
    Hold("slow", "save");
    Change(Russet);
    EXPECT_FALSE(OwnServices::Get(Game::Try()));
    OwnServices::Get(Game::Play(2));
    Deliver();
    EXPECT_TRUE(Contains(StoredPlayer(), "name2")) << StoredPlayer();
}

/// It is on its way when the game ends, and arrives after the next start. Nobody else has played.
TEST_F(SlowLine, AnOldSaveOfHisOwnIsNoOtherDevices) {
    Meet(Russet);
    const auto play = [](int level) {
        DataFactory::Instance()->timeData->AddPlayGameTime(60);
        SetLevel(level);
        OwnServices::Get(Game::Try());
    };
    Fault("refuse", "save");
    play(5);
    Play(2);
    services.Order(R"({"order":"slow","kind":"save","count":1,"delay":30000})");
    play(6);
    Fault("refuse", "save", 1000);
    OwnServices::Get(NetModule->LoadPlayer());
    play(7);
    Play(10);
    ASSERT_TRUE(Contains(StoredPlayer(), "\"level\":6"));
    const auto found = KeptSave::Take(Visitor::user->UserId(), Stored(Russet, "GameSaveData", "UploadDateTime"), {});
    EXPECT_EQ(found.progress, KeptSave::Progress::Continues);
}

/// Another device has changed the row, so the answer to his save doesn't tell its version.
TEST_F(SlowLine, AnOldReadingHidesNoNewFriend) {
    Meet(Russet);
    const auto own = OwnServices::Get(NetModule->GetPlayerLC());
    Store(Russet, "UserData", "Signature", "theirs");
    Hold("late", "query");
    const auto reading = own->LoadAnew();
    Play(0.3f);
    EXPECT_TRUE(OwnServices::Get(own->Follow("friend1")));
    Deliver();
    EXPECT_EQ(OwnServices::Get(reading), RowLoad::Done);
    EXPECT_TRUE(own->Friends().Contains("friend1"));
}

/// A new row has no id until the services have answered, so it is made again. The first try arrives last.
TEST_F(SlowLine, AnOldTryToMakeARowChangesNothing) {
    Meet(Russet);
    Hold("slow", "insert");
    auto card = New<LCPlayerCustomization>();
    const auto choose = [&](const char* background) {
        card->SystemUserName(NetModule->SystemId());
        card->BackgroundId(background);
        return OwnServices::Get(card->TrySave());
    };
    EXPECT_FALSE(choose("first"));
    EXPECT_TRUE(choose("second"));
    Deliver();
    EXPECT_EQ(Stored(Russet, "PlayerCustomization", "BackgroundId"), "second");
    EXPECT_TRUE(choose("third"));
    EXPECT_EQ(Stored(Russet, "PlayerCustomization", "BackgroundId"), "third");
}
