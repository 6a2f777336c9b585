#pragma once
#include "guild/GuildSearchWindow.h"
#include "guild/help/GuildHelpSelectUI.h"
#include "items/shop/MarketWindow.h"

/// He asks his guild for something that he can make himself, or gives others what they lack.
struct GuildItemHelpUIControl : MarketSearchUIControl {
    void OnEnable() override;
    void Open() override;
    void OnChangedIndex(Ref<SearchPropSelectItemUI> entry) override;
    void OnClickConfirm() override;
    void ClickBackBtn() override;

    Ref<TagSelectUI> lefttagSelectUI, memberHelpTagSelectUI;    // to ask, to help; all, his own
    List<Ref<Entity>> selectPage;
    Ref<LocalizationLabel> helpTimesTip, helpTimes, helpCount, donateTimesTip, HelpCountdown;
    Ref<Entity> HelpBtn, HelpCountdownObj, nullShowObj;
    Ref<GuildHelpSelectUI> guildHelpSelectUI;
private:
    void OnClickTag(Ref<TagSelectItemUI> tab);
    void OnClickMemberHelpTag(Ref<TagSelectItemUI> tab);
    void CheckRequirementTimes();
    void CheckDonateTimes();
    void CheckCountDownState();    // he rests after each request
    Task<> Ask();
    Task<> LoadHelpMessages(bool isShowSelf);
    Task<> asking;
    int loads = 0;    // only the newest one counts
};
struct GuildItemHelpWindow : WindowOf<GuildItemHelpWindow, GuildItemHelpUIControl> {};
