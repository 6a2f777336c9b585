#pragma once
#include "config/items/ShopCfg.h"
#include "config/progress/PointsRewardsCfg.h"
#include "config/tasks/TaskEventCfg.h"

struct GuildAvatarItemVO : Object {
    string ItemID;
    string AvatarName;    // of its picture
};
/// The crests.
struct GuildAvatarItemCfg : CSVConfig<GuildAvatarItemVO, GuildAvatarItemCfg> {
    static constexpr const char* File = "Config/Guild/GuildAvatarItem";
};

struct GuildTagVO : Object {
    string GuildTagID, TagName;
};
/// What a guild can be like.
struct GuildTagCfg : CSVConfig<GuildTagVO, GuildTagCfg> {
    static constexpr const char* File = "Config/Guild/GuildTag";
};

struct GuildHelpItemVO : Object {
    string ItemID;
    int RemainingAttempts = 0, RequestableCount = 0;
};
/// What members may ask each other for, and how much of it at once.
struct GuildHelpItemCfg : CSVConfig<GuildHelpItemVO, GuildHelpItemCfg> {
    static constexpr const char* File = "Config/Guild/GuildHelpItem";
    int GetRemainingAttempts(const string& itemID) { return GetData(itemID)->RemainingAttempts; }
    int GetRequestableCount(const string& itemID) { return GetData(itemID)->RequestableCount; }
};

struct GuildPointsRewardsVO : BasePointsRewardsVO {};
/// The steps of a guild's points.
struct GuildPointsRewardsCfg : CSVConfig<GuildPointsRewardsVO, GuildPointsRewardsCfg> {
    static constexpr const char* File = "Config/Guild/GuildPointsRewards";
    string GetNextId();    // empty when all are taken
};

/// What a season brings in a tier, by the place in the guild's group.
struct GuildSeasonRankRewardsVO : Object {
    List<Ref<ItemCount>> GetRewardIdByRank(int rank) const;
    Ref<Sprite> GetSprite() const;
    string RankRewardsID, Name;
    List<Ref<ItemCount>> L1RewardItems, L2RewardItems, L3RewardItems;    // 1 to 3, 4 to 7, 8 to 10
};
struct GuildSeasonRankRewardsCfg : CSVConfig<GuildSeasonRankRewardsVO, GuildSeasonRankRewardsCfg> {
    static constexpr const char* File = "Config/Guild/GuildSeasonRankRewards";
};

struct GuildShopVO : BaseShopItemVO {
    string WhatIsMissing() const override;
    int UnlockIntegral = 0;    // the points that the guild needs for it
};
struct GuildShopCfg : BaseShopCfg<GuildShopVO, GuildShopCfg> {
    static constexpr const char* File = "Config/Guild/GuildShop";
};

struct GuildTaskItemVO : BaseTaskEventVO {
    Ref<Sprite> GetGuildTaskIcon() const;
    int Integral = 0;    // points for the guild
};
/// The weekly tasks of the members.
struct GuildTaskItemEventCfg : BaseTaskEventCfg<GuildTaskItemVO, GuildTaskItemEventCfg> {
    GuildTaskItemEventCfg();
    void OnParserEndHandle() override;
    List<string> GetRemdomTaskID(int count) const;    // by chance; one may come twice
    string GetRemdomSingleTaskID() const;
    List<string> taskList;
};
