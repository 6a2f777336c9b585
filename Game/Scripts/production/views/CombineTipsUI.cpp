#include "production/views/CombineTipsUI.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "items/RequiredItemWindow.h"
#include "production/SLGModule.h"
#include "town/build/InputControlModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/widgets/TimeCountdownUI.h"
#include "ui/RectTransform.h"

DESCRIBE(CombineTipsItem, BaseObject, itemIcon, itemNumber, OnClickIcon);
DESCRIBE(CombineTipsUI, BaseActiveEffectUI, itemName, needTime, material, materials, (ProductionPointsShow), (ProductionPointsCount), areaRectTransform, OnCloseBlocker);

string CombineInfoTool::GetCountText(const string& itemId, int needCount, bool showCoinStorage) {
    const int stock = ModuleControl::SLGModule->GetItemCount(itemId);
    const char* color = stock < needCount ? "#ed5a5a" : "#3aca47";
    if (itemId != ItemId::Coin) return Format("库存：<color={0}>{1}</color>\n需要：{2}", color, stock, needCount);
    if (needCount == 0) return Format("<color={0}>免费</color>", color);
    return showCoinStorage ? Format("拥有：<color={0}>{1}</color>\n需要：{2}", color, stock, needCount) : Format("需要：<color={0}>{1}</color>", color, needCount);
}

void CombineTipsItem::SetData(const Ref<ItemCount>& itemCount) {
    data = itemCount;
    entity->SetActive(data->Count != 0);
    itemIcon->sprite = data->GetIcon();
    itemNumber->ChangeText(CombineInfoTool::GetCountText(data->ItemId, data->Count, false));
}
void CombineTipsItem::OnClickIcon() {
    auto need = New<RequiredItemOpenData>();
    need->needProp = {ItemCount::Of(data->ItemId, std::max(data->Count - ItemModule->GetItemCount(data->ItemId), 0))};
    RequiredItemWindow::Instance()->Show(need);
}

static PerGame<Weak<CombineTipsUI>> instance;
Ref<CombineTipsUI> CombineTipsUI::Instance() { return instance.Get().Lock(); }
void CombineTipsUI::OnAwake() {
    BaseActiveEffectUI::OnAwake();
    instance = Weak<CombineTipsUI>(this);
    combineTipsItemContainer.Template(material);
    combineTipsItemContainer.Parent(materials);
}

void CombineTipsUI::ShowTips(const string& combineId, const Ref<Entity>& follow) { SetShowData(combineId, follow); }

void CombineTipsUI::SetShowData(const string& combineId, const Ref<Entity>& follow) {
    followTransform = follow;
    if (!BuildingObject_CombineCfg::Instance()->HasData(combineId)) return;
    const auto recipe = BuildingObject_CombineCfg::Instance()->GetData(combineId);
    itemName->ChangeText(recipe->GetProductionInfos());
    needTime->SetTimeRemainderTime(recipe->GetNeedTimeS());
    combineTipsItemContainer.SetDatas(recipe->GetStuffList());
    if (ProductionPointsShow) {
        ProductionPointsShow->SetActive(SLGModule->IsUnlockProductionPoints() && recipe->ProductionPoints > 0);
        ProductionPointsCount->ChangeText(recipe->ProductionPoints);
    }
    Open();
}

void CombineTipsUI::CloseTips() { if (!InputControlModule->HasProduceDrawing()) Close(); }

void CombineTipsUI::Update() {
    if (!isOpen || !followTransform) return;
    entity->Position(followTransform->Position());
    if (followTransform->localPosition.y > 50)
        entity->localPosition += Vector3(areaRectTransform->Size().x / 2 + 80, -areaRectTransform->Size().y / 2, 0);
}
