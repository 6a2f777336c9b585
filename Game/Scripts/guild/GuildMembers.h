#pragma once
// What the lists of a guild's people share: the rows, the sorting, and what one can do with somebody.
#include "modules/ModuleControl.h"
#include "online/NetModule.h"
#include "ui/lists/BaseDragPlaySelectItemUI.h"
#include "ui/lists/BaseDropDown.h"
#include "ui/lists/ScrollSelectUIAT.h"

struct AvatarHeadUI;
struct BaseGuildMemberItem;
struct GuildItemInfo;

/// Somebody in a guild, or at its door.
struct GuildMemberItemData : SelectItemData {
    /// One for each id, in their order. Who has no row any more is unknown.
    static Task<List<Ref<GuildMemberItemData>>> Load(
        Ref<GuildItemInfo> guild, List<string> ids, Action<Ref<BaseGuildMemberItem>> tapped);
    bool IsKnown() const { return state.stateIndex > 0; }
    bool IsAdmin() const;
    bool IsPersonal() const;      // the president
    int intergralHelp() const;    // the points he has brought this season

    Ref<GuildItemInfo> guildInfo;
    Ref<LCUserData> userInfo;
    string membersID, playerName, level, playerAvatarId, uidNumber;
    OnLinrStateData state;
    bool isTicked = false;
    Action<Ref<BaseGuildMemberItem>> OnTap;
};

struct BaseGuildMemberItem : BaseDragPlaySelectItemUIAT<GuildMemberItemData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    Ref<AvatarHeadUI> avatarHeadUI;
    Ref<LocalizationLabel> levelText, stateText;
    Ref<Entity> hereDot;
};
struct GuildMemberItem : BaseGuildMemberItem {
    void OnLoadData() override;
    void ClickCopyNumberId();
    void SeTSelect();                      // ticks him, or no longer
    Ref<LocalizationLabel> memberCount;    // his points
    Ref<Entity> guildAdminMark, guildPresidentMark, selectShow;
};
struct GuildemberItemSelectUI : ScrollSelectUIAT<GuildMemberItem, GuildMemberItemData> {};

// ---- sorting

ENUM(MemberSortType, Default, ByContribution, State, Post);

struct GuildMemberDropdownData : BaseDropDownData {
    string GetDesc() const;
    MemberSortType sortType = MemberSortType::Default;
};
struct GuildMemberDropdownItem : BaseDropDownItem {
    void SetData(Ref<BaseDropDownData> data, int place) override;
};
struct GuildMemberDropdown : BaseDropDownAT<GuildMemberDropdownItem, GuildMemberDropdownData> {
    void OnClickSorting() override;
    void CheckSortState();    // the arrow and its word
    MemberSortType Chosen() const;
    Ref<LocalizationLabel> sortingStateLaber;
};

/// A list of the player's guild mates that can be sorted. It follows all that happens to the guild while it is seen.
struct BaseGuildMembersUI : BaseObject, ModuleControl {
    void Open();
    void OnEnable() override;
    void OnDisable() override;
    void UpdateMemberInfo();
    void ReSort(Ref<GuildMemberDropdownData> option, bool unRise);
    /// unRise: who has most of it comes first.
    static List<Ref<GuildMemberItemData>> Sorted(List<Ref<GuildMemberItemData>> members, MemberSortType sortType, bool unRise);

    Ref<GuildemberItemSelectUI> guildemberItemSelectUI;
    Ref<LocalizationLabel> localizationLabel;    // how many members there are
    GuildMemberDropdown sortDropdown;
protected:
    virtual bool IsListed(const GuildMemberItemData& member) const { return true; }
    virtual void OnLoaded() {}
    virtual void OnSelect(Ref<GuildMemberItem> item) = 0;
    List<Ref<GuildMemberItemData>> members;    // in the order in which they came
private:
    Task<> LoadFirst();    // he waits for it
    Task<> Load(int load);
    BaseDropDown::SortCallback sorted;
    int loads = 0, shown = 0;    // an older one never takes the place of a newer one
};

// ---- what one can do with somebody

/// A bubble of buttons beside a name. A touch outside closes it.
struct BaseFlBtnsGroup : BaseObject, ModuleControl {
    void Show(Vector3 position, Ref<GuildMemberItemData> data, const Action<>& close = {});
    void Close();
    bool UserIsPresident() const;
    void ShowInfo();
    void AddFriend();
    void OnClickVisit();
    void OnClickReport();
    static void ShowPlayerInfo(const string& playerId);

    Ref<Entity> flBtnsMask;
    Ref<GuildMemberItemData> baseGuildMemberItemData;
    Action<> OnCloseAction;
protected:
    virtual void OnShowing() {}
    bool CheckKnown() const;    // else the player hears that nothing is known of him
};
struct FlBtnsGroup : BaseFlBtnsGroup {};
struct GuildMemberFlBtnsGroup : BaseFlBtnsGroup {
    void OnClickSetAdminBtn();
    void OnClickRemoveAdminBtn();
    void OnClickSetPresident();
    Ref<Entity> SetAdminBtn, RemoveAdminBtn, SetLeaderBtn;
protected:
    void OnShowing() override;
private:
    void Ask(const char* question, const Func<Task<>, string>& deed);
};
