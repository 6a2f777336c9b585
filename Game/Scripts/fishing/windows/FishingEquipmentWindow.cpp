/*
 * Shows the fishing gear on pages chosen by tabs, with the rod, its line, their levels and the
 * parts in the rod's slots. Open selects the page by type, and a tab's change is passed on to the
 * list of pages. ShowInfo finds the shop offers for the current rod and line and stores them; the
 * level panels and upgrade buttons work from these, so it must run first. Equipping or removing an
 * item runs it again. On enabling, a routine also looks whether a lesson is due.
 */
#include "fishing/windows/FishingEquipmentWindow.h"
#include "config/fishing/GearCfg.h"
#include "config/items/ItemCfg.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "fishing/windows/FishingItemWindow.h"
#include "fishing/windows/FishingParts.h"
#include "items/ItemModule.h"
#include "progress/TutorialModule.h"
#include "progress/tutorial/TutorialStateTips.h"
#include "sound/AudioModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(FishingEquipmentTagSelectItemUI, PlaySelectItemUI, equipmentType);
DESCRIBE(FishingEquipmentTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingEquipmentViewSelectItemUI, PlaySelectItemUI, equipmentType);
DESCRIBE(FishingEquipmentViewSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingEquipLevelUpTipSelectItemUI, PlaySelectItemUI, upgradedColor, unUpgradedColor);
DESCRIBE(FishingEquipLevelUpTipSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingEquipmentUIControl, BaseObject, tagSelectUI, viewSelectUI, fishingTempItemSelectUI, fishingRodIcon,
    fishingLineIcon, rodLevelUpIcon, lineLevelUpIcon, rodName, lineName, rodLevelUpValueLabel, rodLevelUpCurrencyLabel,
    lineLevelUpValueLabel, lineLevelUpCurrencyLabel, rodLevelUpSelectUI, lineLevelUpSelectUI, canRodLevelUpGo, rodFullLevelGo,
    canLineLevelUpGo, lineFullLevelGo, SelectTutorialSlot, OnClickRodIcon, OnClickAddTempItem, OnClickRodLine, OnClickAddRodLevel,
    OnClickAddLineLevel);

// ---- the window

void FishingEquipmentWindow::OnShow(FishingEquipmentType type) {
    // A window that is already open keeps its page: the type asked for is then ignored.
    if (IsOpen()) return;
    auto param = New<FishingEquipmentParam>();
    param->equiementType = type;
    Show(param);
}
void FishingEquipmentWindow::OnClosed() {
    WindowOf::OnClosed();
    const string lesson = FishingTutorialStateId::Tutorial_Fishing_Check_Ship;
    // Closing the window is itself a step of this lesson, but it counts only aboard the ship and
    // while the lesson is at its first start.
    if (FishingModule->IsOnShip() && TutorialModule->IsFirstStartTutorial(lesson)) TutorialModule->EnterNextTutorial(lesson);
}

// ---- pages

void FishingEquipmentUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(FishingModule->FishingEvent, FishingEventName::OnEquipItem, {this, [this](Ref<ItemCount>) { ShowInfo(); }});
    Listen(FishingModule->FishingEvent, FishingEventName::OnCancelItem, {this, [this](string) { ShowInfo(); }});
    ShowInfo();
    StartRoutine(CheckTutorial());
}
void FishingEquipmentUIControl::Open(Ref<FishingEquipmentParam> opened) {
    tagSelectUI->OnChangedIndex = {Weak(this), &FishingEquipmentUIControl::OnChangedIndex};
    // The pages are opened before a tab is selected, because OnChangedIndex looks for the matching
    // page in their list.
    viewSelectUI->Open(Action<int>());
    tagSelectUI->Open(Action<int>());
    // A type without a tab gives -1, which max turns into 0, the first tab.
    tagSelectUI->SetSelectIndex(
        std::max(0, tagSelectUI->GetListAT().FindIndex([&](auto& tab) { return tab->equipmentType == opened->equiementType; })));
}
void FishingEquipmentUIControl::OnChangedIndex(Ref<FishingEquipmentTagSelectItemUI> tab) {
    if (!tab) return;
    // Matched by type and not by position, so tabs and pages may stand in different orders. A tab
    // without a page leaves the current one on show.
    const int page = viewSelectUI->GetListAT().FindIndex([&](auto& one) { return one->equipmentType == tab->equipmentType; });
    if (page >= 0) viewSelectUI->SetSelectIndex(page);
    AudioModule->PlayEffect(AudioKey::Fishing_ClickButon);
}
void FishingEquipmentViewSelectUI::OnChangeIndex(Ref<FishingEquipmentViewSelectItemUI> page) {
    GameSelectUIAT::OnChangeIndex(page);
    // Without a chosen page nothing is switched, so the last one stays visible.
    if (page)
        for (auto& one : GetListAT()) one->entity->SetActive(one == page);
}

/// One after the other: first he hears about the page that he sees.
Routine FishingEquipmentUIControl::CheckTutorial() {
    // The hints are collected after this frame and only once. The wait then ends when none of them
    // is showing, at once if there are none.
    co_await NextFrame();    // by now it is there
    co_await Until([hints = FishingEquipmentWindow::Instance()->Asset()->FindComponents<TutorialStateTips>(true)] {
        return !hints.Any([](auto& hint) { return hint->isShowing; });
    });
    const string shipId = FishingShipCfg::Instance()->ConfigList()[0]->ShipId;
    // Having exactly the price is enough: 500 medals will do for a ship that costs 500.
    const bool isRich = FishingShopItemCfg::Instance()->GetData(shipId)->CurrencyValue <= float(FishingModule->GetCurrentMedal());
    if (isRich && !FishingModule->GetUnlockedFishingShips().Contains(shipId))
        TutorialModule->TriggerTutorial(TutorialId::Tutorial_Fishing_BuyShip);
    // Two lessons must not run at once, so the one about animals waits for another opening. This
    // also holds when the ship lesson was already running before.
    if (TutorialModule->CheckIsInTutorial(TutorialId::Tutorial_Fishing_BuyShip)) co_return;
    if (FishingModule->CheckIsCanUnlockAnimalSlot(FishingAnimalSlotCfg::Instance()->ConfigList()[0]->SlotId))
        TutorialModule->TriggerTutorial(TutorialId::Tutorial_Fishing_AnimalHelp);
}

// ---- rod and line

void FishingEquipmentUIControl::ShowInfo() {
    // The list is filled up with nulls to the number of slots: a rod with 3 slots and 1 part gives
    // one filled entry and two empty ones. The entries take null as the sign of an empty slot.
    auto parts = FishingModule->GetFishingRodSlotItems();
    while (parts.Count() < FishingModule->currentRodVO->Slot) parts.Add(nullptr);
    fishingTempItemSelectUI->OpenEach(parts, [](auto& part, auto& entry) {
        entry->itemCount = part;
        entry->emptySlot = !part;
    });
    const auto offers = FishingShopItemCfg::Instance();
    // Both offers must be found before LoadLevelUpPanel, which dereferences them. They are looked
    // up each time because the rod or the line may have changed.
    rodShopVO = offers->FindFishingShopVOByItemId(FishingModule->currentRodVO->RodId);
    lineShopVO = offers->FindFishingShopVOByItemId(FishingModule->GetFishingRodLinks()->lineId);
    fishingRodIcon->sprite = rodShopVO->GetItemVO()->GetIcon();
    rodName->ChangeText(rodShopVO->GetItemVO()->Name);
    // An offer may have no icon; the picture is then left as it is.
    if (auto icon = lineShopVO->GetIcon()) fishingLineIcon->sprite = icon;
    lineName->ChangeText(lineShopVO->ShopItemName);
    LoadLevelUpPanel();
}

// Gathers what differs between rod and line, so that one Load serves both. Apart from the value it
// holds only references, so it is made for the call and must not be kept.
struct FishingEquipmentUIControl::LevelPanel {
    const FishingShopItemVO& offer;
    float value;
    const Ref<FishingEquipLevelUpTipSelectUI>& marks;
    const Ref<Entity>&can, &full;
    const Ref<LocalizationLabel>&valueLabel, &cost;
    const Ref<Image>& currency;
};
void FishingEquipmentUIControl::Load(const LevelPanel& panel) {
    const string& itemId = panel.offer.ShopItemId;
    const bool isFull = FishingModule->IsItemFullLevel(itemId);
    panel.marks->ShowLevel(FishingModule->GetItemLevel(itemId), panel.offer.UpgradeCount);
    panel.valueLabel->ChangeText(panel.value);
    panel.can->SetActive(!isFull);
    panel.full->SetActive(isFull);
    // At the full level there is no next price to ask for, and the part that would show it is
    // hidden.
    if (isFull) return;
    panel.currency->sprite = ItemModule->GetItemIcon(panel.offer.UpgradeCurrencyId);
    panel.cost->ChangeText(FishingModule->GetLevelUpNeedCurrencyCount(itemId));
}
void FishingEquipmentUIControl::LoadLevelUpRodPanel() {
    // Throwing distance is the value shown for the rod, as brokenValue is for the line.
    Load({*rodShopVO, FishingModule->GetFishingEquipmentStatus()->throwDistance, rodLevelUpSelectUI, canRodLevelUpGo,
        rodFullLevelGo, rodLevelUpValueLabel, rodLevelUpCurrencyLabel, rodLevelUpIcon});
}
void FishingEquipmentUIControl::LoadLevelUpLinePanel() {
    Load({*lineShopVO, FishingModule->GetFishingEquipmentStatus()->brokenValue, lineLevelUpSelectUI, canLineLevelUpGo,
        lineFullLevelGo, lineLevelUpValueLabel, lineLevelUpCurrencyLabel, lineLevelUpIcon});
}
void FishingEquipmentUIControl::LoadLevelUpPanel() {
    LoadLevelUpRodPanel();
    LoadLevelUpLinePanel();
}
void FishingEquipmentUIControl::OnClickAddRodLevel() {
    AudioModule->PlayEffect(AudioKey::Fishing_ClickButon);
    // Only a successful upgrade changes what is shown, and then only the rod's half.
    if (FishingModule->LevelUpItem(rodShopVO->ShopItemId, true)) LoadLevelUpRodPanel();
}
void FishingEquipmentUIControl::OnClickAddLineLevel() {
    AudioModule->PlayEffect(AudioKey::Fishing_ClickButon);
    if (FishingModule->LevelUpItem(lineShopVO->ShopItemId, true)) LoadLevelUpLinePanel();
}

void FishingEquipLevelUpTipSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    imageUI->color = IData->isUpgraded ? upgradedColor : unUpgradedColor;
}
void FishingEquipLevelUpTipSelectUI::ShowLevel(int level, int highest) {
    List<Ref<FishingEquipLevelUpTipSelectData>> marks;
    // Levels count from 1: level 2 of 5 gives two marks in the upgraded colour and three in the
    // other. Level 0 leaves them all plain.
    for (int i = 1; i <= highest; ++i) marks.Add(New<FishingEquipLevelUpTipSelectData>())->isUpgraded = i <= level;
    Open(marks);
}

// The same window serves rods, lines and parts; the type in the parameter tells it which to offer.
static void ChooseGear(FishingWindowTypeEnum type) {
    auto param = New<FishingParam>();
    param->type = type;
    FishingItemWindow::Instance()->Show(param);
}
void FishingEquipmentUIControl::SelectTutorialSlot() {
    // Taps the first slot that can be used, just as the player would, and does nothing if there is
    // none.
    if (auto places = fishingTempItemSelectUI->GetInteractableListAT(); !places.IsEmpty()) places[0]->OnClick();
}
void FishingEquipmentUIControl::OnClickRodIcon() { ChooseGear(FishingWindowTypeEnum::Rod); }
void FishingEquipmentUIControl::OnClickAddTempItem() { ChooseGear(FishingWindowTypeEnum::TempItem); }
void FishingEquipmentUIControl::OnClickRodLine() { ChooseGear(FishingWindowTypeEnum::RodLine); }
