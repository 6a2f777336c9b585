/*
 * Shows when a period begins anew, and lets the player pay to have that at once. Enabling, a new
 * id and the UpdateRefreshTime event all lead to UpdateData, which fills the label or sets the
 * countdown and then calls OnUpdateData, where the button shows its price. A click checks the
 * stock, asks the player and then hands id and price to PreRefresh.
 */
#include "ui/widgets/PeriodicRefreshUI.h"
#include "config/progress/PeriodicRefreshInfoCfg.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "ui/AlertWindow.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(PeriodicRefreshUI, TimeCountdownUI, periodicID, (periodicRefreshLabel), usePrefix);
DESCRIBE(RefreshPeriodicButtonUI, PeriodicRefreshUI, needItemIcon, refreshNeedCountLabel, offer, OnClickRefresh);

Ref<PeriodicRefreshInfoVO> PeriodicRefreshUI::Row() const { return PeriodicRefreshInfoCfg::Instance()->GetData(periodicID); }

void PeriodicRefreshUI::OnEnable() {
    TimeCountdownUI::OnEnable();
    owner = {Weak(this), &PeriodicRefreshUI::UpdateData};
    UpdateData();
    Listen(PeriodicRefreshModule->PeriodicRefreshEvent, PeriodicRefreshEventName::UpdateRefreshTime,
        {Weak(this), &PeriodicRefreshUI::UpdateData});
}
void PeriodicRefreshUI::UpdateId(const string& id) {
    periodicID = id;
    UpdateData();
}
void PeriodicRefreshUI::UpdateData() {
    if (periodicID.empty()) return;    // its window has not chosen yet
    // Without a refresh time for this id the label and the countdown stay untouched, but
    // OnUpdateData still runs. With one, periodicRefreshLabel goes before the countdown.
    if (!PeriodicRefreshModule->RefreshTime().Contains(periodicID)) {
    }    // periods begin with the town
    else if (periodicRefreshLabel)
        periodicRefreshLabel->ChangeText(CurrentText());
    else SetTimeRemainderTime(PeriodicRefreshModule->GetDetailedRefreshTimeToFloat(periodicID));
    OnUpdateData();
}
string PeriodicRefreshUI::CurrentText() const {
    const auto row = Row();
    // Out of season the closing words of the row stand alone, whatever usePrefix says.
    if (!PeriodicRefreshModule->IsInSeason(periodicID)) return row->DateEndDesc;
    const string time = PeriodicRefreshModule->GetDetailedRefreshTimeLimitFirstOfTwo(periodicID);
    return usePrefix ? row->GetDescription(time) : time;
}
void PeriodicRefreshUI::UpdateShowDataText() {
    if (!timeLabel || periodicID.empty()) return;
    TimeCountdownUI::UpdateShowDataText();
    // Comes after the base call, because Desc is put in front of the text the label holds by then.
    timeLabel->ChangeText(Row()->Desc + timeLabel->CurrentText());
}

void RefreshPeriodicButtonUI::SetPeriodicID(const string& id, bool changes) {
    // Set before UpdateId, which leads to OnUpdateData, where the flag decides whether the offer
    // shows.
    changesAnything = changes;
    UpdateId(id);
}
void RefreshPeriodicButtonUI::OnUpdateData() {
    const auto price = Row()->GetRefreshItem();
    // Switched before the return below, so that an id without a price hides the offer of the one
    // before.
    offer->SetActive(price && changesAnything);
    if (!price) return;
    needItemIcon->sprite = Row()->GetRefreshItemIcon();
    refreshNeedCountLabel->ChangeText(price->Count);
}
void RefreshPeriodicButtonUI::OnClickRefresh() {
    const auto price = Row()->RefreshItem;
    if (price.IsEmpty() || !changesAnything) return;
    if (!ItemModule->ItemEnough(price)) return TopMiddleMessage::Show("材料不足");
    AlertWindow::Show({.content = Format(Localized("现在就换新，需要{0}{1}。要换吗？"), price[0]->Count,
                           ItemModule->GetItemName(price[0]->ItemId)),
        .confirmAction = {this, [this, id = periodicID, price] {
        // The id and price are captured by value, so the answer applies to the period the player
        // was asked about. The flag is read again because SetPeriodicID may have changed it while
        // the window was open.
        if (changesAnything) PeriodicRefreshModule->PreRefresh(id, price);
    }}});
}
