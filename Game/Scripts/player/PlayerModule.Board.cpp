/*
 * Runs the message board on a player's page: reading, sending and deleting messages, and deciding
 * who may write. SendPlayerInfoMessage looks for an earlier message from the same sender to the
 * same receiver and rewrites it, so sending again replaces the text instead of adding a row.
 * Events are posted only after the service has confirmed the change.
 */
#include "account/service/NetDataModule.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/VokLCQuery.h"
#include "player/LCPlayerCustomization.h"
#include "player/PlayerModule.h"
#include "social/FriendModule.h"
#include "ui/TopMiddleMessage.h"
#include "util/GameUtils.h"

using WendleGameService::NoAnswer;

static Ref<VokLCQuery<LCPlayerMessage>> Messages() { return New<VokLCQuery<LCPlayerMessage>>(LCClassName::PlayerMessage); }

Task<List<Ref<LCPlayerMessage>>> PlayerModule::GetPlayerMessages(string receiverId) {
    return Messages()->WhereEqualTo("ReceiverId", receiverId)->SortByTime()->Limit(MostMessages)->Find();
}
Task<Ref<LCPlayerMessage>> PlayerModule::GetMessageFromSender(string receiverId, string senderId) {
    // Null when this sender has not written to this receiver yet.
    return Messages()->WhereEqualTo("SenderId", senderId)->WhereEqualTo("ReceiverId", receiverId)->First();
}

Task<bool> PlayerModule::SendPlayerInfoMessage(string text, string receiverId) {
    const string own = NetModule->SystemId();
    auto message = co_await GetMessageFromSender(receiverId, own);
    // Ids are set just once, on a new message; a rewritten one keeps its own.
    if (!message) {
        message = New<LCPlayerMessage>();
        string id = GameUtils::NewGuid();
        std::erase(id, '-');
        message->MessageId(id);
        message->SenderId(own);
        message->ReceiverId(receiverId);
    }
    message->Content(text);    // the services put stars for rude words
    // The time comes from the network and not from the device, and a rewritten message gets a new
    // one.
    message->SendTime(co_await NetModule->GetNetWorkTime());
    if (!co_await message->TrySave()) {
        // A refusal is an answer and is shown to the player; a failed save without one is thrown
        // as NoAnswer.
        if (message->refusal) co_return TopMiddleMessage::Refuse(message->refusal->Sentence());
        throw NoAnswer("nobody knows of the message for {0}", receiverId);
    }
    PlayerEvent->PostEvent(PlayerEventName::OnMessageReceived);
    co_return true;
}
Task<> PlayerModule::DeletePlayerMessage(Ref<LCPlayerMessage> message) {
    co_await message->Delete();
    // The row is asked for again after the delete. If it is still found, neither the event nor the
    // success message goes out.
    if (co_await Messages()->IdEqualTo(message->objectId())->First())
        throw NoAnswer("the message {0} is still there", message->MessageId());
    PlayerEvent->PostEvent(PlayerEventName::OnMessageDeleted);
    TopMiddleMessage::Show("删除成功");
}

// ---- who may write

Task<bool> PlayerModule::CheckHasMessagePermission(Ref<LCUserData> userData) {
    const auto permission = userData->MessagePermission();
    // The friend list is asked only when the setting is FriendsOnly; a value other than these two
    // gives false.
    co_return permission == PlayerMessagePermission::Everyone ||
        (permission == PlayerMessagePermission::FriendsOnly && co_await FriendModule->IsFriend(userData->WendleGameSystemId()));
}
string PlayerModule::GetForbidPermissionShowTip(PlayerMessagePermission permission) const {
    // There is no tip for a board open to everybody, so callers must first know that writing is
    // forbidden.
    if (permission == PlayerMessagePermission::Everyone) throw Error("everybody may leave a message here");
    return permission == PlayerMessagePermission::Disable ? "对方已关闭留言" : "对方已设置仅好友可留言";
}
