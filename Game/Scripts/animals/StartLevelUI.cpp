/*
 * Runs the page on which a friend gains stars. UpdateUiInfo fills everything from the current
 * AnimData: the row of stars, the cost cells, the comparison of values and the talent text. The
 * page switches between a summary and an upgrade panel, and selecting a star changes the title and
 * description. Confirming checks the cost cells, lets AnimalModule do the upgrade, and redraws the
 * page one frame later. The cells are also refreshed whenever the item module reports a change,
 * since the confirm step relies on what they last stored.
 */
#include "animals/StartLevelUI.h"
#include "animals/AnimData.h"
#include "animals/AnimalInfoLevelUpWindow.h"
#include "animals/AnimalModule.h"
#include "animals/TalentDescPanel.h"
#include "config/animals/AnimalStarLevelUpCfg.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Sprite.h"
#include "items/DetailItemWindow.h"
#include "items/ItemModule.h"
#include "sound/AudioModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIColorSettings.h"
#include "ui/widgets/IdUnlockBtn.h"

DESCRIBE(ConsumeItem, BaseObject, itemIcon, (process), text, ClickItem);
DESCRIBE(LevelUpAttributePoints, BaseObject, originalValue, newValue);
DESCRIBE(StartLevel, AnimalInfoWindowSelectItemUI, ThreeValueLevelUpDesc, powerLevelUpDesc, speedLevelUpDesc, skillLevelUpDesc,
    productivityLevelUpDesc);
DESCRIBE(StarClickSelectItemUI, PlaySelectItemUI, starImage, activeColor, unActiveColor, canUpgrade);
DESCRIBE(StarClickSelectUI, BaseGameSelectUIAT);
DESCRIBE(StartLevelUI, AnimalInfoWindowSelectItemUI, starClickSelectUI, titleLabel, descLabel2, nextStarLabel, startLevelUpBtn,
    maxStarLevelPrompt, summaryPanel, upgradePanel, consumeItem, talentDescPanel, comparison, starUpBtnMask, OnClickOpen,
    OnClickClose, ClickConfirmStartLevelUpBtn);

// ---- what a star costs

void ConsumeItem::SetInfo(const Ref<Sprite>& icon, const string& itemId, int needCount) {
    const int owned = ItemModule->GetItemCount(itemId);
    ItemId = itemId;
    itemIcon->sprite = icon;
    text->ChangeText(Format("{0}/{1}", owned, needCount));
    // The bar is optional. A need of 0 is raised to 1 here so that nothing is divided by zero;
    // owning 3 of 4 shows "3/4", fills the bar to 0.75 and leaves isEnoughItem false.
    if (process) process->Fill(float(owned) / float(std::max(needCount, 1)));
    isEnoughItem = owned >= needCount;
    text->ChangeColor(UIColorSettings::Instance()->GetColor(isEnoughItem ? UIColorType::Confirm : UIColorType::Warning));
    isActive = true;
    entity->SetActive(true);
}
// isEnoughItem keeps its last value here, so it means something only while isActive is true.
void ConsumeItem::Hide() {
    isActive = false;
    entity->SetActive(false);
}
void ConsumeItem::ClickItem() { DetailItemWindow::ShowItem(ItemId); }

// ---- now and then

void LevelUpAttributePoints::SetValueData(const string& ownerText, const string& newText) {
    originalValue->ChangeText(ownerText);
    newValue->ChangeText(newText);
}
void StartLevel::UpdateUiInfo() {
    const auto animal = AnimalData();
    // At the last star there is no next one to compare with, so the labels keep what they showed
    // before.
    if (!animal || animal->starLevelUPCount >= animal->maxStarLevel()) return;
    const int next = animal->starLevelUPCount + 1;
    const int power = animal->GetPowerByLevelAndStarLevel(-1, next), speed = animal->GetSpeedByLevelAndStarLevel(-1, next),
              skill = animal->GetSkillByLevelAndStarLevel(-1, next);
    // The first line is the mean of the three values. For the next star this is whole-number
    // division: 10, 10 and 12 add up to 32 and show as 10.
    ThreeValueLevelUpDesc->SetValueData(
        Text((animal->GetPower() + animal->GetSpeed() + animal->GetSkill()) / 3), Text((power + speed + skill) / 3));
    powerLevelUpDesc->SetValueData(Text(animal->GetPower()), Text(power));
    speedLevelUpDesc->SetValueData(Text(animal->GetSpeed()), Text(speed));
    skillLevelUpDesc->SetValueData(Text(animal->GetSkill()), Text(skill));
    productivityLevelUpDesc->SetValueData(Text(animal->GetProduce()), Text(animal->GetProduceByLevelAndStarLevel(-1, next)));
}

// ---- his stars

void StarClickSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const int stars = IData->animalData->starLevelUPCount;
    // Entry 0 is no star: it gets the talent's icon and no tint. With 2 stars, entries 1 and 2
    // take activeColor, 3 to 5 take unActiveColor, and canUpgrade shows on 3 alone.
    if (IData->starIndex > 0) starImage->color = IData->starIndex <= stars ? activeColor : unActiveColor;
    else starImage->sprite = IData->animalData->AnimalInfoVO()->GetTalentIcon();
    const auto talent = IData->animalData->GetAnimalTalentData(IData->starIndex);
    SetData(talent ? talent->TalentName : string());
    canUpgrade->SetActive(IData->starIndex == stars + 1);
}

// Like IsUnlocked, this reads AnimalData() without a check, so a friend must be set before either
// is called.
bool StartLevelUI::IsMax() const { return AnimalData()->starLevelUPCount >= AnimalData()->maxStarLevel(); }
bool StartLevelUI::IsUnlocked() const { return AnimalModule->CheckIsUnlockAnimal(AnimalData()->npcUnit); }

void StartLevelUI::OnEnable() {
    AnimalInfoWindowSelectItemUI::OnEnable();
    // Items can change while no friend is set, and UpdateConsumeItems needs one, hence the check.
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](string) {
        if (AnimalData()) UpdateConsumeItems();
    }});
    InitPanel();
}
void StartLevelUI::ShowPanel(bool isUpgrading) {
    summaryPanel->SetActive(!isUpgrading);
    upgradePanel->SetActive(isUpgrading);
}
void StartLevelUI::UpdateConsumeItems() {
    // The price is looked up by the stars he has now, not by the one to be lit. At the maximum the
    // list is empty, which hides every cell; with two costs and three cells, only the third is
    // hidden.
    const auto costs = IsMax() ? List<Ref<ItemCount>>()
                               : AnimalModule->GetAnimStarLevelUPDepletion(AnimalData()->npcUnit, AnimalData()->starLevelUPCount);
    for (int i = 0; i < consumeItem.Count(); ++i) {
        if (i < costs.Count()) consumeItem[i]->SetInfo(costs[i]->GetIcon(), costs[i]->ItemId, costs[i]->Count);
        else consumeItem[i]->Hide();
    }
}
void StartLevelUI::UpdateUiInfo() {
    const auto animal = AnimalData();
    if (!animal) return;
    AnimalInfoWindow::Instance()->CheckStarLevel();
    const bool isMax = IsMax(), isUnlock = IsUnlocked();
    List<int> stars;
    // Six entries whatever maxStarLevel says: 0 for the start and 1 to 5 for the stars.
    for (int i = 0; i <= 5; ++i) stars.Add(i);
    // The handler is in place before a selection is set below, so that the change can reach the
    // title and description.
    starClickSelectUI->OnChangedSelectHandle = {Weak(this), &StartLevelUI::OnStarClickSelectDataChanged};
    starClickSelectUI->OpenEach(stars, [&](int index, const Ref<StarClickSelectData>& entry) {
        entry->animalData = animal;
        entry->starIndex = index;
    });
    // Selects the star to be lit next, held at the maximum: 2 stars select 3, while 5 of 5 select
    // 5 and not 6.
    starClickSelectUI->SetSelectIndex(std::min(animal->starLevelUPCount + 1, animal->maxStarLevel()));
    startLevelUpBtn->SetActive(!isMax);
    maxStarLevelPrompt->SetActive(isMax);
    UpdateConsumeItems();
    comparison->UpdateUiInfo();
    talentDescPanel->SetData(animal, false);
    // The button is locked for either of two reasons, but the message names one; being at the
    // maximum takes precedence over not being unlocked.
    starUpBtnMask->InitLockState(isMax || !isUnlock,
        {Weak(this),
            [animal, isMax] { TopMiddleMessage::Show(animal->animalName() + Localized(isMax ? "已满星" : "尚未解锁")); }},
        Action<>());
}
void StartLevelUI::OnStarClickSelectDataChanged(int index) {
    // A negative index counts as no selection. Without a talent the former title and description
    // stay.
    const auto talent = index < 0 ? nullptr : AnimalData()->GetAnimalTalentData(index);
    if (!talent) return;
    titleLabel->ChangeText(talent->TalentName);
    descLabel2->ChangeText(talent->TalentDesc);
}

void StartLevelUI::OnClickOpen() {
    AudioModule->PlayEffect(AudioKey::Effect_ClickAnimal);
    if (!IsUnlocked()) return TopMiddleMessage::Show("尚未解锁");
    ShowPanel(true);
    ShowNextStar();
}
// The next index is not capped here, so this is meant for a friend below the maximum. UpdateUiInfo
// hides startLevelUpBtn at the last star, and the confirm step closes the panel instead of coming
// here.
void StartLevelUI::ShowNextStar() {
    const int next = AnimalData()->starLevelUPCount + 1;
    nextStarLabel->ChangeText(Format(Localized("点亮第{0}颗星"), next));
    starClickSelectUI->SetSelectIndex(next);
}
void StartLevelUI::OnClickClose() {
    AudioModule->PlayEffect(AudioKey::CloseWindow);
    ShowPanel(false);
    // Goes back from the star on offer to the last one lit, or to entry 0 if he has none.
    starClickSelectUI->SetSelectIndex(AnimalData()->starLevelUPCount);
}
void StartLevelUI::ClickConfirmStartLevelUpBtn() {
    const auto animal = AnimalData();
    if (IsMax() || !IsUnlocked()) return;
    // Hidden cells are passed over because their isEnoughItem may date from an earlier price.
    if (consumeItem.Any([](auto& item) { return item->isActive && !item->isEnoughItem; })) {
        AudioModule->PlayEffect(AudioKey::AnimalSelect_TeamFull);
        return TopMiddleMessage::Show("资源不足，无法升星");
    }
    // The count is kept because success is read from it afterwards: if it has not moved, there is
    // no sound and no window.
    const int stars = animal->starLevelUPCount;
    AnimalModule->LevelUpStarLevel(animal->npcUnit, stars);
    if (animal->starLevelUPCount == stars) return;    // the cells had not yet heard that something is gone
    AudioModule->PlayEffect(AudioKey::Effect_StarLevelUp);
    AnimalInfoLevelUpWindow::ShowStar(animal);
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), [this] {    // not within the tap: its button may be locked now
        // The page may have been closed during that frame, and then there is nothing to redraw.
        if (!IsActiveAndEnabled()) return;
        UpdateUiInfo();
        // Going from 4 to 5 of 5 stars ends here, back in the summary. Below that, the upgrade
        // panel stays open and moves on to the next star.
        if (IsMax()) return OnClickClose();
        ShowNextStar();
    }});
}
