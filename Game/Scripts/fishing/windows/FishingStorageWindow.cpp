/*
 * Shows the caught fish in two modes, for sale or for the aquarium, and asks how many of a kind to
 * move. ShowInfo fills the rows from storage and passes the current mode to each. A row's button
 * opens the count window with a question and a callback, and Answer gives that question out once.
 * Removal of stored fish refreshes the list, so the handlers don't refresh it themselves.
 */
#include "fishing/windows/FishingStorageWindow.h"
#include "config/fishing/FishCfg.h"
#include "fishing/FishingEvents.h"
#include "fishing/FishingModule.h"
#include "localization/LocalizationManager.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/widgets/ItemIconBuildUIContainer.h"

DESCRIBE(FishingStorageFishUnitSelectItemUI, PlaySelectItemUI, carryCountLabel, medalLabel, pointlabel, aquariumMedalLabel,
    medalPanel, aquariumMedalPanel, sellBtn, putBtn, typeStars, OnClickSell, OnClickMoveFishToPool);
DESCRIBE(FishingStorageFishUnitSelectUI, BaseGameSelectUIAT);
// The two tweens in brackets may be missing; ShowPage tests each before it plays.
DESCRIBE(FishingStorageUIControl, BaseObject, fishUnits, storageCount, sellAllBtn, fishingPoolBtn, emptyTipLabel, (sellTypeTween),
    (putTypeTween), OnClickSellTag, OnClickPutTag, OnClickSellAll, OnClickAddAllFishToPool);
DESCRIBE(FishingStorageCountSelectUIControl, BaseAddRemoveSlideCount, icon, nameLabel, ownCountLabel, descLabel, sellCountLabel,
    multiMedalLabel, slider, multiplePanel, sellShowGos, moveToPoolBtn, moveToStorageBtn, sellBtn, OnSliderValueChanged,
    OnClickSell, OnClickMoveFishToPool);

using Page = FishingStorageTagType;
using Purpose = FishingCountSelectType;

static Ref<FishUnitVO> FishRow(const string& fishId) { return FishUnitCfg::Instance()->GetData(fishId); }

// ---- a kind of fish

void FishingStorageFishUnitSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto fish = FishRow(IData->fishId);
    // The mode comes with the row's data, so a switch of page has to refill the rows to change
    // their buttons.
    const bool isForSale = IData->tagType == Page::Sell;
    SetData(fish->FishUnitName, fish->GetIcon());
    carryCountLabel->ChangeText(Format(Localized("拥有：{0}"), IData->count));
    medalLabel->ChangeText(fish->Medal);
    pointlabel->ChangeText(fish->Point);
    aquariumMedalLabel->ChangeText(fish->AquariumAddMedal);
    for (auto& part : {medalPanel, sellBtn}) part->SetActive(isForSale);
    for (auto& part : {aquariumMedalPanel, putBtn}) part->SetActive(!isForSale);
    typeStars->Build(fish->RarityLevel);
}

// The callback means different things by purpose. For a sale it runs after the fish are sold and
// only reports; for the aquarium it runs with the chosen count and has to do the move itself.
static void AskHowMany(const string& fishId, int most, Purpose purpose, const Action<int>& onEnd) {
    auto question = New<FishingCountSelectParam>();
    question->fishId = fishId;
    question->count = most;
    question->type = purpose;
    question->onEnd = onEnd;
    FishingStorageCountSelectWindow::Instance()->Show(question);
}
static string Told(const char* words, int count, const string& fishId) {
    return Format(Localized(words), count, FishRow(fishId)->FishUnitName);
}

void FishingStorageFishUnitSelectItemUI::OnClickSell() {
    // The callback holds its own copy of the id, because the sale can refill the rows before it
    // runs, and IData may then stand for another fish.
    AskHowMany(IData->fishId, IData->count, Purpose::Sell,
        {nullptr, [fishId = IData->fishId](int count) { TopMiddleMessage::Show(Told("成功卖出{0}条{1}", count, fishId)); }});
}
void FishingStorageFishUnitSelectItemUI::OnClickMoveFishToPool() {
    // The question offers no more than fits: with 8 fish owned and room for 30 of which 25 are
    // taken, the most is 5.
    const int room = FishingModule->GetFishingPoolMaxStorage() - FishingModule->GetPoolFishCount();
    if (room <= 0) return TopMiddleMessage::Show("已达到水族馆最大容量！");
    AskHowMany(IData->fishId, std::min(IData->count, room), Purpose::ToPool, {nullptr, [fishId = IData->fishId](int count) {
        // The move happens here, after the count is chosen, and success is told only if the module
        // accepts it.
        if (ModuleControl::FishingModule->MoveFishToPool({FishValueData::Of(fishId, count)}))
            TopMiddleMessage::Show(Told("成功将{0}条{1}移至水族馆", count, fishId));
    }});
}

// ---- the basket

void FishingStorageUIControl::OnEnable() {
    BaseObject::OnEnable();
    // Calls ShowInfo rather than ShowPage, so a sale or move renews rows and totals without
    // playing the tab tweens again.
    Listen(FishingModule->FishingEvent, FishingEventName::OnRemoveStorageFish, {this, &FishingStorageUIControl::ShowInfo});
}
void FishingStorageUIControl::Open(Ref<FishingStorageUIParam> param) {
    // Without a tag in the parameter the page shown last stays.
    type = param->tagType.value_or(type);
    ShowPage();
}
void FishingStorageUIControl::OnClickChangeTagType(Page page) {
    // The exchange stores the new page and returns the old one, so a tap on the page already open
    // does nothing.
    if (std::exchange(type, page) != page) ShowPage();
}
void FishingStorageUIControl::ShowPage() {
    if (sellTypeTween) sellTypeTween->Play(type == Page::Sell);
    if (putTypeTween) putTypeTween->Play(type == Page::Put);
    ShowInfo();
}
void FishingStorageUIControl::ShowInfo() {
    auto fishes = FishingModule->GetStorageFishes();
    // Groups the rows by the number of their fish type.
    fishes.SortBy([](auto& fish) { return int(FishRow(fish->fishId)->FishType); });
    fishUnits->OpenEach(fishes, [this](auto& fish, auto& entry) {
        entry->fishId = fish->fishId;
        entry->count = fish->count;
        entry->tagType = type;
    });
    const bool isForSale = type == Page::Sell, isEmpty = fishes.IsEmpty();
    // Both pages list the fish in storage, but the figure above them belongs to where space
    // matters: storage when selling, the aquarium when moving.
    storageCount->ChangeText(isForSale ? Format(Localized("仓库容量：{0}/{1}"), FishingModule->GetStorageFishCounts(),
                                             FishingModule->GetMaxStorageCount())
                                       : Format(Localized("水族馆容量：{0}/{1}"), FishingModule->GetPoolFishCount(),
                                             FishingModule->GetFishingPoolMaxStorage()));
    sellAllBtn->SetActive(isForSale && !isEmpty);
    fishingPoolBtn->SetActive(!isForSale && !isEmpty);
    emptyTipLabel->SetActive(isEmpty);
}
void FishingStorageUIControl::OnClickSellAll() { FishingModule->SellAllFishes(); }
void FishingStorageUIControl::OnClickAddAllFishToPool() {
    // A full aquarium gets its own message here, before the module is asked to move anything.
    if (FishingModule->GetPoolFishCount() >= FishingModule->GetFishingPoolMaxStorage())
        return TopMiddleMessage::Show("已达到水族馆最大容量！");
    if (FishingModule->MoveFishToPool(FishingModule->GetStorageFishes())) TopMiddleMessage::Show("所有鱼已被送至水族馆");
}

void FishingStorageWindow::ShowForSale() {
    auto param = New<FishingStorageUIParam>();
    // The tag is set outright, or the window would open on the page seen last.
    param->tagType = Page::Sell;
    Instance()->Show(param);
}

// ---- how many

void FishingStorageCountSelectUIControl::Open(Ref<FishingCountSelectParam> asked) {
    // Kept before the slider is touched, because OnSliderValueChanged does nothing without a
    // question.
    param = asked;
    const auto fish = FishRow(param->fishId);
    icon->sprite = fish->GetIcon();
    nameLabel->ChangeText(fish->FishUnitName);
    descLabel->ChangeText(fish->Description);
    ownCountLabel->ChangeText(Format(Localized("拥有：{0}"), param->count));
    // With a single fish there is nothing to choose, and the count stays at 1.
    multiplePanel->SetActive(param->count > 1);
    slider->minimum = 1;
    slider->maximum = float(param->count);
    // Set without notice and followed by a direct call at the end, so the labels are written once,
    // even if the slider already stood at 1.
    slider->SetWithoutNotice(1);
    moveToPoolBtn->SetActive(param->type == Purpose::ToPool);
    moveToStorageBtn->SetActive(param->type == Purpose::ToStorage);
    for (auto& part : {sellBtn, sellShowGos}) part->SetActive(param->type == Purpose::Sell);
    OnSliderValueChanged(1);
}
void FishingStorageCountSelectUIControl::OnSliderValueChanged(float value) {
    // After an answer the question is gone, and a late slider event must not read it.
    if (!param) return;
    const int count = ToInt(value);
    const char* words = param->type == Purpose::Sell     ? "出售{0}条，获得"
                        : param->type == Purpose::ToPool ? "放置{0}条至水族馆"
                                                         : "放置{0}条至仓库";
    sellCountLabel->ChangeText(Format(Localized(words), count));
    // The medals of one fish times the count: 4 fish at 15 show 60.
    multiMedalLabel->ChangeText(FishRow(param->fishId)->Medal * count);
}
// Closes the window and empties param in one go, so a second tap gets null and does nothing. The
// returned reference keeps the question alive while its callback runs.
Ref<FishingCountSelectParam> FishingStorageCountSelectUIControl::Answer() {
    if (param) FishingStorageCountSelectWindow::Instance()->Close();
    return std::exchange(param, nullptr);
}
void FishingStorageCountSelectUIControl::OnClickSell() {
    // Read before Answer, which closes the window the slider belongs to.
    const int count = ToInt(slider->Value());
    // The order matters: first a question must be there, then the sale must succeed, and only then
    // is the count reported.
    if (const auto asked = Answer(); asked && FishingModule->SellFish(asked->fishId, count)) asked->onEnd(count);
}
void FishingStorageCountSelectUIControl::OnClickMoveFishToPool() {
    const int count = ToInt(slider->Value());
    // No fish are moved here; the callback given with the question does that.
    if (const auto asked = Answer()) asked->onEnd(count);
}
