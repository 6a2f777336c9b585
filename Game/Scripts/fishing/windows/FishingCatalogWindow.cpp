/*
 * Shows the book of fish, the page of a single fish, and the list of presents for first catches.
 * All three ask PresentOf how a kind stands, so they agree on what is unknown, waiting or taken.
 * In the book, the chosen area decides which ids are listed, and a tap on an entry opens its page
 * with that id. Presents are collected through FishingModule, after which the page reads the state
 * again, while the list of presents waits for the module's event.
 */
#include "fishing/windows/FishingCatalogWindow.h"
#include "config/fishing/FishCfg.h"
#include "figures/SkeletonGraphic.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "tweens/VokPlayTween.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointItem.h"
#include "ui/RedPointModule.h"
#include "ui/widgets/ItemIconBuildUIContainer.h"

DESCRIBE(FishingCatalogAreaTagSelectItemUI, PlaySelectItemUI);
DESCRIBE(FishingCatalogAreaTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingCatalogSelectItemUI, PlaySelectItemUI, unlockPanel, shadow, starInfo, livLabel, redPoint);
DESCRIBE(FishingCatalogSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingCatalogUIControl, BaseObject, fishingCatalogSelectUI, fishingCatalogAreaTagSelectUI, progressBar, sumLivLabel,
    SwitchSortType, OnClickCatalogRewardWindow);
DESCRIBE(FishingCatalogDetailUIControl, BaseObject, fishSpine, smallFishSpineScale, mediumFishSpineScale, largeFishSpineScale,
    fishNameLabel, fishDescriptionLabel, medalLabel, scoreLabel, rewardCount, newUnlockReward, rewardMask, hasCollectedIcon,
    rewardIcon, starInfo, OnClickCollectReward);
DESCRIBE(FishingCatalogRewardItemSelectItemUI, PlaySelectItemUI, rewardCountLabel, collectBtn, cannotCollectTip, collectedTip,
    OnClick);
DESCRIBE(FishingCatalogRewardItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingCatalogRewardUIControl, BaseObject, itemSelectUI);

static Ref<FishUnitVO> BookRow(const string& fishId) { return FishUnitCfg::Instance()->GetData(fishId); }

/// How it stands with the present of a kind.
enum class FishPresent { Waits, Unknown, Taken };
// The catch is asked first, so a kind never hooked is Unknown whatever its mark says. The order of
// the enumerators matters too: the list of presents sorts by it, which puts Waits at the top and
// Taken at the end.
static FishPresent PresentOf(const string& fishId) {
    const auto& sea = ModuleControl::FishingModule;
    return !sea->HasHookedFish(fishId)     ? FishPresent::Unknown
           : sea->HasCatalogMarkId(fishId) ? FishPresent::Taken
                                           : FishPresent::Waits;
}

// ---- the book

void FishingCatalogUIControl::OnEnable() {
    BaseObject::OnEnable();
    const auto& areas = FishingAreaCfg::Instance()->ConfigList();
    // Only the first time: a chosen area is kept when the control is enabled again. The config
    // must hold at least one area.
    if (areaId.empty()) areaId = areas[0]->AreaId;
    fishingCatalogAreaTagSelectUI->OnChangedIndex = {Weak(this), &FishingCatalogUIControl::OnChangeAreaTag};
    fishingCatalogAreaTagSelectUI->OpenEach(areas, [](auto& area, auto& entry) { entry->areaId = area->AreaId; });
    // The tab that gets selected here is that of the current area, so OnChangeAreaTag returns
    // early. That is why UpdateInfo is called by itself below.
    fishingCatalogAreaTagSelectUI->SetSelectIndex(areas.FindIndex([this](auto& area) { return area->AreaId == areaId; }));
    UpdateInfo();
    // Comes last, when the entries have been given their red point paths.
    RedPointModule::Instance()->UpdateRedPointOnUIEnabled();
}
void FishingCatalogUIControl::OnChangeAreaTag(Ref<FishingCatalogAreaTagSelectItemUI> tab) {
    // Choosing the current area again does nothing, so a reversed order is not lost by it.
    if (!tab || tab->GetIData()->areaId == areaId) return;
    areaId = tab->GetIData()->areaId;
    UpdateInfo();
}
void FishingCatalogUIControl::UpdateInfo() {
    fishes = FishUnitCfg::Instance()->GetAreaFishes(areaId).Where([](auto& fishId) { return !BookRow(fishId)->HideInCatalog; });
    // False sorts before true, so kinds with a waiting present lead, and within both halves the
    // fish type decides. A large fish with a present thus stands before a small one without.
    fishes.SortBy([](auto& fishId) { return std::pair(PresentOf(fishId) != FishPresent::Waits, BookRow(fishId)->FishType); });
    fishingCatalogSelectUI->OpenEach(fishes, [](auto& fishId, auto& entry) { entry->fishId = fishId; });
    // The divisor counts only the kinds that are shown. With 3 caught of 12 the bar stands at
    // 0.25; the clamp holds it at 1 if the caught ones outnumber those shown, and an empty area
    // gives 0 instead of a division by zero.
    progressBar->fill =
        fishes.IsEmpty() ? 0 : Clamp01(float(FishingModule->GetHasHookedFishCount(areaId)) / float(fishes.Count()));
    sumLivLabel->ChangeText(FishingModule->GetFishLivability());
}
void FishingCatalogUIControl::SwitchSortType() {
    // Turns the present order round, so a second call restores it. Waiting presents go to the end
    // with the rest, until UpdateInfo sorts anew.
    std::ranges::reverse(fishes);
    fishingCatalogSelectUI->OpenEach(fishes, [](auto& fishId, auto& entry) { entry->fishId = fishId; });
}
void FishingCatalogUIControl::OnClickCatalogRewardWindow() { FishingCatalogRewardWindow::Instance()->Show(); }

void FishingCatalogAreaTagSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    SetData(FishingAreaCfg::Instance()->GetData(IData->areaId)->AreaName);
}
void FishingCatalogSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto fish = BookRow(IData->fishId);
    const bool isKnown = FishingModule->HasHookedFish(IData->fishId);
    SetData(isKnown ? fish->FishUnitName : "?????", fish->GetIcon());
    // The shadow gets the same picture whether the fish is known or not; the real image is
    // switched on only for a known one.
    shadow->sprite = fish->GetIcon();
    imageUI->entity->SetActive(isKnown);
    unlockPanel->SetActive(!isKnown);
    starInfo->Build(int(fish->FishType) + 1);
    livLabel->ChangeText(isKnown ? Text(fish->Livability) : "???");
    // Each fish has a path of its own under the catalog, made from its id.
    redPoint->SetRedPointPath(RedPath::Fishing_Catalog + IData->fishId);
}
void FishingCatalogSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    auto param = New<FishingCatalogDetailParam>();
    param->fishId = IData->fishId;
    FishingCatalogDetailWindow::Instance()->Show(param);
}

// ---- one of them

void FishingCatalogDetailUIControl::Open(Ref<FishingCatalogDetailParam> opened) {
    // Kept because the reward button and UpdateReward need the id after this call.
    param = opened;
    const auto fish = BookRow(param->fishId);
    const bool isKnown = FishingModule->HasHookedFish(param->fishId);
    // Skeleton, skin and first animation are set before Initialize, which builds the figure from
    // them.
    fishSpine->skeletonData = FishUnitCfg::Instance()->GetUnitAnim(param->fishId);
    fishSpine->initialSkinName = fish->SkinName;
    fishSpine->startingAnimation = "normal_swim";
    fishSpine->Initialize();
    // The figure swims even when unknown, but multiplied by black only its outline can be seen.
    fishSpine->color = isKnown ? Color(1, 1, 1, 1) : Color(0, 0, 0, 1);
    fishSpine->entity->localScale = Vector3(fish->FishType == FishType::Small    ? smallFishSpineScale
                                            : fish->FishType == FishType::Medium ? mediumFishSpineScale
                                                                                 : largeFishSpineScale);
    starInfo->Build(int(fish->FishType) + 1);
    const string unknown = "？？？";
    fishNameLabel->ChangeText(isKnown ? fish->FishUnitName : unknown);
    fishDescriptionLabel->ChangeText(isKnown ? fish->Description : unknown);
    medalLabel->ChangeText(isKnown ? Text(fish->Medal) : unknown);
    scoreLabel->ChangeText(isKnown ? Text(fish->Point) : unknown);
    UpdateReward();
}
void FishingCatalogDetailUIControl::UpdateReward() {
    const auto present = PresentOf(param->fishId);
    rewardMask->SetActive(present == FishPresent::Unknown);
    hasCollectedIcon->SetActive(present == FishPresent::Taken);
    // Stopped in every case first, so that the effect does not play on after the present is taken
    // or another fish is opened.
    newUnlockReward->Stop(true);
    if (present == FishPresent::Waits) newUnlockReward->PlayForward();
    const auto& reward = BookRow(param->fishId)->CatalogReward;
    // A kind may have no reward, and reward[0] would then be out of range. Of several, the first
    // is shown.
    if (reward.IsEmpty()) return;
    rewardIcon->sprite = ItemModule->GetItemIcon(reward[0]->ItemId);
    rewardCount->ChangeText(reward[0]->Count);
}
void FishingCatalogDetailUIControl::OnClickCollectReward() {
    FishingModule->GetCatalogRewards({param->fishId});
    // The state is read again rather than assumed, so the button's mask and icon show what the
    // module really recorded.
    UpdateReward();
}

// ---- what they bring

void FishingCatalogRewardUIControl::OnEnable() {
    BaseObject::OnEnable();
    // After a present is collected the whole list is loaded again, because the sort order changes
    // with it: the taken one moves down.
    Listen(
        FishingModule->FishingEvent, FishingEventName::OnCollectCatalogReward, {this, &FishingCatalogRewardUIControl::LoadData});
    LoadData();
}
void FishingCatalogRewardUIControl::LoadData() {
    auto kinds = FishUnitCfg::Instance()->ConfigList();
    kinds.SortBy([](auto& fish) { return PresentOf(fish->FishUnitId); });
    itemSelectUI->OpenEach(kinds, [](auto& fish, auto& entry) { entry->fishUnitId = fish->FishUnitId; });
}
void FishingCatalogRewardItemSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto fish = BookRow(IData->fishUnitId);
    const auto present = PresentOf(IData->fishUnitId);
    collectBtn->SetActive(present == FishPresent::Waits);
    cannotCollectTip->SetActive(present == FishPresent::Unknown);
    collectedTip->SetActive(present == FishPresent::Taken);
    SetData(Format(Localized("钓上一条{0}"), fish->FishUnitName));
    // The text is set before this check, so a kind without a reward still has its line.
    if (fish->CatalogReward.IsEmpty()) return;
    SetData(ItemModule->GetItemIcon(fish->CatalogReward[0]->ItemId));
    rewardCountLabel->ChangeText(fish->CatalogReward[0]->Count);
}
void FishingCatalogRewardItemSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    // The ids of all kinds are handed over, not just that of the tapped row, including unknown and
    // taken ones. Sorting those out is left to GetCatalogRewards.
    FishingModule->GetCatalogRewards(FishUnitCfg::Instance()->ConfigList().Select([](auto& fish) { return fish->FishUnitId; }));
}
