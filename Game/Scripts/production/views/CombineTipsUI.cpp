/*
 * Builds the stock and price texts for materials and drives the card that shows a recipe's name,
 * time and materials. ShowTips is the full way in: it fills and opens the card through
 * SetShowData, passes the recipe on to the helper panel and arms the press detector one frame
 * later. While the card is open, Update places it anew from the entity it follows. CloseTips, the
 * target of both closing handlers, holds back while a recipe is being dragged.
 */
#include "production/views/CombineTipsUI.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingTypes.h"
#include "flow/BehaviorActionModule.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "items/RequiredItemWindow.h"
#include "localization/LocalizationManager.h"
#include "production/SLGModule.h"
#include "production/views/BaseCellViewUI.h"
#include "production/views/BuildingWorkingUnitInfoUI.h"
#include "town/build/BuildEvents.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/RectTransform.h"
#include "ui/widgets/PointDownOutArea.h"
#include "ui/widgets/TimeCountdownUI.h"

DESCRIBE(CombineTipsItem, BaseObject, itemIcon, itemNumber, OnClickIcon);
DESCRIBE(CombineTipsUI, BaseActiveEffectUI, itemName, needTime, material, materials, (ProductionPointsShow),
    (ProductionPointsCount), areaRectTransform, pointDownAndNotBlockRaycast, OnCloseBlocker);

string CombineInfoTool::GetCountText(const string& itemId, int needCount, bool showCoinStorage) {
    const int stock = ModuleControl::SLGModule->GetItemCount(itemId);
    // Stock equal to the need already counts as enough: 5 of 5 takes the second colour, 4 of 5 the
    // first.
    const char* color = stock < needCount ? "#ed5a5a" : "#3aca47";
    const auto word = [](const char* otherwise, const char* key) {
        return LocalizationManager::Instance()->CheckLocalization(otherwise, key);
    };
    const string needed = word("需要：", "UI_Count_Needed");
    if (itemId != ItemId::Coin)
        return Format("{0}<color={1}>{2}</color>\n{3}{4}", word("库存：", "UI_Count_Stock"), color, stock, needed, needCount);
    // Only coins reach this point, so a need of 0 reads as free; another item with a need of 0
    // still gets its two lines above.
    if (needCount == 0) return Format("<color={0}>{1}</color>", color, word("免费", "UI_BuildingSelect_Free"));
    // Without the stock line the price itself carries the colour, so a shortage still shows.
    return showCoinStorage
               ? Format("{0}<color={1}>{2}</color>\n{3}{4}", word("拥有：", "UI_Count_Owned"), color, stock, needed, needCount)
               : Format("{0}<color={1}>{2}</color>", needed, color, needCount);
}
string CombineInfoTool::GetCountCurrentText(int currentCount, int maxCount) {
    return Format("{0}{1}\n{2}{3}", Localized("当前："), currentCount, Localized("最大："), maxCount);
}

void CombineTipsItem::SetData(const Ref<ItemCount>& itemCount) {
    data = itemCount;
    // A material with count 0 hides its whole row.
    entity->SetActive(data->Count != 0);
    itemIcon->sprite = data->GetIcon();
    itemNumber->ChangeText(CombineInfoTool::GetCountText(data->ItemId, data->Count, false));
}
void CombineTipsItem::OnClickIcon() {
    auto need = New<RequiredItemOpenData>();
    // Asks only for what is lacking: a need of 5 with 3 in stock asks for 2, and with 8 in stock
    // the difference of -3 is raised to 0.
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
    pointDownAndNotBlockRaycast->onPointDownAction = {Weak(this), &CombineTipsUI::OnPointDownAction};
}

void CombineTipsUI::ShowTips(const string& combineId, const Ref<Entity>& follow) {
    SetShowData(combineId, follow);
    if (auto helpers = BuildingWorkingUnitInfoUI::Instance()) {
        helpers->SetTipsCombineInfo(combineId);
        // The helper panel follows the same recipe as the card. Its entries are handed to the
        // press detector afresh with each ShowTips, because the list is read at this moment.
        pointDownAndNotBlockRaycast->includingAreas =
            helpers->buildingWorkingUnitSelectUI->GetListAT().Select([](auto& helper) { return Ref<Entity>(helper->entity); });
    }
    pointDownAndNotBlockRaycast->SetActive(false);    // the press that opens it is not one beside it
    // The weak reference keeps this waiting call from holding the card alive.
    BehaviorActionModule::Instance()->NextFrame({Weak(this), [this] { pointDownAndNotBlockRaycast->SetActive(true); }});
}

void CombineTipsUI::SetShowData(const string& combineId, const Ref<Entity>& follow) {
    followTransform = follow;
    // An id without a recipe row leaves the texts untouched and does not open the card, though the
    // entity to follow has already been replaced.
    if (!BuildingObject_CombineCfg::Instance()->HasData(combineId)) return;
    const auto recipe = BuildingObject_CombineCfg::Instance()->GetData(combineId);
    itemName->ChangeText(recipe->GetProductionInfos());
    needTime->SetTimeRemainderTime(recipe->GetNeedTimeS());
    combineTipsItemContainer.SetDatas(recipe->GetStuffList());
    // The count label is touched only under this test, so a layout that lacks the points entity
    // needs no label either.
    if (ProductionPointsShow) {
        ProductionPointsShow->SetActive(SLGModule->IsUnlockProductionPoints() && recipe->ProductionPoints > 0);
        ProductionPointsCount->ChangeText(recipe->ProductionPoints);
    }
    Open();
}

void CombineTipsUI::CloseTips() {
    // During a drag the card has to stay, so a press beside it or on the blocker does nothing
    // here. Code that must close it regardless calls Close itself, as CombineViewUI does.
    if (BuildingNow::HasProduceDrawing()) return;
    Close();
    if (auto helpers = BuildingWorkingUnitInfoUI::Instance()) helpers->CloseTips();
}

void CombineTipsUI::Update() {
    if (!isOpen || !followTransform) return;
    Vector3 place = followTransform->Position();
    if (auto panel = followTransform->FindComponentAbove<BaseCellViewUI>())
        place.y = panel->showActive->rect->WorldCorners()[1].y;    // it hides no slot
    // Sets the absolute place first, so the offset below starts from it each time and does not add
    // up over frames.
    entity->Position(place);
    // Slots above local height 50 get the card moved sideways and down: an area of 300 by 200
    // shifts it by 150 + 80 = 230 in x and by -100 in y.
    if (followTransform->localPosition.y > 50)
        entity->localPosition += Vector3(areaRectTransform->Size().x / 2 + 80, -areaRectTransform->Size().y / 2, 0);
}
