/*
 * Fills accounts.db and world.db with an invented population by running SQL straight on SQLite,
 * past the services. For both files Settle hands Write a list of scripts: Everybody opens a
 * transaction and builds the temporary table People, the next ones derive their rows from it, and
 * COMMIT ends it. Ids are computed from the number i, so a person has the same id in both files.
 * The tables filled here must exist before. Last, both files are copied over their twins.
 */
#include "Crowd.bench.h"
#include "Twin.h"
#include <sqlite3.h>

/// Everybody has a number i. Of him follow his id, a friend's, and when he was here last.
static const char* const Everybody = R"sql(
    PRAGMA synchronous = OFF; PRAGMA cache_size = -500000; PRAGMA temp_store = MEMORY;
    BEGIN;
    CREATE TEMP TABLE People AS
        WITH RECURSIVE n(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM n WHERE i < 99999)
        SELECT i, printf('%012x', 0x100000 + i) AS id, printf('%012x', 0x100000 + (i * 7 + 1) % 100000) AS friend,
               strftime('%Y-%m-%dT%H:%M:%S.000Z', 'now', -i || ' minutes') AS seen,
               substr('大小阿老胖瘦红白', 1 + i % 8, 1) || substr('潮麦松茶橘鹿狐雁', 1 + i / 8 % 8, 1) || i % 997 AS name
        FROM n;)sql";

// The inserts name no columns, so the values must match the tables in number and order. The token
// rows hold random bytes that belong to no text TokenOf makes; those to sign in with come from
// Settle.
static const char* const AccountRows = R"sql(
    INSERT INTO Accounts SELECT id, 'player' || i, hex(randomblob(22)), hex(randomblob(22)), '', 13800000000 + i, '', 0 FROM People;
    INSERT INTO Tokens SELECT lower(hex(randomblob(32))), id, unixepoch() * 1000, '10.0.0.' || i, 'elsewhere' FROM People;)sql";

// References between tables are arithmetic on i: i / 50 gives the guild in the person's row and in
// the guild's own, so person 123 is in guild 0x200002 with 100 to 149. The friend, (i * 7 + 1) %
// 100000, is another one for each person and never himself. Scores don't repeat, as 100003 is
// prime and greater than i: 13 gives 2944. LastId is set to the present milliseconds, far above
// the numbers used here, so NewId can't hand one of them out again.
static const char* const WorldRows = R"sql(
    INSERT INTO UserData (objectId, _version, createdAt, updatedAt, createUserId, UserName, PlayerName, PlayerAvatarId,
            SystemUserName, UIDNum, JoinGuildId, WendleGameSystemUserId, Signature, Level, Livability, Likes, Friends,
            FriendChatChannels, BlockedList, Statistics, CompletedAchievements)
        SELECT 'u' || id, 3, seen, seen, id, 'player' || i, name, 'YuXue', id, 100000 + i, printf('%012x', 0x200000 + i / 50), id,
            '今天也在钓鱼', 1 + i % 60, i % 900, i % 70, json_array(friend), '{}', '[]',
            json_object('LoginDays', i % 400, 'Fish', i, 'Harvests', i * 3), json_array(printf('%0300d', i)) FROM People;
    INSERT INTO LCGuildData (objectId, _version, createdAt, updatedAt, createUserId, GuildPresidentID, GuildName, UIDNum,
            GuildIntegral, GuildRankType, LastGuildRankType, IsNeedPermission, GuildMembers, GuildMembersIntegral, GuildAdmins,
            GuildRankGroupIdList, WaitForPermissionMembers, GuildMembersIdentityInfo)
        SELECT printf('%012x', 0x200000 + i / 50), 3, min(seen), min(seen), min(id), min(id), '潮汐' || i / 50, 900000 + i / 50, '7', 'Silver',
            'None', i / 50 % 3 = 0, json_group_array(id), '{"MembersIntegral":{}}', '[]', '[]',
            '{"memberPermissonStateDict":{}}', '{"MembersIdentityInfoDict":{}}' FROM People GROUP BY i / 50;
    INSERT INTO LCEmailData (objectId, _version, createdAt, updatedAt, createUserId, Title, Sender, Info, EffectDayCount,
            ExpirationDate, Items, InfoMembers, IsToAll, RedeemCode)
        SELECT printf('%012x', 0x300000 + i * 3 + letter), 3, seen, seen, id, '收获节', '系统', '谢谢你帮忙！这些送给你。', '30',
            '"2999-12-31T00:00:00Z"', '{"itemList":[{"ItemId":"5001","Count":5}]}',
            iif(i % 10000, json_array(id), '[]'), i % 10000 = 0, iif(i % 5000 = 77, 'MAPLE' || i, '')
        FROM People, (SELECT 0 AS letter UNION SELECT 1 UNION SELECT 2);
    INSERT INTO FishingRankingData (objectId, _version, createdAt, updatedAt, createUserId, SystemUserName, PlayerScore)
        SELECT id, 3, seen, seen, id, id, i * 7919 % 100003 FROM People;
    INSERT INTO AnimalSportRankingData (objectId, _version, createdAt, updatedAt, createUserId, SystemUserName, PlayerScore)
        SELECT id, 3, seen, seen, id, id, i * 7919 % 100003 FROM People;
    INSERT INTO ProductionRankingData (objectId, _version, createdAt, updatedAt, createUserId, SystemUserName, ProductionPoints)
        SELECT id, 3, seen, seen, id, id, i * 7919 % 100003 FROM People;
    INSERT INTO ParticipateAnimal (objectId, _version, createdAt, updatedAt, createUserId, UserName, WendleGameSystemUserId,
            UserType, OverlayIntegralValue, AnimalTeam)
        SELECT id, 3, seen, seen, id, name, id, 0, i % 900, json_object('avatar', 'YuXue', 'integral', i % 900) FROM People;
    INSERT INTO FriendData (objectId, _version, createdAt, updatedAt, createUserId, WendleGameSystemUserId,
            WendleGameSystemUserId_Friend, UserName, UserName_Friend, FriendState)
        SELECT id, 3, seen, seen, id, id, friend, '', '', iif(i % 9, 'None', 'Pending') FROM People;
    INSERT INTO FriendShipWateringData (objectId, _version, createdAt, updatedAt, createUserId, UserUId, WateredUserUId, FarmUId)
        SELECT id, 3, seen, seen, id, id, friend, '{"UIds":[]}' FROM People;
    INSERT INTO PlayerMessage (objectId, _version, createdAt, updatedAt, createUserId, MessageId, SenderId, ReceiverId, Content, SendTime)
        SELECT id, 3, seen, seen, id, i, id, friend, '你的岛真漂亮！', seen FROM People;
    INSERT INTO HelpItems (objectId, _version, createdAt, updatedAt, createUserId, HelpId, UserUId, ItemId, ItemCount, HelpCount,
            IsComplete, HelpUserItems)
        SELECT 'h' || id, 3, seen, seen, id, id || '_1', id, '5102', 5, 2, 0, '{"helpUserUIdList":[]}' FROM People;
    INSERT INTO Channels SELECT printf('%012x', 0x500000 + i), 'Island_' || id, 0, 0 FROM People;
    INSERT INTO Channels SELECT printf('%012x', 0x600000 + i), 'Friend_' || id || '_' || friend, 0, 0 FROM People;
    INSERT INTO ChatMessages (id, channel, sender, time, type, value, content)
        SELECT printf('%012x', 0x700000 + i), '', id, unixepoch() * 1000, 1, id || '_1', id || '_1' FROM People LIMIT 3000;
    INSERT INTO PlayerCustomization (objectId, _version, createdAt, updatedAt, createUserId, SystemUserName, BackgroundId)
        SELECT id, 3, seen, seen, id, id, '1' FROM People;
    INSERT INTO LCPeriodicRefreshData (objectId, _version, PeriodicRefreshID, SeasonStartTime, SeasonEndTime) VALUES
        ('harvests', 1, 'ProductionLeaderboard', '"2026-01-01T00:00:00Z"', '"2026-01-08T00:00:00Z"'),
        ('guilds', 1, 'RefreshDailyGuildRankReset', '"2026-01-01T00:00:00Z"', '"2026-01-08T00:00:00Z"');
    UPDATE LastId SET value = unixepoch() * 1000;
    UPDATE UIDTable SET UID = 100000;)sql";

// One connection runs the scripts in order, and they need that: People and the open transaction
// end with it. After the first failure the rest is skipped, COMMIT too.
static void Write(const string& file, const vector<string>& rows) {
    sqlite3* database = nullptr;
    char* problem = nullptr;
    sqlite3_open(file.c_str(), &database);
    for (auto& sql : rows)
        if (!problem) sqlite3_exec(database, sql.c_str(), nullptr, nullptr, &problem);
    string text = problem ? problem : "";
    // Closing rolls back a transaction that is still open, so a failed script leaves no rows
    // behind.
    sqlite3_close(database);
    if (!text.empty()) throw std::runtime_error("the crowd can't move in: " + text);
}

void Crowd::Settle(const string& folder) {
    string tokens;
    // Tokens are stored as digests, while a client shows the text from TokenOf. These rows come on
    // top of the random one that each person has.
    for (int i = 0; i < SignedIn; ++i)
        tokens +=
            "INSERT INTO Tokens VALUES ('" + Secrets::Digest(TokenOf(i)) + "', '" + IdOf(i) + "', unixepoch() * 1000, '', '');";
    Write(folder + "/accounts.db", {Everybody, AccountRows, tokens, "COMMIT"});
    Write(folder + "/world.db", {Everybody, WorldRows, "COMMIT"});
    // Write has closed its connection by now. SQLite moves a write-ahead journal into the file
    // when the last connection closes, so the file alone is enough if nobody else has it open.
    for (string file : {"/accounts.db", "/world.db"})
        std::filesystem::copy_file(folder + file, Twin::Of(folder + file), std::filesystem::copy_options::overwrite_existing);
    sync();    // others would wait for it
}

// Must give the same form as printf('%012x') in the scripts, or lookups by these ids find nothing.
static string Id(int number) {
    char text[20];
    snprintf(text, sizeof text, "%012x", number);
    return text;
}
// 0x100000 is the offset in People too: 5 gives 000000100005. Numbers from 0 to 99999 have a
// person.
string Crowd::IdOf(int number) { return Id(0x100000 + number); }
// Takes the number of a guild, not of a person: 0 to 1999.
string Crowd::GuildOf(int number) { return Id(0x200000 + number); }
