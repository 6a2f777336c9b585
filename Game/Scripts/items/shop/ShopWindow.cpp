/*
 * Runs the shop window: its tabs, the shelf or page of the chosen one, and the entries on the
 * shelf. Opening fills the tabs and selects one; the change of index sets the current tag, shows
 * the right container and builds the list. Refresh times and item changes build it again for the
 * same tag. A tap on an entry opens the detail window, whose callback starts a ShopPurchase and
 * redraws the entry afterwards. While the current tag is empty no list is built, and closing
 * empties it.
 */
#include "items/shop/ShopWindow.h"
#include "animals/AnimalModule.h"
#include "config/animals/AnimalStarLevelUpCfg.h"
#include "config/progress/PeriodicRefreshInfoCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "items/shop/BaseShopItemDetailWindow.h"
#include "items/shop/MonthlyCardWindow.h"
#include "items/shop/ShopPurchase.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/widgets/PeriodicRefreshUI.h"
#include "views/hud/PropCurrencyList.h"

DESCRIBE(ShopTagSelectItemUI, SelectItemUI);
DESCRIBE(ShopTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(ShopItemSelectItemUI, PlaySelectItemUI, shopItemNameLabel, canBuyCount, notCanBuyLabel, itemCount, currencyIcon,
    notCanBuy, (contents));
DESCRIBE(ShopItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(ShopView, BaseObject, shopTagId);
DESCRIBE(ShopUIControl, BaseObject, shopItemSelectUI, diamondRows, shopTagSelectUI, propCurrencyList, refreshButton, itemActive,
    viewActive, sportActive, nullTip, Title, shopViews, defaultShopTagIds);

void ShopTagSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    SetData(ShopTagCfg::Instance()->GetData(GetIData<ShopTagSelectData>()->shopTagId)->ShopTagName);
}

// ---- one thing on a shelf

void ShopItemSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    const auto row = ShopModule->GetShopItemVO(Id(), GetShopType());
    // A box needs both several things inside and a place in this layout to show them; without the
    // place it falls back to the row's own picture.
    const bool isBox = row->ShopItems.Count() > 1 && contents.parent;
    SetData(row->ShopItemName, row->GetIcon());
    imageUI->entity->SetActive(!isBox);
    if (contents.parent) {
        contents.SetActive(isBox);
        // An entry that isn't a box gets an empty list, so nothing stays from what it showed
        // before.
        contents.SetDatas(isBox ? row->ShopItems : List<Ref<ItemCount>>());
    }
    // One pack of 5 shows "5"; a single piece or a box of several things shows no number.
    const int each = row->ShopItems.Count() == 1 ? row->ShopItems[0]->Count : 1;
    itemCount->ChangeText(each > 1 ? Text(each) : string());

    const auto sign = row->GetCurrencyIcon();
    currencyIcon->entity->SetActive(bool(sign));
    if (sign) currencyIcon->sprite = sign;
    // Beside an icon the bare number is enough. Without one the currency's name goes in front, and
    // for money the name stands alone.
    shopItemNameLabel->ChangeText(
        sign ? Text(row->CurrencyValue)
             : row->GetCurrencyName() + (row->CurrencyType == ShopType::Money ? string() : Text(row->CurrencyValue)));

    // Being sold out goes before other reasons. The one text decides whether the cover shows,
    // fills its label and is what OnClick repeats.
    const bool isLeft = ShopModule->HasCountToBuy(Id(), GetShopType());
    const string whyNot = isLeft ? row->WhyClosed() : Localized(row->CurrencyType == ShopType::Money ? "下周一再来" : "已售完");
    notCanBuy->SetActive(!whyNot.empty());
    notCanBuyLabel->ChangeText(whyNot);
    canBuyCount->ChangeText(row->PurchaseQuantityLimit > 0 ? LimitText(*row) : string());
}
string ShopItemSelectItemUI::LimitText(const BaseShopItemVO& row) {
    const string period =
        row.PeriodicID.empty() ? Localized("限购") : PeriodicRefreshInfoCfg::Instance()->GetData(row.PeriodicID)->LimitDesc;
    // Keeps exactly one space before the number, whether or not the period's text brings its own.
    // Below zero it shows 0.
    return Format(period.ends_with(' ') ? "{0}{1}" : "{0} {1}", period,
        std::max(ShopModule->GetCanBuyCount(row.ShopItemId, GetShopType()), 0));
}
void ShopItemSelectItemUI::OnClick() {
    PlaySelectItemUI::OnClick();
    const string id = Id();
    const auto type = GetShopType();
    const auto row = ShopModule->GetShopItemVO(id, type);
    // Stands before the test of the cover, so the card's window opens even when the card can't be
    // bought now.
    if (row->GetItemId() == ItemId::MonthlyCard) return MonthlyCardWindow::Instance()->Show();
    if (notCanBuy->IsActive()) return TopMiddleMessage::Show(notCanBuyLabel->CurrentText());
    auto param = New<BaseShopItemDetailUIParam>();
    param->shopItemId = id;
    param->cfgShopType = type;
    param->itemCount = row->ShopItems.IsEmpty() ? 0 : row->ShopItems[0]->Count;
    param->showSlider = row->AdjustableQuantity;
    // Without a limit 999 is the ceiling, otherwise what is left, but at least 1. The slider then
    // stops at what is useful: 5 left and 3 useful give 3. Rows without a slider sell one at a
    // time.
    const int most = row->PurchaseQuantityLimit == 0 ? 999 : std::max(ShopModule->GetCanBuyCount(id, type), 1);
    param->buyMaxCount = row->AdjustableQuantity ? std::min(most, row->GetMostUseful()) : 1;
    // Id and type are copied and the entry is held weakly, because the list may be rebuilt while
    // the detail window is open. If the entry is gone, the purchase still goes through and only
    // the redraw is skipped.
    param->callBack = {nullptr, [id, type, entry = Weak(this)](int count) {
        ShopPurchase::Start(id, type, count, {nullptr, [entry] {
            if (Ref<ShopItemSelectItemUI> shown = entry) shown->OnLoadData();
        }});
    }};
    BaseShopItemDetailWindow::Instance()->Show(param);
}
void ShopItemSelectUI::ShowRows(const List<Ref<ShopItemVO>>& rows) {
    // Passes on only the id; each entry looks up its row when it loads.
    OpenEach(rows, [](auto& row, auto& entry) { entry->shopItemId = row->ShopItemId; });
}

// ---- the shop

void ShopUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(PeriodicRefreshModule->PeriodicRefreshEvent, PeriodicRefreshEventName::UpdateRefreshTime,
        {this, &ShopUIControl::UpdateShowList});
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](string) { UpdateShowList(); }});
    // Weak, because this control holds the selector and a strong reference back would close a
    // ring.
    shopTagSelectUI->OnChangedIndex = {Weak(this), &ShopUIControl::OnChangedIndex};
}
void ShopUIControl::Open(Ref<ShopParam> param) {
    const bool isWhole = param->showTagList.IsEmpty();    // else a shop of its own, like that of the races
    shopTagSelectUI->OpenEach(
        isWhole ? defaultShopTagIds : param->showTagList, [](auto& tag, auto& entry) { entry->shopTagId = tag; });
    shopTagSelectUI->entity->SetActive(isWhole);
    Title->ChangeText(
        isWhole ? Localized("商店", "UI_Town_Shop")
                : Format(Localized("{0}商店"), ShopTagCfg::Instance()->GetData(param->showTagList.First())->ShopTagName));
    // Must follow the filling of the tabs, since it searches them.
    UpdateTag(param->shopType);
}
void ShopUIControl::UpdateTag(const string& tag) {
    const auto tabs = shopTagSelectUI->GetListAT();
    const auto place = tabs.FindIndex([&](auto& tab) { return tab->template GetIData<ShopTagSelectData>()->shopTagId == tag; });
    // A tag that has no tab here selects the first one.
    shopTagSelectUI->SetSelectIndex(std::max(place, 0));
}
void ShopUIControl::OnChangedIndex(Ref<ShopTagSelectItemUI> tab) {
    if (!tab) return;
    // The click sounds only on a move from one tab to another, not for the first tab after
    // opening. The list below is rebuilt even when the tag stays the same.
    if (const string& tag = tab->GetIData<ShopTagSelectData>()->shopTagId; tag != shopTagId) {
        if (!shopTagId.empty()) AudioModule->PlayEffect(AudioKey::Button_NormalClick);
        shopTagId = tag;
    }
    const auto view = shopViews.Find([this](auto& one) { return one->shopTagId == shopTagId; });
    const bool isSport = shopTagId == ShopTagId::Sport;
    // Just one of the three containers is on: the races first, then a page with this tag, else the
    // shelves.
    sportActive->SetActive(isSport);
    viewActive->SetActive(!isSport && view);
    itemActive->SetActive(!isSport && !view);
    for (auto& one : shopViews) one->entity->SetActive(one == view);
    UpdateShowList();
}
/// Keepsakes are of friends who live here.
static bool IsForFriend(const string& itemId) {
    const string unit = AnimalStarLevelUpCfg::Instance()->GetUnitId(itemId);
    // The test for an empty unit has to come first, as the lookup after it needs a real id.
    return !unit.empty() && !SceneUnitCfg::Instance()->GetData(unit)->IsNPC &&
           ModuleControl::AnimalModule->CheckIsUnlockAnimal(unit);
}
void ShopUIControl::UpdateShowList() {
    // Events can arrive before a tab is chosen or after closing.
    if (shopTagId.empty()) return;
    const auto tag = ShopTagCfg::Instance()->GetData(shopTagId);
    propCurrencyList->SetDatas(tag->CurrencyIdList, ShopWindow::Instance());
    auto rows =
        shopTagId == ShopTagId::Product ? ShopModule->GetProductShopItems() : ShopItemCfg::Instance()->GetDatasByTag(shopTagId);
    if (shopTagId == ShopTagId::Discount) rows = ShopModule->GetShopItemVOsByConditions(rows);
    if (shopTagId == ShopTagId::Debris) rows.RemoveWhere([](auto& row) { return !IsForFriend(row->GetItemId()); });
    refreshButton->entity->SetActive(!tag->PeriodicID.empty());
    // The flag is true for the market, elsewhere once something that follows the tab's period has
    // been bought: a limit of 3 with 2 left counts, with 3 left it doesn't.
    refreshButton->SetPeriodicID(tag->PeriodicID, shopTagId == ShopTagId::Product || rows.Any([&](auto& row) {
        return row->PeriodicID == tag->PeriodicID && ShopModule->GetCanBuyCount(row->ShopItemId) < row->PurchaseQuantityLimit;
    }));
    nullTip->entity->SetActive(rows.IsEmpty());
    nullTip->ChangeText(shopTagId == ShopTagId::Debris ? Localized("有朋友搬来，这里就有他的纪念章。", "UI_Shop_NoFriends")
                                                       : Localized("货还在路上，过些天再来看看吧。", "UI_Shop_Empty"));
    if (shopTagId == ShopTagId::Diamond) diamondRows->ShowRows(rows);
    else shopItemSelectUI->ShowRows(rows);
}

void ShopWindow::ShowBuy(const string& tag) {
    // Otherwise the detail of some other thing could stay in front of the tab asked for.
    if (auto detail = BaseShopItemDetailWindow::Instance(); detail->IsOpen()) detail->Close();
    if (Instance()->IsOpen()) return Instance()->Control()->UpdateTag(tag);
    auto param = New<ShopParam>();
    param->shopType = tag;
    Instance()->Show(param);
}
void ShopWindow::ShowOnly(const string& tag) {
    // Must be set before Show; OnClosed turns it back on, because the same window instance also
    // serves as the whole shop.
    autoHideOtherWindow = false;
    auto param = New<ShopParam>();
    param->shopType = tag;
    param->showTagList = {tag};
    Show(param);
}
void ShopWindow::OnClosed() {
    WindowOf::OnClosed();
    autoHideOtherWindow = true;
    // Lets the next opening begin without a click and keeps late events from redrawing a closed
    // shop.
    Control()->shopTagId.clear();
}
