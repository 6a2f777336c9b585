/*
 * Shows one shelf of shop items at a time, chosen by tabs. Open and SetShopType only select an
 * index; OnChangedIndex then records the tag in shown and loads its rows. Item changes reload that
 * same shelf.
 */
#include "fishing/windows/FishingShopWindow.h"
#include "items/ItemModule.h"
#include "sound/AudioModule.h"

DESCRIBE(FishingShopTagSelectItemUI, ShopTagSelectItemUI);
DESCRIBE(FishingShopTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingShopUIControl, BaseObject, shopItemSelectUI, shopTagSelectUI, shopTagIds);

void FishingShopWindow::ShowBuy(const string& tag) {
    if (Instance()->IsOpen()) return Instance()->Control()->SetShopType(tag);
    auto param = New<ShopParam>();
    param->shopType = tag;
    Instance()->Show(param);
}
void FishingShopUIControl::OnEnable() {
    BaseObject::OnEnable();
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, [this](string) { OnLoadData(); }});
}
/// Without a wish he finds the shelf that he saw last.
void FishingShopUIControl::Open(Ref<ShopParam> param) {
    // Set before any tab is selected, or the first selection would load nothing.
    shopTagSelectUI->OnChangedIndex = {Weak(this), &FishingShopUIControl::OnChangedIndex};
    shopTagSelectUI->OpenEach(shopTagIds, [](auto& tag, auto& entry) { entry->shopTagId = tag; });
    SetShopType(param->shopType.empty() ? shown : param->shopType);
}
void FishingShopUIControl::SetShopType(const string& tag) {
    // An unknown tag gives -1, which becomes 0, the first tab.
    shopTagSelectUI->SetSelectIndex(std::max(0, shopTagIds.IndexOf(tag)));
}
void FishingShopUIControl::OnChangedIndex(Ref<FishingShopTagSelectItemUI> tab) {
    if (!tab) return;
    const string& tag = tab->GetIData<ShopTagSelectData>()->shopTagId;
    // Silent on the first shelf and when the same one is chosen again.
    if (!shown.empty() && shown != tag) AudioModule->PlayEffect(AudioKey::Button_NormalClick);
    shown = tag;
    OnLoadData();
}
void FishingShopUIControl::OnLoadData() {
    // An item can change before any shelf was chosen; then there is nothing to load.
    if (!shown.empty()) shopItemSelectUI->ShowRows(ShopItemCfg::Instance()->GetDatasByTag(shown));
}
