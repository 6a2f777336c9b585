/*
 * Fills the entries of an item picker: the base writes stock against need beside the icon, then
 * ItemSelectItemUI replaces that text with the bare count.
 */
#include "ui/widgets/ItemSelectUI.h"
#include "config/items/ItemCfg.h"
#include "production/views/CombineTipsUI.h"

DESCRIBE(ItemSelectItemUI, PlaySelectItemUI);
DESCRIBE(ItemSelectUI, BaseGameSelectUIAT);

void ShowStockAndNeed(SelectItemUI& entry, const BaseItemSelectData& data) {
    entry.SetData(
        CombineInfoTool::GetCountText(data.itemId, data.itemCount, false), ItemCfg::Instance()->GetData(data.itemId)->GetIcon());
}
void ItemSelectItemUI::OnLoadData() {
    BaseItemSelectItemUI::OnLoadData();
    SetData(Text(IData->itemCount));
}
