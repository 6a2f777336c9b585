/*
 * Draws the monthly card with what it gives at once and each day, sells it, and shows the daily
 * crate. OnEnable builds both reward lists from the card's row, and after that RefreshBuyBtn alone
 * keeps the button, mask and labels in step with ownership. ClickBuy adds the card first and then
 * its rewards, since the daily reward is refused to a player without a card. The crate window adds
 * nothing to the bag.
 */
#include "items/shop/MonthlyCardWindow.h"
#include "graphics/Sprite.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "progress/TimeModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TipsModule.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(MonthlyCardBuyRewardSelectItemUI, SelectItemUI, countLabel, (buffColor), (itemColor));
DESCRIBE(MonthlyCardBuyRewardSelectUI, BaseGameSelectUIAT);
DESCRIBE(MonthlyCardDailyRewardSelectItemUI, SelectItemUI, countText);
DESCRIBE(MonthlyCardDailyRewardSelectUI, BaseGameSelectUIAT);
DESCRIBE(MonthlyCardUIControl, ShopView, monthlyCardId, monthlyCardBuyRewardSelectUI, monthlyCardDailyRewardSelectUI, description,
    buyButtonLabel, remainDaysLabel, nextBuyDateLabel, buyBtn, buyBtnMask, ClickBuy);
DESCRIBE(
    MonthlyCardGetDailyRewardUIControl, BaseObject, monthlyCardDailyRewardSelectUI, remainTimeLabel, headerLabel, OnClickGet);

// Whole days only, rounded down: 86400 seconds left give 1, while 86399 give 0.
static int DaysLeft(const string& cardId) { return int(ModuleControl::ItemModule->GetItemRemainTime(cardId) / 86400); }
static string DaysText(int days) { return Format(Localized("剩余{0}天"), days); }

void MonthlyCardBuyRewardSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    auto data = GetIData<MonthlyCardBuyRewardSelectData>();
    // An empty buffId marks the entry as an item, so just one of the two ids has to be filled in.
    if (data->buffId.empty()) {
        const auto item = ItemModule->GetItemVO(data->itemId);
        SetData(item->Name, item->GetIcon());
        countLabel->ChangeText(Format("+{0}", data->itemCount));
    } else {
        const auto buff = BuffModule->GetBuffVO(data->buffId);
        SetData(Localized(buff->GetBuffTypeName()), buff->GetIcon());
        countLabel->ChangeText(
            Format(buff->IsPercent ? "+{0}%" : "+{0}", buff->PerValue));    // what it will be, not what it is before
    }
    // Chosen by the same test as above, so colour and content can't disagree.
    imageUI->color = data->buffId.empty() ? itemColor : buffColor;
}
void MonthlyCardDailyRewardSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    // The field is named for a count but holds the whole ItemCount, id and number.
    auto& item = GetIData<MonthlyCardDailyRewardSelectData>()->itemCount;
    const auto row = ItemCfg::Instance()->GetData(item->ItemId);
    SetData(row->Name, row->GetIcon());
    countText->ChangeText(item->Count);
}
void MonthlyCardDailyRewardSelectUI::ShowRewards(const MonthlyCardVO& card) {
    OpenEach(card.DailyReward, [](auto& item, auto& entry) { entry->itemCount = item; });
}

void MonthlyCardDailyRewardSelectUI::FlyAway(const MonthlyCardVO& card) {
    // Every tip starts from the position of the list itself, not from that of its single entries.
    for (auto& item : card.DailyReward) ModuleControl::TipsModule->ShowGetItemTips(item, entity->Position());
}

void MonthlyCardUIControl::OnEnable() {
    ShopView::OnEnable();
    // Fires for any item, so changes to other items are passed over.
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](string id) {
        if (id == monthlyCardId) RefreshBuyBtn();
    }});
    // A card can run out while the window is open. The labels are written again only when
    // ownership differs from what was last drawn, not at each countdown event.
    Listen(TimeModule->TimeEvent, TimeEventName::TimeLimitItemCountdown, {this, [this] {
        if (hasBuyed != ItemModule->HasItem(monthlyCardId)) RefreshBuyBtn();
    }});
    const auto card = MonthlyCardCfg::Instance()->GetData(monthlyCardId);
    List<Ref<MonthlyCardBuyRewardSelectData>> gains;
    // Buffs go in before items, so they come first in the list. Their itemId stays empty, as
    // OnLoadData looks at buffId alone.
    for (auto& buff : ItemModule->GetItemVO(monthlyCardId)->LinkBuff)
        gains.Add(New<MonthlyCardBuyRewardSelectData>())->buffId = buff;
    for (auto& item : card->BuyReward) {
        auto entry = gains.Add(New<MonthlyCardBuyRewardSelectData>());
        entry->itemId = item->ItemId;
        entry->itemCount = item->Count;
    }
    monthlyCardBuyRewardSelectUI->Open(gains);
    monthlyCardDailyRewardSelectUI->ShowRewards(*card);
    description->ChangeText(card->Desc);
    RefreshBuyBtn();
}
void MonthlyCardUIControl::RefreshBuyBtn() {
    // Remembered for the countdown listener, which compares it with the present state.
    hasBuyed = ItemModule->HasItem(monthlyCardId);
    buyBtn->SetActive(!hasBuyed);
    buyBtnMask->SetActive(hasBuyed);
    nextBuyDateLabel->entity->SetActive(hasBuyed);
    const int days = DaysLeft(monthlyCardId);
    remainDaysLabel->ChangeText(hasBuyed ? DaysText(days) : string());
    buyButtonLabel->ChangeText(hasBuyed ? Localized("已拥有") : Localized("免费"));
    // Now plus the seconds left is the moment the card ends. With 86400 seconds left on 31 May the
    // label names 1 June. Without a card the text stays as it was, as its label is hidden.
    if (const auto date = TimeModule->GetDateTime().AddSeconds(double(ItemModule->GetItemRemainTime(monthlyCardId))); hasBuyed)
        nextBuyDateLabel->ChangeText(Format(Localized("{0}年{1:00}月{2:00}日后可再领"), date.Year(), date.Month(), date.Day()));
}

void MonthlyCardUIControl::ClickBuy() {
    // A second tap finds the card already owned and ends here, so nothing is given twice.
    if (ItemModule->HasItem(monthlyCardId)) return;
    const auto card = MonthlyCardCfg::Instance()->GetData(monthlyCardId);
    ItemModule->AddItem(monthlyCardId, 1, CurrencySourceType::MonthlyCardReward, {});
    ItemModule->AddItem(card->BuyReward, CurrencySourceType::MonthlyCardReward);
    TopMiddleMessage::Show(LocalizationManager::Instance()->CheckLocalizationReplace(
        "成功获得{itemName}！", "UI_Shop_BuySuccess", "{itemName}", ItemModule->GetItemName(monthlyCardId)));
    RefreshBuyBtn();
    // Passing true skips the question whether today's crate was already given, which matters when
    // an old card ended today. The items are added inside that call; only the flight is shown
    // here, and only if it succeeded.
    if (ShopModule->GiveDailyCardReward(true))
        monthlyCardDailyRewardSelectUI->FlyAway(*card);    // who only comes in the evening gets all thirty
}

void MonthlyCardGetDailyRewardUIControl::OnEnable() {
    BaseObject::OnEnable();
    // This window is tied to ItemId::MonthlyCard, whereas the buying window takes its id from
    // monthlyCardId.
    monthlyCardDailyRewardSelectUI->ShowRewards(*MonthlyCardCfg::Instance()->GetData(ItemId::MonthlyCard));
    headerLabel->ChangeText(ItemModule->GetItemName(ItemId::MonthlyCard));
    remainTimeLabel->ChangeText(DaysText(DaysLeft(ItemId::MonthlyCard)));
}
void MonthlyCardGetDailyRewardUIControl::OnClickGet() {
    monthlyCardDailyRewardSelectUI->FlyAway(*MonthlyCardCfg::Instance()->GetData(ItemId::MonthlyCard));
    MonthlyCardGetDailyRewardWindow::Instance()->Close();
}
