#include "Schema.h"
#include "Limits.h"
#include <algorithm>
#include <sstream>

/// "t UserName* PlayerName~ i Level*": kinds, then the names of that kind; a star where players may search, "~" where others read.
static vector<Column> Columns(const string& text) {
    vector<Column> columns;
    std::istringstream words(text);
    char kind = 't';
    for (string word; words >> word;) {
        if (word.size() == 1) {
            kind = word[0];
            continue;
        }
        bool isSearched = word.find('*') != string::npos, isRead = word.find('~') != string::npos;
        columns.push_back({word.substr(0, word.find_first_of("*~")), kind, isSearched, isRead});
    }
    return columns;
}

constexpr size_t Save = Limits::LargestSave, Picture = 4 << 20;
static const string HelpColumns =
    "t HelpId* UserUId* ItemId i ItemCount HelpCount ReceiveCount b IsComplete* IsReceived* J HelpUserItems";

const vector<Table>& Table::All() {
    static const vector<Table> tables{
        {.name = "UserData",
         .columns = Columns("t UserName* PlayerName*~ PlayerAvatarId PlayerAvatarFrameId SystemUserName* UIDNum* JoinGuildId "
                            "WendleGameSystemUserId* ErrorLog Signature~ i Level* Livability Likes b IsBan "
                            "J Friends FriendChatChannels MessagePermission FriendInviteGuilds BlockedList Statistics "
                            "CompletedAchievements GuildQuitCD WaterRewardItems NeedCancelFriends"),
         .owners = {"WendleGameSystemUserId"},
         .key = {"WendleGameSystemUserId"},
         .unique = "UIDNum"},
        {.name = "GameSaveData",
         .columns = Columns("t UserName* SystemUserName* WendleGameSystemUserId* UploadDateTime"),
         .owners = {"objectId"},
         .mostBytes = Save,
         .hasRecords = true},
        {.name = "PlayerBugSaveData",
         .columns = Columns("t BugInfo WendleGameSystemUserId UploadDateTime"),
         .owners = {"WendleGameSystemUserId"},
         .mostBytes = Save,
         .mostRows = 3,
         .hasRecords = true},
        {.name = "UIDTable", .columns = Columns("t UIDKey* i UID"), .key = {"UIDKey"}, .isShared = true},
        {.name = "FriendData",
         .columns = Columns("t WendleGameSystemUserId* WendleGameSystemUserId_Friend* UserName* UserName_Friend* FriendState*"),
         .owners = {"WendleGameSystemUserId", "WendleGameSystemUserId_Friend"},
         .mostRows = 1000,
         .isShared = true},
        {.name = "LCGuildData",
         .columns =
             Columns("t GuildID GuildPresidentID GuildAvatarItemID UIDNum* GuildName*~ GuildLabel GuildDesc~ GuildIntegral "
                     "GuildRankType LastGuildRankType b IsNeedPermission J GuildMembers WaitForPermissionMembers "
                     "GuildMembersIntegral GuildRankGroupIdList GuildAdmins GuildMembersIdentityInfo"),
         .owners = {"GuildPresidentID", "GuildMembers"},
         .key = {"UIDNum"},
         .isShared = true},
        {.name = "HelpItems", .columns = Columns(HelpColumns), .owners = {"UserUId"}, .key = {"HelpId"}, .mostRows = 300},
        {.name = "HelpItems_Ship",
         .columns = Columns(HelpColumns + " i ShipIndex* PropIndex*"),
         .owners = {"UserUId"},
         .key = {"HelpId"},
         .mostRows = 300},
        {.name = "FriendShipWateringData",
         .columns = Columns("t UserUId* WateredUserUId* J FarmUId"),
         .owners = {"UserUId", "WateredUserUId"},
         .key = {"UserUId", "WateredUserUId"},
         .isShared = true},
        {.name = "LCEmailData",
         .columns = Columns("t Title Sender Info EffectDayCount RedeemCode* J ExpirationDate Items InfoMembers b IsToAll"),
         .owners = {"InfoMembers"},
         .order = "objectId DESC",
         .mostRows = 500},
        {.name = "Announcement", .columns = Columns("t Title PathInfo AnnouncementInfo b IsInfoTypeAnnouncement")},
        {.name = "PlayerMessage",
         .columns = Columns("t MessageId* SenderId* ReceiverId* Content~ d SendTime"),
         .owners = {"SenderId", "ReceiverId"},
         .key = {"SenderId", "ReceiverId"}},
        {.name = "PlayerCustomization",
         .columns = Columns("t SystemUserName* BackgroundId J PortraitData Stickers"),
         .owners = {"SystemUserName"},
         .key = {"SystemUserName"}},
        {.name = "TextureData",
         .columns = Columns("t TextureID* ImageBase64 ChannelType CreatorUserId"),
         .owners = {"CreatorUserId"},
         .key = {"TextureID"},
         .mostBytes = Picture},
        {.name = "BuildBlueprint",
         .columns = Columns("t UserName WendleGameSystemUserId* Code* i ShowIndex* J SLGDiskData BuildingSaveData b IsShare*"),
         .owners = {"WendleGameSystemUserId"},
         .key = {"WendleGameSystemUserId", "ShowIndex"},
         .unique = "Code",
         .mostBytes = Picture},
        {.name = "LandscapingData",
         .columns = Columns("t CreatorUserId LandscapingName~ UId* J LandscapingData b IsPublicShare*"),
         .owners = {"CreatorUserId"},
         .key = {"CreatorUserId", "UId"},
         .mostBytes = Picture},
        {.name = "ParticipateAnimal",
         .columns = Columns("t UserName*~ WendleGameSystemUserId* i UserType J OverlayIntegralValue AnimalTeam~"),
         .owners = {"WendleGameSystemUserId"},
         .key = {"WendleGameSystemUserId"}},
        {.name = "FishingRankingData",
         .columns = Columns("t SystemUserName* f PlayerScore"),
         .owners = {"SystemUserName"},
         .key = {"SystemUserName"},
         .order = "PlayerScore DESC, objectId"},
        {.name = "AnimalSportRankingData",
         .columns = Columns("t SystemUserName* f PlayerScore"),
         .owners = {"SystemUserName"},
         .key = {"SystemUserName"}},
        {.name = "ProductionRankingData",
         .columns = Columns("t SystemUserName* i ProductionPoints"),
         .owners = {"SystemUserName"},
         .key = {"SystemUserName"}},
        {.name = "LCPeriodicRefreshData",
         .columns = Columns("t PeriodicRefreshID* SeasonIndex J SeasonStartTime SeasonEndTime"),
         .key = {"PeriodicRefreshID"}},
        {.name = "ReportPlayer", .columns = Columns("t Reported Reason Reporter"), .owners = {"Reporter"}, .mostRows = 100},
        {.name = "LastTestUser", .columns = Columns("t PlatformId Platform")},
    };
    return tables;
}

const Table& Table::Get(const string& name) {
    for (auto& table : All())
        if (table.name == name) return table;
    throw Refusal("404", "没有这样的数据。");
}

const Column* Table::Find(const string& column) const {
    for (auto& known : columns)
        if (known.name == column) return &known;
    static const Column record{"", 't', false};
    return hasRecords && IsRecord(column) ? &record : nullptr;
}

bool Table::IsRecord(const string& column) {
    constexpr string_view start = "DataFactory_";
    return column.size() > start.size() && column.starts_with(start) &&
           std::all_of(column.begin() + start.size(), column.end(),
                       [](char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); });
}

const vector<string>& Table::Records() {
    static const vector<string> names = [] {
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
        for (string word; words >> word;) all.push_back("DataFactory_" + word);
        return all;
    }();
    return names;
}
