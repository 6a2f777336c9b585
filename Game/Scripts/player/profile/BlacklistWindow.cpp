/*
 * Shows whom the player has blocked and lets him unblock them. Open clears the list and starts
 * LoadBlacklistData, which fetches the blocked ids, then their user rows, and fills one entry for
 * each id. The unblock button changes no entry itself; the list is loaded again when
 * OnPlayerInfoChanged is posted.
 */
#include "player/profile/BlacklistWindow.h"
#include "account/service/NetDataModule.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/TellSilence.h"
#include "player/PlayerModule.h"
#include "player/ProfileWidgets.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(BlacklistSelectItemUI, PlaySelectItemUI, avatarHeadUI, levelText, OnUnblockClick);
DESCRIBE(BlacklistSelectUI, BaseGameSelectUIAT);
DESCRIBE(BlacklistUIControl, BaseObject, blacklistSelectUI, emptyStatePanel, listCountLaber);

void BlacklistSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto user = IData->userData;
    avatarHeadUI->SetHeadImage(user ? user->PlayerAvatarId() : "", IData->membersID, user, "");
    SetData(user ? user->PlayerName() : Localized("未知", "UI_Friend_UnknownLevel"));
    levelText->ChangeText(user ? Format(Localized("等级 {0}"), user->Level()) : string());
}
void BlacklistSelectItemUI::OnUnblockClick() { TellSilence(PlayerModule->CheckBlockPlayer(IData->membersID, "")); }

void BlacklistUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(PlayerModule->PlayerEvent, PlayerEventName::OnPlayerInfoChanged, {this, [this] { LoadBlacklistData(); }});
}
void BlacklistUIControl::Open() {
    blacklistSelectUI->Open(List<Ref<BlacklistSelectData>>());
    // Hidden until the answer is there, so that a list still loading does not look like an empty
    // one.
    emptyStatePanel->SetActive(false);
    listCountLaber->ChangeText("");
    LoadBlacklistData();
}
Task<> BlacklistUIControl::LoadBlacklistData() {
    try {
        const auto own = co_await NetModule->GetReCachePlayerLC();
        const auto ids = own ? own->BlockedList() : List<string>();
        const auto users = co_await NetModule->FindUsers(ids);
        // Goes through the ids, not the users found: with a and b blocked and only b found, a
        // still gets an entry that can be unblocked, and the count is 2.
        blacklistSelectUI->OpenEach(ids, [&](auto& id, auto& entry) {
            entry->membersID = id;
            entry->userData = users.Find([&](auto& user) { return user->WendleGameSystemId() == id; });
        });
        emptyStatePanel->SetActive(ids.IsEmpty());
        listCountLaber->ChangeText(Format("{0}/{1}", ids.Count(), PlayerModule::MostBlocked));
    } catch (const WendleGameService::NoAnswer& silence) {
        // Both requests come before any change to the widgets, so after a failure the earlier list
        // stays. It is caught here because the callers do not wait for this task.
        LogWarning("{0}", silence.what());
        TopMiddleMessage::Show("加载黑名单失败");
    }
}
