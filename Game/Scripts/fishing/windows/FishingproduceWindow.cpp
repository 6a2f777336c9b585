/*
 * Lets the player scatter bait into the sea and shows which fish it may draw. The control fills
 * four lists: the baits he has, the fish that like the chosen one, the baits already scattered,
 * and the fish that may come for those. Choosing a bait leads to OnProduceSelect, which fills the
 * details; scattering and taking back go through the fishing module, whose counts the entries read
 * when they load. A change of items refreshes both halves, so the lists are rebuilt rather than
 * patched.
 */
#include "fishing/windows/FishingproduceWindow.h"
#include "config/fishing/FishCfg.h"
#include "fishing/FishingModule.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(FishingProduceSelectItemUI, PlaySelectItemUI, count);
DESCRIBE(FishingProduceSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingProduceLinkFishSelectItemUI, PlaySelectItemUI, odds);
DESCRIBE(FishingProduceLinkFishSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingProduceResultSelectItemUI, PlaySelectItemUI);
DESCRIBE(FishingProduceResultSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingProduceLinkFishResultSelectItemUI, PlaySelectItemUI, odds, appearDistance);
DESCRIBE(FishingProduceLinkFishResultSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingProduceUIControl, BaseObject, fishingProduceSelectUI, linkFishSelectUI, resultSelectUI, resultFishSelectUI,
    produceIcon, produceDesc, noBaitTip, OnClickEquipBaitGroup, OnClickStart);

// The id needs a row in the table, since callers use the result at once. They pass ids that come
// from the table itself or from the scattered baits.
static Ref<FishingProduceVO> BaitRow(const string& itemId) { return FishingProduceCfg::Instance()->GetData(itemId); }
// The odds are a fraction: 0.25 stands for 25 per cent.
static string PercentOf(float odds) { return Text(odds * 100) + "%"; }

// ---- entries

void FishingProduceSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto item = ItemModule->GetItemVO(IData->itemId);
    SetData(item->Name, item->GetIcon());
    count->ChangeText(Format("x{0}", ItemModule->GetItemCount(IData->itemId)));
}
void FishingProduceLinkFishSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto fish = FishUnitCfg::Instance()->GetData(IData->fishId);
    SetData(fish->FishUnitName, fish->GetIcon());
    odds->ChangeText(PercentOf(IData->odds));
}
void FishingProduceResultSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    // The place of the name holds the number scattered, not the name of the bait.
    SetData(Text(FishingModule->GetBaitProduceCount(IData->itemId)), ItemModule->GetItemIcon(IData->itemId));
}
void FishingProduceResultSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    // Copied, because adding the item may refresh the lists and give this entry other data while
    // the click is still running.
    const string itemId = IData->itemId;
    if (!FishingModule->GetBaitProduceCount(itemId)) return;    // a second tap
    // Taken out of the water before it is added to the items, so that a refresh set off by AddItem
    // already counts one less there.
    FishingModule->RemoveBaitGroup(itemId, 1);
    ItemModule->AddItem(itemId, 1, CurrencySourceType::FishingReward, {});
}
void FishingProduceLinkFishResultSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto fish = FishUnitCfg::Instance()->GetData(IData->linkFishId);
    const int baits = IData->baitCount;
    SetData(fish->FishUnitName, fish->GetIcon());
    odds->ChangeText(PercentOf(IData->odds));
    // The more of one bait, the nearer the fish. The tests run upwards, so each names just its
    // upper end: 3 fails the first two and passes the third, fairly far, while 6 or more falls
    // through to very near. None leaves the label blank.
    appearDistance->ChangeText(baits < 1   ? string()
                               : baits < 2 ? Localized("很远")
                               : baits < 4 ? Localized("较远")
                               : baits < 6 ? Localized("附近")
                                           : Localized("很近"));
}

// ---- what he has

void FishingProduceUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](string) {
        RefreshProduceList();
        RefreshResultInfo();
    }});
    // Connected before the first refresh, whose selection has to reach OnProduceSelect for the
    // details to be filled.
    fishingProduceSelectUI->OnChangedIndex = {Weak(this), &FishingProduceUIControl::OnProduceSelect};
    fishingProduceSelectUI->selectIndex = 0;
    RefreshProduceList();
    RefreshResultInfo();
}
void FishingProduceUIControl::RefreshProduceList() {
    const auto baits =
        FishingProduceCfg::Instance()->ConfigList().Where([](auto& bait) { return ItemModule->HasItem(bait->ItemId); });
    // The choice follows the bait, not its place. If the third of three is chosen and the first
    // runs out, it is found at 1 and stays chosen; if it runs out itself, FindIndex gives -1 and
    // the first takes over.
    const int place =
        std::max(0, baits.FindIndex([this](auto& bait) { return bait->ItemId == chosen; }));    // others may have gone
    fishingProduceSelectUI->OpenEach(baits, [](auto& bait, auto& entry) { entry->itemId = bait->ItemId; });
    noBaitTip->SetActive(baits.IsEmpty());
    // Without baits there is no index to select, so the details are cleared by a direct call with
    // no item.
    if (baits.IsEmpty()) OnProduceSelect(nullptr);
    else fishingProduceSelectUI->SetSelectIndex(place);
}
void FishingProduceUIControl::OnProduceSelect(Ref<FishingProduceSelectItemUI> item) {
    chosen = item ? item->GetIData()->itemId : string();
    produceIcon->entity->SetActive(bool(item));
    produceDesc->ChangeText(item ? BaitRow(chosen)->Description : string());
    if (item) produceIcon->sprite = ItemModule->GetItemIcon(chosen);
    // With no item an empty list is opened, so that the fish of the last bait do not stay on show.
    linkFishSelectUI->OpenEach(item ? BaitRow(chosen)->LinkFish : List<Ref<BaitLinkFish>>(), [](auto& guest, auto& entry) {
        entry->fishId = guest->fishId;
        entry->odds = guest->odds;
    });
}
void FishingProduceUIControl::OnClickEquipBaitGroup() {
    // Empty when he has no bait, and then there is nothing to scatter.
    if (chosen.empty()) return;
    FishingModule->AddBaitGroup(chosen, 1);
    RefreshResultInfo();
    RefreshProduceList();
}

// ---- what lies in the water

void FishingProduceUIControl::RefreshResultInfo() {
    const auto baits = FishingModule->GetBaitGroups();
    resultSelectUI->OpenEach(baits, [](auto& itemId, auto& entry) { entry->itemId = itemId; });
    // One entry for each pair of bait and fish, not merged: a fish that likes two scattered baits
    // appears twice, with the odds and nearness of each.
    List<Ref<FishingProduceLinkFishResultSelectData>> guests;
    for (auto& itemId : baits)
        for (auto& guest : BaitRow(itemId)->LinkFish) {
            auto entry = guests.Add(New<FishingProduceLinkFishResultSelectData>());
            entry->produceId = itemId;
            entry->linkFishId = guest->fishId;
            entry->baitCount = FishingModule->GetBaitProduceCount(itemId);
            entry->odds = guest->odds;
        }
    resultFishSelectUI->Open(guests);
}
void FishingProduceUIControl::OnClickStart() {
    // With nothing scattered a hint appears and the window stays open, so that he can still
    // choose.
    if (FishingModule->GetBaitGroups().IsEmpty())
        return TopMiddleMessage::Show(Localized("先撒一点鱼饵吧。", "UI_Fishing_ThrowFirst"));
    FishingproduceWindow::Instance()->Close();
    FishingModule->PushBait();
}
