#pragma once
#include "guild/GuildMembers.h"
#include "ui/WindowOf.h"

/// The members of the player's guild.
struct GuildMemberUI : BaseGuildMembersUI {
    void OnEnable() override;
    void OnTouchFlBtnMask() { flBtns->Close(); }
    void OnClickKickBtn();
    void OnClickInviteFriends();
    Ref<Entity> KickBtn;    // only for those who lead it
    Ref<GuildMemberFlBtnsGroup> flBtns;
protected:
    void OnLoaded() override;
    void OnSelect(Ref<GuildMemberItem> item) override;
};
struct GuildMemberWindow : WindowOf<GuildMemberWindow, GuildMemberUI> {};

/// Those of them whom its leaders may send away: whoever is ticked goes.
struct GuildRemoveMemberUI : BaseGuildMembersUI {
    void Open();
    void OnClickConfirnBtn();
    Ref<Entity> nullTip, sendAway;
protected:
    bool IsListed(const GuildMemberItemData& member) const override {
        return !member.IsKnown() || (!member.IsPersonal() && !member.IsAdmin());
    }
    void OnLoaded() override;
    void OnSelect(Ref<GuildMemberItem> item) override { item->SeTSelect(); }
private:
    List<string> Ticked() const;
};
struct GuildRemoveMemberWindow : WindowOf<GuildRemoveMemberWindow, GuildRemoveMemberUI> {};
