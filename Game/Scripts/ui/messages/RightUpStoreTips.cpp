/*
 * Counts up what the player gains, on cards that close by themselves. CheckShow takes the newest
 * gain, sets the starting count if the card is new or changes its item, and renews the stay;
 * CountAdd then adds what arrives and redraws through UpdateShow. For the store and package kinds
 * the modules' totals already hold the gain, so the start is found by subtraction and the shown
 * count is capped by the total. ProductionPointTipsUI does likewise with a sum of points in
 * flight, which SetShow raises and AddCountg lowers.
 */
#include "ui/messages/RightUpStoreTips.h"
#include "config/items/ItemCfg.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/OrderModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TipsModule.h"
#include "ui/UIExtensionModule.h"
#include "util/Glide.h"

DESCRIBE(BaseRightUpStoreTips, BaseActiveEffectUI, storeCapacity, (maxCapacity), (title), playStayTime, (countAddTween),
    RightUpStoreTipsType, (storeCapacityImage), (icon), (toPoint));
DESCRIBE(RightUpStoreTips, BaseRightUpStoreTips);
DESCRIBE(RightUpTips, BaseRightUpStoreTips);
DESCRIBE(LevelExpAddTips, RightUpStoreTips, exp);
DESCRIBE(ProductionPointTipsUI, BaseActiveEffectUI, pointCounts);

using Modules = ModuleControl;
using Kind = RightUpStoreTipsType;

// ---- goods, coins and all else

void BaseRightUpStoreTips::OnStart() {
    BaseActiveEffectUI::OnStart();
    if (storeCapacityImage) storeCapacityImage->entity->Parent()->SetActive(RightUpStoreTipsType == Kind::Store);
}
void BaseRightUpStoreTips::OnDisable() {
    BaseActiveEffectUI::OnDisable();
    Modules::UIExtensionModule->ReTackSc();
}
void BaseRightUpStoreTips::OnShow() {
    BaseActiveEffectUI::OnShow();
    // OrderTrackingTips listens for this and hides for a while.
    Modules::OrderModule->OrderEvent->PostEvent(OrderEventName::HideTracking);
}
bool BaseRightUpStoreTips::OnUpdateIsActive(bool isActive) {
    return Frame::time - lastPlayStartTime < playStayTime && BaseActiveEffectUI::OnUpdateIsActive(isActive);
}
bool BaseRightUpStoreTips::IsCurrency() const {
    return ItemCfg::Instance()->IsItemType(showGetItemTipsData->ItemId, ItemType::Currency);
}
string BaseRightUpStoreTips::Title() const { return Modules::ItemModule->GetItemName(showGetItemTipsData->ItemId); }

void BaseRightUpStoreTips::CheckShow(const Ref<ShowGetItemTipsData>& data) {
    // Has to be compared before the next line replaces the old data.
    const bool isOther = !showGetItemTipsData || showGetItemTipsData->ItemId != data->ItemId;
    showGetItemTipsData = data;
    const bool isNew = !IsOpen() && Frame::time - lastPlayStartTime > playStayTime;
    // A card still open goes on counting. The store card does so across different items too, since
    // it counts all goods together.
    if (isNew || (isOther && RightUpStoreTipsType != Kind::Store)) StartCounting();
    // Set after isNew, which needs the old time, and before UpdateIsActive, because
    // OnUpdateIsActive measures the stay from it.
    lastPlayStartTime = Frame::time;
    UpdateIsActive();
    AskAgain();
}
// No event marks the end of the stay, so the state is checked once more. The added step puts that
// check past the limit.
void BaseRightUpStoreTips::AskAgain() { Invoke("UpdateIsActive", playStayTime + Frame::TestStep); }

/// The gain is in the save already: the card begins with what was there before.
void BaseRightUpStoreTips::StartCounting() {
    auto& data = *showGetItemTipsData;
    // The comparison is worth 1 for Any: a startCount of 5 begins at 4, and the first single
    // arrival shows 5.
    startCount = data.startCount - (RightUpStoreTipsType == Kind::Any);
    // With 42 goods in the store after a gain of 5, the card begins at 37.
    if (RightUpStoreTipsType == Kind::Store) startCount = Modules::SLGModule->GetStoreItemCount() - data.Count;
    else if (RightUpStoreTipsType == Kind::Package) startCount = Modules::ItemModule->GetItemCount(data.ItemId) - data.Count;
    // Part of the gain may be spent already, which would make the difference negative.
    startCount = std::max(startCount, 0);
    addCount = 0;
    if (storeCapacityImage && RightUpStoreTipsType == Kind::Store) {
        const int most = data.MaxCount > 0 ? data.MaxCount : Modules::SLGModule->GetStoreMaxCount();
        // 37 of 100 fills 0.37 of the bar. A MaxCount in the data goes before the store's own
        // limit.
        capacityValue = most > 0 ? float(startCount) / float(most) : 0;
        storeCapacityImage->Fill(capacityValue);
    }
    if (icon && RightUpStoreTipsType != Kind::Store)
        icon->sprite = data.icon ? data.icon : ItemCount::Of(data.ItemId, 1)->GetIcon();
    UpdateShow();
}
bool BaseRightUpStoreTips::Counts(const string& itemId) const {
    const bool isForAll = RightUpStoreTipsType == Kind::Store || RightUpStoreTipsType == Kind::Exp;
    return isForAll || (showGetItemTipsData && showGetItemTipsData->ItemId == itemId);
}
void BaseRightUpStoreTips::CountAdd(int count) {
    // UpdateShow reads this data without a test, so nothing can be counted before the first
    // CheckShow.
    if (!showGetItemTipsData) return;
    addCount += count;
    OnCountAdd(count);
    UpdateShow();
    if (countAddTween) countAddTween->PlayForward(true);
    Modules::AudioModule->PlayEffect(AudioKey::Effect_Obtain_Rops);
}
void BaseRightUpStoreTips::UpdateShow() {
    static constexpr float FillSeconds = 0.2f;
    if (title && RightUpStoreTipsType != Kind::Store) title->ChangeText(Title());
    if (RightUpStoreTipsType != Kind::Store) {
        const int held = Modules::ItemModule->GetItemCount(showGetItemTipsData->ItemId);
        int count = IsCurrency() ? held : startCount + addCount;    // a purse tells what is in it
        // Starting at 3 with 4 added gives 7, but if 6 are held the card shows 6.
        if (RightUpStoreTipsType == Kind::Package) count = std::min(count, held);
        storeCapacity->ChangeText(RightUpStoreTipsType == Kind::Exp ? Format("+{0}", count) : Format("{0:N0}", count));
        if (maxCapacity)
            maxCapacity->ChangeText(
                showGetItemTipsData->MaxCount >= 1 ? Format("/{0}", showGetItemTipsData->MaxCount) : string());
        return;
    }
    const int most = Modules::SLGModule->GetStoreMaxCount();
    const int count =
        std::min(startCount + addCount, Modules::SLGModule->GetStoreItemCount());    // goods of one harvest came all at once
    storeCapacity->ChangeText(count);
    if (maxCapacity) maxCapacity->ChangeText(Format("/{0}", most));
    if (!storeCapacityImage || most <= 0) return;
    // The callback keeps capacityValue at what is drawn, so the next fill goes on from there even
    // when this one is cut short.
    Glide::KillAll(storeCapacityImage);
    Glide::Start(storeCapacityImage, capacityValue, float(count) / float(most), FillSeconds, {Weak(this), [this](float share) {
        capacityValue = share;
        storeCapacityImage->Fill(share);
    }});
}

// ---- experience

string LevelExpAddTips::Title() const { return Format(Localized("{0}级"), Modules::PlayerModule->GetLevel()); }
/// A gain that has led to this level began before it: its bar fills from the start.
float LevelExpAddTips::ShareBefore(int count) const {
    const int whole = Modules::PlayerModule->GetLevelUpNeedExp();
    // With 200 needed and 50 reached, a gain of 20 began at 0.15; a gain of 80 would give a
    // negative share and is clamped to 0. If nothing is needed, the bar is full.
    return whole > 0 ? Clamp01(float(Modules::PlayerModule->GetExp() - count) / float(whole)) : 1;
}
void LevelExpAddTips::OnShow() {
    RightUpStoreTips::OnShow();
    if (!Modules::PlayerModule->IsMaxLevel() && showGetItemTipsData) exp->Fill(ShareBefore(showGetItemTipsData->Count));
}
void LevelExpAddTips::OnCountAdd(int count) {
    static constexpr float Seconds = 0.3f;
    if (Modules::PlayerModule->IsMaxLevel()) return;
    Glide::KillAll(exp);
    Glide::Start(exp, ShareBefore(count), ShareBefore(0), Seconds, {Weak(this), [this](float share) { exp->Fill(share); }});
}

// ---- production points

void ProductionPointTipsUI::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    Close();
}
void ProductionPointTipsUI::Show(float count) {
    currentCount = count;
    // The label is rounded, but currentCount keeps the fraction, and the next count starts from
    // it.
    pointCounts->ChangeText(int(std::round(count)));
}
void ProductionPointTipsUI::SetShow(int count) {
    // A Close or a count still pending from an earlier arrival would disturb the new showing.
    CancelInvoke("Close");
    Glide::KillAll(this);
    // With 33 points in the cache and 5 and 3 in flight, the card shows 25.
    flying += count;
    Show(float(Modules::SLGModule->ProductionPointsCache() - flying));
    Open();
}
void ProductionPointTipsUI::AddCountg(int count) {
    static constexpr float CountSeconds = 0.5f, StaySeconds = 0.5f;
    CancelInvoke("Close");
    Glide::KillAll(this);
    // When the 5 land, 3 stay in flight and the card counts from 25 to 30. The floor of 0 holds if
    // more lands than was announced.
    flying = std::max(flying - count, 0);
    // Close is timed from the end of the count, so the last number can be read. Another SetShow or
    // AddCountg calls it off.
    Glide::Start(this, currentCount, float(Modules::SLGModule->ProductionPointsCache() - flying), CountSeconds,
        {Weak(this), &ProductionPointTipsUI::Show}, {Weak(this), [this] { Invoke("Close", StaySeconds); }});
}
