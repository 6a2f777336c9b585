#pragma once
#include "events/EventCenter.h"
#include "tasks/BaseTaskEventModule.h"

struct Sprite;

struct GuildEvevName {
    static constexpr Event<> KickedOutGuild = "KickedOutGuild";
};

struct GuildItemInfo : Object {
    string guildID, guildName, guildAvatarItemID;
};

/// The player's guild and its weekly tasks. So far he is in none.
struct GuildModule : BaseTaskEventModule {
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
    void Init() {}
    void CheckGuildTaskInit() {}
    void CheckGuildItemHelp() {}
    bool CanDonateItem() const { return true; }          // so many presents a day
    Task<Ref<GuildItemInfo>> GetLcGuildItemInfo(bool showTipAble) { co_return nullptr; }
    Ref<GuildItemInfo> GetCacheInfoData() const { return nullptr; }
    Task<bool> CheckIsInGuild(bool isTell) { co_return false; }
    Ref<Sprite> GetGuildAvatar(const string& avatar) const { return nullptr; }

    Ref<EventCenter> GuildEventCenter = New<EventCenter>();
};
