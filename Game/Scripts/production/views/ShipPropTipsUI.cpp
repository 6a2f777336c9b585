/*
 * Runs the harbour panel: what each slot of a ship wants, the time a ship is still at sea, and the
 * products it has brought home. Opening the panel hides all pieces and, after a short delay,
 * ShowPieces builds them from the ships in the scene; LateUpdate then keeps them at their anchors.
 * The slots share one offer bubble, which a click fills and binds to the slot pressed. Filling,
 * asking the guild and helping a friend go through SLGModule or SocialModule, whose events bring
 * the panel up to date. Products are collected by sweeping over them or with one button.
 */
#include "production/views/ShipPropTipsUI.h"
#include "config/KeyRecords.h"
#include "config/items/ItemCfg.h"
#include "config/items/ItemOrderCfg.h"
#include "config/progress/PlayerInfoCfg.h"
#include "config/tasks/TaskEventCfg.h"
#include "flow/BehaviorActionModule.h"
#include "guild/GuildModule.h"
#include "items/ItemModule.h"
#include "items/RequiredItemWindow.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/TellSilence.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/ShipData.h"
#include "production/views/JumpTimeCountdownUI.h"
#include "progress/GameStatisticsModule.h"
#include "progress/TimeModule.h"
#include "scene/CameraModule.h"
#include "scene/EveningPartyModule.h"
#include "social/HelpItems.h"
#include "social/SocialModule.h"
#include "tasks/TaskModule.h"
#include "town/build/CellViewSystem.h"
#include "town/build/InputControlModule.h"
#include "town/build/ui/ProgressBarUI.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/links/SceneBuildLinkShips.h"
#include "town/map/SceneBuildModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TipsModule.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(FriendHelpInfo, BaseObject, userIcon, userNameLabel, Click);
DESCRIBE(ShipRewardsTipUI, BaseObject, canGetExpLabel, canGetCoinLabel, fillPropBtn, helpFilePropBtn, getPropBtn, helpPropBtn,
    ClickFillProp, ClickHelpFillProp, ClickGetProp, ClickItemHelp);
DESCRIBE(ShipPropTipsItemUI, BaseObject, icon, bgColor, showChild, helpingTips, numberLabel, friendHelpInfo, OnClick);
DESCRIBE(ShipPropTipsContainer, BaseContainer);
DESCRIBE(ShipTimeUI, BaseObject, child, timeCountdownUI, progressBarUI, OnClickJumpTimeEnd);
DESCRIBE(ShipTimeUIContainer, BaseContainer);
DESCRIBE(ShipProductUI, PlaySelectItemUI, icon, countLabel, childShow);
DESCRIBE(ShipProductUIContainer, BaseGameSelectUIAT);
DESCRIBE(ShipPropTipsUI, BaseCellViewUI, shipPropTipsContainer, shipTimeUIContainer, shipProductUIContainer, notPropItem,
    fillAllPropBtn, harvestPropBtn, waterCover, OnClickFillAllProp, OnClickHarvestProp);

using Modules = ModuleControl;
using HelpType = ShipPropHelpType;

// Only ships that have data are used: with two entries, those with index 0 and 1. This is what
// allows the callers to read the ship data without testing it. Without a harbour the list is
// empty.
static List<Ref<SceneShips>> ShipsThere() {
    auto harbour = Modules::SceneBuildLinkModule->shipsLinkObject;
    const int open = Modules::SLGModule->GetShipDatas().Count();
    return harbour ? harbour->GetShips().Where([&](auto& ship) { return ship->Index() < open; }) : List<Ref<SceneShips>>();
}
static Vector3 OnScreen(const Ref<Entity>& place) { return Modules::CameraModule->WorldToCanvasPoint(place->Position()); }

Ref<ShipPropTipsData> ShipPropTipsData::Of(const Ref<SceneShips>& ship, int propIndex, bool putIn) {
    auto data = New<ShipPropTipsData>();
    data->sceneShips = ship;
    data->shipIndex = ship->Index();
    data->propIndex = propIndex;
    data->putIn = putIn;
    return data;
}
Vector3 ShipPropTipsData::Place() const {
    // The scene ship is held weakly and may be gone by now; the place is then zero.
    auto ship = sceneShips.Lock();
    return ship ? OnScreen(ship->GetPropAnchor(propIndex)) : Vector3(0);
}

// ---- a friend's delivery

void FriendHelpInfo::SetData(const string& helpUserId) {
    // Remembered so that Show can tell whether its answer is still wanted. An empty id also makes
    // an answer still under way go stale.
    helper = helpUserId;
    if (!helpUserId.empty()) Show(helpUserId);
}
// The id is taken by value because it is needed after the wait, when the caller's string may no
// longer exist.
Task<> FriendHelpInfo::Show(string helpUserId) {
    const auto user = co_await NetModule->FindUserData(helpUserId);
    // The badge may have been destroyed or given to another helper during the wait. Without the
    // comparison, a slow answer for the first helper would overwrite the name of the second.
    if (!user || IsDestroyed() || helper != helpUserId) co_return;
    playerName = user->PlayerName();
    userNameLabel->ChangeText(playerName);
    // An unknown avatar id leaves the picture as it is.
    if (auto avatar = TumbroAvatarCfg::Instance()->GetData(user->PlayerAvatarId())) userIcon->sprite = avatar->GetAvatarImage();
}

// ---- what a slot wants

Ref<ShipData> ShipPropTipsItemUI::Ship() const { return shipData ? SLGModule->GetShipDataByIndex(shipData->shipIndex) : nullptr; }
// Null when no data is set, the ship has no data, or it now wants fewer goods than this index. It
// is looked up on each call, so that a new trade is never mixed with an old slot.
Ref<ShipDataCellItem> ShipPropTipsItemUI::Slot() const {
    auto ship = Ship();
    return ship && shipData->propIndex < ship->needItems.Count() ? ship->needItems[shipData->propIndex] : nullptr;
}

void ShipPropTipsItemUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, &ShipPropTipsItemUI::OnPropChanged});
    Listen(SLGModule->SLGEventCenter, SLGEventName::Ship_DataChanged, {this, &ShipPropTipsItemUI::OnShipChanged});
    Listen(SLGModule->SLGEventCenter, SLGEventName::Ship_EndTrade, {this, &ShipPropTipsItemUI::OnShipChanged});
    Listen(InputControlModule->InputControlEvent, InputControlEventName::OnPointDown, {this, &ShipPropTipsItemUI::OnPointDown});
}
void ShipPropTipsItemUI::OnShipChanged(Ref<ShipDataChangedEvent> changed) {
    // News of the other ships is ignored.
    if (!shipData || changed->shipIndex != shipData->shipIndex) return;
    if (SceneBuildModule->isFriendMode) SetData(shipData);    // the host may want something else by now
    else UpdateChildState();
}
void ShipPropTipsItemUI::OnPointDown(Vector2) { HideTips(); }
void ShipPropTipsItemUI::HideTips() {
    if (notPropItem) notPropItem->entity->SetActive(false);
}

void ShipPropTipsItemUI::SetData(const Ref<ShipPropTipsData>& data) {
    shipData = data;
    auto slot = Slot();
    // A slot that wants nothing is hidden, and itemId and the rewards keep their old values; the
    // methods below therefore test the slot before they use them.
    if (!slot) return showChild->SetActive(false);
    itemId = slot->itemCount->ItemId;
    const auto worth = ItemOrderCfg::Instance()->GetData(itemId);
    // The worth of one piece times the number wanted, then the buff: 3 each for 4 pieces passes 12
    // to WithBuff. The result is kept so that the offer shows the same amounts that are paid
    // later.
    canAddExp = ItemModule->WithBuff(ItemId::Exp, worth->OrderExp * slot->itemCount->Count);
    canAddCoin = ItemModule->WithBuff(ItemId::Coin, worth->OrderCoin * slot->itemCount->Count);
    icon->sprite = ItemCfg::Instance()->GetData(itemId)->GetIcon();
    UpdateChildState();
}

// True while the slot is still open and no friend's delivery is waiting in it; on a friend's
// island the host must also have asked for it. The slot is tested first, which is why Ship can be
// used without a test after it.
bool ShipPropTipsItemUI::IsShowChild() const {
    auto slot = Slot();
    return slot && !slot->isPuted && Ship()->GetPropHelpState(shipData->propIndex) != HelpType::ExistHelp &&
           (!SceneBuildModule->isFriendMode || SocialModule->HasRequestHelpItem(shipData->shipIndex, shipData->propIndex));
}
// For the player's own ships only; a visitor fills a slot through HelpFill. IsShowChild has to
// come before the count, as it makes sure that there is a slot.
bool ShipPropTipsItemUI::IsCanFillProp() const {
    return !SceneBuildModule->isFriendMode && IsShowChild() && ItemModule->GetItemCount(itemId) >= Slot()->itemCount->Count;
}

void ShipPropTipsItemUI::UpdateChildState() {
    auto slot = Slot();
    // Slot and badge exclude each other: a waiting delivery hides the want and shows who brought
    // it.
    const bool isBrought = slot && !slot->isPuted && Ship()->GetPropHelpState(shipData->propIndex) == HelpType::ExistHelp;
    showChild->SetActive(IsShowChild());
    friendHelpInfo->entity->SetActive(isBrought);
    if (!slot) return;
    if (isBrought) {
        friendHelpInfo->SetData(Ship()->GetHelpUserId(shipData->propIndex));
        // The badge can be pressed to load the delivery, so its click is bound to this slot.
        friendHelpInfo->OnClickAction = {Weak(this), &ShipPropTipsItemUI::OnClickFriendHelp};
    }
    helpingTips->SetActive(Ship()->GetPropHelpState(shipData->propIndex) == HelpType::NeedHelp);
    const int needed = slot->itemCount->Count, owned = ItemModule->GetItemCount(itemId);
    bgColor->SetActive(owned >= needed);
    // With enough owned just the number wanted is shown, such as 5; with 3 of 5 it reads 3/5 in
    // red.
    numberLabel->ChangeText(owned >= needed ? Format("{0}", needed) : Format("<color=red>{0}/{1}</color>", owned, needed));
}

/// The first box of a boat may lie at the rim of a narrow screen.
static void KeepOnScreen(const Ref<Entity>& offer) {
    const auto bubble = RectTransform::Of(offer->Find("offerBubble")), tip = RectTransform::Of(offer->Find("offerTip"));
    // This is how far the offer may lie from the middle before its bubble comes closer than 24 to
    // the rim. A bubble wider than its parent would give a negative value; the 0 keeps the range
    // for the clamp valid.
    const float room = std::max(0.0f, (offer->rect->ParentRect()->Size().x - bubble->Size().x) / 2 - 24),
                x = offer->localPosition.x;
    // In a parent 1000 wide, a bubble of 400 has a room of 276. At x = -350 it is moved 74 to the
    // right, and the tip gets the opposite 74; at x = 100 both stay at 0.
    const float aside = std::clamp(x, -room, room) - x;
    bubble->AnchoredPosition({aside, bubble->AnchoredPosition().y});
    tip->AnchoredPosition({-aside, tip->AnchoredPosition().y});
}

void ShipPropTipsItemUI::OnClick() {
    // Brought up to date first, as the offer depends on the state of the slot and the bag right
    // now.
    UpdateChildState();
    if (!IsShowChild()) return;
    const bool isVisit = SceneBuildModule->isFriendMode, canFill = IsCanFillProp();
    // The guild can be asked only at home, when too little is owned, nobody was asked yet, and
    // both a guild building and loaded guild data are there.
    const bool canAsk = !isVisit && !canFill && Ship()->GetPropHelpState(shipData->propIndex) == HelpType::None &&
                        PlayerModule->GetBuildingObjectCount(BuildingObjectId::Guild) > 0 && GuildModule->GetCacheInfoData();
    notPropItem->canGetExpLabel->ChangeText(Format("+{0}", canAddExp));
    notPropItem->canGetCoinLabel->ChangeText(Format("+{0}", canAddCoin));
    // At home the offer shows fill when enough is owned, otherwise get, perhaps with the call to
    // the guild beside it. On a visit it shows only the help button.
    notPropItem->fillPropBtn->SetActive(canFill);
    notPropItem->helpFilePropBtn->SetActive(isVisit);
    notPropItem->getPropBtn->SetActive(!isVisit && !canFill);
    notPropItem->helpPropBtn->SetActive(canAsk);
    // The bubble is shared, so its actions are bound again on each click; otherwise its buttons
    // would still act for the slot pressed before.
    notPropItem->OnClickFillProp = {Weak(this), &ShipPropTipsItemUI::OnClickFillProp};
    notPropItem->OnClickHelpFillProp = {Weak(this), &ShipPropTipsItemUI::OnClickHelpFillProp};
    notPropItem->OnClickItemHelp = {Weak(this), &ShipPropTipsItemUI::OnClickItemHelp};
    notPropItem->OnClickGetProp = {Weak(this), &ShipPropTipsItemUI::OnClickGetProp};
    // KeepOnScreen reads the place of the offer, so it has to be set before.
    notPropItem->entity->Position(entity->Position());
    KeepOnScreen(notPropItem->entity);
    notPropItem->entity->SetActive(true);
}
void ShipPropTipsItemUI::OnClickFillProp() {
    HideTips();
    // Tested again, since bag and slot may have changed while the offer was open. The reward
    // depends on ShipFillProp having succeeded, so that a refused load pays nothing.
    if (!IsCanFillProp() || !SLGModule->ShipFillProp(shipData->shipIndex, shipData->propIndex)) return;
    EndCall();
    AddReward(canAddExp, canAddCoin);
}
/// Nobody needs to bring it any more.
void ShipPropTipsItemUI::EndCall() {
    if (Ship()->GetPropHelpState(shipData->propIndex) != HelpType::None)
        SocialModule->MarkShipItemHelpeComplete(shipData->shipIndex, shipData->propIndex);
}
// Experience and coins are credited along with the flying icons, with the same amounts; the icons
// scale with the camera.
void ShipPropTipsItemUI::AddReward(int exp, int coins) {
    const float scale = CameraModule->UpdateIconScaleFromIconTips();
    PlayerModule->AddExp(exp);
    TipsModule->ShowGetItemTips(ItemId::Exp, exp, entity->Position(), Vector3(0), true, scale);
    ItemModule->AddItem(ItemId::Coin, coins, CurrencySourceType::TradeReward, "");
    TipsModule->ShowGetItemTips(ItemId::Coin, coins, entity->Position(), Vector3(0), true, scale);
}
void ShipPropTipsItemUI::OnClickGetProp() {
    HideTips();
    auto slot = Slot();
    const auto missing = slot ? ItemModule->GetMissing({slot->itemCount}) : List<Ref<ItemCount>>();
    // With nothing missing there is nothing to buy, and the slot is filled directly. A slot that
    // has vanished comes this way too and is turned down by the test in OnClickFillProp.
    if (missing.IsEmpty()) return OnClickFillProp();
    auto offer = New<RequiredItemOpenData>();
    offer->needProp = missing;
    // After buying, the usual fill runs with all its tests, so a purchase that is still short does
    // not load the slot.
    offer->triggerBuyAllOrOnlyOne = {this, &ShipPropTipsItemUI::OnClickFillProp};
    ItemModule->ShowRequiredItemWindow(offer);
}
// ---- with the guild

void ShipPropTipsItemUI::OnClickItemHelp() {
    // While a request is under way another press does nothing. HelpFill uses the same busy, so the
    // two cannot overlap on one slot.
    if (busy.IsDone()) busy = TellSilence(AskGuild());
}
Task<> ShipPropTipsItemUI::AskGuild() {
    const auto slot = Slot();
    if (!slot) co_return;
    // The call is filled completely before the wait, because the slot may show something else
    // afterwards.
    auto call = New<HelpItems_Ship>();
    call->itemId = itemId;
    call->itemCount = slot->itemCount->Count;
    call->userUId = PlayerModule->GetWendleGameUserId();
    call->shipIndex = shipData->shipIndex;
    call->propIndex = shipData->propIndex;
    co_await SocialModule->PublishHelpItems_Ship(call);
    // The statistics and the task count the call even if the panel was closed meanwhile; only the
    // display below needs the item to be alive.
    GameStatisticsModule->AddNumber(GameStatisticsKey::Socializing_UseShipHelp, 1);
    TaskModule->TriggerTaskEvent(TaskEventType::Socializing_UseShipHelp, {1});
    if (IsDestroyed()) co_return;
    HideTips();
    UpdateChildState();
}

/// On a friend's island: what he loads there pays him as at home.
void ShipPropTipsItemUI::OnClickHelpFillProp() {
    if (busy.IsDone()) busy = TellSilence(HelpFill());
}
Task<> ShipPropTipsItemUI::HelpFill() {
    // Copied before the wait, since SetData may change both values meanwhile; what is paid is then
    // what was sent with the help.
    const int exp = canAddExp, coins = canAddCoin;
    if (!co_await SocialModule->HelpFillProp(shipData, {ItemCount::Of(ItemId::Exp, exp), ItemCount::Of(ItemId::Coin, coins)}))
        co_return;
    TopMiddleMessage::Show(Localized("感谢你的帮助！", "UI_ShipTips_HelpSuccess"));
    AddReward(exp, coins);
    if (IsDestroyed()) co_return;
    HideTips();
    UpdateChildState();
}

/// It is his good, so it costs nothing and pays nothing.
void ShipPropTipsItemUI::OnClickFriendHelp(Ref<FriendHelpInfo> badge) {
    auto ship = Ship();
    // The delivery may have been used or withdrawn since the badge was drawn, so state and loading
    // are tested before anything is marked.
    if (!ship || ship->GetPropHelpState(shipData->propIndex) != HelpType::ExistHelp ||
        !SLGModule->ShipFillProp(shipData->shipIndex, shipData->propIndex, true))
        return;
    // EndCall reads the help state of the slot, so it goes before MarkUsedHelp.
    EndCall();
    ship->MarkUsedHelp(shipData->propIndex);
    UpdateChildState();
    TopMiddleMessage::Show(Format(Localized("获得了{0}的帮助！"), badge->PlayerName()));
}

// ---- at sea

void ShipTimeUI::OnEnable() {
    BaseObject::OnEnable();
    // Gives the countdown a way back to UpdateShowData; the weak reference keeps it from holding
    // this object alive.
    timeCountdownUI->owner = {Weak(this), &ShipTimeUI::UpdateShowData};
    Listen(SLGModule->SLGEventCenter, SLGEventName::Ship_EndTrade, {this, &ShipTimeUI::OnShipChanged});
    Listen(SLGModule->SLGEventCenter, SLGEventName::Ship_TradeStartAnimEnd, {this, &ShipTimeUI::UpdateShowData});
}
void ShipTimeUI::SetData(const Ref<SceneShips>& ship) {
    shipData = ship;
    UpdateShowData();
}
void ShipTimeUI::Follow() {
    if (auto ship = shipData.Lock()) entity->Position(OnScreen(ship->entity));
}
void ShipTimeUI::UpdateShowData() {
    auto there = shipData.Lock();
    auto ship = there ? SLGModule->GetShipDataByIndex(there->Index()) : nullptr;
    // Shown only for the player's own ship, after its departure animation and until its time is
    // up.
    const bool isAtSea = ship && !there->GetIsPlayingWorkStartAnim() && !SceneBuildModule->isFriendMode && ship->isTransporting &&
                         !SLGModule->IsShipTimeEnd(ship);
    child->SetActive(isAtSea);
    if (!isAtSea) return;
    // The whole time includes the buffs, so that the bar measures the rest against the time this
    // trip really takes.
    const double all = SLGModule->GetShipNeedTimeWithBuff(ship), left = SLGModule->GetShipTimeRemainder(ship);
    timeCountdownUI->SetTimeRemainderTime(left);
    timeCountdownUI->SetJumpTips(JumpStepType::Shipyard, {}, float(all));
    // The rest is read back from the countdown, so it has to be set before; number and bar then
    // agree.
    progressBarUI->SetData(ProgressBarData::Of({}, all, timeCountdownUI->remainderTime));
}
void ShipTimeUI::OnClickJumpTimeEnd() {
    // Takes no payment itself; it only ends the trip of this ship, if the ship is still in the
    // scene.
    if (auto ship = shipData.Lock()) SLGModule->JumpShipTimeEnd(ship->Index());
}

// ---- home again

void ShipProductUI::OnEnable() {
    PlaySelectItemUIAT::OnEnable();
    Listen(SLGModule->SLGEventCenter, SLGEventName::Ship_DataChanged, {this, &ShipProductUI::OnShipChanged});
    Listen(SLGModule->SLGEventCenter, SLGEventName::Ship_EndTrade, {this, &ShipProductUI::OnShipChanged});
}
void ShipProductUI::OnDisable() {
    PlaySelectItemUIAT::OnDisable();
    // The release may never arrive once the item is disabled, and a flag left on would let a mere
    // touch harvest later.
    InputControlModule->SetIsHarvestSequence(false);
}
void ShipProductUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    UpdateShipData();
}
// The scene ship, the player's own town, the end of the arrival animation and a product still
// waiting are all needed. The two buttons of the panel and the harvest itself rely on the same
// test.
bool ShipProductUI::IsShowIcon() const {
    auto there = IData ? IData->sceneShips.Lock() : nullptr;
    return there && !SceneBuildModule->isFriendMode && !there->GetIsPlayingWorkEndAnim() &&
           SLGModule->IsCanRecycleShipProduct(IData->shipIndex, IData->propIndex);
}
void ShipProductUI::UpdateShipData() {
    const bool isShown = IsShowIcon();
    childShow->SetActive(isShown);
    GetComponent<Image>()->raycast = isShown;    // what lies behind can be pressed
    if (!isShown) return;
    const auto product = SLGModule->GetShipDataByIndex(IData->shipIndex)->GetProductItems()[IData->propIndex];
    icon->sprite = ItemCfg::Instance()->GetData(product->ItemId)->GetIcon();
    countLabel->ChangeText(product->Count);
}
void ShipProductUI::HarvestProduce() {
    // A sweep may cross the same product twice; after the first time this stops it.
    if (!IsShowIcon()) return;
    // Fetched before RecycleShipProduct, because the tip still has to show it once it is taken.
    const auto product = SLGModule->GetShipDataByIndex(IData->shipIndex)->GetProductItems()[IData->propIndex];
    if (SLGModule->RecycleShipProduct(IData->shipIndex, IData->propIndex))
        TipsModule->ShowGetItemTips(product, entity->Position());
    UpdateShipData();
}
void ShipProductUI::OnPointerDownHandle(Ref<PointerEvent> event) {
    PlaySelectItemUIAT::OnPointerDownHandle(event);
    // A press starts a sweep: the flag lies in InputControlModule, so the other products see it
    // too and harvest themselves when the pointer enters them. The release ends it.
    InputControlModule->SetIsHarvestSequence(true);
    HarvestProduce();
}
void ShipProductUI::OnPointEnterHandle(Ref<PointerEvent> event) {
    PlaySelectItemUIAT::OnPointEnterHandle(event);
    if (InputControlModule->IsHarvestSequence()) HarvestProduce();
}
void ShipProductUI::OnPointerUpHandle(Ref<PointerEvent> event) {
    PlaySelectItemUIAT::OnPointerUpHandle(event);
    InputControlModule->SetIsHarvestSequence(false);
}

// ---- the harbour

void ShipPropTipsUI::OnEnable() {
    BaseCellViewUI::OnEnable();
    const auto news = SLGModule->SLGEventCenter;
    Listen(news, SLGEventName::Ship_HarvestCompleted, {this, [this](Ref<ShipDataChangedEvent>) { UpdateShowInfo(); }});
    Listen(news, SLGEventName::Ship_TradeEndAnimEnd, {this, &ShipPropTipsUI::UpdateProductDatas});
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](string) { UpdateFillAllPropBtns(); }});
    Listen(news, SLGEventName::Ship_DataChanged, {this, &ShipPropTipsUI::OnDataChanged});
}
void ShipPropTipsUI::OnDataChanged(Ref<ShipDataChangedEvent>) {
    static constexpr float SecondTap = 0.5f;
    const Action<> uncover{Weak(this), &ShipPropTipsUI::Uncover};
    // The cover lies over the water for half a second after a change, and a new change starts the
    // wait afresh: with changes at 0 and 0.3 seconds, Uncover runs at 0.8.
    waterCover->SetActive(true);
    ::BehaviorActionModule::Instance()->StopWaitDelay(uncover);
    ::BehaviorActionModule::Instance()->WaitDelay(SecondTap, uncover);
    UpdateFillAllPropBtns();
}
bool ShipPropTipsUI::OnUpdateIsActive(bool isOpen) {
    // The harbour must be the chosen view, no evening party may be in its rest state, and at least
    // one ship must want something.
    return BaseCellViewUI::OnUpdateIsActive(isOpen) &&
           InputControlModule->GetCellViewSystem()->IsCellViewType(BuildingViewType::Ships) &&
           !EveningPartyModule->GetIsInRestState() &&
           SLGModule->GetShipDatas().Any([](auto& ship) { return !ship->needItems.IsEmpty(); });
}
void ShipPropTipsUI::OnShow() {
    BaseCellViewUI::OnShow();
    // The number of ships is checked before the pieces are built from it, and only for the
    // player's own harbour.
    if (!SceneBuildModule->isFriendMode) SLGModule->CheckShipsCount();
    UpdateShowInfo();
}
void ShipPropTipsUI::OnClose() {
    BaseCellViewUI::OnClose();
    // The offer would otherwise still be open the next time, bound to an old slot.
    notPropItem->entity->SetActive(false);
}

/// They come when the camera is there.
void ShipPropTipsUI::UpdateShowInfo() {
    // Hides all pieces and has ShowPieces bring them back after the delay. A further call during
    // the wait cancels the first, so that they are built once.
    if (!isOpen) return;
    shipPropTipsContainer.SetActive(false);
    shipTimeUIContainer.SetActive(false);
    shipProductUIContainer->entity->SetActive(false);
    for (auto& piece : {fillAllPropBtn, harvestPropBtn, Ref<Entity>(notPropItem->entity)}) piece->SetActive(false);
    // -1 means that no ship has use for the button.
    fillShip = harvestShip = -1;
    ::BehaviorActionModule::Instance()->StopWaitDelay({Weak(this), &ShipPropTipsUI::ShowPieces});
    ::BehaviorActionModule::Instance()->WaitDelay(1, {Weak(this), &ShipPropTipsUI::ShowPieces});
}
static List<Ref<ShipPropTipsData>> SlotsOnShow(const List<Ref<SceneShips>>& ships) {
    List<Ref<ShipPropTipsData>> slots;
    for (auto& ship : ships) {
        // A ship can want fewer goods than it has places, and no more slots than places are shown.
        const int places = std::min(Modules::SLGModule->GetShipDataByIndex(ship->Index())->needItems.Count(), ShipData::Places);
        for (int i = 0; i < places; ++i) slots.Add(ShipPropTipsData::Of(ship, i));
    }
    return slots;
}
void ShipPropTipsUI::ShowPieces() {
    // The panel may have been closed during the delay.
    if (!isOpen) return;
    const auto ships = ShipsThere();
    shipPropTipsContainer.SetActive(true);
    shipPropTipsContainer.SetDatas(SlotsOnShow(ships));
    // Handed over after SetDatas, when the items for the current slots are there; a click on a
    // slot needs the bubble.
    for (auto& tip : shipPropTipsContainer.Objects()) tip->notPropItem = notPropItem;
    shipTimeUIContainer.SetActive(true);
    shipTimeUIContainer.SetDatas(ships);
    UpdateProductDatas();
}
void ShipPropTipsUI::UpdateProductDatas() {
    if (!isOpen) return;
    shipProductUIContainer->entity->SetActive(true);
    // A visitor gets an empty list, which also clears products left from the player's own harbour.
    shipProductUIContainer->Open(SceneBuildModule->isFriendMode ? List<Ref<ShipPropTipsData>>() : SlotsOnShow(ShipsThere()));
    UpdateFillAllPropBtns();
}
/// Each of the two buttons stands at the last ship that has use for it.
void ShipPropTipsUI::UpdateFillAllPropBtns() {
    // During the delay the products are still hidden, and the buttons have to stay hidden with
    // them.
    if (!isOpen || !shipProductUIContainer->entity->IsActive()) return;
    // Both are searched from scratch, and the highest index wins: if ships 0 and 2 have something
    // to collect, the button stands at ship 2.
    fillShip = harvestShip = -1;
    for (auto& product : shipProductUIContainer->GetListAT())
        if (product->IsShowIcon()) harvestShip = std::max(harvestShip, product->GetIData()->shipIndex);
    for (auto& tip : shipPropTipsContainer.Objects())
        if (tip->shipData && tip->IsCanFillProp()) fillShip = std::max(fillShip, tip->shipData->shipIndex);
    fillAllPropBtn->SetActive(fillShip >= 0);
    harvestPropBtn->SetActive(harvestShip >= 0);
}

// Placed after the frame's updates, so that the pieces do not lag behind the camera and the ships.
void ShipPropTipsUI::LateUpdate() {
    if (!isOpen) return;
    for (auto& tip : shipPropTipsContainer.Objects())
        if (tip && tip->shipData) tip->entity->Position(tip->shipData->Place());
    for (auto& time : shipTimeUIContainer.Objects())
        if (time) time->Follow();
    if (shipProductUIContainer->entity->IsActive())
        for (auto& product : shipProductUIContainer->GetListAT())
            if (product && product->GetIData()) product->entity->Position(product->GetIData()->Place());
    auto harbour = SceneBuildLinkModule->shipsLinkObject;
    // Without a ship at that index the button keeps its place.
    const auto place = [&](const Ref<Entity>& button, int ship) {
        if (auto there = harbour ? harbour->GetShip(ship) : nullptr) button->Position(OnScreen(there->GetFillAllPropBtnAnchor()));
    };
    place(fillAllPropBtn, fillShip);
    place(harvestPropBtn, harvestShip);
}

void ShipPropTipsUI::OnClickFillAllProp() {
    const auto ships = SLGModule->GetShipsToLoad();
    // A copy, so that sorting leaves the order of the container's own items alone.
    auto tips = List(shipPropTipsContainer.Objects());
    // Goods go to the ships in the order given by GetShipsToLoad: with 2 before 0, the slots of
    // ship 2 are filled first. This matters when the bag cannot fill them all.
    tips.SortBy([&](auto& tip) { return ships.IndexOf(tip->shipData->shipIndex); });
    // Tested anew for each slot, as the ones before may have used up the goods: with 5 owned and
    // two slots wanting 3, only the first is filled.
    for (auto& tip : tips)
        if (tip->IsCanFillProp()) tip->OnClickFillProp();
    UpdateFillAllPropBtns();
}
void ShipPropTipsUI::OnClickHarvestProp() {
    for (auto& product : shipProductUIContainer->GetListAT()) product->ClickHarvestProduce();
    // Harvesting leaves less to collect, so the buttons are placed or hidden anew.
    UpdateFillAllPropBtns();
}
