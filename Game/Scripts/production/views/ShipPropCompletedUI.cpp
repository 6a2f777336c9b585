/*
 * Shows what can be done at the harbour: bubbles over the ships for goods to load and products to
 * collect, a sign on a ship with products, and labels on berths that are still closed. Events
 * about ships, bag and buildings make the bubbles decide anew whether they are open and rebuild
 * their list from the ship data; camera movement only moves and scales them. Nearly all of it
 * depends on a completed wharf, and what is offered differs between the player's own town and a
 * friend's.
 */
#include "production/views/ShipPropCompletedUI.h"
#include "config/KeyRecords.h"
#include "config/items/ItemCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/ShipData.h"
#include "scene/CameraModule.h"
#include "scene/EveningPartyModule.h"
#include "social/SocialModule.h"
#include "social/chat/ChatModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/grid/CellObject.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/links/SceneBuildLinkShips.h"
#include "town/map/SceneBuildModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(ShipPropCompletedItemUI, BaseObject, icon, productBg, helpingTips, friendHelpInfo);
DESCRIBE(ShipPropCompletedContainer, BaseContainer);
DESCRIBE(ShipPropCompletedUI, BaseBubbleUI, shipPropCompletedContainer);
DESCRIBE(SceneShipsProduceTip, BaseBubbleUI, ship);
DESCRIBE(ShipBuffListUI, BaseCellViewUI);
DESCRIBE(ShipUnlockTipsItemUI, BaseObject, needLevelText, OnClick);
DESCRIBE(ShipUnlockTipsContainer, BaseContainer);
DESCRIBE(ShipUnlockTipsUI, BaseCellViewUI, shipUnlockTipsContainer);

// The building has to stand in the scene and be complete; one still under construction does not
// count.
static bool IsWharfReady() {
    auto wharf = ModuleControl::SceneBuildModule->GetCellObject(BuildingObjectId::Ships);
    return wharf && ModuleControl::PlayerModule->IsBuildingComplete(wharf->GetUId());
}

// ---- over the ships

void ShipPropCompletedItemUI::SetData(const Ref<ShipPropTipsData>& data) {
    shipData = data;
    auto ship = SLGModule->GetShipDataByIndex(data->shipIndex);
    // The same index reads from two lists: the wanted goods when loading, the products when
    // collecting.
    const auto item = data->putIn ? ship->needItems[data->propIndex]->itemCount : ship->GetProductItems()[data->propIndex];
    icon->sprite = ItemCfg::Instance()->GetData(item->ItemId)->GetIcon();
    productBg->SetActive(!data->putIn);
    const auto help = ship->GetPropHelpState(data->propIndex);
    // A good that a friend has brought shows the friend's badge in place of the icon.
    const bool isBrought = data->putIn && help == ShipPropHelpType::ExistHelp;
    icon->entity->SetActive(!isBrought);
    friendHelpInfo->entity->SetActive(isBrought);
    if (isBrought) friendHelpInfo->SetData(ship->GetHelpUserId(data->propIndex));
    helpingTips->SetActive(data->putIn && help == ShipPropHelpType::NeedHelp);
}
void ShipPropCompletedItemUI::Follow(float scale) {
    // The place is worked out anew from the ship's anchor on each call, as both camera and ship
    // can move.
    entity->Position(shipData->Place());
    entity->localScale = Vector3(scale, scale, 1);
}

void ShipPropCompletedUI::OnEnable() {
    BaseBubbleUI::OnEnable();
    const Action<> look{this, &ShipPropCompletedUI::UpdateShowInfoOrActive};
    const Action<Ref<ShipDataChangedEvent>> changed{this, [this](Ref<ShipDataChangedEvent>) { UpdateShowInfoOrActive(); }};
    const auto news = SLGModule->SLGEventCenter;
    Listen(news, SLGEventName::Ship_TradeEndAnimEnd, look);
    Listen(news, SLGEventName::Ship_DataChanged, changed);
    Listen(news, SLGEventName::Ship_HarvestCompleted, changed);
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](string) {
        // A change in the bag cannot open or close the bubble, so only its contents are rebuilt.
        if (IsOpen()) UpdateShowInfo();
    }});
    Listen(PlayerModule->PlayerEvent, PlayerEventName::CompleteBuilding, {this, [this](string) { UpdateShowInfoOrActive(); }});
    // This event goes straight to SocialModule and does not redraw the bubble by itself.
    Listen(ChatModule->ChatEvent, ChatEventName::HelpMessageStateChanged, {SocialModule.Get(), &::SocialModule::CheckShipHelp});
}
bool ShipPropCompletedUI::OnUpdateIsActive(bool isActive) {
    // The evening party's rest state opens it even without a wharf, but UpdateShowInfo then lists
    // no ships.
    return BaseBubbleUI::OnUpdateIsActive(isActive) && (IsWharfReady() || EveningPartyModule->GetIsInRestState());
}
bool ShipPropCompletedUI::IsCanRecycle(const Ref<SceneShips>& ship, int propIndex) const {
    // Products wait until the ship's arrival animation is over, and a visitor never gets to
    // collect them.
    return !SceneBuildModule->isFriendMode && !ship->GetIsPlayingWorkEndAnim() &&
           SLGModule->IsCanRecycleShipProduct(ship->Index(), propIndex);
}
void ShipPropCompletedUI::UpdateShowInfo() {
    BaseBubbleUI::UpdateShowInfo();
    if (!IsOpen()) return;
    List<Ref<ShipPropTipsData>> slots;
    auto harbour = SceneBuildLinkModule->shipsLinkObject;
    // The harbour may not be in the scene yet; the list is then empty, and SetDatas below still
    // clears old bubbles.
    if (harbour && IsWharfReady())
        for (auto& ship : harbour->GetShips()) {
            auto data = SLGModule->GetShipDataByIndex(ship->Index());
            // A ship in the scene without data of its own is skipped by the test inside the loop.
            for (int i = 0; data && i < data->needItems.Count(); ++i) {
                const auto& slot = data->needItems[i];
                const bool isBrought = data->GetPropHelpState(i) == ShipPropHelpType::ExistHelp,
                           isOwned = ItemModule->GetItemCount(slot->itemCount->ItemId) >= slot->itemCount->Count;
                // At home a slot needs enough in the bag or a friend's delivery: wanting 5 with 4
                // owned, it is left out unless a friend has brought it. On a friend's island the
                // visitor must own enough and the host must have asked for it.
                const bool canLoad = !slot->isPuted && (SceneBuildModule->IsFriendMode()
                                                               ? isOwned && SocialModule->HasRequestHelpItem(ship->Index(), i)
                                                               : isOwned || isBrought);
                // If a slot can be loaded it is shown as a good to load, even should it count as
                // collectable too.
                if (canLoad || IsCanRecycle(ship, i)) slots.Add(ShipPropTipsData::Of(ship, i, canLoad));
            }
        }
    shipPropCompletedContainer.SetDatas(slots);
    // New bubbles have no place or size until they are set here.
    UpdateIsFollow();
}
void ShipPropCompletedUI::UpdateIsFollow() {
    BaseBubbleUI::UpdateIsFollow();
    // The bubbles shrink with the camera distance, from full size at 0 to 0.7 at 1; halfway they
    // are at 0.85. The clamp keeps them in that range.
    const float scale = 1 - 0.3f * std::clamp(CameraModule->CameraDistanceLerp(), 0.0f, 1.0f);
    for (auto& item : shipPropCompletedContainer.Objects()) item->Follow(scale);
}

// ---- on a ship

void SceneShipsProduceTip::OnEnable() {
    BaseBubbleUI::OnEnable();
    const Action<Ref<ShipDataChangedEvent>> changed{this, [this](Ref<ShipDataChangedEvent>) { UpdateIsActive(); }};
    const auto news = SLGModule->SLGEventCenter;
    Listen(news, SLGEventName::Ship_TradeEndAnimEnd, {this, &SceneShipsProduceTip::UpdateIsActive});
    Listen(news, SLGEventName::Ship_StartTrade, changed);
    Listen(news, SLGEventName::Ship_HarvestCompleted, changed);
}
bool SceneShipsProduceTip::OnUpdateIsActive(bool isActive) {
    // The ship is tested first because the later conditions use it.
    return ship && IsWharfReady() && !SceneBuildModule->isFriendMode && !ship->GetIsPlayingWorkEndAnim() &&
           SLGModule->IsCanRecycleByShipIndex(ship->Index()) && BaseBubbleUI::OnUpdateIsActive(isActive);
}

bool ShipBuffListUI::OnUpdateIsActive(bool isOpen) {
    return BaseCellViewUI::OnUpdateIsActive(isOpen) && BuildingNow::GetCellViewSystem()->IsCellViewType(BuildingViewType::Ships);
}

// ---- closed berths

static int ComfortFor(int berth) { return GlobalSettingCfg::Instance()->GetGlobalSettingData()->UnlockShipLevels[berth]; }

// The berth number is kept because both Follow and a click look things up by it later.
void ShipUnlockTipsItemUI::SetData(int berth) {
    index = berth;
    needLevelText->ChangeText(ComfortFor(berth));
    Follow();
}
void ShipUnlockTipsItemUI::Follow() {
    auto harbour = SceneBuildLinkModule->shipsLinkObject;
    // If the berth is not in the scene, the label stays where it was.
    if (auto berth = harbour ? harbour->GetShip(index) : nullptr)
        entity->Position(CameraModule->WorldToCanvasPoint(berth->entity->Position()));
}
void ShipUnlockTipsItemUI::OnClick() { TopMiddleMessage::Show(Format(Localized("需要{0}宜居度解锁"), ComfortFor(index))); }

bool ShipUnlockTipsUI::OnUpdateIsActive(bool isOpen) {
    auto chosen = SelectCellObject();
    return BaseCellViewUI::OnUpdateIsActive(isOpen) && chosen && chosen->buildingObjectId == BuildingObjectId::Ships &&
           IsWharfReady();
}
void ShipUnlockTipsUI::OnShow() {
    BaseCellViewUI::OnShow();
    if (SceneBuildModule->isFriendMode) return;
    List<int> closed;
    const int comfort = PlayerModule->GetLivability(),
              berths = GlobalSettingCfg::Instance()->GetGlobalSettingData()->UnlockShipLevels.Count();
    for (int i = 0; i < berths; ++i)
        if (ComfortFor(i) > comfort) closed.Add(i);
    shipUnlockTipsContainer.SetDatas(closed);
}
// Done after the frame's updates, so that the labels match where the camera has ended up.
void ShipUnlockTipsUI::LateUpdate() {
    if (isOpen)
        for (auto& tip : shipUnlockTipsContainer.Objects()) tip->Follow();
}
