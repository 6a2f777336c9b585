/*
 * Runs the panel that tells about the selected unit, with one page of gifts and one of motions. A
 * change of selection in UnitModule decides whether the panel is open; its OnShow reads the unit's
 * data and hands the unit to both pages through InitUnit, which has to happen before either is
 * opened, since the pages read selectedSceneUnit as they show. Giving runs from a chosen item
 * through a confirming AlertWindow to AnimalModule, and the panel listens for the GiveGift event
 * to go back to its main part.
 */
#include "animals/gifts/SelectUnitInfoUI.h"
#include "animals/AnimData.h"
#include "animals/AnimalInfoWindow.h"
#include "animals/AnimalModule.h"
#include "animals/Favorability.h"
#include "animals/StarInfo.h"
#include "config/animals/AnimalArchiveCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "items/ItemModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "scene/EveningPartyModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "town/build/JumpTo.h"
#include "ui/AlertWindow.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointItem.h"
#include "ui/TopMiddleMessage.h"
#include "ui/lists/ChosenLook.h"
#include "ui/widgets/IdUnlockBtn.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include "util/CheckActionList.h"

DESCRIBE(BaseSelectUnitView, BaseActiveEffectUI);
DESCRIBE(BaseUnitView, BaseActiveEffectUI);
DESCRIBE(UnitGiftItemSelectUISelectItemUI, PlaySelectItemUI, itemCountLabel, loved);
DESCRIBE(UnitGiftItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(UnitGiftItemControl, BaseUnitView, unitGiftItemSelectUI, nothing);
DESCRIBE(PlayUnitAnimationIconData, Object, animationName, icon, hasBgColor, bgColor);
DESCRIBE(PlayUnitAnimationSO, BaseScriptableObject, playUnitAnimationIconDataList, defaultIcon, defaultBgColor);
DESCRIBE(PlaySceneUnitAnimationSelectItemUI, PlaySelectItemUI, lockIcon, lockColor, unlockColor, bg);
DESCRIBE(PlaySceneUnitAnimationSelectUI, BaseGameSelectUIAT);
DESCRIBE(PlayUnitAnimationControl, BaseUnitView, playSceneUnitAnimationSelectUI);
DESCRIBE(SelectUnitInfoUI, BaseSelectUnitView, showName, produce, vitality, comprehension, giftLabel, starInfo, favorability,
    (redPointItem), npcNotShow, mainActiveObject, subActiveObject, infoButton, bgImg, face, playUnitAnimationControl,
    unitGiftItemControl, giftTag, animationTag, giftLockBtn, ClickCloseSubView, ClickPlayAnimation, ClickAnimationTag,
    ClickGiftTag, ClickGiveGift, ClickInfoUI);

void BaseSelectUnitView::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    Listen(UnitModule->UnitEvent, UnitEventName::OnSelectedUnitChanged, {this, &BaseSelectUnitView::OnSelectedUnitChanged});
}
// When the panel is open and the new unit has one too, it does not have to open again, so OnShow
// is called directly to fill it for that unit. In the other cases UpdateIsActive opens or closes
// it.
void BaseSelectUnitView::OnSelectedUnitChanged() {
    if (IsOpen() && OnUpdateIsActive(setOpen)) OnShow();
    else UpdateIsActive();
}
bool BaseSelectUnitView::OnUpdateIsActive(bool isActive) {
    const auto unit = UnitModule->GetSelectedSceneUnit();
    return unit && UnitModule->HasPanel(unit->sceneUnitId) && BaseActiveEffectUI::OnUpdateIsActive(isActive);
}

// ---- gifts

void UnitGiftItemSelectUISelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    SetData(ItemModule->GetItemName(IData->itemID), ItemModule->GetItemIcon(IData->itemID));
    itemCountLabel->ChangeText(ItemModule->GetItemCount(IData->itemID));
    loved->SetActive(AnimalModule->IsUnlockIdealGift(IData->linkUnit->sceneUnitId, IData->itemID));
}

// Without owned gifts the nothing entity is switched on and the list is still opened, with no
// entries. The entries take selectedSceneUnit, so InitUnit must have run.
void UnitGiftItemControl::OnShow() {
    BaseUnitView::OnShow();
    const auto gifts = AnimalGiftCfg::Instance()->GetOwned();
    nothing->SetActive(gifts.IsEmpty());
    unitGiftItemSelectUI->OpenEach(gifts, [this](auto& itemId, auto& entry) {
        entry->linkUnit = selectedSceneUnit;
        entry->itemID = itemId;
    }, {Weak(this), &UnitGiftItemControl::OnSelect});
}
void UnitGiftItemControl::OnSelect(Ref<UnitGiftItemSelectUISelectItemUI> item) {
    // The id is copied out of the item, because the confirming action runs later, when the list
    // may have been refilled.
    const string itemId = item->GetIData()->itemID;
    AlertWindow::Show({.content = Format(Localized("是否赠送<Icon=Item#{0}>x1给{1}？"), itemId,
                                      selectedSceneUnit->SceneUnitVO()->SceneUnitName) +
                                  "\n" + Localized("每个伙伴每日可赠送一次。"),
        .confirmAction = {Weak(this), [this, itemId] { Give(itemId); }}});
}
void UnitGiftItemControl::Give(const string& itemId) {
    // The answer to the alert comes later, so the unit, the item and the reason against giving are
    // checked afresh. The local Ref also keeps the unit alive while friendId refers into it.
    const auto unit = selectedSceneUnit;
    if (!unit || !ItemModule->HasItem(itemId)) return;
    const string& friendId = unit->sceneUnitId;
    if (const string reason = AnimalModule->WhyNoGift(friendId); !reason.empty()) return TopMiddleMessage::Show(reason);
    // Giving comes before the thanks are queued: its result picks the motion, a heart for a loved
    // gift and a greeting otherwise.
    const bool isLoved = AnimalModule->GiveAnimalGift(friendId, itemId);
    // If a heart has become full, that is told first
    CheckActionList::AddAction(CheckActionKey::FavorabilityLevelUp,
        {nullptr, [friendOne = Weak(unit), isLoved, thanks = AnimalModule->GetGiftThanks(friendId, itemId)](CheckActionEnd end) {
        if (auto there = friendOne.Lock()) {
            there->PlayAction(isLoved ? SpineAnimationName::act_emoji_heart : SpineAnimationName::act_greet);
            there->ShowTalkLC(3, thanks, true);
        }
        // Called outside the test, so that the end is reported also when the friend no longer
        // exists.
        end();
    }});
}

// ---- motions

Ref<PlayUnitAnimationSO> PlayUnitAnimationSO::Instance() {
    return SettingsOf<PlayUnitAnimationSO>("Config/ScriptableObjects/PlayUnitAnimationSO", "PlayUnitAnimationSO not found");
}
Ref<Sprite> PlayUnitAnimationSO::GetIcon(const string& name) const {
    const auto known = playUnitAnimationIconDataList.Find([&](auto& one) { return one->animationName == name; });
    return known ? known->icon : defaultIcon;
}
// Entries without hasBgColor are passed over in the search, so a motion may have its own icon and
// still take defaultBgColor.
Color PlayUnitAnimationSO::GetBgColor(const string& name) const {
    const auto known =
        playUnitAnimationIconDataList.Find([&](auto& one) { return one->hasBgColor && one->animationName == name; });
    return known ? known->bgColor : defaultBgColor;
}

void PlaySceneUnitAnimationSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto looks = PlayUnitAnimationSO::Instance();
    const string& motion = IData->playUnitAnimationData->animtionName;
    SetData(IData->isLock ? Format(Localized("{0}好感度"), ToInt(IData->needFavorability))
                          : Localized(IData->playUnitAnimationData->showName),
        IData->isLock ? lockIcon : looks->GetIcon(motion));
    SetImageColor(IData->isLock ? lockColor : unlockColor);
    bg->color = looks->GetBgColor(motion);
}
void PlaySceneUnitAnimationSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    AudioModule->PlayEffect(AudioKey::Effect_ClickAnimal);
    if (IData->isLock) return TopMiddleMessage::Show(Format(Localized("需要达到{0}好感度解锁"), ToInt(IData->needFavorability)));
    if (IData->linkUnit) IData->linkUnit->PlayAction(IData->playUnitAnimationData->animtionName);
}

/// The last one opens when he could not like the player more.
float PlayUnitAnimationControl::NeedFavorability(int index, int count) {
    // With count 8 and a maximum of 1000, indexes 0 to 3 need 0 and indexes 4 to 7 need 250, 500,
    // 750 and 1000. For index 4 that is 1000 * (4 - 4 + 1) / (8 - 4). std::max keeps the divisor
    // at 1 or more when there are four motions or fewer.
    static constexpr int Free = 4;
    return index < Free
               ? 0
               : std::floor(AnimData::FavorabilityLevelMaxNeedExp() * float(index - Free + 1) / float(std::max(1, count - Free)));
}
void PlayUnitAnimationControl::OnShow() {
    BaseUnitView::OnShow();
    const auto motions = selectedSceneUnit->GetPlayAnimationMap();
    const auto animal = AnimalModule->GetAnimalData(selectedSceneUnit->sceneUnitId);
    int index = 0;
    // index counts the entries as they are filled, so the order of the motions decides what each
    // of them needs. The lambda refers to locals and must be used up before OpenEach returns.
    playSceneUnitAnimationSelectUI->OpenEach(motions, [&](auto& motion, auto& entry) {
        entry->playUnitAnimationData = motion;
        entry->linkUnit = selectedSceneUnit;
        entry->needFavorability = NeedFavorability(index++, motions.Count());
        // Without animal data every motion is locked, even the first four that need 0. Reaching
        // the needed value exactly unlocks.
        entry->isLock = !animal || animal->favorabilityExp < entry->needFavorability;
    });
}

// ---- the panel

void SelectUnitInfoUI::OnEnable() {
    BaseSelectUnitView::OnEnable();
    Listen(AnimalModule->AnimalEvent, AnimalEventName::GiveGift, {this, &SelectUnitInfoUI::OnGiven});
}
void SelectUnitInfoUI::OnShow() {
    BaseSelectUnitView::OnShow();
    const auto unit = UnitModule->GetSelectedSceneUnit();
    // std::exchange stores the new unit and yields the former one in a single step. If they are
    // the same, the data is still refreshed below, but the open page stays and there is no jump
    // and no sound.
    const bool isBack = std::exchange(selectedSceneUnit, unit) == unit;    // from a window that has covered it
    const string& id = unit->sceneUnitId;
    const auto animal = AnimalModule->GetAnimalData(id);
    showName->ChangeText(animal->animalName());
    starInfo->UpdateStarInfo(animal->StarLevel());
    const bool isNPC = animal->SceneUnitVO()->IsNPC;
    npcNotShow->SetActive(!isNPC);
    starInfo->entity->SetActive(!isNPC);
    if (!isNPC) SetAnimAttributes(*animal);
    favorability->UpdateFavorability(animal->FavorabilityLevel());
    if (redPointItem) redPointItem->SetRedPointPath("UIGroup/AnimalInfo/" + id);
    infoButton->SetActive(CheckAnimalEncyclopediaIsUnlock());
    SetBgSprite(id);
    face->sprite = animal->GetIcon();
    playUnitAnimationControl->InitUnit(unit);
    unitGiftItemControl->InitUnit(unit);
    if (isBack) return UpdateGiftLock();
    ShowMainActive();
    JumpTo::Point(unit->Position(), true);
    AudioModule->PlayEffect(AudioKey::Effect_ClickAnimal);
}
void SelectUnitInfoUI::OnClose() {
    BaseSelectUnitView::OnClose();
    // If the same unit is still selected, the panel has only been covered: the field is kept, so
    // that OnShow finds isBack true, and his AI is left as it is. He is let go when the selection
    // has moved on or is empty.
    if (!selectedSceneUnit || UnitModule->GetSelectedSceneUnit() == selectedSceneUnit) return;
    Log("Close");
    std::exchange(selectedSceneUnit, nullptr)->SetStopAI(false);
}
void SelectUnitInfoUI::SetAnimAttributes(const AnimData& animal) {
    produce->ChangeText(animal.GetProduce());
    vitality->ChangeText(ToInt(animal.GetVitality()));
    comprehension->ChangeText(ToInt(animal.GetAttributeValue(AnimalAttributeType::Expedition)));
}
void SelectUnitInfoUI::SetBgSprite(const string& unitId) {
    bgImg->sprite = Load<Sprite>("Icon/SelectUnitInfoUI/" + string(NameOf(AnimalModule->GetSceneUnitRarity(unitId))));
}

void SelectUnitInfoUI::ShowMainActive() {
    mainActiveObject->SetActive(true);
    subActiveObject->SetActive(false);
    playUnitAnimationControl->CloseView();
    unitGiftItemControl->CloseView();
    UpdateGiftLock();
}
// Later checks overwrite whyLocked, so the last that applies is the one told. If no gifts are
// left, the party is not in its rest state and this friend has had his gift, the player reads only
// the last reason. With 2 of 5 left and no rest state, the label still says 2/5 but the button is
// locked.
void SelectUnitInfoUI::UpdateGiftLock() {
    if (!selectedSceneUnit) return;
    const int left = AnimalModule->GetGiftCount();
    giftLabel->ChangeText(Localized("送礼") + Format("\n<size=28>{0}/{1}</size>", left, AnimalModule->GetGiftCountMax()));
    bool isLocked = left <= 0;
    whyLocked = isLocked ? AnimalModule->WhyNoGift(selectedSceneUnit->sceneUnitId) : string();
    if (!EveningPartyModule->GetIsInRestState()) {
        isLocked = true;
        whyLocked = Localized("举办晚会后才可以送礼");
    }
    if (!PeriodicRefreshModule->CheckReadyToRefresh(PeriodicID::GiveGift, selectedSceneUnit->sceneUnitId)) {
        isLocked = true;
        whyLocked = Localized("今日已送礼");
    }
    giftLockBtn->InitLockState(isLocked,
        {Weak(this),
            [this] {
        // whyLocked is read at the click, so it is the reason of the latest update. It can be
        // empty if WhyNoGift names none; the lock is then silent.
        if (!whyLocked.empty()) TopMiddleMessage::Show(whyLocked);
    }},
        {});
}

bool SelectUnitInfoUI::IsGiveGiftAble(bool showTip) const {
    // An empty reason means yes. The question mark makes the reason non-empty when no unit is
    // held.
    const string reason = selectedSceneUnit ? AnimalModule->WhyNoGift(selectedSceneUnit->sceneUnitId) : "?";
    if (showTip && !reason.empty()) TopMiddleMessage::Show(reason);
    return reason.empty();
}
void SelectUnitInfoUI::ShowView(bool isGift) {
    mainActiveObject->SetActive(false);
    subActiveObject->SetActive(true);
    giftTag->Show(isGift);
    animationTag->Show(!isGift);
    if (isGift) {
        playUnitAnimationControl->CloseView();
        unitGiftItemControl->OpenView();
    } else {
        unitGiftItemControl->CloseView();
        playUnitAnimationControl->OpenView();
    }
}
void SelectUnitInfoUI::ClickPlayAnimation() { ShowView(false); }
void SelectUnitInfoUI::ClickAnimationTag() {
    if (!playUnitAnimationControl->IsOpen()) ShowView(false);
}
// Goes through ClickGiveGift, so the tag is refused for the same reasons as the button; the motion
// page then stays as it was.
void SelectUnitInfoUI::ClickGiftTag() {
    if (!unitGiftItemControl->IsOpen()) ClickGiveGift();
}
void SelectUnitInfoUI::ClickGiveGift() {
    if (IsGiveGiftAble(true)) ShowView(true);
}
void SelectUnitInfoUI::ClickCloseSubView() {
    // Clearing the selection is what closes the panel: without a selected unit OnUpdateIsActive
    // gives false.
    if (subActiveObject->IsActive()) ShowMainActive();
    else UnitModule->ClearSelectedSceneUnit();
}
void SelectUnitInfoUI::ClickInfoUI() { AnimalInfoWindow::ShowAnimal(selectedSceneUnit->sceneUnitId); }
bool SelectUnitInfoUI::CheckAnimalEncyclopediaIsUnlock() const {
    return ObjectStateModule->IsUnlock(UnlockId::AnimalEncyclopedia);
}
