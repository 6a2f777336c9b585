/*
 * Checks that saves outlive damaged pages, lost files, a wrong clock and a full disk. The Safety
 * tests hold the town in their own process: town.reset() closes it before its files are harmed,
 * and Open() starts it again, which is when repairs and unfinished restores go on. The Network
 * tests do the same to the program as a process of its own, with Kill or Close and then Start.
 * SmallDisk puts that program's folder on a disk of twelve megabytes, so that Fill can take the
 * room away.
 */
#include "Copies.h"
#include "Network.test.h"
#include "Twin.h"
#include "Versions.h"
#include <random>
#include <sched.h>
#include <sys/mount.h>

// A file that can't be opened reads as an empty string.
static string BytesOf(const string& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

struct Safety : TownTest {
    static constexpr int Records = 6;
    static const char* Record(int i) {
        static const char* names[]{"ItemDiskData", "PlayerDiskData", "OrderDiskData", "ShopDiskData", "TimeData", "WishDiskData"};
        return names[i];
    }
    /// Large and small ones, each of its own.
    static string Content(const Player& player, int i) {
        // Record 1 ends in fifty times b, record 2 in 9000 times c. A value that comes back under
        // another record or another player therefore counts as lost.
        return player.name + Record(i) + string(size_t(i % 2 ? 50 : 9000), char('a' + i));
    }
    void SaveAll(const Player& player) {
        json::object values;
        for (int i = 0; i < Records; ++i) values[string("DataFactory_") + Record(i)] = Content(player, i);
        EXPECT_EQ(player.Change("GameSaveData", player.id, values), "200");
    }
    // Compares whole values, so a missing, shortened or exchanged record counts as one each: from
    // 0 to 6.
    int LostOf(const Player& player) {
        auto row = player.Row("GameSaveData", player.id);
        int lost = 0;
        for (int i = 0; i < Records; ++i) lost += TextOf(row, string("DataFactory_") + Record(i)) != Content(player, i);
        return lost;
    }
    string World() { return folder.path + "/world.db"; }
};

TEST_F(Safety, ADamagedPageCostsOneRecordAtMost) {
    vector<Player> players;
    for (auto* name : {"russet01", "slate01", "amber01", "olive01"}) SaveAll(players.emplace_back(Meet(name)));
    town.reset();
    constexpr size_t Page = 4096;
    auto pages = std::filesystem::file_size(World()) / Page;
    ASSERT_GT(pages, 100u);
    // A fixed seed, so each run writes the same bytes and a failure can be repeated.
    std::mt19937 dice(7);
    // Pages 0, 1, 10, 19 and so on: the first one holds the header of the database, and every
    // ninth is enough for the others.
    for (size_t page = 0; page < pages; page += page ? 9 : 1) {
        {
            std::fstream file(World(), std::ios::in | std::ios::out | std::ios::binary);
            file.seekp(std::streamoff(page * Page));
            for (size_t i = 0; i < Page; ++i) file.put(char(dice()));
        }
        Open();
        int lost = 0;
        // The records are saved once, before the loop. One that is lost for good is missed in all
        // later rounds too, so the limit of one is for the damage of all rounds together.
        for (auto& player : players) lost += LostOf(player);
        EXPECT_LE(lost, 1) << "page " << page;
        // Shows that the mended database takes changes again, and not only that it can be read.
        EXPECT_EQ(players[0].Change("UserData", UserId(players[0]), {{"Level", int64_t(page)}}), "200");
        town.reset();
    }
}

TEST_F(Safety, AnIndexThatForgotARowIsMadeAnew) {
    Meet("russet01");
    constexpr int64_t Page = 4096;
    // SQLite counts pages from 1: a root page of 5 begins at byte 4 * 4096 = 16384.
    auto place =
        (town->world.ReadOne("SELECT rootpage FROM sqlite_master WHERE name = 'UserData_PlayerName'").get_int64() - 1) * Page;
    town.reset();
    // The index as it was before slate01 came. Put back later, it lacks her row while the table
    // has it, and each page by itself is still well formed.
    auto before = BytesOf(World()).substr(size_t(place), Page);
    Open();
    auto slate = Meet("slate01");
    auto id = UserId(slate);
    town.reset();
    std::fstream(World(), std::ios::in | std::ios::out | std::ios::binary).seekp(place) << before;
    Open();    // page by page it looks sound; a newer SQLite counts the entries and takes the twin at once
    // Both ways are right: either the start has already mended the index, or this write stumbles
    // over the missing entry. Then the town has to know that it is damaged, and the next start
    // mends it.
    if (slate.Change("UserData", id, {{"PlayerName", "Slate"}}) != "200") {
        EXPECT_TRUE(town->IsDamaged());
        Open();
    }
    EXPECT_EQ(slate.Change("UserData", id, {{"PlayerName", "Slate"}}), "200");
    // This belongs to Twin itself and not to one town, so it would last into the tests that
    // follow.
    Twin::isSuspicious = false;
}

TEST_F(Safety, TheJournalStaysShortAndTheTwinTrue) {
    auto path = folder.path + "/busy.db";
    optional<Database> busy(path);
    busy->Write("CREATE TABLE Saves (player INTEGER PRIMARY KEY, value TEXT)");
    // About 139 megabytes go through a journal that may never pass 24, so it has to be emptied
    // again and again while saves go on.
    for (int i = 0; i < 1000; ++i) {
        auto save = std::to_string(i) + string(i % 100 ? 100'000 : 4'000'000, char('a' + i % 26));
        // As 7 and 100 share no divisor, each hundred saves reach every player once. The large
        // ones, at i = 0, 100, 200, all fall to player 0 and replace each other.
        busy->Atomically([&] { busy->Write("INSERT OR REPLACE INTO Saves VALUES (?, ?)", {i * 7 % 100, json::value(save)}); });
        ASSERT_LE(std::filesystem::file_size(path + "-wal"), 24'000'000u) << "after save " << i;
    }
    // Closed before the files are compared, since the last saves may otherwise stand in the
    // journal alone.
    busy.reset();
    EXPECT_TRUE(BytesOf(path) == BytesOf(Twin::Of(path)));
}

TEST_F(Safety, ALostWorldComesBackFromTheCopyOfTheDay) {
    auto russet = Meet("russet01");
    SaveAll(russet);
    // Nine days from the first of May, with levels 10 to 18 in their copies. The second Look of a
    // day finds that day's copy and leaves it, so level 50 is in none of them.
    for (int day = 0; day < 9; ++day) {
        EXPECT_EQ(russet.Change("UserData", UserId(russet), {{"Level", 10 + day}}), "200");
        town->copies.Look();
        town->copies.Finish();
        EXPECT_EQ(russet.Change("UserData", UserId(russet), {{"Level", 50}}), "200") << "later that day";
        town->copies.Look();
        Pass(Clock::Day);
    }
    EXPECT_EQ(Copies::Days(folder.path).size(), 7u) << "a week";
    EXPECT_EQ(Copies::Days(folder.path).front(), "2026-05-09");

    for (auto* lost : {"world.db", "accounts.db"}) {
        town.reset();
        std::filesystem::resize_file(folder.path + "/" + lost, 0);
        // With its twin still there, the database would mend itself and no copy would be needed.
        std::filesystem::remove(Twin::Of(folder.path + "/" + lost));
        try {
            Open();
            FAIL() << "half a world: players would begin anew and save over what they had";
        } catch (const std::exception& error) {
            EXPECT_NE(string(error.what()).find("services --restore 2026-05-09"), string::npos) << error.what();
        }
        // The name is looked up before a file is exchanged, so this refusal leaves everything as
        // it is for the real one below.
        EXPECT_THROW(Copies::Restore(folder.path, "2020-01-01"), std::runtime_error);
        Copies::Restore(folder.path, "2026-05-09");
        Open();
        // Restore ends all sign-ins in the accounts it puts in place, so the old one is no longer
        // good.
        SignIn(russet);
        EXPECT_EQ(LostOf(russet), 0);
        // The ninth day's copy: 10 + 8, and not the 50 of later that day.
        EXPECT_EQ(TextOf(UserOf(russet, russet), "Level"), "18");
    }
}

TEST_F(Safety, ALostDatabaseComesBackFromItsTwin) {
    auto russet = Meet("russet01");
    SaveAll(russet);
    town->copies.Look();
    town->copies.Finish();
    for (auto* end : {"/world.db", "/accounts.db"}) {
        town.reset();
        // Only the file goes. Its twin stays beside it, and the start has to fill the gap from
        // there without a word about copies.
        std::filesystem::remove(folder.path + end);
        Open();
        EXPECT_EQ(LostOf(russet), 0) << end;
    }

    town.reset();
    std::filesystem::remove(World());
    // Restore mends the world from its twin first. Otherwise what it puts away under this name
    // would lack the world, and nobody could go back to it.
    auto kept = Copies::Restore(folder.path, "2026-05-01");
    // No town was opened in between, and the exchange removed the old twins, so this one has to
    // manage with databases that have none.
    EXPECT_NO_THROW(Copies::Restore(folder.path, kept)) << "also for who went back before he started them";
    Open();
    SignIn(russet);
    EXPECT_EQ(LostOf(russet), 0);
}

/// What stands in the journal alone is lost with one bad page.
TEST_F(Safety, AccountsReachTheirFileEachDay) {
    auto russet = Meet("russet01");
    auto journal = [&] { return std::filesystem::file_size(folder.path + "/accounts.db-wal"); };
    EXPECT_GT(journal(), 0u);
    Pass(Clock::Day);
    // Nothing is written on the new day. Look alone must get the journal emptied, and as that may
    // take a while it is asked for up to two seconds.
    for (int i = 0; i < 100 && journal(); ++i, usleep(20'000)) town->copies.Look();
    EXPECT_EQ(journal(), 0u);
    EXPECT_NE(BytesOf(folder.path + "/accounts.db").find("russet01"), string::npos);
}

TEST_F(Safety, GoingBackLosesNothing) {
    auto russet = Meet("russet01");
    auto level = [&] { return TextOf(UserOf(russet, russet), "Level"); };
    auto play = [&](int level) { EXPECT_EQ(russet.Change("UserData", UserId(russet), {{"Level", level}}), "200"); };
    for (int day = 1; day <= 4; ++day, Pass(Clock::Day)) {
        play(day);
        town->copies.Look();
        town->copies.Finish();
    }
    play(50);
    // Goes back and tells under which name the replaced state is kept. The minute that passes
    // gives each of them a later name than the one before, so the newest stands first in Replaced.
    auto back = [&](const string& which) {
        town.reset();
        Pass(Clock::Minute);
        auto kept = Copies::Restore(folder.path, which);
        EXPECT_EQ(Copies::Replaced(folder.path).front(), kept);
        Open();
        EXPECT_EQ(russet.Code("/wendle/user/getAccountInfo"), "720") << "a game left open would mix two times";
        SignIn(russet);
        return kept;
    };
    // This name holds level 50 and the next one level 60. Each state is put away as it was at that
    // moment, so both can be fetched again below.
    auto latest = back("2026-05-03");
    EXPECT_EQ(level(), "3");
    play(60);
    auto second = back("2026-05-02");
    EXPECT_EQ(level(), "2");
    back(latest);
    EXPECT_EQ(level(), "50") << "and forward again";
    back(second);
    EXPECT_EQ(level(), "60") << "nor what was played in between";
    // Four times back, four states put away. Restoring from one copies it and doesn't use it up.
    EXPECT_EQ(Copies::Replaced(folder.path).size(), 4u);

    town.reset();
    for (string name : {"/accounts.db", "/world.db"}) {
        std::filesystem::remove(folder.path + name);
        std::filesystem::remove(Twin::Of(folder.path + name));
    }
    EXPECT_THROW(Open(), std::runtime_error) << "an empty world beside copies of a full one";
}

TEST_F(Safety, GoingBackThatEndsInTheMiddleGoesOn) {
    auto russet = Meet("russet01");
    auto play = [&](int level) { EXPECT_EQ(russet.Change("UserData", UserId(russet), {{"Level", level}}), "200"); };
    play(3);
    town->copies.Look();
    town->copies.Finish();
    play(50);
    town.reset();
    auto obstacle = Twin::Of(World());    // accounts.db has changed its place by then, and world.db has not
    std::filesystem::remove(obstacle);
    // Exchange removes a database's twin before it moves the database, and a folder with something
    // in it can't be removed like a file. So it stops at world.db, which comes second.
    std::filesystem::create_directories(obstacle + "/full");
    EXPECT_THROW(Copies::Restore(folder.path, "2026-05-01"), std::exception);
    std::filesystem::remove_all(obstacle);
    // The first start completes the exchange and shows the copy's level 3. The Restore at the end
    // of that round fetches what was replaced, so the second start shows 50.
    for (auto* level : {"3", "50"}) {
        Open();
        SignIn(russet);
        EXPECT_EQ(TextOf(UserOf(russet, russet), "Level"), level);
        town.reset();
        // If the clock stands still, a name that is taken is moved on by a second and lies in the
        // future, where Replaced sorts it last. Its front would then be the older one.
        Copies::Restore(folder.path, std::ranges::max(Copies::Replaced(folder.path)));    // the last one, by its name
    }
}

TEST_F(Safety, ANewDayThatFindsNoRoomRefusesNobody) {
    auto russet = Meet("russet01");
    town->world.isShared = town->accounts.database.isShared = true;
    Pass(Clock::Day);
    EXPECT_EQ(russet.Change("UserData", UserId(russet), {{"Level", 6}}), "200");
    // Only accounts.db is without room, and the level has already gone to world.db. An error from
    // Commit would tell the player that his save had failed.
    town->accounts.database.hasRoom = false;
    EXPECT_NO_THROW(town->Commit()) << "his level is stored";
    town->accounts.database.hasRoom = true;
}

TEST_F(Safety, AClockThatWasAheadTakesNothingAway) {
    auto russet = Meet("russet01");
    auto play = [&](int gold) {
        EXPECT_EQ(
            russet.Change("GameSaveData", russet.id, {{"DataFactory_ItemDiskData", json::value(std::to_string(gold))}}), "200");
        town->copies.Look();
        town->copies.Finish();
    };
    for (int day = 1; day <= 3; ++day, Pass(Clock::Day)) play(day);
    for (int day = 0; day < 8; ++day, Pass(Clock::Day)) {
        // Copies made on the 4th to the 11th are dated the 24th to the 31st. As seven are kept,
        // those from the 25th on fill the week when the clock is right again.
        Pass(20 * Clock::Day);    // each morning somebody sets it wrong
        play(10 + day);
        Pass(-20 * Clock::Day);
    }
    auto before = Versions::Times(town->world, russet.id);
    for (int i = 0; i < 20; ++i, Pass(2 * Clock::Second)) play(20 + i);
    auto after = Versions::Times(town->world, russet.id);
    EXPECT_EQ(after.size(), 5u);
    // The twenty saves are two seconds apart and add one version in all, so what was the latest
    // before them now comes second.
    EXPECT_EQ(after[1], before[0]) << "one version for the hour, not one for each save";
    // By date alone, the 12th would be the eighth and removed at once. Days puts names up to the
    // present day first, so the 25th has to go instead.
    EXPECT_EQ(Copies::Days(folder.path).front(), "2026-05-12") << "today's is there";
    EXPECT_EQ(Copies::Days(folder.path).size(), 7u);
}

TEST_F(Safety, EachSaveHasFiveVersions) {
    auto russet = Meet("russet01");
    auto save = [&](int gold) {
        EXPECT_EQ(
            russet.Change("GameSaveData", russet.id, {{"DataFactory_ItemDiskData", json::value(std::to_string(gold))}}), "200");
    };
    auto gold = [&] { return TextOf(russet.Row("GameSaveData", russet.id), "DataFactory_ItemDiskData"); };
    for (int evening = 1; evening <= 7; ++evening) {
        // Evening 6 saves 60 to 68 and evening 7 saves 70 to 78, five seconds apart. Only the last
        // value of an evening is worth a version.
        for (int i = 0; i < 9; ++i) save(evening * 10 + i), Pass(5 * Clock::Second);
        Pass(Clock::Day);
    }
    auto times = Versions::Times(town->world, russet.id);
    ASSERT_EQ(times.size(), 5u);
    Versions::GoBack(town->world, russet.id, times[0]);
    EXPECT_EQ(gold(), "68") << "as the evening before the last ended";
    EXPECT_THROW(Versions::GoBack(town->world, russet.id, "2020-01-01T00:00:00Z"), std::runtime_error);
    // The first GoBack has made a version of the 78 that it replaced, and that is now the latest.
    Versions::GoBack(town->world, russet.id, Versions::Times(town->world, russet.id)[0]);
    EXPECT_EQ(gold(), "78") << "going back can be undone";
}

TEST_F(Network, TheProgramMakesCopiesAndGoesBack) {
    auto russet = Meet("russet01");
    EXPECT_EQ(Save(russet, "first"), "200");
    // The program makes the copy beside its other work, so the test waits for it, five seconds at
    // most.
    for (int i = 0; i < 100 && Copies::Days(folder.path).empty(); ++i) usleep(50'000);
    auto days = Copies::Days(folder.path);
    ASSERT_EQ(days.size(), 1u);
    services->Kill();
    for (auto* lost : {"/world.db", "/world.db.twin"}) std::filesystem::remove(folder.path + lost);
    // Without the world and its twin, the program must refuse to start, though accounts.db is
    // whole.
    EXPECT_TRUE(Program(Options()).ready.empty());
    string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "services";
    auto goBack = [&](const string& where) {
        EXPECT_EQ(system(("'" + program + "' --data " + folder.path + " --restore " + where + " >/dev/null").c_str()), 0);
        Start();
        EXPECT_FALSE(services->ready.empty());
        EXPECT_EQ(Save(russet, "again"), "720") << "he signs in anew";
    };
    goBack(days[0]);

    russet = Meet("russet01");
    for (auto* text : {"second", "third"}) EXPECT_EQ(Save(russet, text), "200");
    services->Kill();
    // The database is open for this one statement only, so it is closed before the program needs
    // it.
    auto before = Versions::Times(*std::make_unique<Database>(folder.path + "/world.db"), russet.first);
    ASSERT_EQ(before.size(), 1u);
    // Here it is the time of one of his versions, not the day of a copy, and his sign-in has to
    // end just the same.
    goBack(before[0] + " --player russet01");
}

TEST_F(Network, DamagedAccountsMendThemselvesWhileTheyRun) {
    auto russet = Meet("russet01");
    EXPECT_EQ(Save(russet, "first"), "200");
    services->Close();
    Start();
    for (double before = -1; before != services->SecondsAtWork(); usleep(300'000))    // until the twin has seen all of it
        before = services->SecondsAtWork();
    auto file = folder.path + "/accounts.db";
    // All but the first page is overwritten while the program has the file open. The length stays
    // the same, so only the content can give it away.
    std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(4096) << string(BytesOf(file).size() - 4096, 'x');
    string code;
    // Saves may be refused until the accounts are mended. The old sign-in is used throughout, so a
    // 200 shows that it came back with them.
    for (int i = 0; i < 100 && code != "200"; ++i, usleep(20'000)) code = Save(russet, "second");
    EXPECT_EQ(code, "200") << "he is still signed in";
    EXPECT_EQ(Saved(), "second");

    string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "services";
    for (bool isEmptied : {false, true}) {
        services->Close();
        std::filesystem::remove(file);
        // An empty file must count as lost just like a missing one. Taken for a new database, it
        // would know none of the players.
        if (isEmptied) std::ofstream{file};
        EXPECT_EQ(system(("'" + program + "' --data " + folder.path + " --operator >/dev/null").c_str()), 0);
        Start();
        EXPECT_EQ(Save(russet, "third"), "200") << "a new password for the operator makes no new accounts";
    }
}

/// The services on a small disk of their own; that only root can have.
struct SmallDisk : Network {
    void SetUp() override {
        // The process gets mounts of its own and makes them private before it adds one, else the
        // small disk would show up in the rest of the system.
        if (unshare(CLONE_NEWNS) || mount("none", "/", nullptr, MS_REC | MS_PRIVATE, nullptr) ||
            mount("none", folder.path.c_str(), "tmpfs", 0, "size=12m"))
            GTEST_SKIP() << "no right to mount";
    }
    void TearDown() override {
        // The program goes first, as a disk with open files can't be unmounted.
        services.reset();
        umount(folder.path.c_str());
    }
    void Clear() { std::filesystem::remove(folder.path + "/filling"); }
    void Fill(size_t room = 0) {
        Clear();
        Fill(folder.path, room);
    }
    static void Fill(const string& disk, size_t room) {
        std::ofstream file(disk + "/filling");
        string piece(4096, 'x');
        // Flushed piece by piece, so that the free space is up to date at each check. With 40'000
        // asked for and pages of 4096, it ends at 36'864: never more room than asked, and a write
        // that fails ends it, too.
        while (std::filesystem::space(disk).available > room && file.write(piece.data(), 4096).flush()) {}
    }
};

TEST_F(SmallDisk, RefusesSavesAndTakesThemAgain) {
    Fill();
    EXPECT_TRUE(Program(Options()).ready.empty());
    Clear();
    Start();
    ASSERT_FALSE(services->ready.empty()) << "the first start on a full disk leaves nothing broken behind";

    auto russet = Meet("russet01");
    EXPECT_EQ(Save(russet, string(300'000, '1')), "200");
    Fill();
    string code;
    // The first of these may still find room in the files as they are, so the test goes on until
    // one is refused.
    for (int i = 0; i < 100 && code != "507"; ++i) code = Save(russet, string(300'000, char('a' + i % 20)));
    EXPECT_EQ(code, "507");
    auto kept = Saved();
    // One whole save still stands there, not a part of the refused one.
    EXPECT_EQ(kept.size(), 300'000u);
    Clear();
    EXPECT_EQ(Save(russet, "there is room"), "200") << "at once";
    services->Kill();
    Start();
    EXPECT_EQ(Saved(), "there is room");
}

TEST_F(SmallDisk, AStartWithoutRoomLosesNothing) {
    Start();
    auto russet = Meet("russet01");
    auto world = folder.path + "/world.db";
    for (bool isDamaged : {false, true})
        for (size_t room : {0, 40'000, 1'500'000}) {
            auto text = std::to_string(room) + string(300'000, 'x');
            EXPECT_EQ(Save(russet, text), "200");
            services->Close();
            Start();
            // Two equal readings, 200 milliseconds apart, mean that the program has nothing left
            // to do. Only then can the twin replace what is damaged next.
            for (double before = -1; before != services->SecondsAtWork(); usleep(200'000))    // until the twin has seen all of it
                before = services->SecondsAtWork();
            services->Close();
            // Spoils the first two pages of 4096 bytes and the beginning of the third.
            if (isDamaged) std::fstream(world, std::ios::in | std::ios::out | std::ios::binary) << string(9000, 'x');
            auto bytes = BytesOf(world);
            Fill(room);
            // With little room, the program may start or refuse. If it refuses, the database must
            // be as it was, byte for byte, so that a start with more room can still mend it.
            if (Program(Options()).ready.empty()) EXPECT_TRUE(BytesOf(world) == bytes) << room << " bytes of room";
            Clear();
            Start();
            ASSERT_FALSE(services->ready.empty()) << room << " bytes of room";
            EXPECT_EQ(Saved(), text) << room << " bytes of room";
        }
    // Three rounds damaged the file, and none may write over what an earlier one has put aside.
    EXPECT_TRUE(std::filesystem::exists(world + ".damaged2")) << "each is kept";
}

TEST_F(SmallDisk, GoingBackWithoutRoomChangesNothing) {
    Start();
    auto russet = Meet("russet01");
    for (int i = 0; i < 100 && Copies::Days(folder.path).empty(); ++i) usleep(50'000);
    std::mt19937 dice(7);
    string text(1'000'000, 'x');    // that can't be packed well
    // 64 different letters hold six bits each, so even packed they need about 750'000 bytes.
    for (auto& letter : text) letter = char('0' + dice() % 64);
    EXPECT_EQ(Save(russet, text), "200");
    services->Kill();
    auto kept = Copies::Restore(folder.path, Copies::Days(folder.path)[0]);    // with its journal
    auto now = BytesOf(folder.path + "/world.db");
    int refused = 0;
    // Each round leaves 200'000 bytes more, until Restore succeeds for the first time. That sets
    // refused to -1 and ends the loop.
    for (size_t room = 0; refused >= 0 && room < 12'000'000; room += 200'000) {
        Fill(room);
        try {
            Copies::Restore(folder.path, kept);
            // At least six refusals are expected, so rooms from 0 to 1'000'000 were all too small.
            // With fewer, the test would hardly have met a full disk.
            EXPECT_GT(std::exchange(refused, -1), 5);
        } catch (const std::exception&) {
            ++refused;
            EXPECT_TRUE(BytesOf(folder.path + "/world.db") == now) << room << " bytes of room";
        }
    }
    ASSERT_EQ(refused, -1);
    Clear();
    Start();
    Meet("russet01");
    EXPECT_EQ(Saved(), text);
}

TEST_F(SmallDisk, GoesBackThoughTheCopiesLieOnAnotherOne) {
    TemporaryFolder other;
    ASSERT_EQ(mount("none", other.path.c_str(), "tmpfs", 0, "size=12m"), 0);
    // A rename can't cross from one disk to another, so what is replaced has to be copied over and
    // settled before the original goes.
    std::filesystem::create_directory_symlink(other.path, folder.path + "/copies");
    Start();
    for (int i = 0; i < 100 && Copies::Days(folder.path).empty(); ++i) usleep(50'000);
    auto russet = Meet("russet01");
    EXPECT_EQ(Save(russet, "latest"), "200");
    services->Close();
    auto day = Copies::Days(folder.path)[0], kept = Copies::Restore(folder.path, day);
    Copies::Restore(folder.path, kept);

    Fill(other.path, 100'000);    // half of it finds room
    // The databases are exchanged all the same. Only the replaced ones find no room, and they stay
    // in the folder "ready" under the name that is returned.
    kept = Copies::Restore(folder.path, day);
    Start();
    ASSERT_FALSE(services->ready.empty()) << "what stood there waits";
    services->Close();
    // As long as one state waits there, a second must not join it. Restore tries to put it away
    // again, fails, and changes nothing.
    EXPECT_THROW(Copies::Restore(folder.path, day), std::runtime_error);
    std::filesystem::remove(other.path + "/filling");
    // An empty folder now bears the name of the one that waits. The next start must choose another
    // name, which is why the latest is looked for below and kept isn't used again.
    std::filesystem::create_directory(other.path + "/" + kept);    // somebody tried to help, and found no room either
    Start();
    services->Close();
    EXPECT_EQ(Copies::Waiting(folder.path), "");
    Copies::Restore(folder.path, std::ranges::max(Copies::Replaced(folder.path)));    // the last one, by its name
    Start();
    Meet("russet01");
    EXPECT_EQ(Saved(), "latest");
    // Unmounted before the folder object goes, as a folder on which a disk is mounted can't be
    // removed.
    umount(other.path.c_str());
}
