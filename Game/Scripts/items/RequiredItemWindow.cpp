/*
 * Lists missing items with the places they come from, and sells them or takes the player to the
 * place. RequireItemUIControl opens a row for each need, and the row lists its sources. A purchase
 * goes through Buy, which takes the items off needProp and calls its follow-up at the end of the
 * frame. Once nothing is missing, the window sets its flags and closes, and OnClosed reads them to
 * choose which of the opener's actions run.
 */
#include "items/RequiredItemWindow.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "items/shop/ShopWindow.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "sound/AudioModule.h"
#include "tasks/todo/TodoListWindow.h"
#include "town/build/CellViewSystem.h"
#include "town/build/InputControlModule.h"
#include "town/map/SceneBuildModule.h"
#include "ui/AlertWindow.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIExtensionModule.h"
#include "ui/WindowManager.h"
#include "views/LevelSceneView.h"

DESCRIBE(PropRequiredSelectItemUI, SelectItemUI, sourceBtn, buyBtn, jumpDescLabel, buyLabel);
DESCRIBE(PropRequiredSelectUI, BaseGameSelectUIAT);
DESCRIBE(NeedPropSelectItemUI, SelectItemUI, propRequiredSelectUI, count);
DESCRIBE(NeedPropSelectUI, BaseGameSelectUIAT, buyLabel, buyButton, BuyAll);
DESCRIBE(RequireItemUIControl, BaseObject, needPropSelectUI);

// 8 of item 1101 and 2 of item 1301 give "1101#8 1301#2". The order counts: the same needs the
// other way round give other words.
string RequiredItemOpenData::Words() const {
    return Join(needProp.Select([](auto& item) { return Format("{0}#{1}", item->ItemId, item->Count); }), " ");
}

static string Text(const string& otherwise, const char* key) {
    return LocalizationManager::Instance()->CheckLocalization(otherwise, key);
}
static string NameOfBuilding(const string& id) { return BuildingObjectSceneInfoCfg::Instance()->GetData(id)->BuildingName; }

// ---- one place

static string FromBuilding(const string& id) {
    // The name in braces is plain text to be replaced, so it must stand the same in the sentence
    // and in the third argument.
    return LocalizationManager::Instance()->CheckLocalizationReplace("{buildingObjectSceneInfoVo.BuildingName}获取",
        "UI_PropRequired_FromSource", "{buildingObjectSceneInfoVo.BuildingName}", NameOfBuilding(id));
}
static string FromWindow(const string& id) {
    static const Dictionary<string, string> texts{{WindowId::FriendWindow, "帮助好友浇水获取"},
        {WindowId::StarShopWindow, "秘石商店兑换"}, {WindowId::ShopWindow, "商店购买"}, {WindowId::TodoListWindow, "扩建计划"},
        {WindowId::BattlePassWindow, "海岛绮遇获取"}};
    return Localized(texts.Get(id));
}

void PropRequiredSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    auto data = GetIData<PropRequiredSelectData>();
    const bool isBought = data->IsBought();
    buyBtn->SetActive(isBought);
    sourceBtn->SetActive(!isBought);
    if (isBought)
        return buyLabel->ChangeText(Format(Localized("{0} 购买"), ItemModule->GetBuyPrice(data->itemId, data->needCount)));
    const string told = data->itemSourceId.empty() ? string() : ItemSourceCfg::Instance()->GetData(data->itemSourceId)->Desc;
    // A row of the table tells its kind by sourceType, a usual place by requiredType. Reading the
    // wrong field could hand a building's id to FromWindow.
    const bool isBuilding = data->itemSourceId.empty() ? data->requiredType == PropRequiredType::Building
                                                       : data->sourceType == ItemSourceType::Building;
    jumpDescLabel->ChangeText(!told.empty() ? told : isBuilding ? FromBuilding(data->targetId) : FromWindow(data->targetId));
}

// The cases are tried in order: an action of its own, a purchase, a row of the table, a window, a
// building. The first that fits ends the tap.
void PropRequiredSelectItemUI::OnClick() {
    SelectItemUI::OnClick();
    AudioModule->PlayEffect(AudioKey::TodoList_Jump);
    auto data = GetIData<PropRequiredSelectData>();
    if (data->OnClickJumpTo) {    // he stays where he is
        RequiredItemWindow::CloseThis();
        return data->OnClickJumpTo();
    }
    if (data->IsBought()) {
        auto control = FindComponentAbove<RequireItemUIControl>(true);
        // The id is copied because the callback runs later, at the end of the frame.
        return control->Buy({ItemCount::Of(data->itemId, data->needCount)},
            {control, [control = control.pointer, itemId = data->itemId] { control->CheckNotPropClose(itemId); }});
    }
    // Asked before CloseAll, so a target that may not open leaves the windows as they are.
    if (!UIExtensionModule->MayOpen(data->targetId)) return;
    Visitor::Window->CloseAll(false);
    if (!data->itemSourceId.empty() &&
        data->sourceType != ItemSourceType::Building)    // of a building that isn't there yet he hears when it comes
        return ItemSourceCfg::Instance()->GetData(data->itemSourceId)->OnJumpTo();
    InputControlModule->CancelPickUpBuilding();
    // Building rows of the table come this far too, so whatever isn't UI is treated as a building
    // from here on.
    if (data->requiredType == PropRequiredType::UI) return JumpToWindow(data->targetId);
    if (InputControlModule->IsBuildingMode()) LevelSceneView::Instance()->ExitBuildingMode();
    // Remembers the selected building before leaving it, but only if it is the order building or
    // has a combine config, and only while no other is remembered.
    if (auto chosen = InputControlModule->GetSelectingCellObject();
        chosen && InputControlModule->GetLastBuildingObject().IsEmpty())
        if (const string id = chosen->buildingObjectId;
            id == BuildingObjectId::Order || BuildingObject_CombineCfg::Instance()->HasConfigCombine(id))
            InputControlModule->AddLastBuildingObjectId(id);
    // The views close now and the jump waits for the end of the frame, with its own copy of the
    // target.
    if (auto views = InputControlModule->GetCellViewSystem()) views->Close();
    ::BehaviorActionModule::Instance()->WaitForEndOfFrame({this, [this, target = data->targetId] { JumpToBuilding(target); }});
}

void PropRequiredSelectItemUI::JumpToWindow(const string& windowId) {
    // The star shop opens as a tab of ShopWindow, not by its own window id.
    if (windowId == WindowId::StarShopWindow) return ShopWindow::ShowBuy(ShopTagId::Debris);
    if (windowId != WindowId::TodoListWindow) return (void)UIExtensionModule->ShowWindow(windowId);
    auto ruins = New<TodoWindowUIParam>();    // what clearing them brings
    ruins->todoListType = TodoListType::GameStageTaskEvent;
    ruins->indexInDaily = 1;
    TodoListWindow::Instance()->Show(ruins);
}

void PropRequiredSelectItemUI::JumpToBuilding(const string& buildingId) {
    // For a farm the jump goes by type, not by this id.
    if (BuildingObjectSceneInfoCfg::Instance()->IsFarm(buildingId))
        return InputControlModule->JumpToBuildingObjectByType(BuildingObjectType::Farm);
    if (buildingId == BuildingObjectId::Obstacle) {
        if (auto ruin = SceneBuildModule->GetNextCleanObstacle()) InputControlModule->JumpToBuildingObject(ruin);
        else TopMiddleMessage::Show("不存在可清理的废墟");
        return;
    }
    if (InputControlModule->JumpToBuildingObject(buildingId)) return;
    // A building of level 12 only tells a player of level 9 when it comes; at level 12 he is
    // offered building mode. A level of -1 isn't above his, so it reaches the second message too,
    // where a yes opens nothing.
    const int level = BuildingObject_UnlockCfg::Instance()->GetFirstUnlockLevel(buildingId);
    if (level > PlayerModule->GetLevel())
        return AlertWindow::Tell(Format(Localized("{0}建筑{1}级后解锁"), NameOfBuilding(buildingId), level));
    AlertWindow::Show({.content = Format(Localized("{0}没有建造"), NameOfBuilding(buildingId)),
        .buttonType = AlertButtonType::confirm,
        .confirmAction = {nullptr, [=] {
        if (level != -1) LevelSceneView::Instance()->OpenBuildingModeAndJumpTo(buildingId);
    }}});
}

// ---- one item, and all of them

void NeedPropSelectItemUI::OnLoadData() {
    SelectItemUI::OnLoadData();
    auto data = GetIData<NeedPropSelectData>();
    const auto item = ItemModule->GetItemVO(data->needItem->ItemId);
    SetData(item->Name, item->GetIcon());
    // A need of 0 arises when he taps an item in PropAlertWindow that he has enough of. Its
    // sources are listed without a number.
    count->ChangeText(data->needItem->Count >= 1 ? Format("x{0}", data->needItem->Count) : string());
    propRequiredSelectUI->Open(ItemModule->GetItemSourceData(item, data->needItem->Count, data->isShowBuy));
}

void NeedPropSelectUI::OnLoadDataEnd() {
    GameSelectUIAT::OnLoadDataEnd();
    const int price = ItemModule->GetBuyPrice(Needs());
    buyLabel->ChangeText(Format(Text("{0} {1}", "UI_Item_PriceOfAll"), price, Text("全部购买", "UI_NeedPropSelectUI_BuyLabel")));
    // Buying all is offered from two items on. The count is tested before entry 0 is read, which
    // an empty list doesn't have.
    buyButton->SetActive(price > 0 && gameSelectItems.Count() > 1 && As<NeedPropSelectData>(gameSelectItems[0])->isShowBuy);
}
void NeedPropSelectUI::BuyAll() {
    // Goes on with TriggerBuyAll instead of CheckNotPropClose, so the opener can tell buying all
    // at once from buying one by one.
    FindComponentAbove<RequireItemUIControl>(true)->Buy(Needs(), {nullptr, [] { RequiredItemWindow::TriggerBuyAll(); }});
}

void RequireItemUIControl::Open(Ref<RequiredItemOpenData> data) {
    requiredItemOpenData = data;
    LoadData();
}
void RequireItemUIControl::LoadData() {
    auto& missing = requiredItemOpenData->needProp;
    // Needs of 0 stay in the list unless the opener wants them hidden.
    if (requiredItemOpenData->hideShowEnough) missing.RemoveWhere([](auto& item) { return item->Count == 0; });
    needPropSelectUI->OpenEach(missing, [this](auto& item, auto& entry) {
        // The row gets its own copy of the count, so a change to one doesn't reach the other.
        entry->needItem = New<ItemCount>(*item);
        entry->isShowBuy = ObjectStateModule->IsUnlock(UnlockId::ShopingButton);
        entry->needTime = requiredItemOpenData->needTime;
    });
}
// Returns without paying when none of the items is needed any more, which is how a second tap
// ends. If BuyItem returns false, needProp stays as it is, and the callback can try the same
// purchase again as long as this control exists.
void RequireItemUIControl::Buy(const List<Ref<ItemCount>>& items, const Action<>& bought) {
    auto& missing = requiredItemOpenData->needProp;
    const auto isOneOf = [](const List<Ref<ItemCount>>& list, const string& itemId) {
        return list.Any([&](auto& one) { return one->ItemId == itemId; });
    };
    if (!items.Any([&](auto& item) { return isOneOf(missing, item->ItemId); })) return;
    if (!ItemModule->BuyItem(items, {Weak(this), [=, this] { Buy(items, bought); }})) return;
    // Taken off at once, while bought waits for the end of the frame; a tap in between then fails
    // the check at the top.
    missing.RemoveWhere([&](auto& item) { return isOneOf(items, item->ItemId); });
    ::BehaviorActionModule::Instance()->WaitForEndOfFrame(bought);
}
void RequireItemUIControl::CheckNotPropClose(const string& itemId) {
    // Buy has removed the item already, so after a purchase this finds nothing more. With two
    // needs, buying the first redraws the list for the other, and buying the second closes the
    // window.
    requiredItemOpenData->needProp.RemoveWhere([&](auto& item) { return item->ItemId == itemId; });
    if (requiredItemOpenData->needProp.IsEmpty()) RequiredItemWindow::TriggerAllOrOne();
    else LoadData();
}

// ---- the window

void RequiredItemWindow::TriggerBuyAll() {
    // Both flags are set, so buying all runs triggerBuyAll and triggerBuyAllOrOnlyOne, while
    // TriggerAllOrOne runs just the latter. They must be set before closing, since OnClosed reads
    // them.
    Instance()->isTriggerBuyAll = Instance()->isTriggerBuyAllOrOnlyOne = true;
    CloseThis();
}
void RequiredItemWindow::TriggerAllOrOne() {
    Instance()->isTriggerBuyAllOrOnlyOne = true;
    CloseThis();
}
void RequiredItemWindow::OnShowing(Ref<IUIParam> param) {
    // The same window is shown again and again; flags left from an earlier purchase would run the
    // opener's actions though nothing was bought.
    isTriggerBuyAll = isTriggerBuyAllOrOnlyOne = false;
    WindowOf::OnShowing(param);
}
void RequiredItemWindow::OnClosed() {
    WindowOf::OnClosed();
    // Keeps hold of this data, as onClose may lead to the window being opened with other data.
    // onClose runs after any closing, and before the actions that follow a purchase.
    const auto ended = Control()->requiredItemOpenData;
    ended->onClose();
    if (isTriggerBuyAll) ended->triggerBuyAll();
    if (isTriggerBuyAllOrOnlyOne) ended->triggerBuyAllOrOnlyOne();
}
