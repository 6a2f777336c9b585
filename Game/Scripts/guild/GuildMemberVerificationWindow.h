#pragma once
#include "guild/GuildMembers.h"
#include "ui/WindowOf.h"

struct RedPointItem;

/// Somebody who has knocked at the guild's door. A mark says that he is new.
struct GuildVerificationItem : BaseGuildMemberItem {
    void OnLoadData() override;
    string CheckPath() const;    // of his mark
    void ClickAcceptMemberBtn();
    void ClickRefuseMemberBtn();
    Ref<Entity> acceptBtn, refuseBtn, fullMemberTip;
    Ref<RedPointItem> redPoint;
};
struct GuildVerificationItemSelectUI : ScrollSelectUIAT<GuildVerificationItem, GuildMemberItemData> {};

/// Those who lead a guild let others in here.
struct GuildMemberVerificationUI : BaseObject, ModuleControl {
    void Open() { UpdateVerificationMemberInfo(); }
    void OnEnable() override;
    void UpdateVerificationMemberInfo();
    void MarkAllVerificationMembersAsViewed();
    void Answer(const string& applicantId, bool isWelcome);
    void OnClickAcceptAll();
    void OnClickRefuseAll();

    Ref<GuildVerificationItemSelectUI> guildVerificationItemSelectUI;
    Ref<LocalizationLabel> localizationLabel;    // how many members there are
    Ref<Entity> nullTip, acceptAll, refuseAll;
    Ref<FlBtnsGroup> flBtns;
private:
    Task<> Load();
    Task<> AnswerOne(string applicantId, bool isWelcome);
    Task<> AnswerAll(bool isWelcome);
    Task<> Say(string applicantId, bool isWelcome);
    void OnSelect(Ref<BaseGuildMemberItem> item);
    List<string> applicants;    // all who wait, also those beyond the end of the list
    Task<> answering;
    int loads = 0;    // only the last one is shown
};
struct GuildMemberVerificationWindow : WindowOf<GuildMemberVerificationWindow, GuildMemberVerificationUI> {
    void OnClosed() override;
};
