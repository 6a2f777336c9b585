/*
 * Shows the aquarium's panels: the fish on show, the guests with the medals earned, and a window
 * to sell or store fish of one kind. The panels keep no copy of the tank; they read FishingModule
 * anew when an event reports a change. A click on a fish opens the sell window with a question,
 * Answer turns the slider into a kind and a number, the module changes the tank, and its event
 * brings the panels up to date.
 */
#include "fishing/tank/FishingPoolWindow.h"
#include "config/fishing/FishCfg.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "fishing/tank/FishingAquariumLureWindow.h"
#include "graphics/Particles.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "progress/ObjectStateModule.h"
#include "progress/TimeModule.h"
#include "progress/TutorialModule.h"
#include "progress/tutorial/TutorialStateTips.h"
#include "scene/EffectModule.h"
#include "sound/AudioModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/widgets/ItemIconBuildUIContainer.h"

DESCRIBE(FishingPoolExhibitSelectItemUI, PlaySelectItemUI, medalRateLabel);
DESCRIBE(FishingPoolExhibitSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingPoolCreateMedalSelectItemUI, PlaySelectItemUI);
DESCRIBE(FishingPoolCreateMedalSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingPoolLureTipUI, BaseObject, lureRatioLabel, lureCountLabel, remainTimeLabel, accumulatedMedalLabel, lureBarImg,
    getMedalParticle, panelTween, fishingPoolCreateMedalSelectUI, collect, OnClickShowPanel, OnClickWindow, OnClickCollect);
DESCRIBE(FishingPoolUIControl, BaseObject, fishingPoolExhibitSelectUI, fishingPoolLureTipUI, poolFishCountLabel, foldTween,
    addBtn, fishingBtnInBuilding, nobody, OnClickBack, OnClickBackToFishingScene, OnClickStorage, OnClickPutAllBackToStorage,
    OnClickFold);
DESCRIBE(FishingPoolSellUIControl, BaseObject, icon, nameLabel, countLabel, maxCountLabel, medalLabel, aquariumMedalLabel, slider,
    howMany, starUI, OnSliderValueChanged, OnClickMoveFishToStorage, OnClickSell);

// The row is used without a check by those who call this, so they need a kind that the table
// knows.
static Ref<FishUnitVO> TankRow(const string& fishId) { return FishUnitCfg::Instance()->GetData(fishId); }

// ---- those on show

void FishingPoolExhibitSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto fish = TankRow(IData->fishId);
    SetData(Text(IData->count), fish->GetIcon());
    medalRateLabel->ChangeText(fish->AquariumAddMedal);
}
void FishingPoolExhibitSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    auto question = New<FishingCountSelectParam>();
    question->fishId = IData->fishId;
    question->count = IData->count;
    FishingPoolSellWindow::Instance()->Show(question);
}
void FishingPoolCreateMedalSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto fish = TankRow(IData->fishId);
    SetData("+" + Text(fish->AquariumAddMedal), fish->GetIcon());
}

// ---- in front of it

void FishingPoolWindow::OnShowing(Ref<IUIParam> param) {
    WindowOf::OnShowing(param);
    // Outside this step of the tutorial nothing more happens, so the unlocking goes together with
    // moving the tutorial on.
    if (!TutorialModule->IsFirstStartTutorial(FishingTutorialStateId::Tutorial_Fishing_Check_Aquarium)) return;
    TutorialModule->EnterNextTutorial(FishingTutorialStateId::Tutorial_Fishing_Check_Aquarium);
    ObjectStateModule->SetUnlock(FishingUnlockId::Fishing_Pool, true);
}
void FishingPoolUIControl::OnEnable() {
    BaseObject::OnEnable();
    const auto& events = FishingModule->FishingEvent;
    Listen(events, FishingEventName::OnAddFishToPool, {this, &FishingPoolUIControl::UpdateData});
    // This event brings the fish along, which UpdateData does not take, hence the lambda in
    // between.
    Listen(events, FishingEventName::OnRemoveFishFromPool, {this, [this](Ref<FishValueData>) { UpdateData(); }});
    UpdateData();
}
void FishingPoolUIControl::Open(Ref<FishingPoolUIParam> param) {
    // Besides showing the button to the sea, this decides where OnClickBack leads.
    hidePanel = param->hidePanel;
    // Leave sets this and nobody else clears it, so without the reset a second visit could not be
    // left by the buttons.
    isLeaving = false;
    fishingBtnInBuilding->SetActive(hidePanel);
    fishingPoolLureTipUI->SetPanel(true);
    isFold = false;
    // A fold still running from the last visit is stopped before the panel is put back, or it
    // would go on moving it.
    foldTween->Stop();
    foldTween->SetupToBeginning();
}
void FishingPoolUIControl::UpdateData() {
    fishingPoolExhibitSelectUI->OpenEach(
        FishingModule->GetPoolFishes(), [](auto& fish, auto& entry) { entry->fishId = fish->fishId; });
    // Entries made just now stand behind the button, so it is moved to the end after each rebuild.
    addBtn->SetLast();
    addBtn->SetActive(!FishingModule->CheckIsReachedPoolMaxStorage());
    // Shown only while the tank is empty.
    nobody->SetActive(FishingModule->GetPoolFishes().IsEmpty());
    poolFishCountLabel->ChangeText(Format(
        Localized("水族馆容量：{0}/{1}"), FishingModule->GetPoolFishGroupCount(), FishingModule->GetFishingPoolMaxStorage()));
}
void FishingPoolUIControl::OnClickStorage() {
    auto param = New<FishingStorageUIParam>();
    param->tagType = FishingStorageTagType::Put;
    FishingStorageWindow::Instance()->Show(param);
}
void FishingPoolUIControl::OnClickPutAllBackToStorage() { FishingModule->PutAllPoolFishesBackToStorage(); }
// Turns the state round and plays towards the new one in a single step, so a tap during the
// movement reverses it.
void FishingPoolUIControl::OnClickFold() { foldTween->Play(isFold = !isFold); }

void FishingPoolUIControl::Leave(const string& curtain, void (::FishingModule::*way)()) {
    // Only the first tap gets through; otherwise two curtains could fall and both would lead away.
    if (std::exchange(isLeaving, true)) return;
    // The callback holds only the method to call and nothing of this panel, so it does not matter
    // whether the panel still exists when the curtain has closed.
    EffectModule->PlayCutToEffect(curtain, 1, {nullptr, [way] { (ModuleControl::FishingModule.Get().Get()->*way)(); }});
}
void FishingPoolUIControl::OnClickBack() {
    // With hidePanel set the way back goes to the main scene, otherwise to the sea.
    if (hidePanel) Leave(CutToEffectId::CutToEffect_Points, &::FishingModule::ExitFishingPoolSceneToMainScene);
    else OnClickBackToFishingScene();
}
void FishingPoolUIControl::OnClickBackToFishingScene() {
    Leave(CutToEffectId::CutToEffect_Ring, &::FishingModule::ExitFishingPoolSceneToFishingScene);
}

// ---- its guests

void FishingPoolLureTipUI::OnEnable() {
    BaseObject::OnEnable();
    const auto& events = FishingModule->FishingEvent;
    Listen(TimeModule->TimeEvent, TimeEventName::TimeAquariumLureCountdown, {this, &FishingPoolLureTipUI::UpdateInfo});
    Listen(events, FishingEventName::OnAquariumLureChanged, {this, &FishingPoolLureTipUI::UpdateInfo});
    Listen(events, FishingEventName::OnAddFishToPool, {this, &FishingPoolLureTipUI::UpdateFishMedalList});
    Listen(events, FishingEventName::OnRemoveFishFromPool, {this, [this](Ref<FishValueData>) { UpdateFishMedalList(); }});
    // Events tell of changes only, so both parts are filled once when the panel appears.
    UpdateInfo();
    UpdateFishMedalList();
}
void FishingPoolLureTipUI::UpdateInfo() {
    const int tickets = FishingModule->GetAquariumTickets(), whole = FishingModule->GetAquariumInitialTicket(),
              seconds = FishingModule->GetAquariumLureRemainSeconds();
    lureRatioLabel->ChangeText(Format("{0}/{1}", tickets, whole));
    // The whole is rounded down to full tickets, so the share can exceed 1: 150 seconds against 2
    // tickets are 150 / 120 = 1.25, cut to 1. Without a whole ticket there is nothing to divide
    // by, and the bar is empty.
    lureBarImg->fill = whole ? Clamp01(float(seconds) / float(FishingModule->GetAquariumLureAddSeconds(whole))) : 0;
    remainTimeLabel->ChangeText(
        seconds ? Format(Localized("剩余{0}"), FishingModule->GetRemainTimeDesc(float(seconds))) : Localized("展览未开始"));
    accumulatedMedalLabel->ChangeText(FishingModule->GetAccumulatedMedal());
    lureCountLabel->ChangeText(Format(Localized("剩余{0}张"), ItemModule->GetItemCount(ItemId::AquariumTicket)));
    collect->SetActive(FishingModule->GetAccumulatedMedal() > 0);
}
void FishingPoolLureTipUI::UpdateFishMedalList() {
    List<string> kinds;
    // Several entries of one kind give a single line in the list.
    for (auto& fishId : FishingModule->GetPoolFishesIds()) kinds.AddOnce(fishId);
    // The sign is turned so that the kinds that earn most come first.
    kinds.SortBy([](auto& fishId) { return -TankRow(fishId)->AquariumAddMedal; });
    fishingPoolCreateMedalSelectUI->OpenEach(kinds, [](auto& fishId, auto& entry) { entry->fishId = fishId; });
}
void FishingPoolLureTipUI::SetPanel(bool isShown) {
    const auto content = panelTween->entity->Children()[0];
    isShowPanel = isShown;
    // The content has to be visible before the panel opens, but when closing it may only vanish at
    // the end of the movement.
    if (isShown) content->SetActive(true);
    panelTween->SetOnFinished({Weak(this), [this, content] {
        // Asked again when the movement ends, because the panel may have been opened once more
        // meanwhile; then the content must stay.
        if (!isShowPanel) content->SetActive(false);
    }});
    panelTween->Play(isShown);
}
void FishingPoolLureTipUI::OnClickWindow() {
    AudioModule->PlayEffect(AudioKey::Effect_Ocean_Game);
    FishingAquariumLureWindow::Instance()->Show();
}
void FishingPoolLureTipUI::OnClickCollect() {
    // If there was nothing to collect, the module has already said so, and sound and particles are
    // left out.
    if (!FishingModule->CollectAccumulatedMedal()) return;
    AudioModule->PlayEffect(AudioKey::Effect_Ocean_Game);
    getMedalParticle->Play();
    // Collecting sends no OnAquariumLureChanged, so the amount and the button are renewed here.
    UpdateInfo();
}

// ---- one of them

void FishingPoolSellUIControl::Open(Ref<FishingCountSelectParam> asked) {
    // Kept as the open question; Answer takes it away again.
    param = asked;
    const auto fish = TankRow(param->fishId);
    icon->sprite = fish->GetIcon();
    nameLabel->ChangeText(fish->FishUnitName);
    maxCountLabel->ChangeText(param->count);
    starUI->Build(fish->RarityLevel);
    medalLabel->ChangeText(fish->Medal);
    aquariumMedalLabel->ChangeText(Format(Localized("{0}/秒"), fish->AquariumAddMedal));
    // At least one fish has to be chosen. With a single fish both ends of the slider are 1, so the
    // choice of a number is hidden below.
    slider->minimum = 1;
    slider->maximum = float(param->count);
    slider->SetWithoutNotice(1);
    howMany->SetActive(param->count != 1);
    // The slider was set silently, so the label for the number is written by hand.
    OnSliderValueChanged(1);
}
void FishingPoolSellUIControl::OnSliderValueChanged(float value) { countLabel->ChangeText(ToInt(value)); }
Ref<FishValueData> FishingPoolSellUIControl::Answer() {
    // Taking the question out makes a second tap on either button find none and end without
    // effect.
    const auto asked = std::exchange(param, nullptr);
    if (!asked) return nullptr;
    FishingPoolSellWindow::Instance()->Close();
    return FishValueData::Of(asked->fishId, ToInt(slider->Value()));
}
// The words need two places: first the number, then the name of the kind.
static void Tell(const char* words, const FishValueData& fish) {
    TopMiddleMessage::Show(Format(Localized(words), fish.count, TankRow(fish.fishId)->FishUnitName));
}
void FishingPoolSellUIControl::OnClickMoveFishToStorage() {
    // The message only appears if the fish were really moved. If the storage has no room, the
    // module is asked to show its own tip.
    if (const auto fish = Answer(); fish && FishingModule->MoveFishFromPoolToStorage(fish, true, true))
        Tell("成功将{0}条{1}移至仓库", *fish);
}
void FishingPoolSellUIControl::OnClickSell() {
    // The medals received serve as the answer: 0 means no message of success.
    if (const auto fish = Answer(); fish && FishingModule->SellFishFromPool(fish->fishId, fish->count))
        Tell("成功卖出{0}条{1}", *fish);
}
