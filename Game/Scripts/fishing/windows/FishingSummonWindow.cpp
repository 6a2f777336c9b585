/*
 * Fills the list of rare fish that can be summoned and turns the pages of the tutorial. When the
 * summon window is enabled, each configured rare fish becomes a row that gets just its id; the row
 * then looks up names, price and progress itself. A tap on a row tries to summon that fish and
 * closes the window if it works. The tutorial sends every page change through ShowPage, which
 * keeps pages, buttons and label in step.
 */
#include "fishing/windows/FishingSummonWindow.h"
#include "config/fishing/FishCfg.h"
#include "fishing/FishingModule.h"
#include "localization/LocalizationManager.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(
    FishingRareFishInfoSelectItemUI, PlaySelectItemUI, progressBar, progressLabel, summonCountLabel, preFishLabel, OnClickSummon);
DESCRIBE(FishingRareFishInfoSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingSummonUIControl, BaseObject, selectUI);
DESCRIBE(FishingTutorialUIControl, BaseObject, pages, nextBtn, preBtn, exitBtn, pageLabel, OnClickNext, OnClickPrevious,
    OnClickConfirm);

void FishingSummonUIControl::OnEnable() {
    BaseObject::OnEnable();
    selectUI->OpenEach(
        FishingRareFishCfg::Instance()->ConfigList(), [](auto& guest, auto& entry) { entry->rareFishId = guest->FishId; });
}
void FishingRareFishInfoSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto fish = FishUnitCfg::Instance()->GetData(IData->rareFishId);
    const auto price = FishingRareFishCfg::Instance()->GetData(IData->rareFishId)->PreFish;
    // The fish caught so far wrap round at the price. With a price of 10 and 23 caught, done is 3:
    // 7 still to go, "3/10", a bar at 0.3. At 20 caught it starts again from 0. The lower bound of
    // 1 keeps a price of 0 from dividing by zero.
    const int whole = std::max(1, price->Count), done = FishingModule->GetHookedFishSumCount(price->ItemId) % whole;
    SetData(fish->FishUnitName, fish->GetIcon());
    preFishLabel->ChangeText(Format(
        Localized("还需{0}条{1}可增加1次挑战机会"), whole - done, FishUnitCfg::Instance()->GetData(price->ItemId)->FishUnitName));
    progressLabel->ChangeText(Format("{0}/{1}", done, whole));
    progressBar->fill = float(done) / float(whole);
    summonCountLabel->ChangeText(Format(Localized("可挑战：{0}次"), FishingModule->GetRemainSummonCount(IData->rareFishId)));
}
void FishingRareFishInfoSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    OnClickSummon();
}
void FishingRareFishInfoSelectItemUI::OnClickSummon() {
    // Both refusals leave the window open; it closes after a fish has been added.
    if (FishingModule->GetRemainSummonCount(IData->rareFishId) < 1) return TopMiddleMessage::Show("可挑战次数不足！");
    if (FishingModule->HasSummonFish()) return TopMiddleMessage::Show("场景同时只能存在一条挑战鱼");
    FishingModule->AddSummonFish(IData->rareFishId);
    FishingSummonWindow::Instance()->Close();
}

void FishingTutorialUIControl::OnClickConfirm() { FishingTutorialWindow::Instance()->Close(); }
void FishingTutorialUIControl::ShowPage(int page) {
    const int last = pages.Count() - 1;
    // Stepping past either end stays on that end. The list needs at least one page, since clamp
    // wants its upper bound not below 0.
    index = std::clamp(page, 0, last);
    for (int i = 0; i <= last; ++i) pages[i]->SetActive(i == index);
    preBtn->SetActive(index > 0);
    nextBtn->SetActive(index < last);
    exitBtn->SetActive(index == last);
    pageLabel->ChangeText(Format("{0}/{1}", index + 1, pages.Count()));
}
