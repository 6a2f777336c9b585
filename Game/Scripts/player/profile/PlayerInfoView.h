/*
 * Declares the part of the card that says who a player is, with the handlers of its buttons.
 * OnInit sets userData and infoType, which the handlers and the coroutines read later, so it has
 * to come before a click.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "player/profile/IPlayerInfoView.h"
#include "ui/BaseObject.h"

struct AvatarHeadUI;
struct LocalizationLabel;
struct VokPlayTween;

/// Who he is. Its buttons are those of the whole card.
struct PlayerInfoView : BaseObject, IPlayerInfoView, ModuleControl {
    void OnEnable() override;
    void OnInit(const Ref<LCUserData>& user, PlayerInfoType type) override;
    void ClickEditName();
    void ClickAvatar();
    void ClickCopyNumberId();
    void ClickSignature();
    void ClickLike();
    void ClickDetail();
    void ClickCustomization();
    void ClickVisit();
    void ClickChat();
    void ClickAddFriend();
    void ClickDelete();
    void ClickReport();
    void ClickBlock();

    Ref<LocalizationLabel> userIdLabel, playerNameLabel, guildNameLabel, levelLabel, expLabel, livabilityLabel, signatureLabel,
        likesLabel, blockLabel;
    Ref<VokPlayTween> likeTween;
    List<Ref<Entity>> playerEditButtons;    // on his own card
    Ref<Entity> deleteFriendBtn, chatBtn, addFriendBtn, more;
    Ref<Entity> selfShowPanel, visotorShowPanel, visitorDetailPanel;
    Ref<AvatarHeadUI> avatarHeadUI;
    // Empty until the first OnInit. Coroutines keep a copy and compare it with this one after
    // waiting.
    Ref<LCUserData> userData;
    PlayerInfoType infoType{};
private:
    void ShowWords();
    void ShowLikes();
    string ExpText() const;
    Task<> LoadRest(Ref<LCUserData> user);
    // The body stands in the .cpp, so it can be used from there alone.
    template <class F> void Begin(F deed);    // one after the other: a button sleeps until its answer is there
    Task<> Like();
    // Chat and Delete are static: they work on the id and not on the view, which may be closed
    // meanwhile.
    static Task<> Chat(string id);
    static Task<> Delete(string id);
    // The deed under way, shared by the buttons that go through Begin.
    Task<> busy;
};
