/*
 * Lists the fish in storage and lets the player put one of them on the hook. Open fills the list,
 * each entry looks up its own config row by fish id, and the choice goes to FishingModule. The
 * window closes on the tap itself, and also when the module reports a change of bait.
 */
#include "fishing/windows/FishingBaitWindow.h"
#include "config/fishing/FishCfg.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "localization/LocalizationManager.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/widgets/IdUnlockBtn.h"
#include "ui/widgets/ItemIconBuildUIContainer.h"

DESCRIBE(FishingBaitFishUnitSelectItemUI, PlaySelectItemUI, carryCountLabel, typeLabel, typeStars, turnToBaitBtnMask,
    OnClickUseAsLure);
DESCRIBE(FishingBaitFishUnitSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingBaitUIControl, BaseObject, selectUI, storageCountLabel, emptyTipLabel);

void FishingBaitUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(FishingModule->FishingEvent, FishingEventName::OnChangeFishToBait,
        {this, [](Ref<FishUnit>) { FishingBaitWindow::Instance()->Close(false); }});
}
void FishingBaitUIControl::Open() {
    auto fishes = FishingModule->GetStorageFishes();
    // Grouped by the number of the fish type, lowest first. The row is looked up for each
    // comparison key, so each stored id needs one in the config.
    fishes.SortBy([](auto& fish) { return int(FishUnitCfg::Instance()->GetData(fish->fishId)->FishType); });
    selectUI->OpenEach(fishes, [](auto& fish, auto& entry) { entry->fishId = fish->fishId; });
    storageCountLabel->ChangeText(
        Format(Localized("仓库容量：{0}/{1}"), FishingModule->GetStorageFishCounts(), FishingModule->GetMaxStorageCount()));
    emptyTipLabel->SetActive(fishes.IsEmpty());
}

void FishingBaitFishUnitSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto fish = FishUnitCfg::Instance()->GetData(IData->fishId);
    SetData(fish->FishUnitName, fish->GetIcon());
    carryCountLabel->ChangeText(Format(Localized("拥有：{0}"), FishingModule->GetStorageFishCount(IData->fishId)));
    typeStars->Build(fish->RarityLevel);
    typeLabel->ChangeText(fish->GetFishTypeDesc());
    // The lock is the negated permission: a kind that may not become bait gets the locked state,
    // and with it the message as its action.
    turnToBaitBtnMask->InitLockState(!FishingModule->GetIsHookedFishCanTurnToBait(IData->fishId),
        {nullptr, [] { TopMiddleMessage::Show("大型鱼不能被制作诱饵"); }}, Action<>());
}
void FishingBaitFishUnitSelectItemUI::OnClickUseAsLure() {
    // The first tap starts to close the window, and a later one must not change the hook again.
    if (!IsActiveAndEnabled()) return;    // a second tap
    FishingModule->ChangeHookStateInBaitWindow(IData->fishId);
    FishingBaitWindow::Instance()->Close();
}
