/*
 * Runs the wishing fountain's panel and the bubble above the fountain. OnShow fills the banner
 * list, and a change of selection goes to OnBannerChange, which tells GachaModule the new pool and
 * then redraws from the module's selected banner. Wishes are handed to GachaModule, and its roll
 * event leads to OnRolled, which opens the roll window and refreshes the numbers. Both the panel
 * and the bubble rely on PayableBanner, so the bubble's card and the banner picked at the fountain
 * follow one rule.
 */
#include "items/fountain/GachaUI.h"
#include "animals/AnimalInfoWindow.h"
#include "config/items/BannerCfg.h"
#include "config/town/BuildingTypes.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "graphics/Sprite.h"
#include "items/GachaModule.h"
#include "items/ItemModule.h"
#include "items/fountain/BannerRollWindow.h"
#include "items/fountain/GachaCGScene.h"
#include "items/fountain/GachaPoolInfo.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/TutorialModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "town/build/BuildEvents.h"
#include "town/build/CellViewSystem.h"
#include "town/build/JumpTo.h"
#include "town/grid/CellObject.h"
#include "ui/AlertWindow.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/UIColorSettings.h"
#include "ui/WindowManager.h"
#include "ui/lists/ChosenLook.h"
#include "ui/widgets/PeriodicRefreshUI.h"
#include "views/hud/PropCurrencyList.h"

DESCRIBE(GachaPoolSelectItemUI, PlaySelectItemUI, outLineImg, (headerImg), limitedColor, permanentColor, notOpenMask,
    notOpenLabel, initIconPos, selectIconPos, ClickNotOpen);
DESCRIBE(GachaPoolSelectUI, BaseGameSelectUIAT);
DESCRIBE(GachaUI, BaseCellViewUI, gachaPoolSelectUI, progressText, maxDailyRollTimes, progressBar, rollIcons, rollPrices,
    rollLooks, rollItemPropCurrency, remainTimeGo, periodicRefreshUI, outOfDateHideGos, outOfDateShowGos, poolInfoUIControl,
    RollOnce, RollTenTimes, ShowDetails, ShowRecord);
DESCRIBE(GachaTipUI, StaticBubbleTip, card);

/// The first banner that he has the cards for, and -1 when there is none.
static int PayableBanner() {
    if (ModuleControl::GachaModule->IsDailyRollLimited(1)) return -1;
    return BannerCfg::Instance()->ConfigList().FindIndex([](auto& banner) {
        // A permanent banner skips the season test. A limited one out of season does not count,
        // however many cards he holds.
        const bool isOpen =
            !banner->NotOpen && (!banner->IsLimited || ModuleControl::PeriodicRefreshModule->IsInSeason(banner->PeriodId));
        return isOpen && ModuleControl::ItemModule->GetItemCount(banner->Consumables->ItemId) >= banner->Consumables->Count;
    });
}

// ---- a banner in the list

void GachaPoolSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto banner = BannerCfg::Instance()->GetData(IData->bannerId);
    notOpenMask->SetActive(banner->NotOpen);
    if (banner->NotOpen) notOpenLabel->ChangeText(banner->Name);
    SetData(banner->Name, banner->GetBannerTagBg());
    const Color color = banner->IsLimited ? limitedColor : permanentColor;
    outLineImg->color = color;
    if (headerImg) headerImg->color = color;
}
void GachaPoolSelectItemUI::OnEnable() {
    PlaySelectItemUIAT::OnEnable();
    // Each enabled entry hears of the change, so the one that was chosen before puts its picture
    // back by itself.
    Listen(GachaModule->GachaEvent, GachaEventName::OnBannerChanged, {this, &GachaPoolSelectItemUI::OnBannerChanged});
}
void GachaPoolSelectItemUI::OnBannerChanged(Ref<GachaPoolSelectData> chosen) {
    if (!IData) return;
    const bool isChosen = chosen->bannerId == IData->bannerId;
    imageUI->entity->SetParent(isChosen ? selectIconPos : initIconPos, false);
    imageUI->entity->localPosition = Vector3(0);
    if (isChosen) AudioModule->PlayEffect(AudioKey::Gacha_Tag);
}
void GachaPoolSelectItemUI::ClickNotOpen() { AlertWindow::Tell("当前卡池暂未开放！"); }

// ---- the panel

void GachaUI::OnEnable() {
    BaseCellViewUI::OnEnable();
    Listen(GachaModule->GachaEvent, GachaEventName::OnClickRoll, {this, &GachaUI::OnRolled});
    Listen(GachaModule->GachaEvent, GachaEventName::OnCGViewChanged, {this, &GachaUI::UpdateIsActive});
    // Refresh reads the selected banner without a test, so it is tested here; ShowPrices, which
    // the item event reaches, has its own test.
    Listen(GachaModule->GachaEvent, GachaEventName::OnNewDay, {this, [this] {
        if (IsOpen() && GachaModule->GetSelectBanner()) Refresh();
    }});
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, &GachaUI::OnPropChanged});
}
bool GachaUI::ShowOnTopWindow() const {
    // OnRolled clears isShowOnTop, and OnShow or the next OnBannerChange sets it again. The two
    // windows are asked anew each time, so nothing has to be restored when they close.
    return isShowOnTop && !Visitor::Window->IsOpened<GachaCGWindow>() && !Visitor::Window->IsOpened<AnimalInfoWindow>();
}
bool GachaUI::OnUpdateIsActive(bool isActive) {
    return BaseCellViewUI::OnUpdateIsActive(isActive) && !BannerRollWindow::Instance()->IsRevealing() &&
           BuildingNow::GetCellViewSystem()->IsCellViewType(BuildingViewType::Fountain);
}
void GachaUI::OnSetActiveStateChange(bool active) { AudioModule->SetPanelMusic(active ? BGMId::BGM_Gacha : ""); }
void GachaUI::OnClose() {
    BaseCellViewUI::OnClose();
    poolInfoUIControl->Close();
}

void GachaUI::OnShow() {
    BaseCellViewUI::OnShow();
    isInited_GachaUI = false;
    isShowOnTop = true;
    // Set before the list is filled and a row selected, so that the first selection can already
    // reach OnBannerChange.
    gachaPoolSelectUI->OnChangedIndex = {Weak(this), &GachaUI::OnBannerChange};
    const auto& banners = BannerCfg::Instance()->ConfigList();
    gachaPoolSelectUI->OpenEach(banners, [](auto& banner, auto& entry) { entry->bannerId = banner->BannerId; });
    // Returns to the banner that GachaModule holds. An id that is not in the list gives -1, which
    // max turns into row 0.
    gachaPoolSelectUI->SetSelectIndex(
        std::max(banners.FindIndex([](auto& banner) { return banner->BannerId == GachaModule->BannerId; }), 0));
    isInited_GachaUI = true;
    ::BehaviorActionModule::Instance()->WaitForEndOfFrame({Weak(this), &GachaUI::CheckTutorial});
}
/// The first lesson tells of houses.
void GachaUI::CheckTutorial() {
    if (!IsOpen() || !TutorialModule->GetIsFirstUnlock(TutorialId::Tutorial_Gacha)) return;
    const int houses = BannerCfg::Instance()->ConfigList().FindIndex(
        [](auto& banner) { return banner->BannerType == BannerType::Building && !banner->IsLimited; });
    if (houses >= 0) gachaPoolSelectUI->LoopIndex(houses);
    TutorialModule->StartTutorialIfFirstUnlock(TutorialId::Tutorial_Gacha);
    // Called by hand, as the selection need not change here, while the first-unlock state by which
    // OnBannerChange hides the banner info may have changed with the start of the lesson.
    OnBannerChange(gachaPoolSelectUI->SelectItemAT());
}
void GachaUI::OnCellViewChangedHandle() {
    BaseCellViewUI::OnCellViewChangedHandle();
    const auto building = SelectCellObject();
    const bool isFountain = building && building->buildingObjectId == BuildingObjectId::Fountain &&
                            PlayerModule->IsBuildingComplete(building->GetUId());
    // A fountain still being built counts as none. The list is empty until OnShow fills it, hence
    // the count; when he can pay for nothing, -1 becomes row 0.
    if (!isFountain) GachaModule->RemoveCGScene();
    else if (gachaPoolSelectUI->Count() > 0) gachaPoolSelectUI->LoopIndex(std::max(PayableBanner(), 0));
}

void GachaUI::OnBannerChange(Ref<GachaPoolSelectItemUI> item) {
    if (!item) return;
    isShowOnTop = true;
    const auto banner = BannerCfg::Instance()->GetData(item->GetIData()->bannerId);
    const bool isFirstLesson = TutorialModule->GetIsFirstUnlock(TutorialId::Tutorial_Gacha);
    poolInfoUIControl->entity->SetActive(!isFirstLesson);
    if (!isFirstLesson) {
        auto param = New<GachaPoolInfoUIParam>();
        param->bannerId = banner->BannerId;
        poolInfoUIControl->Show(param);
    }
    // A banner that is not open yet sends the selection to row 0 before ChangePool, so it does not
    // become the module's pool. This needs row 0 to be an open banner.
    if (banner->NotOpen) return gachaPoolSelectUI->LoopIndex(0);
    // Has to come before Refresh, which reads the banner back from GachaModule.
    GachaModule->ChangePool(banner->BannerId);
    Refresh();
    // A permanent banner is never over. For a limited one out of season the two lists of parts
    // swap, but the remaining time stays on, as it depends on IsLimited alone.
    const bool isOver = banner->IsLimited && !PeriodicRefreshModule->IsInSeason(banner->PeriodId);
    for (auto& part : outOfDateHideGos) part->SetActive(!isOver);
    for (auto& part : outOfDateShowGos) part->SetActive(isOver);
    remainTimeGo->SetActive(banner->IsLimited);
    if (banner->IsLimited) periodicRefreshUI->UpdateId(banner->PeriodId);
}
void GachaUI::Refresh() {
    const auto banner = GachaModule->GetSelectBanner();
    progressText->ChangeText(Format(Localized("{0} 次内必出橙色品级"), GachaModule->GetRemainRollToUR()));
    // The casts matter: 30 of 90 gives 0.33, where whole numbers would give 0. The max keeps a
    // maximum of 0 from dividing by zero.
    progressBar->Fill(float(GachaModule->GetRollTimes()) / float(std::max(banner->Maximum_UR, 1)));
    maxDailyRollTimes->ChangeText(Format(Localized("今日剩余许愿次数：{0}"), GachaModule->GetRemainDailyRollTimes()));
    for (auto& icon : rollIcons) icon->sprite = banner->GetRollIcon();
    rollItemPropCurrency->SetData(banner->Consumables->ItemId);
    ShowPrices();
}
/// What the player can't pay is red, and leads on to where he gets it. The great button is the one for what he has.
void GachaUI::ShowPrices() {
    const auto banner = GachaModule->GetSelectBanner();
    if (!IsOpen() || !banner) return;
    const int owned = ItemModule->GetItemCount(banner->Consumables->ItemId), one = banner->Consumables->Count;
    // Index 0 is the single wish, 1 the ten. At one card a wish, 1 to 9 cards make the single
    // button great; 10 or more choose the ten, and so does 0, when he can pay for neither.
    const int great = owned >= one && owned < one * 10 ? 0 : 1;
    for (int i = 0; i < rollPrices.Count(); ++i) {
        // Read with the index of rollPrices, so both lists need the same order, and no price may
        // lack its look.
        const auto look = rollLooks[i];
        const int price = i == 0 ? one : one * 10;
        look->Show(i == great);
        // A price he can't pay carries its red as a tag in the text, a lighter red on the great
        // button; the color set afterwards is that of the label.
        rollPrices[i]->ChangeText(
            owned < price ? Format("<color={0}>{1}</color>", i == great ? "#FFB9A8" : "#B5363A", price) : Text(price));
        rollPrices[i]->ChangeColor(i == great ? look->chosenColor : look->usualColor);
    }
}

void GachaUI::OnRolled() {
    isShowOnTop = false;
    BannerRollWindow::Instance()->Show();
    Refresh();
}
void GachaUI::RollOnce() { GachaModule->RollOnce(); }
void GachaUI::RollTenTimes() { GachaModule->RollTenTimes(); }
void GachaUI::ShowDetails() {
    AudioModule->PlayEffect(AudioKey::Gacha_Details);
    GachaModule->ShowDetails();
}
void GachaUI::ShowRecord() {
    AudioModule->PlayEffect(AudioKey::Gacha_Details);
    GachaModule->ShowRecord();
}

// ---- over the town

void GachaTipUI::OnEnable() {
    StaticBubbleTip::OnEnable();
    // The cards he holds and the wishes left today both decide whether the bubble shows, so either
    // event makes it judge again.
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](auto&&) { UpdateState(); }});
    Listen(GachaModule->GachaEvent, GachaEventName::OnNewDay, {this, &GachaTipUI::UpdateState});
}
bool GachaTipUI::UpdateIsActive() { return PayableBanner() >= 0 && StaticBubbleTip::UpdateIsActive(); }
void GachaTipUI::OnShow() {
    StaticBubbleTip::OnShow();
    // UpdateIsActive asks for a payable banner before the bubble may show; a -1 here would index
    // outside the list.
    card->sprite = BannerCfg::Instance()->ConfigList()[PayableBanner()]->GetRollIcon();
}
void GachaTipUI::OnClick() {
    StaticBubbleTip::OnClick();
    JumpTo::Building(ownerCellObject);
}
