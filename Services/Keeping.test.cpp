/*
 * Lets a keeper ask for works through the town's own addresses and checks the answers, the stored
 * rows and what the players then see. The fixture signs in two players and an operator; Ask sends
 * one request, and Do sends the look and then the yes with the text that came back. World writes
 * the stored rows as one text, so a test can compare the state before a work, after it and after
 * its undo. Do numbers its jobs with the counter that the big loop also uses, and some tests
 * compute a job's number from it.
 */
#include "Figures.h"
#include "Network.test.h"
#include "Rights.h"
#include "Seeds.h"
#include "Versions.h"

namespace {
// What the letter Storm carries, in the short notation of the form. It is printed when the stored
// list, which has the same three entries, differs.
constexpr const char* Coins = "5001#600;5201#5;5301#5";

struct Keeper : TownTest {
    Keeper() {
        russet = Meet("russet01");
        slate = Meet("slate01");
        keeper = SignIn();
    }
    // This hides the base's SignIn, so tests that sign a player in again have to write
    // TownTest::SignIn.
    Player SignIn() {
        auto one = Nobody();
        auto password = town->accounts.NewOperatorPassword();
        one.token = TextOf(
            one.Say("/wendle/userAdminLogin", {{"account", "operator"}, {"password", password}}).at("data").as_object(), "token");
        return one;
    }
    struct Answer {
        string code, text;
    };
    // The form is a copy, so job and seen don't reach the caller's. With 200 the text stands in
    // "data", with other codes in "message", and for 100 that is the text to send back as seen.
    Answer Ask(const string& work, json::object form, const string& job = "", const string& seen = "") {
        form["job"] = job;
        form["seen"] = seen;
        auto reply = keeper.Say("/keeper/" + work, form);
        auto code = TextOf(reply, "code");
        return {code, TextOf(reply, code == "200" ? "data" : "message")};
    }
    /// Looks at it, and says yes.
    string Do(const string& work, const json::object& form) {
        // A yes that succeeds gives just "200". If the first answer isn't a question, its code and
        // text come back together, as in "409 Work ..." or "200 All ..."; that is why several
        // tests look at the beginning alone.
        auto job = "job" + std::to_string(++jobs);
        auto first = Ask(work, form, job);
        if (first.code != "100") return first.code + " " + first.text;
        return Ask(work, form, job, first.text).code;
    }

    /// All that the services keep for players, but for when it was written.
    string World() {
        string all;
        for (auto& table : Table::All())
            for (auto& cells : town->world.Read("SELECT objectId FROM \"" + table.name + "\" ORDER BY objectId")) {
                auto row = *town->tables.Row(table, TextOf(cells[0]), true);
                // These differ after an undo, since it writes as well. createdAt stays in the
                // comparison, so a row that comes back must have its former one.
                for (auto* column : {"_version", "updatedAt"}) row.erase(column);
                all += table.name + " " + json::serialize(row) + "\n";
            }
        return all + TextOf(town->world.ReadOne("SELECT value FROM Settings WHERE name = 'applicationInfo'")) +
               TextOf(town->world.ReadOne("SELECT value FROM Settings WHERE name = 'contact'"));
    }
    void Save(const Player& player, const json::object& records) {
        EXPECT_EQ(player.Change("GameSaveData", player.id, records), "200");
    }
    string Saved(const Player& player, const char* record) {
        return TextOf(player.Row("GameSaveData", player.id), string("DataFactory_") + record);
    }
    // The highest id is taken for the newest letter, which holds as long as ids rise.
    string LetterId() { return TextOf(town->world.ReadOne("SELECT max(objectId) FROM LCEmailData")); }
    json::object Letter() { return *town->tables.Row(Table::Get("LCEmailData"), LetterId()); }
    // It gives 200 while the player is signed in and 720 once he was signed out.
    string Signed(const Player& player) { return player.Code("/wendle/user/getAccountInfo"); }

    Player russet, slate, keeper;
    int jobs = 0;
};
}

/// Whatever a keeper wants: it is shown first, done once, and can be taken back. Nobody else can ask for it.
TEST_F(Keeper, ShowsDoesOnceAndTakesBack) {
    // Each work in the list below must find something to do: this start time is for mend-starts,
    // the version saved here for save-back.
    Save(russet,
        {{"DataFactory_ItemDiskData", "first"}, {"DataFactory_TimeData", R"({"_timeRecordData":{"StartGameTime":1.5}})"}});
    // The pause lets the first save count as a version of its own, which save-back then fetches as
    // number 1.
    Pass(2 * 60 * Clock::Minute);
    Save(russet, {{"DataFactory_ItemDiskData", "second"}, {"DataFactory_WishDiskData", "new"}});
    Save(slate, {{"DataFactory_ItemDiskData", "of slate"}});
    Do("letter", {{"letter", "Sorry"}, {"to", "russet01"}});
    auto& world = town->world;
    // These statements spoil some of the computer's teams, leave an account row that belongs to
    // nobody, and give a season a wrong end and number, for teams, mend-rows and season to mend.
    world.Write("UPDATE ParticipateAnimal SET OverlayIntegralValue = '7' WHERE UserType = 1 AND rowid % 9 = 0");
    world.Write("INSERT INTO UserData (objectId, createdAt, WendleGameSystemUserId) VALUES ('0left', '2026-04-01T00:00:00.000Z', "
                "'gone')");
    russet.Add("LCPeriodicRefreshData", {{"PeriodicRefreshID", "ProductionLeaderboard"}});
    world.Write("UPDATE LCPeriodicRefreshData SET SeasonEndTime = '\"2027-01-01T00:00:00Z\"', SeasonIndex = '3'");

    const vector<std::pair<string, json::object>> works{
        {"letter", {{"letter", "Storm"}, {"to", "all"}}},
        {"letter", {{"letter", "Thanks"}, {"to", "russet01,slate01"}, {"until", "2026-06-01"}}},
        {"letter", {{"letter", "Code_Bread"}}},
        {"letter", {{"title", "Tea"}, {"text", "At four."}, {"items", "5001#3"}, {"days", "2"}, {"code", "TEA"}}},
        {"correct", {{"letter", "Sorry"}, {"title", "Sorry!"}, {"days", "9"}, {"items", "5001#1"}, {"until", "2026-07-01 08:30"},
                        {"to", "slate01"}}},
        {"news", {{"news", "Closed"}}},
        {"news", {{"title", "Hello"}, {"page", "Announcement_Default"}}},
        {"contact", {{"text", "Knock at number 12"}}},
        {"close", {{"message", "Tea time"}, {"until", "2026-05-02 08:30"}}},
        {"version", {{"version", "1.2.0"}, {"platform", "Linux"}, {"page", "https://example.org"}}},
        {"season", {{"season", "ProductionLeaderboard"}}},
        {"teams", {}},
        {"save-back", {{"player", "russet01"}, {"time", "1"}}},
        {"save-copy", {{"from", "slate01"}, {"to", russet.id}}},
        {"mend-starts", {}},
        {"mend-rows", {}},
    };
    for (auto& [work, form] : works) {
        SCOPED_TRACE(work + json::serialize(form));
        auto before = World(), job = "each" + std::to_string(++jobs);
        auto first = Ask(work, form, job);
        EXPECT_EQ(first.code, "100") << first.text;
        // A yes to another text counts as a look: the keeper is asked again, and nothing is
        // recorded.
        EXPECT_EQ(Ask(work, form, job, "something else").code, "100");
        // A player who is signed in is no keeper and gets 401; one who isn't hears of that first,
        // with 720.
        for (auto* other : {&russet, &slate})
            EXPECT_EQ(other->Code("/keeper/" + work, form), Signed(*other) == "200" ? "401" : "720");
        EXPECT_EQ(Nobody().Code("/keeper/" + work, form), "401");
        // Without room the yes fails with 507 and must leave no job behind either, or the same
        // request below would be answered from the record and change nothing.
        town->world.hasRoom = false;
        EXPECT_EQ(Ask(work, form, job, first.text).code, "507");
        town->world.hasRoom = true;
        EXPECT_EQ(World(), before) << "nothing of that does anything";

        EXPECT_EQ(Ask(work, form, job, first.text).code, "200");
        auto after = World();
        EXPECT_NE(after, before);
        EXPECT_EQ(Ask(work, form, job, first.text).code, "200") << "the answer was lost";
        // Without seen the number alone finds the stored text, which comes back behind "Done
        // already:".
        EXPECT_EQ(Ask(work, form, job).code, "200") << "he begins again";
        // For the work teams itself the name matches, but "yes" isn't the stored text, so that is
        // refused as well.
        EXPECT_EQ(Ask("teams", {}, job, "yes").code, "409");
        EXPECT_EQ(World(), after) << "done once";

        EXPECT_EQ(Do("undo", {{"number", job}}), "200");
        EXPECT_EQ(World(), before);
        EXPECT_TRUE(Do("undo", {{"number", job}}).starts_with("409"));
        // In the first round the job is each2, its undo job3 and the refused second undo job4, as
        // refused ones count too. So jobs - 1 is 3, the undo that worked, and undoing it brings
        // the work back.
        EXPECT_EQ(Do("undo", {{"number", "job" + std::to_string(jobs - 1)}}), "200") << "undone, too";
        EXPECT_EQ(World(), after);
        EXPECT_EQ(Do("undo", {{"number", job}}), "200");
        EXPECT_EQ(World(), before);
        // Putting a save in place or back signs its owner out, and the next round needs both
        // players.
        for (auto* player : {&russet, &slate}) TownTest::SignIn(*player);
    }
}

TEST_F(Keeper, IsShownAgainWhatHasChangedMeanwhile) {
    Do("letter", {{"letter", "Storm"}, {"to", "russet01"}});
    json::object mine{{"letter", "Storm"}, {"title", "Mine"}};
    // This is a look alone. The number a isn't recorded by it, so it serves again for the two
    // requests that follow.
    auto first = Ask("correct", mine, "a");
    EXPECT_EQ(Do("correct", {{"letter", "Storm"}, {"title", "Another keeper's"}}), "200");
    // Meanwhile the title has changed, so the text built now names another former title than
    // first.text, and Agree asks again.
    auto second = Ask("correct", mine, "a", first.text);
    EXPECT_EQ(second.code, "100");
    EXPECT_NE(second.text.find("\"Another keeper's\" -> \"Mine\""), string::npos) << second.text;
    EXPECT_EQ(TextOf(Letter(), "Title"), "Another keeper's");
    EXPECT_EQ(Ask("correct", mine, "a", second.text).code, "200");
    EXPECT_EQ(TextOf(Letter(), "Title"), "Mine");
}

TEST_F(Keeper, WritesLettersThatReachWhoPlays) {
    map<string, int> told;
    town->messages.onEvent = [&](const string& player, const string&) { ++told[player]; };
    // Slate alone counts as playing, so a letter to all notifies him and not russet, whose count
    // stays at 1 from the letter before.
    town->messages.whoPlays = [&] { return set<string>{slate.id}; };
    const json::object tea{{"title", "Tea"}, {"text", "At four."}, {"items", "5001#3"}, {"days", "2"}};
    auto with = [&](const char* option, const char* value) {
        auto form = tea;
        form[option] = value;
        return form;
    };
    EXPECT_NE(Ask("letter", with("to", "russet01")).text.find("At four."), string::npos) << "he sees what he sends";
    EXPECT_NE(Ask("letter", {{"letter", "Code_Tide"}}).text.find("\"For whoever sees it.\""), string::npos);
    EXPECT_NE(Ask("news", {{"title", "Tea"}, {"text", "At four."}}).text.find("At four."), string::npos);
    EXPECT_EQ(Do("letter", with("to", "russet01")), "200");
    EXPECT_EQ(told, (map<string, int>{{russet.id, 1}}));
    auto letter = russet.Find("LCEmailData").at(0).as_object();
    EXPECT_EQ(TextOf(letter, "Title") + TextOf(letter, "Info") + TextOf(letter, "EffectDayCount"), "TeaAt four.2");
    EXPECT_EQ(TextOf(letter, "ExpirationDate"), "\"2026-05-04T00:00:00.000Z\"");
    EXPECT_EQ(Do("letter", with("to", "all")), "200");
    EXPECT_EQ(told, (map<string, int>{{russet.id, 1}, {slate.id, 1}})) << "others look when they come";

    EXPECT_EQ(Do("letter", with("code", "TEA")), "200");
    EXPECT_TRUE(Do("letter", with("code", "TEA")).starts_with("409")) << "a code opens one letter";
    EXPECT_EQ(Do("letter", {{"letter", "Code_Bread"}}), "200");
    EXPECT_TRUE(Do("correct", {{"letter", "Code_Bread"}, {"code", "TEA"}}).starts_with("409"));
    EXPECT_EQ(Do("correct", {{"letter", "Code_Bread"}, {"code", "RYE"}}), "200");
    auto renamed = "job" + std::to_string(jobs);
    // This takes the code that Code_Bread had before it became RYE. Undoing that change would give
    // two letters the same code, so CheckCode refuses it.
    EXPECT_EQ(Do("letter", with("code", "WARMBREAD")), "200");
    EXPECT_TRUE(Do("undo", {{"number", renamed}}).starts_with("409")) << "it would have its former code again";
    auto former = TextOf(town->world.ReadOne("SELECT objectId FROM LCEmailData WHERE RedeemCode = 'TEA'"));
    // The tea lasts two days, so after four its code is free again.
    Pass(4 * Clock::Day);
    EXPECT_EQ(Do("letter", with("code", "TEA")), "200") << "the former one has ended";
    // A later end would make the former letter count again beside the new one with the same code.
    // Changing its title leaves it ended, so that is allowed, and so is undoing it.
    EXPECT_TRUE(Do("correct", {{"letter", json::value(former)}, {"until", "2026-06-01"}}).starts_with("409"));
    EXPECT_EQ(Do("correct", {{"letter", json::value(former)}, {"title", "Tea is over"}}), "200");
    EXPECT_EQ(Do("undo", {}), "200") << "nobody gets it by that code any more";
}

TEST_F(Keeper, RefusesWithASentence) {
    // These are refused at the look, before a yes could matter. For example February has no 30th,
    // 2026-04-30 has passed in the town's time, Storm was not sent here, and sweep is no work.
    const vector<std::pair<string, json::object>> wishes{
        {"letter", {{"letter", "Storm"}}},
        {"letter", {{"letter", "Snow"}, {"to", "all"}}},
        {"letter", {{"letter", "Storm"}, {"to", "nobody01"}}},
        {"letter", {{"letter", "Storm"}, {"to", "operator"}}},
        {"letter", {{"letter", "Storm"}, {"to", "testers"}}},
        {"letter", {{"letter", "Storm"}, {"to", "all"}, {"until", "2026-02-30"}}},
        {"letter", {{"letter", "Storm"}, {"to", "all"}, {"until", "2026-04-30"}}},
        {"letter", {{"letter", "Code_Bread"}, {"to", "all"}}},
        {"letter", {{"title", "Tea"}, {"to", "all"}}},
        {"letter", {{"letter", "Storm"}, {"title", "Tea"}, {"text", "At four."}, {"to", "all"}}},
        {"letter", {{"title", "Tea"}, {"text", "At four."}, {"days", "soon"}, {"to", "all"}}},
        {"letter", {{"title", "Tea"}, {"text", "At four."}, {"days", "0"}, {"to", "all"}}},
        {"correct", {{"letter", "Welcome"}, {"days", "0"}}},
        {"correct", {{"letter", "Storm"}, {"title", "never sent"}}},
        {"correct", {{"letter", "Welcome"}}},
        {"correct", {{"letter", "Welcome"}, {"to", "russet01"}}},
        {"correct", {{"letter", "Welcome"}, {"items", "5001#-1"}}},
        {"correct", {{"letter", "Welcome"}, {"items", "99999#1"}}},
        {"correct", {{"letter", "Welcome"}, {"items", "#"}}},
        {"news", {{"title", "neither text nor page"}}},
        {"news", {{"title", "a page that no game has"}, {"page", "https://example.org"}}},
        {"version", {{"version", "1.2"}}},
        {"version", {{"version", "1.2.0"}, {"page", "javascript:alert(1)"}}},
        {"season", {{"season", "Winter"}}},
        {"save-back", {{"player", "russet01"}, {"time", "1"}}},
        {"save-copy", {{"from", "russet01"}, {"to", "russet01"}}},
        {"undo", {}},
        {"sweep", {}},
    };
    for (auto& [work, form] : wishes) {
        auto answer = Ask(work, form, "a");
        EXPECT_TRUE(answer.code == "400" || answer.code == "404")
            << work << json::serialize(form) << ": " << answer.code << " " << answer.text;
        EXPECT_FALSE(answer.text.empty());
    }
}

/// A corrected letter is still the same one, for the same people: nobody gets it twice, nobody loses it.
TEST_F(Keeper, CorrectsALetterAndNothingElse) {
    EXPECT_EQ(Do("letter", {{"letter", "Storm"}, {"to", "all"}}), "200");
    auto before = Letter();
    EXPECT_EQ(TextOf(before, "Items"),
        TextOf(json::value{{"itemList",
            {{{"ItemId", "5001"}, {"Count", 600}}, {{"ItemId", "5201"}, {"Count", 5}}, {{"ItemId", "5301"}, {"Count", 5}}}}}))
        << Coins;
    EXPECT_EQ(Do("correct", {{"letter", "Storm"}, {"title", "Wind"}}), "200");
    // The old copy gets the new title, so comparing whole rows shows that nothing but the title
    // has changed.
    before["Title"] = "Wind";
    auto after = Letter();
    for (auto* column : {"_version", "updatedAt"}) before.erase(column), after.erase(column);
    EXPECT_EQ(after, before);

    EXPECT_EQ(Do("letter", {{"letter", "Code_Tide"}}), "200");
    EXPECT_EQ(slate.Find("LCEmailData").size(), 2u) << "the code's letter is for those who know it";
    auto id = TextOf(russet.First("LCEmailData", "RedeemCode = ?", {"LOWTIDE"}), "objectId");
    // Russet enters himself as one who has had the letter; correcting the title must keep that
    // list.
    EXPECT_EQ(russet.Change("LCEmailData", id, {{"InfoMembers", json::serialize(json::array{json::value(russet.id)})}}), "200");
    EXPECT_EQ(Do("correct", {{"letter", "Code_Tide"}, {"title", "Tide"}}), "200");
    EXPECT_EQ(TextOf(Letter(), "InfoMembers"), json::serialize(json::array{json::value(russet.id)}))
        << "else he could redeem it again";
}

TEST_F(Keeper, ClosesUntilAnHourAndOpensByItself) {
    auto hears = [&] {
        auto info = russet.Say("/cloud-storage/application/config/customInfo").at("data").as_object();
        return TextOf(info, "IsInMaintenance") + " " + TextOf(info, "MaintenanceMessage") + " " + TextOf(info, "UpdateGameUrl");
    };
    EXPECT_EQ(Do("close", {{"message", "Tea"}, {"until", "2026-05-02 08:30"}}), "200");
    // The end is added to the message on a line of its own. Two spaces in the later answers mean
    // that the message is empty.
    EXPECT_EQ(hears(), "true Tea\n2026-05-02 08:30 http://127.0.0.1/download/");
    SetTime("2026-05-02T08:30:00Z");
    // At the given minute the town is open again without a work of the keeper. Without an end it
    // stays closed, even after twenty days.
    EXPECT_EQ(hears(), "false  http://127.0.0.1/download/");
    EXPECT_EQ(Do("close", {{"message", "Tea"}}), "200");
    Pass(20 * Clock::Day);
    EXPECT_EQ(hears(), "true Tea http://127.0.0.1/download/");
    EXPECT_EQ(Do("open", {}), "200");
    EXPECT_EQ(hears(), "false  http://127.0.0.1/download/");

    auto onLinux = [&] {    // what is said there alone
        auto info = russet.Say("/cloud-storage/application/config/customInfo").at("data").as_object();
        auto& own = info["UpdateGameUrlList"].as_array().at(0).as_object();
        return TextOf(own, "isInMaintenance") + " " + TextOf(own, "MaintenanceMessage") + " " + TextOf(own, "url");
    };
    // The text has no seconds, so the end lies at most a day ahead, and passing a whole day surely
    // reaches it.
    auto until = Clock::LocalText("%Y-%m-%d %H:%M", Clock::Milliseconds() + Clock::Day);
    EXPECT_EQ(Do("close", {{"message", "Tea"}, {"platform", "Linux"}, {"until", until}}), "200");
    // Closing one platform leaves the general answer as it was; its own entry in the list says
    // that it is closed.
    EXPECT_EQ(hears(), "false  http://127.0.0.1/download/");
    EXPECT_EQ(onLinux(), "true Tea\n" + until + " http://127.0.0.1/download/");
    Pass(Clock::Day);
    EXPECT_EQ(onLinux(), "false  http://127.0.0.1/download/");
}

/// The first save of a player isn't the one that he plays; another has no login name in his row; two rows belong to nobody.
TEST_F(Keeper, TakesAwayOnlyWhatNobodyUses) {
    Save(russet, {{"DataFactory_ItemDiskData", "his town"}});
    Save(slate, {{"DataFactory_ItemDiskData", "another"}});
    auto& world = town->world;
    auto spare = [&](const string& id, const string& owner) {
        world.Write("INSERT INTO GameSaveData (objectId, _version, createdAt, UserName, WendleGameSystemUserId) VALUES (?, 0, "
                    "'2026-04-01T00:00:00.000Z', 'russet01', ?)",
            {id, owner});
        world.Write("INSERT INTO GameSaveData_Records VALUES (?, 'DataFactory_ItemDiskData', 'older')", {id});
    };
    // This one sorts before russet's own save, so whoever takes his first row would find the wrong
    // one.
    spare("00first", russet.id);
    spare("00nobody", "");
    world.Write("UPDATE GameSaveData SET objectId = '00old' WHERE objectId = ?", {slate.id});    // as an older game has stored it
    world.Write("UPDATE GameSaveData_Records SET row = '00old' WHERE row = ?", {slate.id});
    world.Write("UPDATE UserData SET UserName = '' WHERE WendleGameSystemUserId = ?", {slate.id});

    auto rows = [&] {
        string all;
        for (auto& row : world.Read("SELECT objectId FROM GameSaveData ORDER BY objectId")) all += TextOf(row[0]) + " ";
        return all + std::to_string(town->tables.Count(Table::Get("UserData")));
    };
    auto before = World();
    EXPECT_EQ(Do("mend-rows", {}), "200");
    // Three saves remain with three account rows; the two spare ones have gone, while slate's
    // stays although its id isn't his.
    EXPECT_EQ(rows(), "00old " + russet.id + " GM001 3");
    EXPECT_EQ(Saved(russet, "ItemDiskData"), "his town");
    EXPECT_EQ(Signed(russet), "200") << "he notices nothing";
    EXPECT_TRUE(Do("mend-rows", {}).starts_with("200")) << "nothing is left to do";
    // The second mend-rows returned before Agree and left no job, so this undoes the first.
    EXPECT_EQ(Do("undo", {}), "200");
    EXPECT_EQ(World(), before);
}

TEST_F(Keeper, MendsWhenAPlayerBegan) {
    SetTime("2026-05-01T02:00:00.040Z");
    auto started = [&](const Player& player) {
        return Lists::Members(Saved(player, "TimeData"), "_timeRecordData")["StartGameTime"];
    };
    Save(russet, {{"DataFactory_TimeData", R"({"playGameTime":5.5,"_timeRecordData":{"StartGameTime":46100,"Other":3}})"}});
    Save(slate, {{"DataFactory_TimeData", R"({"_timeRecordData":{"StartGameTime":46143.9}})"}});
    EXPECT_EQ(Do("mend-starts", {}), "200");
    // 46143 is 2026-05-01 in days counted from 1899-12-30, and .4166671 of a day is 10:00:00.04,
    // eight hours ahead of the 02:00 UTC set above.
    EXPECT_NEAR(started(russet).to_number<double>(), 46143.4166671, 1e-7);
    EXPECT_EQ(Lists::Members(Saved(russet, "TimeData"))["playGameTime"], 5.5);
    // .9 of a day is 21:36 on that same day, less than a day from his first save, and stays as it
    // is.
    EXPECT_EQ(started(slate), 46143.9) << "noted on his own clock";
}

TEST_F(Keeper, PutsAnotherSaveInPlaceOfThePresentOne) {
    Save(russet, {{"DataFactory_ItemDiskData", "first"}});
    Pass(2 * 60 * Clock::Minute);
    Save(russet, {{"DataFactory_ItemDiskData", "second"}, {"DataFactory_WishDiskData", "wishes"}, {"UploadDateTime", "stamp"}});
    Pass(Clock::Minute);
    EXPECT_EQ(Do("save-back", {{"player", "russet01"}, {"time", "1"}}), "200");
    EXPECT_EQ(Signed(russet), "720") << "else his game would write over it";
    EXPECT_EQ(Signed(slate), "200");
    TownTest::SignIn(russet);
    // The first save had no wishes, so that record has to go and not stay from the second.
    EXPECT_EQ(Saved(russet, "ItemDiskData") + Saved(russet, "WishDiskData"), "first");
    EXPECT_NE(TextOf(russet.Row("GameSaveData", russet.id), "UploadDateTime"), "stamp")
        << "or what his device hasn't sent yet would be added";
    // The second save is now the newest of the kept ones, so the same number 1 fetches it, with
    // both its records.
    EXPECT_EQ(Do("save-back", {{"player", "russet01"}, {"time", "1"}}), "200")
        << "the second was kept, though the last version is young";
    TownTest::SignIn(russet);
    EXPECT_EQ(Saved(russet, "ItemDiskData") + Saved(russet, "WishDiskData"), "secondwishes");

    EXPECT_EQ(Do("save-copy", {{"from", "russet01"}, {"to", "slate01"}}), "200") << "who has none yet";
    TownTest::SignIn(slate);
    EXPECT_EQ(Saved(slate, "ItemDiskData"), "second");
}

TEST_F(Keeper, ChangesOnlyTheComputersTeams) {
    auto count = [&](int type) {
        return town->world.ReadOne("SELECT count(*) FROM ParticipateAnimal WHERE UserType = ?", {type}).get_int64();
    };
    auto name = TextOf(Seeds::Teams()[0].at("UserName"));
    // Russet's own team bears the name of a computer's team, and yet it must stay.
    auto own = russet.Add("ParticipateAnimal", {{"UserName", name}, {"OverlayIntegralValue", "5"}});
    auto before = russet.Row("ParticipateAnimal", own);
    auto wanted = count(1);
    // Some teams go missing and one comes in that the design doesn't have, so the work has to add
    // and to remove. The count afterwards must be the former one.
    town->world.Write("DELETE FROM ParticipateAnimal WHERE UserType = 1 AND rowid % 2 = 0");
    town->world.Write(
        "INSERT INTO ParticipateAnimal (objectId, UserType, WendleGameSystemUserId) VALUES ('0old', 1, 'old team')");
    EXPECT_EQ(Do("teams", {}), "200");
    EXPECT_EQ(count(1), wanted);
    EXPECT_EQ(russet.Row("ParticipateAnimal", own), before);
    EXPECT_TRUE(Do("teams", {}).starts_with("200 All"));
}

TEST_F(Keeper, ReadsWhatPlayersHaveDone) {
    auto save = [](const string& statistics, const string& tasks = "") {
        return json::object{{"DataFactory_StatisticsDiskData", "{\"statisticsData\":{" + statistics + "}}"},
            {"DataFactory_TaskDiskData", "{\"runingTaskList\":[" + tasks + "]}"}};
    };
    auto average = [&](const vector<json::object>& saves) {
        vector<PlayerStatisticsData> players(saves.size());
        for (size_t i = 0; i < saves.size(); ++i) EXPECT_TRUE(players[i].Read(saves[i]));
        return PlayerStatisticsData::Average(players);
    };
    PlayerStatisticsData one;
    EXPECT_FALSE(one.Read({{"DataFactory_StatisticsDiskData", ""}}));
    auto items = average({save(R"("Item_Cost_101":5,"GetItem_101":7,"GetItem_102":2)")}).itemStatisticsDataList;
    EXPECT_EQ(items.size(), 2u);
    // Of item 101 five of seven were spent; 102 has no cost, so its share is 0.
    EXPECT_FLOAT_EQ(items[0].percent(), 5.0f / 7);
    EXPECT_EQ(items[1].percent(), 0);
    // Order_ gives 3 and 4, whose mean 3.5 is cut to 3, and Order_7 isn't counted. Item counts are
    // rounded instead: 3.5 gives 4 and 2.5 gives 2.
    auto two = average(
        {save(R"("Order_":3,"Order_7":90,"GetItem_1":3,"GetItem_2":1)"), save(R"("Order_":4,"GetItem_1":4,"GetItem_2":4)")});
    EXPECT_EQ(two.submitOrder, 3);
    for (auto& item : two.itemStatisticsDataList)
        EXPECT_EQ(item.getCount, item.itemId == "1" ? 4 : 2) << "halves to the even one";
    // Two of these add up to four billion, more than 32 bits with a sign can hold, while their
    // mean still fits.
    auto rich = save(R"("GetItem_5001":2000000000)");
    EXPECT_EQ(average({rich, rich}).itemStatisticsDataList.at(0).getCount, 2'000'000'000);
    // Two of three have the task: the player without it counts in the divisor.
    auto three = average({save("", "\"T\""), save("", "\"T\""), save("")});
    EXPECT_FLOAT_EQ(three.taskRuningData.at(0).runingCount, 0.6666667f);

    Save(russet, save(R"("Order_":3,"Item_Cost_5001":50,"GetItem_5001":100)"));
    // Slate has no statistics, so he doesn't count in the average and shows up in the list of the
    // empty.
    Save(slate, {{"DataFactory_ItemDiskData", "{}"}});
    EXPECT_NE(Ask("look", {{"player", "russet01"}}).text.find("Coins 50/100 (50 %)"), string::npos);
    EXPECT_NE(Ask("look", {{"level", "5"}}).text.find("average of 1 players"), string::npos);
    auto empty = Ask("look", {{"empty", "1"}}).text;
    EXPECT_NE(empty.find("slate01"), string::npos);
    EXPECT_EQ(empty.find("russet01"), string::npos);

    // A changed game can count what it likes: that neither holds up everybody nor moves the keeper's cursor.
    string many = R"("Item_Cost_\u001b[2J\u009b2J":9)";
    for (int i = 0; i < 100'000; ++i) many += ",\"GetItem_" + std::to_string(i) + "\":1";
    Save(russet, save(many));
    auto text = Ask("look", {{"player", "russet01"}}).text;
    // The escape sign and U+009B become one question mark each, though the second takes two bytes,
    // and the printable rest stays. 9/0 stands for nine spent and none received.
    EXPECT_NE(text.find("?[2J?2J 9/0"), string::npos) << text.substr(0, 1000);
    // With a hundred thousand items even one byte for each would reach this size, so they can't
    // all be listed.
    EXPECT_LT(text.size(), 100'000u);
}

TEST_F(Keeper, LeavesNothingOfWhoHasGone) {
    Save(russet, {{"DataFactory_ItemDiskData", "his secret garden"}});
    EXPECT_EQ(Do("save-copy", {{"from", "russet01"}, {"to", "slate01"}}), "200");
    // By now his content has gone into slate's save and come back into his own, and the jobs hold
    // copies of both rows.
    EXPECT_EQ(Do("save-copy", {{"from", "slate01"}, {"to", "russet01"}}), "200");
    TownTest::SignIn(russet);
    Close(russet);
    PassDays(15);
    EXPECT_EQ(town->world.ReadOne("SELECT count(*) FROM KeeperCopies WHERE row = ?", {russet.id}), 0);
}
