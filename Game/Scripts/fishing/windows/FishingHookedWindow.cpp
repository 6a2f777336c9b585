/*
 * Shows the landed fish and carries out what the player decides. Open takes the fish from
 * FishingModule, fills the labels and picks the buttons by whether it is dead. Each click handler
 * gets the fish through TakeFish, which hands it out once, then passes its id to FishingModule and
 * closes the window. Once closed, the window reports back with OnEndFishingUI.
 */
#include "fishing/windows/FishingHookedWindow.h"
#include "config/fishing/FishCfg.h"
#include "figures/SkeletonGraphic.h"
#include "fishing/FishingModule.h"
#include "fishing/fish/FishUnit.h"
#include "fishing/windows/FishingStorageWindow.h"
#include "progress/ObjectStateModule.h"
#include "progress/TutorialModule.h"
#include "scene/CameraModule.h"
#include "sound/AudioModule.h"
#include "tweens/Tweeners.h"
#include "tweens/VokPlayTween.h"
#include "ui/Canvas.h"
#include "ui/LocalizationLabel.h"
#include "ui/TipsModule.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(FishingHookedSelectItemUI, PlaySelectItemUI, medalLabel, pointLabel, doubleScoreLabel);
DESCRIBE(FishingHookedSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingHookedUIControl, BaseObject, fishingHookedSelectUI, fishName, weeklyDoubleScoreLabel, keepBtn, sellDiedFish,
    useAsBaitBtn, newTip, baitHand, fishSpineUI, starEffects, OnClickPutInStorage, OnClickUsedAsBait, OnClickSellDiedFish);

void FishingHookedWindow::OnClosed() {
    WindowOf::OnClosed();
    FishingModule->OnEndFishingUI();
}

void FishingHookedSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto row = FishUnitCfg::Instance()->GetData(IData->fishId);
    const auto fish = FishingModule->GetHookedFish();
    // The number is already the reduced one, and "-50%" is only a note beside it: a dead Fish_1104
    // shows 4 and sells for 4 in the tests.
    if (fish && fish->isDied)
        medalLabel->ChangeText(Format("{0}<color=#00FF00>-50%</color>", FishingModule->GetDiedFishMedal(IData->fishId)));
    else medalLabel->ChangeText(row->Medal);
    pointLabel->ChangeText(row->Point);
    doubleScoreLabel->ChangeText(Format("+{0}", FishingModule->extraScore));
}

void FishingHookedUIControl::Open() {
    hookedFish = FishingModule->GetHookedFish();
    // With nothing on the hook the window stays unfilled, and the click handlers find no fish and
    // do nothing.
    if (!hookedFish) return;
    const auto row = hookedFish->FishUnitVO();
    fishName->ChangeText(row->FishUnitName);
    fishingHookedSelectUI->OpenEach(List{hookedFish}, [](auto& fish, auto& entry) { entry->fishId = fish->fishUnitId; });
    keepBtn->SetActive(!hookedFish->isDied);    // a dead one would sell for its full price later
    sellDiedFish->SetActive(hookedFish->isDied);
    useAsBaitBtn->SetActive(FishingModule->GetIsHookedFishCanTurnToBait());
    baitHand->SetActive(FishingModule->GetMissingBait() == row->FishType);
    weeklyDoubleScoreLabel->ChangeText(
        Format("{0}/{1}", FishingModule->GetHasGotWeeklyDoubleScore(), FishingModule->GetMaxWeeklyDoubleScore()));
    newTip->SetActive(FishingModule->GetIsFirstHookedFish(row->FishUnitId));
    if (newTip->IsActive()) AudioModule->PlayEffect(AudioKey::Fishing_NewFishType);
    // Reads hookedFish, so it can't be moved above the lines that set it.
    UpdateSpineAsset(row->SkinName);
    // Types count from 0, so the lowest gets one star and type 3 gets four. starEffects needs at
    // least that many entries.
    StartRoutine(ShowStars(int(row->FishType) + 1));
}
// Puts the stars back to their start. Otherwise the next fish would open with the stars of the
// last one already lit.
void FishingHookedUIControl::OnDisable() {
    BaseObject::OnDisable();
    for (auto& star : starEffects) {
        star->Stop();
        star->SetupToBeginning();
        star->entity->SetActive(false);
    }
}

void FishingHookedUIControl::UpdateSpineAsset(const string& skin) {
    constexpr float Room = 620;
    // Data, skin and animation go in before Initialize, and the pose is measured after it, because
    // the bounds depend on all three.
    fishSpineUI->skeletonData = FishUnitCfg::Instance()->GetUnitAnim(hookedFish->fishUnitId);
    fishSpineUI->initialSkinName = skin;
    fishSpineUI->startingAnimation = hookedFish->isDied ? "act_landed" : "normal_struggle";
    fishSpineUI->Initialize();
    const float width = fishSpineUI->PoseBounds().Size().x * fishSpineUI->Unit();
    // Shrinks wide fish to fit and lets small ones grow by a tenth at most: a width of 1000 gives
    // 0.62, while 400 would give 1.55 and is held at 1.1.
    fishSpineUI->entity->localScale = Vector3(std::min(1.1f, Room / width));
}
Routine FishingHookedUIControl::ShowStars(int count) {
    // The stars wait, then light 0.3 seconds apart, so a fourth one comes after about 2.1 seconds.
    co_await Seconds(1.2f);
    for (int i = 0; i < count; ++i) {
        starEffects[i]->entity->SetActive(true);
        starEffects[i]->PlayForward();
        AudioModule->PlayEffect(AudioKey::MatchThreeEnd_OneStar);
        co_await Seconds(0.3f);
    }
}

// ---- what becomes of it

Ref<FishUnit> FishingHookedUIControl::TakeFish() {
    const string lesson = TutorialId::Tutorial_Fishing_GetFirst;
    if (TutorialModule->CheckIsInTutorial(lesson))
        TutorialModule->SkipTutorial(lesson);    // it has been heard: the window may close before the touch counts
    // Empties the field while reading it, so a second tap gets nothing. The comparison also turns
    // down a fish that FishingModule no longer has on the hook.
    const auto fish = std::exchange(hookedFish, nullptr);
    return fish && fish == FishingModule->GetHookedFish() ? fish : nullptr;
}
void FishingHookedUIControl::OnClickPutInStorage() {
    const auto fish = TakeFish();
    if (!fish) return;
    FishingModule->AddStorageFish(fish->fishUnitId, 1, true);
    // Flies before the window closes, since the copy is made from the fish shown in it.
    FlyToBasket();
    FishingHookedWindow::Instance()->Close(false);
    // Asked after the fish is stored, so the one that takes the last place already brings up the
    // sale.
    if (!FishingModule->CheckIsStorageFull()) return;
    TopMiddleMessage::Show("仓库已满！");
    FishingStorageWindow::ShowForSale();
}
void FishingHookedUIControl::FlyToBasket() {
    auto flight = New<ShowGetItemTipsData_UI>();
    flight->targetUIPath = ShowGetItemTips_UIPath::Fishing_Store;
    // The copy hangs on the canvas and not in this window, so it can go on flying once the window
    // is closed.
    flight->selfUI = Instantiate(fishSpineUI->entity, CameraModule->GetCanvas()->entity);
    flight->selfUI->Position(fishSpineUI->entity->Position());
    // Its own position tween would pull against the flight.
    flight->selfUI->GetComponent<TweenPosition>()->Enabled(false);
    flight->selfUI->Destroy(1);
    TipsModule->ShowGetItemTips_UI(flight, EaseMethod::easeInBack);
}
void FishingHookedUIControl::OnClickUsedAsBait() {
    const auto fish = TakeFish();
    if (!fish) return;
    // The action belongs to the first unlock only. Later baits skip it, and the errands stay where
    // they are.
    ObjectStateModule->CheckFirstUnlockWithUnlockAction(
        UnlockId::Fishing_WeeklyDoubleScore, {this, [] { FishingModule->SetLargerFishGroupIsShow(true); }});
    FishingModule->ChangeFishToBait(fish->fishUnitId);
    FishingHookedWindow::Instance()->Close(false);
}
void FishingHookedUIControl::OnClickSellDiedFish() {
    const auto fish = TakeFish();
    if (!fish) return;
    FishingModule->SellDiedFish(fish->fishUnitId, 1);
    FishingHookedWindow::Instance()->Close();
}
