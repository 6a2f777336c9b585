/*
 * Walks a new player through a first evening: the rules for minors, registering, signing in, and
 * the first save read back. The steps of that long test lean on one another: the code from sendSms
 * goes into the registration, sign-in gives the id and token for later calls, and the clock set
 * before it decides the times expected at the end. The two shorter tests write straight into the
 * world's tables and call Open again to see what a start makes of them.
 */
#include "Rules.h"
#include "Visitors.test.h"

struct FirstEvening : TownTest {};

/// What the game asks for from its start to the first save, in that order, and the shapes that it relies on.
TEST_F(FirstEvening, FindsEverythingInItsPlace) {
    auto russet = Nobody();
    auto rules = russet.Say("/wendle/projectAntiAddictionSetting", {{"projectName", "Tumbrovale"}}).at("data").as_object();
    auto& general = rules.at("generalSettingData").as_object();
    // Fourteen days in a row meet each weekday twice, so it doesn't matter on which one the clock
    // begins.
    for (int day = 0; day < 14; ++day, Pass(Clock::Day)) {    // a day without a rule would end the play of minors
        auto mode = russet.Ask("/wendle/isHoliday", nullptr, "GET");
        bool hasRule = false;
        // Only the first entry of limitMode is compared, as a JSON value: a number sent as text
        // would not match.
        for (auto& setting : general.at("timeLimitSetting").at("settings").as_array())
            hasRule |= setting.at("limitMode").as_array()[0] == json::parse(mode.body).at("result");
        EXPECT_TRUE(hasRule) << mode.body;
    }
    // Moves the clock as a side effect, and it stays there until the next SetTime.
    auto mayPlay = [&](const char* day) {
        SetTime(string(day) + "T02:00:00Z");
        return json::parse(russet.Ask("/wendle/isHoliday", nullptr, "GET").body).at("result") == 1;
    };
    EXPECT_TRUE(mayPlay("2026-05-04") && mayPlay("2026-10-07")) << "weekdays of a long holiday";
    EXPECT_FALSE(mayPlay("2026-10-08"));
    // The same free day in four spellings: plain; with a byte order mark, semicolons, unpadded
    // days and an empty row; quoted without a last line break; and after a row that can't be read.
    for (auto* list : {"From,To\n2026-10-08,2026-10-08\n", "\ufeffFrom;To;Holiday\r\n2026/10/8;2026/10/8;\r\n;;\r\n",
             "\"From\",\"To\"\n\"2026-10-08\",\"2026-10-08\"", "From,To\n10/7/2026,10/7/2026\n2026-10-08,2026-10-08\n"}) {
        // The stream is a temporary: it closes at the end of the statement, so the list is on file
        // before the next question.
        std::ofstream(town->folder + "/holidays.csv") << list;
        EXPECT_TRUE(mayPlay("2026-10-08")) << "the keepers know better: " << list;
        // This day could be played before there was a list, so the list replaces the known days
        // and doesn't add to them.
        EXPECT_FALSE(mayPlay("2026-10-07"));
    }
    EXPECT_NE(Rules::Holidays(town->folder).problem.find("line 2"), string::npos) << "whose days are in another order";
    SetTime("2026-05-01T02:00:00Z");
    auto now = TextOf(json::parse(russet.Ask("/wendle/isHoliday", nullptr, "GET").body).as_object(), "now");
    EXPECT_TRUE(now.starts_with("2026-05-01 ") && now.ends_with(":00:00")) << now;    // players may set their own clocks
    EXPECT_FALSE(general.at("showPrivacy").as_bool());
    auto tag = TextOf(
        russet.Say("/plat/track/data/submitTrackData", {{"eventId", "channel_statistics"}}).at("data").as_object(), "clientTag");
    EXPECT_FALSE(tag.empty());
    EXPECT_EQ(
        russet.Say("/cloud-storage/application/config/customInfo", {{"sql", nullptr}}).at("data").at("IsInMaintenance"), false);

    const char* phone = "13800000000";
    // The reply carries the code itself, and the registration hands it back as captcha.
    auto code = TextOf(russet.Say("/wendle/sendSms", {{"phone", phone}}), "data");
    EXPECT_EQ(russet.Code("/wendle/register", {{"operateType", 0}, {"account", "russet01"}, {"password", "password_1"},
                                                  {"nickName", ""}, {"phone", phone}, {"captcha", code}}),
        "200");
    russet.name = "russet01";
    SignIn(russet);
    EXPECT_EQ(russet.token.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_"), string::npos);
    EXPECT_EQ(russet.id.find_first_not_of("0123456789abcdefghijklmnopqrstuvwxyz"), string::npos);
    // Signing in by token must give the same token back, not a new one.
    auto again = russet.Say("/wendle/getUserInfoByToken", {{"token", russet.token}}).at("data").as_object();
    EXPECT_EQ(again.at("token").as_string(), russet.token);
    // The identity is a text that holds JSON and is compared letter by letter, so even a space
    // would matter.
    EXPECT_EQ(TextOf(again.at("data").as_object(), "identity"), R"({"Anti_BirthDay":"1990-01-01"})")
        << "an adult, or the town stays closed";
    EXPECT_EQ(russet.Say("/wendle/user/getAccountInfo").at("data").at("phoneBindStatus"), true);

    // Code and data are joined to check both at once: success, and an empty list. The doubled
    // spaces in the statement must be accepted too.
    for (auto* column : {"objectId", "WendleGameSystemUserId", "SystemUserName", "UserName"}) {
        auto reply = russet.Run(
            "query", "SELECT * FROM GameSaveData WHERE  " + string(column) + " = ?  LIMIT 1", {json::value(russet.id)});
        EXPECT_EQ(TextOf(reply, "code") + TextOf(reply, "data"), "200[]") << column;
    }
    // The moment of the last SetTime in seconds: midnight UTC is 1777593600, and two hours add
    // 7200.
    EXPECT_EQ(russet.Say("/cloud-storage/common/server/getServerTimestamp").at("data"), 1777600800);
    auto count =
        json::parse(russet.Ask("/cloud-storage/1.1/classes/LCPeriodicRefreshData", nullptr, "GET", "count=true&limit=1").body)
            .as_object();
    // The limit of 1 in the query must not cut the count.
    EXPECT_EQ(count.at("count"), 2) << "the week and the season of guilds";
    EXPECT_FALSE(count.contains("data"));

    auto user = russet.Add("UserData", {{"UserName", "russet01"}, {"PlayerName", ""}, {"WendleGameSystemUserId", russet.id}});
    auto row = russet.Row("UserData", user);
    // Only WendleGameSystemUserId was sent, yet the same id must stand under SystemUserName.
    EXPECT_EQ(TextOf(row, "SystemUserName"), russet.id);
    EXPECT_EQ(TextOf(row, "createdAt"), "2026-05-01T02:00:00.000Z");
    EXPECT_TRUE(row.contains("IsBan") && row.at("IsBan").is_null()) << "a row names every column";

    EXPECT_EQ(russet.Change("GameSaveData", russet.id,
                  {{"UserName", "russet01"}, {"WendleGameSystemUserId", russet.id},
                      {"DataFactory_PlayerDiskData", "{\"level\":1}"}, {"DataFactory_SomethingNew", "{}"}}),
        "200")
        << "the first save is an update of a row that is not there";
    row = russet.First("GameSaveData", "WendleGameSystemUserId = ?", {json::value(russet.id)});
    EXPECT_EQ(TextOf(row, "objectId"), russet.id);
    EXPECT_EQ(TextOf(row, "DataFactory_PlayerDiskData") + TextOf(row, "DataFactory_SomethingNew"), "{\"level\":1}{}")
        << "as text, never parsed";
    // This one was never sent, and the row must name it all the same.
    EXPECT_TRUE(row.contains("DataFactory_CurrencyFlowDiskData"));
}

/// Her island grows with new releases, also in a world from before.
TEST_F(FirstEvening, HasAllFieldsOfRippleInAnOlderWorld) {
    auto fields = [&] {
        auto text = TextOf(town->tables.Row(Table::Get("GameSaveData"), "GM001", true)->at("DataFactory_SLGDiskData"));
        return json::parse(text).at("farmDataList").as_object().size();
    };
    EXPECT_EQ(fields(), 8u);
    // Without its marker in Settings and with one field left, the world looks like an older one;
    // Open must bring the count back to eight.
    town->world.Write("DELETE FROM Settings WHERE name = 'Island with eight fields'");
    town->world.Write("UPDATE GameSaveData_Records SET value = ? WHERE row = 'GM001' AND name = 'DataFactory_SLGDiskData'",
        {json::value(R"({"SaveDataVer":1,"farmDataList":{"1":{"combineId":"1101"}}})")});
    Open();
    EXPECT_EQ(fields(), 8u);
}

TEST_F(FirstEvening, LeavesAWorldOfNewerServicesAlone) {
    town->world.Write("UPDATE Settings SET value = '999' WHERE name = 'Version'");
    try {
        // Open has to throw here. FAIL notes a failure and leaves the test, so the catch below
        // can't hide it.
        Open();
        FAIL() << "it would send texts that it can't read";
    } catch (const std::exception& problem) { EXPECT_NE(string(problem.what()).find("newer services"), string::npos); }
}
