/*
 * Shows a request for items as a card and lets other players contribute to it. Load fetches the
 * request, Show draws it and adds the helpers' names once they arrive. On an ordinary card a click
 * gives one item, updates the request in memory and draws it again; the ship's card delivers the
 * whole amount at once or offers to get what is missing. HelpDeeds holds the rules and touches no
 * card, while busy lets one click at a time through.
 */
#include "guild/help/ChatItemHelpUI.h"
#include "config/items/ItemCfg.h"
#include "guild/GuildModule.h"
#include "items/ItemModule.h"
#include "items/RequiredItemWindow.h"
#include "items/StoreWindow.h"
#include "localization/LocalizationManager.h"
#include "online/TellSilence.h"
#include "player/PlayerModule.h"
#include "social/HelpItems.h"
#include "social/SocialModule.h"
#include "social/chat/ChatModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(ChatItemHelpUI, BaseObject, propSelectItemUI, hasCountText, progressText, helpFinishLabel, helpusersText, progressImage,
    helpBtn, helpFinish, helpHide, ClickHelp);
DESCRIBE(ChatItemHelpUI_Ship, ChatItemHelpUI, ClickToShip);

using Modules = ModuleControl;

// ---- helping

bool HelpDeeds::IsOwn(const HelpItems& request) { return request.userUId == Modules::PlayerModule->GetWendleGameUserId(); }
// helpUserItems may be null, which counts as nobody having helped.
bool HelpDeeds::HasHelped(const HelpItems& request) {
    return request.helpUserItems && request.helpUserItems->helpUserUIdList.Contains(Modules::PlayerModule->GetWendleGameUserId());
}
Task<bool> HelpDeeds::GiveOne(Ref<HelpItems> request) {
    const int owned = Modules::ItemModule->GetSpendableCount(request->itemId);
    // The smaller of what he can spend and what is still wanted must be at least 1. Owning 3 with
    // 5 of 5 given yields 0, and so does owning none with 2 of 5 given.
    if (std::min(owned, request->itemCount - request->helpCount) < 1)
        co_return TopMiddleMessage::Refuse(Localized("道具不足", "UI_Chat_NotEnoughItem"));
    // The request in memory changes only after this has succeeded, so a refusal leaves the count
    // as it was.
    if (!co_await Modules::SocialModule->ClickHelp(request->helpId, 1)) co_return false;
    Modules::GuildModule->AddDonateItemTimes();
    ++request->helpCount;
    if (!request->helpUserItems) request->helpUserItems = New<HelpUserItemCount>();
    // From here on HasHelped is true, which hides the help button when the card is redrawn.
    request->helpUserItems->helpUserUIdList.AddOnce(Modules::PlayerModule->GetWendleGameUserId());
    co_return true;
}
// Goes by the full itemCount, not by a remainder. If something is missing, nothing is delivered:
// the window opens, onShopped is handed over for its closing, and the player has to click again.
Task<> HelpDeeds::Load(Ref<HelpItems_Ship> request, Action<> onShopped) {
    const auto missing = Modules::ItemModule->GetMissing({ItemCount::Of(request->itemId, request->itemCount)});
    if (missing.IsEmpty()) co_return co_await Modules::SocialModule->ClickHelp_Ship(request->helpId);
    auto offer = New<RequiredItemOpenData>();
    offer->needProp = missing;
    offer->onClose = onShopped;
    Modules::ItemModule->ShowRequiredItemWindow(offer);
}

// ---- a card

Task<bool> ChatItemHelpUI::Load(string helpId) { co_return co_await Show(co_await SocialModule->GetItemData(helpId)); }
// Differs from the base only in where the request comes from; Show does the rest for both.
Task<bool> ChatItemHelpUI_Ship::Load(string helpId) { co_return co_await Show(co_await SocialModule->GetItemData_Ship(helpId)); }
Task<bool> ChatItemHelpUI::Show(Ref<HelpItems> request) {
    SetData(request);
    if (!request) co_return false;
    const auto names = co_await SocialModule->GetHelpUserNamess(request);
    // The card may have been given another request during the await; the names of the older one
    // must not be written over it.
    if (request == helpItems) ShowHelpNames(names);
    co_return true;
}
void ChatItemHelpUI::SetData(const Ref<HelpItems>& request) {
    // Without a request the card keeps what it showed before.
    if (!request) return Log("helpItems==null");
    helpItems = request;
    auto entry = New<PropSelectData>();
    entry->itemCount = ItemCount::Of(request->itemId, 0);
    propSelectItemUI->Init(entry);
    UpdateProgress();
}
void ChatItemHelpUI::ShowHelpNames(const List<string>& names) { helpusersText->ChangeText(Join(names, ",")); }

string ChatItemHelpUI::Amount() const { return Format("{0}/{1}", helpItems->helpCount, helpItems->itemCount); }
// No progress in numbers here, since a ship is loaded in one go.
string ChatItemHelpUI_Ship::Amount() const { return Format("x{0}", helpItems->itemCount); }
string ChatItemHelpUI::Thanks() const { return Localized("请求已完成"); }
string ChatItemHelpUI_Ship::Thanks() const { return Localized("码头装货完成"); }

void ChatItemHelpUI::UpdateProgress() {
    // Either the flag or the count is enough: 5 of 5 is complete even if isComplete hasn't been
    // set.
    const bool isComplete = helpItems->isComplete || helpItems->helpCount >= helpItems->itemCount;
    progressText->ChangeText(Amount());
    // 2 of 5 fills 0.4 of the bar. The max avoids a division by zero when nothing is wanted.
    progressImage->Fill(float(helpItems->helpCount) / float(std::max(helpItems->itemCount, 1)));
    hasCountText->ChangeText(Localized("拥有：", "UI_Chat_HasItemCount") + Text(ItemModule->GetItemCount(helpItems->itemId)));
    helpHide->SetActive(!isComplete);
    helpFinish->SetActive(isComplete);
    // The button is left only to somebody else who hasn't helped yet, while the request is open.
    helpBtn->SetActive(!isComplete && !HelpDeeds::IsOwn(*helpItems) && !HelpDeeds::HasHelped(*helpItems));
    if (isComplete)
        helpFinishLabel->ChangeText(Format(
            Localized("{0}x{1}\n{2}，谢谢大家！"), ItemModule->GetItemName(helpItems->itemId), helpItems->itemCount, Thanks()));
}

void ChatItemHelpUI::ClickHelp() {
    if (busy.IsDone()) busy = TellSilence(Give(helpItems));
}
Task<> ChatItemHelpUI::Give(Ref<HelpItems> request) {
    if (!co_await HelpDeeds::GiveOne(request)) co_return;
    co_await Show(request);
    // Told only after a successful gift, when the card is already up to date.
    ChatModule->OnUpdateShowDataEnd();
}
void ChatItemHelpUI_Ship::ClickToShip() {
    // The cast relies on this card having been filled by its own Load, which fetches the ship's
    // kind of request. UpdateProgress then brings the owned count up to date after shopping, and
    // the weak reference doesn't keep the card alive for it.
    if (busy.IsDone())
        busy = TellSilence(HelpDeeds::Load(Cast<HelpItems_Ship>(helpItems), {Weak(this), &ChatItemHelpUI_Ship::UpdateProgress}));
}
