/*
 * Runs the page where an animal is fed for levels and advanced to its next stage. Biscuit cells
 * hold the chosen counts and call back to the page, which sums them into addExpShowCount, prices
 * them and previews the result on a copy of the animal. Confirming pays, adds the experience and
 * then starts the flights; the landing of the first leads to OnFed, which redraws the page. While
 * a cell flies, IsLock holds back automatic choice, confirming and going back.
 */
#include "animals/AnimalCultivateUI.h"
#include "animals/AnimData.h"
#include "animals/AnimalInfoLevelUpWindow.h"
#include "animals/AnimalModule.h"
#include "animals/FriendFigure.h"
#include "config/settings/GlobalSettingCfg.h"
#include "core/Fresh.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Particles.h"
#include "graphics/Sprite.h"
#include "items/DetailItemWindow.h"
#include "items/ItemModule.h"
#include "progress/GameStatisticsModule.h"
#include "sound/AudioModule.h"
#include "tasks/TaskModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIColorSettings.h"
#include "ui/UIExtensionModule.h"
#include "ui/widgets/IdUnlockBtn.h"

DESCRIBE(CostExpItemUI, BaseObject, itemIcon, flyingIcon, showCount, addExpShowList, burstEffect, trailEffect, startTween,
    ClickBiscuit, ClickResetExp);
DESCRIBE(CostExpItemUIContainer, BaseContainer);
DESCRIBE(AnimalAdvancedItem, BaseObject, itemIcon, itemCount, ClickItem);
DESCRIBE(AnimalAdvancedItemContainer, BaseContainer);
DESCRIBE(AnimalCultivateUI, BaseObject, levelValue, currentExpValue, levelUpExpValue, addExp_LevelValue, addExp_ExpValue,
    addExpItemNeedCoinLabel, advancedTip, cannotAdvanceTipLabel, animalAdvancedBtnLabel, expProgress, addExp_Progress, threeUI,
    produceUI, vitalityUI, powerUI, speedUI, skillUI, costExpItemUIContainer, animalAdvancedItemContainer, advancedBtnMask,
    levelUpBtnMask, addExpShowList, addLevelShowList, initShowList, upgradeShowList, advancedBtn, convertBtn, cannotAdvanceTip,
    addExpItemNeedCoinPanel, advancedShow, normalShow, learned, ClickFeed, OnClickBack, ClickAutoSelectItemCount,
    ClickAddExpConfirm, ClickAdvanced, OnClickCannotAdvanceBtn, ClickAttributesUpBtn);
DESCRIBE(AnimalBaseInfoUI, AnimalInfoWindowSelectItemUI, animalCultivateUI);

using Type = AnimalAttributeType;

static Ref<AnimalGlobalData> Rules() { return AnimData::GetAnimalGlobalData(); }
static void ShowAll(const List<Ref<Entity>>& objects, bool isShown) {
    for (auto& object : objects) object->SetActive(isShown);
}
static void ShowRequired(const List<Ref<ItemCount>>& missing, const Action<>& onClose = {}) {
    auto data = New<RequiredItemOpenData>();
    data->needProp = missing;
    data->onClose = onClose;
    ModuleControl::ItemModule->ShowRequiredItemWindow(data);
}

// ---- biscuits

void CostExpItemUI::OnDisable() {
    BaseObject::OnDisable();
    // A flight cut off by hiding loses its callbacks before it is stopped, so stopping cannot
    // report a landing. The page does not wait for one: its own OnDisable clears isPlayingEffect.
    if (!std::exchange(isFlying, false)) return;
    startTween->RemoveAllOnFinished();
    startTween->Stop(true);
}
void CostExpItemUI::SetData(const Ref<CostExpItemData>& data) {
    itemId = data->itemId;
    animalData = data->animalData;
    GetAddAllItemExp = data->GetAddAllItemExp;
    OnSelectItemCountChange = data->OnSelectItemCountChange;
    itemIcon->sprite = flyingIcon->sprite = ItemModule->GetItemIcon(itemId);
    SetSelectItemCount(0);
}
int CostExpItemUI::GetAddItemExp() const { return Rules()->GetAddItemExp(itemId); }
int CostExpItemUI::MaxItemCount() const { return ItemModule->GetItemCount(itemId); }
// Does not tell the page. Whoever changes a count calls OnSelectItemCountChange afterwards, which
// lets Choose set many cells and have the sums made once.
void CostExpItemUI::SetSelectItemCount(int count) {
    selectItemCount = count;
    UpdateShowCount();
}
void CostExpItemUI::UpdateShowCount() {
    showCount->ChangeText(Format("{0}/{1}", selectItemCount, MaxItemCount()));
    ShowAll(addExpShowList, selectItemCount > 0);
}
/// The first tap on a biscuit begins the feeding, and counts.
void CostExpItemUI::ClickBiscuit() {
    if (!AnimalCultivateUI::IsUpgrading()) AnimalCultivateUI::Instance()->OnClickStartUpgradeBtn();
    // At the top level the call above leaves feeding mode off, and ClickAddExp then returns
    // without counting the tap.
    ClickAddExp();
}
void CostExpItemUI::ClickAddExp() {
    if (!AnimalCultivateUI::IsUpgrading() || isFlying) return;
    if (MaxItemCount() == 0) return ShowRequired({ItemCount::Of(itemId, 1)}, {Weak(this), &CostExpItemUI::UpdateShowCount});
    // The page's sum is already capped at what he can use, so it stops exactly at the limit. With
    // 500 to go and biscuits of 200, the third brings the sum to 500 and a fourth is refused.
    if (GetAddAllItemExp() >=
        AnimalModule->GetUpgradeMaxLevelNeedExp(animalData->Level(), float(animalData->exp), animalData->GetCanUpgradeLevel()))
        return TopMiddleMessage::Show("经验已满，无法继续添加");
    // With all owned biscuits chosen, a further tap leaves the count where it is.
    SetSelectItemCount(std::min(selectItemCount + 1, MaxItemCount()));
    OnSelectItemCountChange();
}
void CostExpItemUI::ClickResetExp() {
    SetSelectItemCount(std::max(selectItemCount - 1, 0));
    OnSelectItemCountChange();
}
void CostExpItemUI::PlayAddExpConfirmAnim(const Action<>& onEnd) {
    // The callback removes itself first, or the next flight would run it again. isFlying is
    // cleared before onEnd, so this cell no longer locks the page when the page hears of the
    // landing.
    startTween->SetOnFinished({Weak(this), [this, onEnd] {
        startTween->RemoveAllOnFinished();
        startTween->SetupToBeginning();
        isFlying = false;
        onEnd();
        OnSelectItemCountChange();
    }});
    startTween->SetupToBeginning();
    startTween->Stop(true);
    startTween->PlayForward();
    // Asked of the tween instead of simply set to true: if it is not playing, no landing would
    // come to clear the flag, and IsLock would hold the page.
    isFlying = startTween->IsPlayingByActive();
    burstEffect->Play();
    // Has to read the count before it is set to 0 below; four biscuits give a rate of 5.
    trailEffect->rate = float(selectItemCount + 1);
    trailEffect->Play();
    SetSelectItemCount(0);
}

// ---- what the next stage asks for

void AnimalAdvancedItem::SetData(const Ref<AnimalAdvancedItemData>& need) {
    data = need;
    const int owned = ItemModule->GetItemCount(need->itemId);
    itemIcon->sprite = ItemModule->GetItemIcon(need->itemId);
    // The colour covers just the owned number: 3 of 5 shows a red 3 and a plain "/5".
    itemCount->ChangeText(Format("<color=#{0}>{1}</color>/{2}",
        UIColorSettings::Instance()->GetHTMLColor(
            owned >= need->needCount ? UIColorType::GeneralGreenText : UIColorType::GeneralRedText),
        owned, need->needCount));
}
void AnimalAdvancedItem::ClickItem() { DetailItemWindow::ShowItem(data->itemId); }

// ---- the page

static PerGame<Weak<AnimalCultivateUI>> page;
// Null before the first page awakes and after it is gone, since the reference is weak. A hidden
// page is still found.
Ref<AnimalCultivateUI> AnimalCultivateUI::Instance() { return page.Get().Lock(); }

// Asks for the selection anew on each call, and there may be none. Work that ends in a later frame
// therefore carries its own animal along.
Ref<AnimData> AnimalCultivateUI::Animal() const { return AnimalModule->GetSelectAnimData_UI(); }

void AnimalCultivateUI::OnAwake() {
    BaseObject::OnAwake();
    page.Get() = Weak(this);
}
void AnimalCultivateUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(AnimalModule->AnimalEvent, AnimalEventName::UpgradeAttributes, {this, [this](string unitId) {
        // The event comes for any animal; a change to one that is not selected must not redraw
        // this page.
        if (!Animal() || Animal()->npcUnit != unitId) return;
        AnimalInfoWindow::Instance()->CheckStarLevel();
        UpdateUiInfo();
    }});
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](string) { UpdateLater(); }});
    OnChangePage();
    UpdateAdvancedItem();
}
void AnimalCultivateUI::OnDisable() {
    BaseObject::OnDisable();
    lastAnimData = nullptr;    // the next time all begins anew
    // A flight stopped by hiding does not get to OnFed, which would otherwise clear this.
    isPlayingEffect = false;
}
/// Not within a tap: what locks a button then would hear that same tap.
void AnimalCultivateUI::UpdateLater() {
    // Several changes to the bag in one frame, such as the biscuits and coins of one payment, lead
    // to a single redraw.
    if (std::exchange(isUpdatingLater, true)) return;
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), [this] {
        // Cleared before the check for a hidden page; left set, it would swallow each later
        // request.
        isUpdatingLater = false;
        if (!IsActiveAndEnabled()) return;
        // Redraws the owned counts in the existing cells. A full UpdateUiInfo would give them new
        // data and drop what is chosen.
        for (auto& cell : costExpItemUIContainer.objects) cell->UpdateShowCount();
        UpdateNeedCoinInfo();
        UpdateAdvancedItem();
    }});
}

void AnimalCultivateUI::UpdateUiInfo() {
    const auto animal = Animal();
    if (!animal) return;
    // Another animal leaves feeding mode. The same one keeps it, so after a feeding the player can
    // go straight on.
    if (std::exchange(lastAnimData, animal) != animal) OnChangePage();
    UpdateLevelLabel();
    UpdateExpLabel();
    UpdateAttributes();
    const bool isMax = animal->IsMaxLevel(), needAdvance = animal->IsNeedAdvanced();
    cannotAdvanceTip->SetActive(isMax);
    cannotAdvanceTipLabel->ChangeText(Localized("等级已满"));
    levelUpBtnMask->entity->SetActive(!isMax && !isInUpgradeMode);
    // These two exclude each other, since one asks for a due advance and the other for none. Both
    // stay hidden for an animal that is not unlocked and has no advance due.
    advancedShow->SetActive(needAdvance && !isMax);
    normalShow->SetActive(AnimalModule->CheckIsUnlockAnimal(animal->npcUnit) && !needAdvance);
    // At the limit of the stage biscuits bring nothing more, so feeding mode ends here.
    if (isMax || needAdvance) UpdateShowInfoInUpgradeMode(false);

    addExpShowCount = 0;    // nothing is chosen any more, so nothing can be fed
    costExpItemUIContainer.SetDatas(Rules()->ExpItemList.Select([&](const Ref<ItemCount>& biscuit) {
        auto data = New<CostExpItemData>();
        data->itemId = biscuit->ItemId;
        data->animalData = animal;
        // Cells read the page's sum through this callback each time, because a choice in one cell
        // uses up room for all the others.
        data->GetAddAllItemExp = {Weak(this), [this] { return float(addExpShowCount); }};
        data->OnSelectItemCountChange = {Weak(this), &AnimalCultivateUI::OnSelectItemCountChange};
        return data;
    }));
    UpdateAddExpInfo();
    if (needAdvance) UpdateAdvancedItem();
    UpdateNeedCoinInfo();
}
void AnimalCultivateUI::OnChangePage() {
    addExpShowCount = 0;
    AnimalAttributeUI::Grow(addExp_Progress, 0);
    UpdateShowInfoInUpgradeMode(false);
}

void AnimalCultivateUI::UpdateShowInfoInUpgradeMode(bool isUpgrading) {
    // Set before the rest, because the level label and the rows below read the mode.
    isInUpgradeMode = isUpgrading;
    ShowAll(initShowList, !isUpgrading);
    ShowAll(upgradeShowList, isUpgrading);
    const auto animal = Animal();
    levelUpBtnMask->InitLockState(!animal || animal->IsMaxLevel(), Action<>(), Action<>());
    if (const auto materials = animal ? animal->GetAdvancedItemData() : List<Ref<ItemCount>>(); !materials.IsEmpty()) {
        const bool isEnough = CheckAdvancedItemEnough(materials);
        // Two things lock this button, missing materials or the top level. The callback tells them
        // apart by isEnough: with enough at hand it names the top level, otherwise it opens the
        // list of what is missing.
        advancedBtnMask->InitLockState(!isEnough || animal->IsMaxLevel(),
            {nullptr,
                [animal, materials, isEnough] {
            if (isEnough) return TopMiddleMessage::Show(animal->animalName() + Localized("已满级"));
            TopMiddleMessage::Show("材料不足");
            ShowRequired(ModuleControl::ItemModule->GetMissing(materials));
        }},
            Action<>());
    }
    UpdateLevelLabel();
    for (auto& row : {threeUI, produceUI, vitalityUI}) row->UpdateInUpgradeMode();
}
void AnimalCultivateUI::UpdateLevelLabel() {
    const auto animal = Animal();
    if (!animal) return;
    // Level 12 with a limit of 20 reads "12/20", its first part green. While feeding, or once the
    // limit is reached, it is a plain "12".
    const bool showsLimit = !isInUpgradeMode && animal->Level() < animal->GetCanUpgradeLevel();
    levelValue->ChangeText(showsLimit
                               ? "<color=#" + UIColorSettings::Instance()->GetHTMLColor(UIColorType::GeneralGreenText) + ">" +
                                     Format("{0}/</color><size=0.9em>{1}</size>", animal->Level(), animal->GetCanUpgradeLevel())
                               : Text(animal->Level()));
}
void AnimalCultivateUI::UpdateExpLabel() {
    const auto animal = Animal();
    const bool isFull = animal->IsCanUpgradeLevelMax();
    currentExpValue->ChangeText(animal->exp);
    learned->SetActive(!isFull);
    levelUpExpValue->ChangeText(isFull ? Localized("已满") : Text(animal->MaxExp()));
    // A full animal is handled first, so MaxExp is not used for it. Otherwise 30 of 120 fills a
    // quarter.
    AnimalAttributeUI::Grow(expProgress, isFull ? 1 : animal->exp < 1 ? 0 : float(animal->exp) / float(animal->MaxExp()));
}
// Values come from the preview if there is one, the values before always from the real animal.
// Power 10 that would become 12 is thus shown as growth; without a preview both are equal and the
// upgrade panels close.
void AnimalCultivateUI::UpdateAttributes(const Ref<AnimData>& preview) {
    const auto animal = Animal();
    for (auto& [row, type] : {std::pair(produceUI, Type::Produce), {vitalityUI, Type::Vitality}, {threeUI, Type::Expedition},
             {powerUI, Type::Power}, {speedUI, Type::Speed}, {skillUI, Type::Skill}}) {
        auto data = AnimalAttributeData::Of(preview ? *preview : *animal, type);
        data->valueBeforeLevelUp = animal->GetAttributeValue(type);
        row->SetData(data);
        row->UpdateInUpgradeMode();
    }
}

// ---- choosing biscuits

/// So much he can still learn in this stage.
float AnimalCultivateUI::ExpUntilLimit() const {
    return AnimalModule->GetUpgradeMaxLevelNeedExp(Animal()->Level(), float(Animal()->exp), Animal()->GetCanUpgradeLevel());
}

void AnimalCultivateUI::OnSelectItemCountChange() {
    const auto animal = Animal();
    if (!animal) return;
    const int total =
        costExpItemUIContainer.objects.Sum([](auto& cell) { return cell->GetAddItemExp() * cell->selectItemCount; });
    // Three biscuits of 100 and one of 500 make 800; with 650 left to the limit, 650 is kept.
    // Coins are still counted for all four.
    addExpShowCount = ToInt(std::min(ExpUntilLimit(), float(total)));
    UpdateAddExpInfo();
    UpdateNeedCoinInfo();
    // The experience goes to a copy, so taking biscuits back needs no undoing; the animal itself
    // gets it in ClickAddExpConfirm.
    auto preview = New<AnimData>(*animal);    // whoever does not live here learns without anybody hearing of it
    preview->AddExp(addExpShowCount, false);
    UpdateAttributes(preview);
    AnimalInfoWindow::Instance()->Control()->animal->Stand(addExpShowCount > 0 ? "normal_eager" : "normal_idle");
}
void AnimalCultivateUI::UpdateAddExpInfo() {
    const auto animal = Animal();
    ShowAll(addExpShowList, addExpShowCount > 0);
    const int levels = addExpShowCount < 1 ? 0 : AnimalModule->GetAddLevel(animal->Level(), float(animal->exp), addExpShowCount);
    addExp_ExpValue->ChangeText(Format("+{0}", addExpShowCount));
    addExp_LevelValue->ChangeText(levels < 1 ? string() : Format("+{0}", levels));
    // The bar covers the current level alone: 80 owned and 70 chosen of 100 give 1.5, which Grow
    // clamps to full, and the level label tells the rest. During a feeding it is left for OnFed to
    // empty.
    if (addExpShowCount < 1) AnimalAttributeUI::Grow(addExp_Progress, 0);
    else if (!isPlayingEffect)
        AnimalAttributeUI::Grow(addExp_Progress, float(animal->exp + addExpShowCount) / float(animal->MaxExp()));
    ShowAll(addLevelShowList, levels > 0);
}
int AnimalCultivateUI::NeedCoins() const {
    const auto& prices = Rules()->ExpItemListNeedGold;
    int coins = 0;
    // Prices belong to cells by position, so both lists must keep the same order. The shorter one
    // ends the loop, and a biscuit beyond the prices adds no coins. Prices 10 and 50 with counts 3
    // and 1 make 80.
    for (int i = 0; i < std::min(prices.Count(), costExpItemUIContainer.Count()); ++i)
        coins += prices[i] * costExpItemUIContainer.objects[i]->selectItemCount;
    return coins;
}
void AnimalCultivateUI::UpdateNeedCoinInfo() {
    const int coins = NeedCoins();
    addExpItemNeedCoinPanel->SetActive(coins > 0);
    addExpItemNeedCoinLabel->ChangeText(Format("{0}/{1}", ItemModule->GetCoin(), coins));
    addExpItemNeedCoinLabel->ChangeColor(UIColorSettings::Instance()->GetColor(
        ItemModule->GetCoin() >= coins ? UIColorType::GeneralBrownText : UIColorType::GeneralRedText));
    // The text may have changed its width, so the panel has to be laid out again.
    LayoutTool::Rebuild(addExpItemNeedCoinPanel);
}
void AnimalCultivateUI::ClickAutoSelectItemCount() {
    if (IsLock()) return;
    AudioModule->PlayEffect(AudioKey::AnimalInfo_AutoAdd);
    Choose(ExpUntilLimit());
    // Said after choosing: without any biscuits Choose sets each count to 0, and this tells why
    // nothing happened.
    if (!HasBiscuits()) TopMiddleMessage::Show("升级材料不足");
}
bool AnimalCultivateUI::HasBiscuits() const {
    return costExpItemUIContainer.objects.Any([](auto& cell) { return cell->MaxItemCount() > 0; });
}
/// Biscuits from which he learns so much, the small ones first.
void AnimalCultivateUI::Choose(float exp) {
    // The loop can end early, and cells it does not reach would otherwise keep their old counts.
    costExpItemUIContainer.ResetSelectItemCount();
    for (auto& cell : costExpItemUIContainer.objects) {
        if (exp <= 0) break;
        // Rounded up, so the last biscuit may give more than is needed. For 250 with two biscuits
        // of 100 owned, three are wanted and two taken; the 50 left take one of 500, which brings
        // exp to -450 and ends the loop.
        const int count = std::min(ToInt(std::ceil(exp / float(cell->GetAddItemExp()))), cell->MaxItemCount());
        cell->SetSelectItemCount(count);
        exp -= float(count * cell->GetAddItemExp());
    }
    OnSelectItemCountChange();
}

void AnimalCultivateUI::ClickAddExpConfirm() {
    if (IsLock()) return;
    if (addExpShowCount == 0) return TopMiddleMessage::Show("未选择升级材料");
    AudioModule->PlayEffect(AudioKey::AnimalInfo_AutoAddConfirm);
    // Cells, costs and sums are gathered before the flights start, as each flight sets its cell's
    // count back to 0.
    const auto chosen = costExpItemUIContainer.objects.Where([](auto& cell) { return cell->selectItemCount > 0; });
    auto costs = chosen.Select([](auto& cell) { return ItemCount::Of(cell->itemId, cell->selectItemCount); });
    const int fed = chosen.Sum([](auto& cell) { return cell->selectItemCount; }), coins = NeedCoins();
    // The message does not end the method. The coins join the costs below, and the result of Pay
    // decides.
    if (ItemModule->GetCoin() < coins) TopMiddleMessage::Show("金币不足！");
    if (coins > 0) costs.Add(ItemCount::Of(ItemId::Coin, coins));
    // Nothing has changed up to here, so after a refused payment the choice still stands.
    if (!ItemModule->Pay(costs, {}, CurrencyConsumptionType::CultivateCost)) return;

    const auto animal = Animal();
    const int lastLevel = animal->Level();
    isPlayingEffect = true;
    // Given before the animation, so closing the page in mid-flight loses no experience. Setting
    // the sum to 0 in the same step leaves nothing for a second confirmation.
    animal->AddExp(std::exchange(addExpShowCount, 0), false);
    // The first flight alone carries the ending, so several kinds of biscuits still lead to one
    // OnFed. It waits a frame because the landing cell calls OnSelectItemCountChange after onEnd,
    // and the redraw should follow that.
    for (int i = 0; i < chosen.Count(); ++i)
        chosen[i]->PlayAddExpConfirmAnim(i > 0 ? Action<>() : Action<>{Weak(this), [this, animal, lastLevel] {
            ::BehaviorActionModule::Instance()->NextFrame({Weak(this), [this, animal, lastLevel] { OnFed(animal, lastLevel); }});
        }});
    GameStatisticsModule->AddNumber(GameStatisticsKey::CultivateAnimals, fed);
    TaskModule->TriggerTaskEvent(TaskEventType::CultivateAnimals, {fed});
    // The level has already risen, so its label changes now; the remaining labels wait for OnFed.
    UpdateLevelLabel();
}
void AnimalCultivateUI::OnFed(const Ref<AnimData>& animal, int lastLevel) {
    isPlayingEffect = false;
    AnimalAttributeUI::Grow(addExp_Progress, 0);
    if (lastLevel < animal->Level()) AnimalInfoLevelUpWindow::ShowLevel(animal, lastLevel);
    // The level window above opens even if the page was hidden during that last frame; the redraw
    // needs it active.
    if (!IsActiveAndEnabled()) return;
    AnimalInfoWindow::Instance()->CheckStarLevel();
    UpdateUiInfo();
}

void AnimalCultivateUI::ClickFeed() {
    if (!HasBiscuits()) return ShowRequired({ItemCount::Of(Rules()->ExpItemList[0]->ItemId, 1)});    // where they come from
    OnClickStartUpgradeBtn();
    // Just the rest of the current level: with 30 of 100 learned, biscuits for 70 are chosen.
    // ClickAutoSelectItemCount goes up to the stage limit instead.
    Choose(float(Animal()->MaxExp() - Animal()->exp));
}
void AnimalCultivateUI::OnClickStartUpgradeBtn() {
    if (Animal()->IsMaxLevel()) return OnClickCannotAdvanceBtn();
    UpdateShowInfoInUpgradeMode(true);
    AudioModule->PlayEffect(AudioKey::Effect_ClickAnimal);
}
void AnimalCultivateUI::OnClickBack() {
    if (IsLock()) return;
    // UpdateUiInfo keeps the mode for the same animal, so it has to be ended here. The redraw then
    // sets the cells to 0; nothing was paid for them yet.
    UpdateShowInfoInUpgradeMode(false);
    addExpShowCount = 0;
    UpdateUiInfo();
    AnimalInfoWindow::Instance()->Control()->animal->Stand("normal_idle");
    AudioModule->PlayEffect(AudioKey::CloseWindow);
}
void AnimalCultivateUI::ClickAttributesUpBtn() { UIExtensionModule->ShowWindow("AttributesUpgradeWindow"); }

// ---- the next stage

bool AnimalCultivateUI::CheckAdvancedItemEnough(const List<Ref<ItemCount>>& materials) const {
    // Finds the first material that falls short. An empty list has none and counts as enough,
    // which is why the callers look for emptiness themselves.
    const auto missing = materials.Find([](auto& item) { return ItemModule->GetItemCount(item->ItemId) < item->Count; });
    if (missing) Log("{0}: {1}/{2}", missing->ItemId, ItemModule->GetItemCount(missing->ItemId), missing->Count);
    return !missing;
}
void AnimalCultivateUI::UpdateAdvancedItem() {
    const auto animal = Animal();
    const auto materials = animal ? animal->GetAdvancedItemData() : List<Ref<ItemCount>>();
    // Runs before the early return, so without an animal the list is given no entries instead of
    // keeping those of the last one.
    animalAdvancedItemContainer.SetDatas(materials.Select([](const Ref<ItemCount>& item) {
        auto need = New<AnimalAdvancedItemData>();
        need->itemId = item->ItemId;
        need->needCount = item->Count;
        return need;
    }));
    if (!animal || !animal->IsNeedAdvanced() || materials.IsEmpty()) return;
    const bool isEnough = CheckAdvancedItemEnough(materials);
    advancedBtnMask->SetIsLock(!isEnough);
    animalAdvancedBtnLabel->ChangeText(Localized("等级晋阶"));
    advancedBtn->SetActive(true);
    // Offered when something is missing and the conversion items can make up for it.
    convertBtn->SetActive(!isEnough && AnimalModule->IsConversionItemEnoughToAdvance(materials, animal->AdvancedLevel()));
    const auto& limits = Rules()->AdvancedLevel;
    // With limits of 20, 40 and 60, say, a stage of 1 reads 40. A stage of 3 lies past the end and
    // takes the highest level instead.
    const int next = animal->AdvancedLevel();
    advancedTip->ChangeText(
        Format(Localized("准备好这些，就能升到{0}级"), next < limits.Count() ? limits[next] : AnimData::AnimalMaxLevel()));
}
void AnimalCultivateUI::ClickAdvanced() {
    const auto animal = Animal();
    if (!animal || !animal->IsNeedAdvanced()) return;
    const auto materials = animal->GetAdvancedItemData();
    // Paid before advancing, so a refused payment leaves the stage as it was.
    if (!ItemModule->Pay(materials, {}, CurrencyConsumptionType::CultivateCost)) return;
    animal->Advanced();
    ::BehaviorActionModule::Instance()->NextFrame({Weak(this), [this, animal] {
        // A page hidden meanwhile skips its redraw but still shows the stage window, for the
        // animal that was advanced and not for whichever is selected by then.
        if (IsActiveAndEnabled()) UpdateUiInfo();
        AnimalInfoLevelUpWindow::ShowStage(animal);
    }});
}
/// Mushrooms can take the place of what is missing.
void AnimalCultivateUI::OnClickCannotAdvanceBtn() {
    const auto animal = Animal();
    if (animal->IsMaxLevel()) return TopMiddleMessage::Show("等级已满！");
    const auto materials = animal->GetAdvancedItemData();
    // Conversion is tried first; the list of missing things opens when it cannot cover them.
    if (AnimalModule->IsConversionItemEnoughToAdvance(materials, animal->AdvancedLevel()))
        return AnimalModule->CheckConversionOnAdvance(animal);
    TopMiddleMessage::Show("材料不足！");
    ShowRequired(ItemModule->GetMissing(materials));
}
