/*
 * Keeps three parts of the fishing screen up to date: the errand, the row of chests and the count
 * on the basket's button. They listen to FishingModule's events and read the current values from
 * the modules again each time, keeping no counts of their own. The row of chests hides while
 * fishing goes on, and UpdateData brings it back for a moment when the chests change.
 */
#include "fishing/windows/FishingHudLists.h"
#include "config/fishing/FishCfg.h"
#include "config/fishing/FishingQuestCfg.h"
#include "config/items/ItemCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "resources/Resources.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(FishingQuestSelectItemUI, PlaySelectItemUI, countLabel, doneColor, usualColor);
DESCRIBE(FishingQuestSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingChestSelectItemUI, PlaySelectItemUI, getItemTipTargetUI);
DESCRIBE(FishingChestSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingChestSlotUI, BaseObject, fishingChestSelectUI, child, onShowTween);
DESCRIBE(FishingGetItemButtonTips, GetItemTipTargetUI, constantProgressLabel);

// ---- the errand

void FishingQuestSelectItemUI::OnEnable() {
    PlaySelectItemUIAT::OnEnable();
    Listen(FishingModule->FishingEvent, FishingEventName::OnQuestChanged, {this, [this](string) { Show(); }});
}
void FishingQuestSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    Show();
}
void FishingQuestSelectItemUI::Show() {
    // The event can come before the entry has been given its data.
    if (!IData) return;
    const auto quest = FishingQuestCfg::Instance()->GetData(IData->questId);
    string verb;
    int count = 0;
    // Things to buy are counted by what is owned now, so the number can fall again. Types other
    // than these two leave the labels as they were.
    if (quest->GetType() == FishingQuestType::BuyItem) {
        const auto item = ItemModule->GetItemVO(quest->GetId());
        SetData(item->Name, item->GetIcon());
        verb = Localized("拥有");
        count = ItemModule->GetItemCount(quest->GetId());
    } else if (quest->GetType() == FishingQuestType::HookFish) {
        const auto fish = FishUnitCfg::Instance()->GetData(quest->GetId());
        SetData(fish->FishUnitName, fish->GetIcon());
        verb = Localized("捕获");
        // Counted under the errand's id and not the fish's, so catches for another errand don't
        // add to this one.
        count = BaseModule::FishingDiskData()->GetQuestFishCount(quest->QuestId);
    } else return;
    countLabel->ChangeText(Format(Localized("{0}（{1}/{2}）"), verb, count, quest->GetCount()));
    countLabel->ChangeColor(count == quest->GetCount() ? doneColor : usualColor);
}

// ---- chests

void FishingChestSlotUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(FishingModule->FishingEvent, FishingEventName::OnChestChanged, {this, &FishingChestSlotUI::UpdateData});
    Listen(FishingModule->FishingEvent, FishingEventName::OnStartFishing_UI, {this, [this] { child->SetActive(false); }});
    Listen(FishingModule->FishingEvent, FishingEventName::OnEndFishing_UI, {this, &FishingChestSlotUI::ShowAll});
    ShowAll();
}
void FishingChestSlotUI::ShowAll() {
    // A ShowBriefly still waiting would otherwise hide the row again after fishing has ended. The
    // tween is then set to its end, so the row stands in place at once.
    showing.Stop();
    onShowTween->Stop();
    onShowTween->SetupToEnd();
    child->SetActive(true);
    FillList(false);
}
void FishingChestSlotUI::UpdateData(bool isNew) {
    // Goes first because it can switch the row on, and the next line fills only a row that is on.
    SetTween();
    if (child->IsActive()) FillList(isNew);    // else it is filled when it shows again
}
void FishingChestSlotUI::FillList(bool isNew) {
    const auto& chests = FishingModule->GetChests();
    int place = 0;
    fishingChestSelectUI->OpenEach(chests, [&](auto& chestId, auto& entry) {
        entry->chestId = chestId;
        // Marks the last chest alone, and only for a new one: of three chests, the third. The
        // place is counted just when isNew holds, as it isn't needed otherwise.
        entry->isNewGet = isNew && ++place == chests.Count();
    });
}
void FishingChestSlotUI::SetTween() {
    if (!FishingModule->IsInFishing()) return;
    // A second chest starts the time anew. If the first routine went on, it would hide the row too
    // early.
    showing.Stop();
    showing = StartRoutine(ShowBriefly());
}
Routine FishingChestSlotUI::ShowBriefly() {
    child->SetActive(true);
    onShowTween->PlayForward(true);
    co_await Seconds(2.25f);
    // If fishing has ended during the wait, the row is meant to stay.
    if (!FishingModule->IsInFishing()) co_return;
    onShowTween->PlayReverse();
    // Leaves the tween time to run back before the row is switched off, about 2.5 seconds after it
    // appeared.
    co_await Seconds(0.25f);
    child->SetActive(false);
}

void FishingChestSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    // A new chest starts from the beginning of its tween; the others are left as they stand.
    if (IData->isNewGet) getItemTipTargetUI->tweener->SetupToBeginning();
    // Tells the places in the row apart by number, counted from 1.
    getItemTipTargetUI->SetPathExtension(Text(index + 1));
    const auto icon = Load<Sprite>("Icon/Fishing/" + IData->chestId);
    // A chest without a picture of its own gets the icon of a wrapped item.
    SetData(icon ? icon : ItemCfg::Wrapped()->GetIcon());
}
void FishingChestSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    FishingModule->OnOpenChest(IData->chestId);
}

// ---- the basket's button

void FishingGetItemButtonTips::OnEnable() {
    GetItemTipTargetUI::OnEnable();
    Listen(FishingModule->FishingEvent, FishingEventName::OnRemoveStorageFish, {this, &FishingGetItemButtonTips::ShowCount});
    Listen(
        FishingModule->FishingEvent, FishingEventName::OnInitShip, {this, [this](string) { ShowCount(); }});    // it carries some
    Listen(FishingModule->FishingEvent, FishingEventName::OnBackToGround, {this, &FishingGetItemButtonTips::ShowCount});
    ShowCount();
}
// None of the events above is for a fish being added, so the count is read again when something
// arrives at the button.
void FishingGetItemButtonTips::OnShowTip(string arrived) {
    GetItemTipTargetUI::OnShowTip(arrived);
    ShowCount();
}
void FishingGetItemButtonTips::ShowCount() {
    constantProgressLabel->ChangeText(
        Format("{0}/{1}", FishingModule->GetStorageFishCounts(), FishingModule->GetMaxStorageCount()));
}
