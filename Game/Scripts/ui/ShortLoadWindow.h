#pragma once
#include "ui/BaseObject.h"
#include "ui/VokWindow.h"

struct LocalizationLabel;

NAMES(ShortLoadKey, SaveBuildingBlueprintData, ClickStartGame, ReloadFriendShowList, ReloadFriendShowData, ChatList, ChatItemData,
    TumbroNetWork_LogIn, NetModule_Init, DeleteGameDataButton, ClickPublish, TumbroNetWork_LogOut, DeleteFriend, SetPlayerName,
    SetSignature, SendMessageText, PublishBlueprint, BlueprintFinding, BlueprintLoading_Net, PublishHelpItems_Ship, InitNetWork,
    DeleteDeleteAccountButton, GachaRoll, FishingRanking, CreateGuild, JoinGuild, Apllication, CheckApllicationInfo, ExitGuild,
    CancelAllApllication, GetLCGuildData, AddGuildMember, RemoveGuildMember, LoadGuildMember, DisbandGuild, GetguildMembers,
    CheckUserIsGuildPresident, AddCanAcceptGuildTask, RemoveCanAcceptGuildTask, AddOngoingGuildTask, RemoveOngoingGuildTask,
    GetCanAcceptGuildTasks, GetOngoingGuildTasks, AddIntegral, TumbroNetWork_CheckLoginData, VisitFriend, CheckServerMaintenance,
    FindAnimalSportsOpponents, SearchingSportsOpponent, GuildVerificationAcceptAll, GuildFLBtnOpr, LoadFriendInviteGuilds,
    LoadingPlayerInfoMessage, SendPlayerInfoMessage, GetPlayerInfo, SavePlayerCard, CheckWords);

/// Keeps the player waiting while something comes over the network: each job under its key, from its first start to its last end.
struct ShortLoadWindow : VokWindow {
    static Ref<ShortLoadWindow> Instance() { return InstanceOf<ShortLoadWindow>(); }
    void StartLoading(const string& key, const string& tips);
    void EndLoading(const string& key);
    string GetLoadingTips() const;    // of one job that has words
    const Dictionary<string, string>& GetLoadingMap() const { return _loadingDic; }
    void Show();
    bool CanBackScreen() const override { return false; }
    bool IsUseBlur() const override { return false; }
    void OnInitialize() override;
    Action<> OnLoadingUpdate;
private:
    Dictionary<string, string> _loadingDic;    // what each job says
    Dictionary<string, int> running;           // several may share a key
};
/// A job that lasts as long as its block: const ShortLoadJob waiting(ShortLoadKey::DeleteFriend, "删除好友中……");
struct ShortLoadJob {
    ShortLoadJob(string key, const string& tips) : key(std::move(key)) {
        ShortLoadWindow::Instance()->StartLoading(this->key, tips);
    }
    ~ShortLoadJob() { ShortLoadWindow::Instance()->EndLoading(key); }
    ShortLoadJob(const ShortLoadJob&) = delete;
private:
    string key;
};
/// Its words.
struct ShortLoadTips : BaseObject {
    void OnEnable() override;
    const Dictionary<string, string>& tips() const { return ShortLoadWindow::Instance()->GetLoadingMap(); }
    Ref<LocalizationLabel> showText;
private:
    void UpdateText();
};
