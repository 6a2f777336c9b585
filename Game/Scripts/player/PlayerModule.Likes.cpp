/*
 * Handles what players do to each other: likes, blocks and who may send messages. A change is made
 * on a row that holds a single column, saved to the server, and then loaded back into the row that
 * others hold. Likes and blocks are also noted in the disk record, but only if the same player is
 * still signed in after the waiting. An event then tells the rest of the game.
 */
#include "account/service/NetDataModule.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/TellSilence.h"
#include "player/PlayerDiskData.h"
#include "player/PlayerModule.h"
#include "social/FriendModule.h"
#include "ui/AlertWindow.h"
#include "ui/TopMiddleMessage.h"

Task<PlayerInfoType> PlayerModule::UpdatePlayerInfoType(Ref<LCUserData> userData) {
    const string id = userData->WendleGameSystemId();
    // The own id is compared first, which spares the question to FriendModule.
    if (id == NetModule->SystemId()) co_return PlayerInfoType::Self;
    co_return co_await FriendModule->IsFriend(id) ? PlayerInfoType::Friends : PlayerInfoType::Strangers;
}

/// One column of a row that others hold, too: what fails to be saved here does not go with a later save of theirs.
static Ref<LCUserData> Alone(const Ref<LCUserData>& user, const char* column) {
    auto row = New<LCUserData>();
    // The object id and version tie the copy to the stored row, and the column's present value is
    // what the change starts from.
    row->Load({{VokLCObjectKey::objectId, user->objectId()}, {VokLCObjectKey::_version, (*user)[VokLCObjectKey::_version]},
        {column, (*user)[column]}});
    return row;
}

// ---- likes

bool PlayerModule::IsTodayLiked(const string& systemId) const { return PlayerDiskData()->IsTodayLiked(systemId); }

Task<bool> PlayerModule::AddLikes(PlayerInfoType infoType, Ref<LCUserData> userData) {
    if (infoType == PlayerInfoType::Self) co_return TopMiddleMessage::Refuse("不能给自己点赞");
    const string id = userData->WendleGameSystemId();
    if (IsTodayLiked(id)) co_return TopMiddleMessage::Refuse("今天已经点过赞了，明天再来吧~");
    // Taken before the first wait, to notice below whether another player has signed in.
    const auto record = PlayerDiskData();
    if (FriendModule->CheckBlockState(co_await NetModule->GetReCachePlayerLC(), userData, true)) co_return false;
    const auto row = Alone(userData, UserDataKey::Likes);
    if (!co_await row->ChangeShared({nullptr, [row] {
        // The count is raised inside the callback from what the row holds at that moment, so 41
        // becomes 42.
        row->Likes(row->Likes() + 1);
        return true;
    }})) {
        // A refusal is an answer and is shown to the player; with none, the outcome is unknown and
        // the caller gets an exception.
        if (row->refusal) co_return TopMiddleMessage::Refuse(row->refusal->Sentence());
        throw WendleGameService::NoAnswer("nobody knows of the like for {0}", id);
    }
    // Without this the caller's row would keep the old number of likes.
    userData->Load({{UserDataKey::Likes, row->Likes()}});
    // The like itself is saved by now, but it must not use up the daily like of whoever is signed
    // in instead.
    if (record != PlayerDiskData()) co_return false;
    record->AddDailyLikes(id);
    NetModule->Keep();    // else quitting would give him another one today
    PlayerEvent->PostEvent(PlayerEventName::AddLikes);
    co_return true;
}

// ---- blocks

Task<bool> PlayerModule::IsBlocked(string systemId) {
    co_return (co_await NetModule->GetReCachePlayerLC())->BlockedList().Contains(systemId);
}

Task<> PlayerModule::CheckBlockPlayer(string systemId, string playerName) {
    const bool isBlocked = co_await IsBlocked(systemId);
    AlertWindow::Show({.content = isBlocked ? Localized("是否取消拉黑？") : Format(Localized("确认要拉黑{0}吗？"), playerName),
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {this, [this, systemId, isBlocked] { TellSilence(SetBlocked(systemId, !isBlocked)); }}});
}
Task<> PlayerModule::SetBlocked(string systemId, bool isBlocked) {
    const auto record = PlayerDiskData();
    const auto own = co_await NetModule->GetReCachePlayerLC();
    // The limit holds for adding only; a full list can still be shortened.
    if (isBlocked && own->BlockedList().Count() >= MostBlocked) co_return TopMiddleMessage::Show("黑名单已达到上限");
    const auto row = Alone(own, UserDataKey::BlockedList);
    if (!co_await row->Change<List<string>>(UserDataKey::BlockedList,
            {nullptr, [=](auto& ids) { return isBlocked ? ids.AddOnce(systemId) : ids.Remove(systemId); }}))
        throw WendleGameService::NoAnswer("the block list could not be saved");
    // Only after the save, so a failure leaves the shared row with the list as it was.
    own->Load({{UserDataKey::BlockedList, row->GetString(UserDataKey::BlockedList)}});
    if (record != PlayerDiskData()) co_return;
    isBlocked ? record->BlockPlayer(systemId) : record->CancelBlockPlayer(systemId);
    FriendModule->MarkNeedReloadFriendRequestList();
    PlayerEvent->PostEvent(PlayerEventName::OnPlayerInfoChanged);
    TopMiddleMessage::Show(isBlocked ? "已拉黑该玩家" : "已取消拉黑");
}

// ---- who may write

Task<bool> PlayerModule::SetMessagePermission(PlayerMessagePermission permission) {
    const auto own = co_await NetModule->GetReCachePlayerLC(), row = Alone(own, UserDataKey::MessagePermission);
    row->MessagePermission(permission);
    // On false the shared row still has the old permission, because only the copy was changed.
    if (!co_await row->TrySave()) co_return false;
    own->Load({{UserDataKey::MessagePermission, row->GetString(UserDataKey::MessagePermission)}});
    co_return true;
}
