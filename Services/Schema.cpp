/*
 * Describes as data what the game's tables hold: a table is a list of columns, each with a form,
 * mostly also a rule and marks, and with it go the owners, keys, quotas and a check for the whole
 * row. All builds this list once; Get picks a table from it by name, and Find leads from a
 * column's name to its Column. Save records are columns that no table lists: IsRecord knows them
 * by the look of their names, while Records spells out those in use. The rules and checks named
 * here come from Rights, so a change of who may do what often needs both places.
 */
#include "Schema.h"
#include "Limits.h"
#include "Rights.h"
#include <algorithm>
#include <sstream>

using namespace Forms;
using namespace May;
using enum Column::Mark;

// Save bounds a request to the two tables with save records; Drawing, 4 << 20 = 4,194,304 bytes,
// one to the tables with pictures and plans. The others keep the 1 MiB that Table sets. Drawing
// also goes into the forms of those pictures and plans, so the two plans of one blueprint, sent
// together, must share what the request allows.
constexpr size_t Save = Limits::LargestSave, Drawing = 4 << 20;
// It fits into a signed 32-bit number, which ends at 2,147,483,647, and so does its negative.
// Columns that may go below zero use it on both sides, those that only count up, such as Likes,
// begin at 0.
constexpr int64_t Many = 1'000'000'000;
// Bounds for lists and maps. MostApplicants serves twice: for those who wait to join a guild and
// for the points in GuildMembersIntegral. That map may thus hold 500 entries although GuildMembers
// takes only 100 ids.
constexpr size_t MostPeople = 1000, MostThings = 200, MostGuildMembers = 100, MostApplicants = 500;

// One kind of item and its number, shared by the rewards for watering and the items in letters. A
// change here reaches both columns. The count can't be negative and ends where a signed 32-bit
// number does.
static Form Item() { return Record({{"ItemId", Key()}, {"Count", Whole(0, INT32_MAX)}}); }
// Adds place, turn and size to the members that the caller names, so that a portrait and a sticker
// differ only in those. The list comes by value, so the additions stay in here.
static Form Placed(vector<std::pair<const char*, Form>> members) {    // on a player's card
    // Fractions are needed here: the stickers that Ripple starts with have scales such as 1.3 and
    // 0.8, and negative positions.
    for (auto* number : {"pos_x", "pos_y", "rotation", "scale"}) members.emplace_back(number, Fraction(-Many, Many));
    return Record(members);
}
// The shape of AnimalTeam in ParticipateAnimal. Seeds::Teams writes the same shape, with only
// npcUnit and level for an animal, so names that change here must change there too.
static Form Team() {
    auto number = Fraction(-Many, Many);
    // These two stand apart because they aren't plain numbers: one is a key, the other a map of
    // numbers that may also be none. The loop adds the rest, all with the same form.
    vector<std::pair<const char*, Form>> animal{{"npcUnit", Key()}, {"starLevelUpAddMaxValue", OrNone(ByKey(number, 10))}};
    for (auto* name : {"favorabilityExp", "starLevelUPCount", "level", "exp", "advancedLevel", "fruitPower", "fruitSpeed",
             "fruitSkill", "AttributesType"})
        animal.emplace_back(name, number);
    // An entry in animalInfo may be none, and so may the team as a whole, by the OrNone around
    // Team() in the table. The seeds use ranks 0 to 5 of the 11 that fit here.
    return Record({{"avatar", Key()}, {"avatarFrame", Key()}, {"playerName", Name(40)}, {"integral", Whole(-Many, Many)},
        {"rankType", Whole(0, 10)}, {"animalInfo", ByKey(OrNone(Record(animal)), 10)}});
}

// HelpItems and HelpItems_Ship share these columns, and the second passes in ShipIndex and
// PropIndex. What is asked for goes by AtFirst; what others give, HelpCount and HelpUserItems,
// goes by Gift. A column added here appears in both tables.
static vector<Column> HelpColumns(const vector<Column>& more = {}) {
    vector<Column> columns{
        {"HelpId", Text(300), AtFirst, Searched},
        {"UserUId", Key(), Nobody, Searched},
        {"ItemId", Key(), AtFirst},    // who sees wheat gives wheat
        {"ItemCount", Whole(0, 1000), AtFirst},
        {"HelpCount", Whole(0, 1000), Gift},
        {"ReceiveCount", Whole(0, 1000), Owner},
        {"IsComplete", Truth(), Owner, Searched},
        {"IsReceived", Truth(), Owner, Searched},
        {"HelpUserItems",
            OrNone(Record({{"userUId", Key()}, {"itemId", Key()}, {"count", Whole(0, 1000)},
                {"helpUserUIdList", List(Key(), MostGuildMembers)}})),
            Gift},
    };
    // The additions go to the end. Table::Find looks by name, so their place makes no difference
    // to it.
    columns.insert(columns.end(), more.begin(), more.end());
    return columns;
}
// A leaderboard has one row for each player: his id and his points. The name passed as points must
// be the one that the table's order sorts by. That order ends with objectId, so that rows with
// equal points still have a fixed sequence.
static vector<Column> Ranking(const char* points, const Form& form) {
    return {{"SystemUserName", Key(), Nobody, Searched}, {points, form, Owner}};
}

/// A line for each column: what it may hold, who may change it and by how much, what others see of it. What lists show is small.
const vector<Table>& Table::All() {
    // What an entry leaves out keeps its default from Table, so no mostRows and no newADay mean no
    // such limit. Columns without a rule have a null one; they stand in tables that go by
    // OperatorsOnly. The parts of an entry must follow the order of the members in Table, or it
    // doesn't compile. A key of two columns counts as a pair: with ShowIndex from 0 to 99, a
    // player has at most 100 blueprints. Where both limits are set, both count: 1000 rows of
    // FriendData for a player, 300 of them in a day.
    static const vector<Table> tables{
        {.name = "UserData",
            .columns = {{"UserName", Key(), Nobody, Searched}, {"PlayerName", Name(), Owner, Searched},
                {"PlayerAvatarId", Key(), Owner}, {"PlayerAvatarFrameId", Key(), Owner},
                {"SystemUserName", Key(), Nobody, Searched}, {"UIDNum", Key(20), PublicNumber, Searched},
                {"JoinGuildId", Key(), OwnerOrGuild}, {"WendleGameSystemUserId", Key(), Nobody, Searched},
                {"ErrorLog", Text(2000), Owner, Private}, {"Signature", Words(60), Owner},
                {"Level", Whole(0, 1000), Owner, Searched}, {"Livability", Whole(0, Many), Owner},
                {"Likes", Whole(0, Many), OneMore}, {"IsBan", Truth(), Nobody},
                {"Friends", List(Key(), MostPeople), Owner, Private},
                {"FriendChatChannels", ByKey(Key(100), MostPeople), OwnChannel, Named},
                {"MessagePermission", Json(Whole(0, 10)), Owner},
                {"FriendInviteGuilds", List(Record({{"friendUserId", Key()}, {"guildId", Key()}}), MostPeople), OwnInvitations,
                    Named},
                {"BlockedList", List(Key(), MostPeople), Owner, Named}, {"RefusesRequests", Truth(), Owner},
                {"RefusesVisitors", Truth(), Owner}, {"Statistics", ByKey(Whole(-Many, Many), MostThings), Owner},
                {"CompletedAchievements", List(Key(), MostThings), Owner},
                {"GuildQuitCD", Record({{"inCDState", Truth()}, {"quitTime", Date()}}), WaitIsOver, Private},
                {"WaterRewardItems", List(Record({{"fromUserId", Key()}, {"itemCounts", List(Item(), MostThings)}}), MostPeople),
                    OwnRewards, Named},
                {"NeedCancelFriends", List(Key(), MostPeople), Owner, Private}},
            .check = CheckUser,
            .owners = {"WendleGameSystemUserId"},
            .key = {"WendleGameSystemUserId"},
            .unique = "UIDNum"},
        {.name = "GameSaveData",
            .columns = {{"UserName", Key(), Nobody, Searched | Private}, {"SystemUserName", Key(), Nobody, Searched},
                {"WendleGameSystemUserId", Key(), Nobody, Searched}, {"UploadDateTime", Text(60), Owner}},
            .check = CheckSave,
            .owners = {"objectId", "WendleGameSystemUserId", "SystemUserName"},    // older saves have ids of their own
            .mostBytes = Save,
            .hasRecords = true},
        {.name = "PlayerBugSaveData",
            .columns = {{"BugInfo", Text(20'000), Owner}, {"WendleGameSystemUserId", Key(), Nobody},
                {"UploadDateTime", Text(60), Owner}},
            .check = NewRow,
            .owners = {"WendleGameSystemUserId"},
            .mostBytes = Save,
            .mostRows = 3,
            .hasRecords = true},
        {.name = "UIDTable",
            .columns = {{"UIDKey", Key(), Nobody, Searched}, {"UID", Whole(0, INT32_MAX), Nobody}},
            .check = CheckCounter,
            .key = {"UIDKey"},
            .newADay = 500},    // numbers drawn
        {.name = "FriendData",
            .columns = {{"WendleGameSystemUserId", Key(), Nobody, Searched},
                {"WendleGameSystemUserId_Friend", Key(), AtFirst, Searched}, {"UserName", Key(), Nobody, Searched},
                {"UserName_Friend", Key(), Nobody, Searched},
                {"FriendState", OneOf({"None", "Pending", "Accept", "Delete"}), FriendStep, Searched}},
            .check = CheckFriend,
            .owners = {"WendleGameSystemUserId", "WendleGameSystemUserId_Friend"},
            .mostRows = 1000,
            .newADay = 300,
            .isShared = true},
        {.name = "LCGuildData",
            .columns = {{"GuildID", Key(), Nobody}, {"GuildPresidentID", Key(), Successor},
                {"GuildAvatarItemID", Key(), President}, {"UIDNum", Key(20), PublicNumber, Searched},
                {"GuildName", Name(), President, Searched}, {"GuildLabel", Key(200), President},
                {"GuildDesc", Words(500), President}, {"GuildIntegral", Digits(-Many, Many), Nobody},
                {"PastWeeks", ByKey(Whole(-Many, Many), 10), Nobody},
                {"GuildRankType", OneOf({"", "None", "Bronze", "Silver", "Gold", "Platinum", "Diamond"}), Nobody},
                {"LastGuildRankType", OneOf({"", "None", "Bronze", "Silver", "Gold", "Platinum", "Diamond"}), Nobody},
                {"IsNeedPermission", Truth(), President}, {"GuildMembers", List(Key(), MostGuildMembers), Members},
                {"WaitForPermissionMembers", Record({{"memberPermissonStateDict", ByKey(Whole(0, 3), MostApplicants)}}),
                    Applicants},
                {"GuildMembersIntegral", Record({{"MembersIntegral", ByKey(Whole(-1000, 1000), MostApplicants)}}), OwnPoints},
                {"GuildRankGroupIdList", List(Key(), 9), FirstGroup}, {"GuildAdmins", List(Key(), 2), Admins},
                {"GuildMembersIdentityInfo",
                    Record({{"MembersIdentityInfoDict",
                        ByKey(Record({{"setByUserSystemId", Key()}, {"identityInfoType", Whole(0, 2)}}), MostGuildMembers)}}),
                    Notices}},
            .check = CheckGuild,
            .owners = {"GuildPresidentID", "GuildMembers"},
            .key = {"UIDNum"},
            .newADay = 5,
            .isShared = true},
        {.name = "HelpItems",
            .columns = HelpColumns(),
            .check = CheckHelp,
            .owners = {"UserUId"},
            .key = {"HelpId"},
            .mostRows = 300,
            .newADay = 20},
        {.name = "HelpItems_Ship",
            .columns =
                HelpColumns({{"ShipIndex", Whole(0, 100), AtFirst, Searched}, {"PropIndex", Whole(0, 100), AtFirst, Searched}}),
            .check = CheckHelp,
            .owners = {"UserUId"},
            .key = {"HelpId"},
            .mostRows = 300},
        {.name = "FriendShipWateringData",
            .columns = {{"UserUId", Key(), Nobody, Searched | Private},    // others see which fields are wet
                {"WateredUserUId", Key(), AtFirst, Searched},
                {"FarmUId", Record({{"UIds", List(Key(100), MostThings)}}), Watering}, {"Owed", Whole(0, Many), Nobody}},
            .check = CheckWatering,
            .owners = {"UserUId", "WateredUserUId"},
            .key = {"UserUId", "WateredUserUId"},
            .newADay = 300,
            .isShared = true},
        {.name = "LCEmailData",
            .columns = {{"Title", Text(200), AtFirst}, {"Sender", Text(100), AtFirst}, {"Info", Text(20'000), AtFirst},
                {"EffectDayCount", Digits(0, 100'000), AtFirst}, {"RedeemCode", Key(), AtFirst, Searched},
                {"ExpirationDate", Json(Date()), AtFirst},
                {"Items", OrNone(Record({{"itemList", List(OrNone(Item()), MostThings)}})), AtFirst},
                {"InfoMembers", List(Key(), 1'000'000), OneselfAlone, Named}, {"IsToAll", Truth(), AtFirst},
                {"SentFor", Text(300), AtFirst, Searched}},    // whoever asks again gets no second letter
            .check = CheckMail,
            .owners = {"InfoMembers"},
            .order = "objectId DESC",
            .mostRows = 500},
        {.name = "Announcement",
            .columns = {{"Title", Text(200)}, {"PathInfo", Text(2000)}, {"AnnouncementInfo", Text(100'000)},
                {"IsInfoTypeAnnouncement", Truth()}},
            .check = OperatorsOnly},
        {.name = "PlayerMessage",
            .columns = {{"MessageId", Key(100), AtFirst, Searched}, {"SenderId", Key(), Nobody, Searched},
                {"ReceiverId", Key(), AtFirst, Searched}, {"Content", Words(300), Owner}, {"SendTime", Date(), Nobody}},
            .check = CheckMessage,
            .owners = {"SenderId", "ReceiverId"},
            .key = {"SenderId", "ReceiverId"},
            .newADay = 300},
        {.name = "PlayerCustomization",
            .columns = {{"SystemUserName", Key(), Nobody, Searched}, {"BackgroundId", Key(), Owner},
                {"PortraitData", OrNone(Placed({{"portraitId", Key()}, {"skinName", Key()}})), Owner},
                {"Stickers", List(OrNone(Placed({{"stickerId", Key()}, {"displaying", Truth()}, {"isPortrait", Truth()}})), 50),
                    Owner}},
            .check = OwnRow,
            .owners = {"SystemUserName"},
            .key = {"SystemUserName"}},
        {.name = "TextureData",
            .columns = {{"TextureID", Key(200), AtFirst, Searched}, {"ImageBase64", Picture(Drawing), Owner, Large},
                {"ChannelType", Key(), Owner}, {"CreatorUserId", Key(), Nobody}},
            .check = CheckTexture,
            .owners = {"CreatorUserId"},
            .key = {"TextureID"},
            .mostBytes = Drawing,
            .newADay = 2000},
        {.name = "BuildBlueprint",
            .columns = {{"UserName", Key(), Nobody}, {"WendleGameSystemUserId", Key(), Nobody, Searched},
                {"Code", Code(), PlanCode, Searched}, {"ShowIndex", Whole(0, 99), AtFirst, Searched},
                {"SLGDiskData", Plan(Drawing), Owner, Private | Large}, {"BuildingSaveData", Plan(Drawing), Owner, Large},
                {"IsShare", Truth(), Owner, Searched}},
            .check = CheckPlan,
            .owners = {"WendleGameSystemUserId"},
            .key = {"WendleGameSystemUserId", "ShowIndex"},
            .unique = "Code",
            .mostBytes = Drawing,
            .newADay = 300},
        {.name = "LandscapingData",
            .columns = {{"CreatorUserId", Key(), Nobody}, {"LandscapingName", Words(200), Owner},
                {"UId", Key(100), Owner, Searched}, {"LandscapingData", Plan(Drawing), Owner, Large},
                {"IsPublicShare", Truth(), Owner, Searched}},
            .check = OwnRow,
            .owners = {"CreatorUserId"},
            .key = {"CreatorUserId", "UId"},
            .mostBytes = Drawing,
            .newADay = 300},
        {.name = "ParticipateAnimal",
            .columns = {{"UserName", Name(40), Owner, Searched}, {"WendleGameSystemUserId", Key(), Nobody, Searched},
                {"UserType", Whole(0, 1), Nobody}, {"OverlayIntegralValue", Json(Whole(-Many, Many)), Owner},
                {"AnimalTeam", OrNone(Team()), Owner}},
            .check = CheckTeam,
            .owners = {"WendleGameSystemUserId"},
            .key = {"WendleGameSystemUserId"}},
        {.name = "FishingRankingData",
            .columns = Ranking("PlayerScore", Fraction(-Many, Many)),
            .check = OwnRow,
            .owners = {"SystemUserName"},
            .key = {"SystemUserName"},
            .order = "PlayerScore DESC, objectId"},
        {.name = "AnimalSportRankingData",
            .columns = Ranking("PlayerScore", Fraction(-Many, Many)),
            .check = OwnRow,
            .owners = {"SystemUserName"},
            .key = {"SystemUserName"},
            .order = "PlayerScore DESC, objectId"},
        {.name = "ProductionRankingData",
            .columns = Ranking("ProductionPoints", Whole(-Many, Many)),
            .check = OwnRow,
            .owners = {"SystemUserName"},
            .key = {"SystemUserName"},
            .order = "ProductionPoints DESC, objectId"},
        {.name = "LCPeriodicRefreshData",
            .columns = {{"PeriodicRefreshID", Key(), AtFirst, Searched}, {"SeasonIndex", Key(), Nobody},
                {"SeasonStartTime", Json(Date()), Nobody}, {"SeasonEndTime", Json(Date()), Nobody}},
            .check = CheckPeriod,
            .key = {"PeriodicRefreshID"}},
        {.name = "ReportPlayer",
            .columns = {{"Reported", Key(), Owner}, {"Reason", Text(1000), Owner}, {"Reporter", Key(), Nobody}},
            .check = NewRow,
            .owners = {"Reporter"},
            .mostRows = 100},
        {.name = "LastTestUser", .columns = {{"PlatformId", Key()}, {"Platform", Key()}}, .check = OperatorsOnly},
    };
    // There is one list for the whole program, and it doesn't change. References from Get and
    // pointers from Find therefore stay valid and can be kept.
    return tables;
}

// Compares names exactly, capitals included, from the front of the list. An unknown name ends in
// an exception, so a caller can use the reference without a test. Names may thus come straight
// from a request.
const Table& Table::Get(const string& name) {
    for (auto& table : All())
        if (table.name == name) return table;
    throw Refusal("404", "没有这样的数据。");
}

// Looks through the listed columns first and takes the name for a save record only if none fits.
// The result may be null, which callers must test; otherwise it points into this table or to the
// one record that all tables share.
const Column* Table::Find(const string& column) const {
    for (auto& known : columns)
        if (known.name == column) return &known;
    // It has neither rule nor marks, so a caller can't learn from it which record was meant and
    // must keep the name that it asked with.
    static const Column record;    // has no name of its own, and takes any text
    // The same name can be known in one table and not in another: DataFactory_TimeData is found in
    // GameSaveData and PlayerBugSaveData, but gives null in UserData.
    return hasRecords && IsRecord(column) ? &record : nullptr;
}

// Goes by the look alone: the prefix, then one or more plain letters. It doesn't ask Records, so a
// name that isn't in that list passes as well. DataFactory_TimeData passes; DataFactory_Time2
// doesn't, nor does the prefix in small letters.
bool Table::IsRecord(const string& column) {
    constexpr string_view start = "DataFactory_";
    // The size must be more than the prefix, because all_of is true for an empty range and would
    // let the bare prefix pass. The letters are compared directly, since isalpha would depend on
    // the locale.
    return column.size() > start.size() && column.starts_with(start) &&
           std::all_of(column.begin() + start.size(), column.end(),
               [](char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); });
}

// Full names, prefix included. Find and IsRecord don't use this list, so leaving a name out
// doesn't close that column.
const vector<string>& Table::Records() {
    static const vector<string> names = [] {
        // The compiler joins these pieces into one text, so each but the last must end with a
        // space. Without it two names would melt into one, such as
        // TimeDataBuiltInGamePointsDiskData.
        std::istringstream words(
            "BuildingDiskData SLGDiskData ItemDiskData OrderDiskData PlayerDiskData PlayerBuildingDiskData ObjectStateDiskData "
            "TaskDiskData GameStageCleanObstacleTask GameStageDiskData PlayGameDiskData GachaDiskData AnimalDiskData "
            "AnimalSportsMeetingDiskData GuildData GuildTaskDiskData SportSeasonStageDiskData AdventureDiskData FishingDiskData "
            "TimeData "
            "BuiltInGamePointsDiskData DailyActivityDiskData FishingActivityDiskData PeriodicRefreshDiskData BuiltInGameDiskData "
            "ShopDiskData MiniGameDiskData BuffDiskData EveningPartyDiskData DayNightTimeDiskData DailyLoginActivityDiskData "
            "ChatDiskData BattlePassDiskData BattlePassTaskDiskData StatisticsDiskData AnalyticsDiskData WishDiskData "
            "EmailDiskData "
            "TownHallDiskData AchievementDiskData LandscapingDataDiskData ActivityDiskData BuildingFirstSeenDiskData "
            "CurrencyFlowDiskData");
        vector<string> all;
        // Reading by words skips any run of spaces and stops at the end of the text. TimeData
        // becomes DataFactory_TimeData, the form that IsRecord accepts.
        for (string word; words >> word;) all.push_back("DataFactory_" + word);
        return all;
    }();
    return names;
}
