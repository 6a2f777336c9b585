/*
 * Runs the mine: it shows the wall's cells and the three digging tools, and turns a chosen or
 * dragged tool into a dig. UseTool has MiningWall change the saved wall, then ShowDig draws the
 * result with effects and finds. If rows were cleared, wall->risen still holds them, and MoveDown
 * lets them slide out of sight before they are dropped. The drawn list is therefore risen followed
 * by the saved rows, and isMovingDown keeps other digs out until the two agree again.
 */
#include "minigames/mine/MiningGameWindow.h"
#include "graphics/Sprite.h"
#include "input/Input.h"
#include "items/ItemModule.h"
#include "minigames/MiniGameModule.h"
#include "pools/EngineObjectPool.h"
#include "scene/CameraModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tweens/ShortcutExtensions.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TipsModule.h"
#include "ui/TopMiddleMessage.h"
#include "views/hud/TaskGuideUI.h"

DESCRIBE(MiningGridSetData, Object, miningType, showSprite);
DESCRIBE(MiningGridUI, PlaySelectItemUI, setData, twoHpGridDig, miningGridState, aroundTipIcon, tipIcon, unDigableMask, digTip,
    ItemTipShow);
DESCRIBE(MiningGridItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(MiningToolItemUI, BaseDragPlaySelectItemUI, unUseable, dragIconTransorm, dragIcon, selectTip);
DESCRIBE(MiningToolItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(MiningGameEffectObject, MatchThreeEffectObject);
DESCRIBE(MiningGameUIControl, BaseObject, miningGridItemSelectUI, miningToolItemSelectUI, lineCount, scrollRect, dragToolParent,
    effectParent, digEffect, setMiningGridCreateDatas, guide, homeHand, OnClickToolMask, ClickBack);

constexpr float RowHeight = 100;
constexpr int SeenRows = 10;    // the first one hides above the edge

// ---- a cell

void MiningGridUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto& cell = *IData->cell;
    const auto look = setData.Find([&](auto& one) { return one->miningType == cell.type; });
    miningGridState->entity->SetActive(bool(look));
    // A cell of two hits looks different once it has one left; all others take the picture listed
    // for their type.
    if (look) miningGridState->sprite = cell.type == MiningGridType::TwoHpGrid && cell.hp == 1 ? twoHpGridDig : look->showSprite;
    unDigableMask->SetActive(
        !IData->isDigable && (cell.type == MiningGridType::OneHpGrid || cell.type == MiningGridType::TwoHpGrid));
    // A gift shows only when its cell can be dug, so what lies deeper stays hidden.
    const bool hasGift = IData->isDigable && !cell.itemId.empty();
    aroundTipIcon->entity->SetActive(hasGift);
    if (hasGift) aroundTipIcon->sprite = ItemCfg::Instance()->GetData(cell.itemId)->GetIcon();
    // An entry may have shown another cell before, so its mark and its find are hidden again.
    digTip->SetActive(false);
    ItemTipShow->entity->SetActive(false);
}
void MiningGridUI::ShowFind(const Ref<Sprite>& picture) {
    tipIcon->sprite = picture;
    ItemTipShow->entity->SetActive(true);
    ItemTipShow->PlayForward(true);
}

// ---- a tool

DigToolType MiningToolItemUIData::GetToolType() const {
    using enum DigToolType;
    // ItemOf alone knows which item belongs to which tool; this only searches it backwards. An
    // unknown item gives None.
    for (auto tool : {SimpleDig, CrosswiseDig, RangeDig})
        if (MiningWall::ItemOf(tool) == toolItemId) return tool;
    return None;
}
int MiningToolItemUI::Count() const { return ItemModule->GetItemCount(IData->toolItemId); }
void MiningToolItemUI::OnEnable() {
    PlaySelectItemUIAT::OnEnable();
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, &MiningToolItemUI::ShowCount});
    selectTip->SetupToBeginning();    // it may have been in the hand when the mine was left
}
void MiningToolItemUI::OnDisable() {
    PlaySelectItemUIAT::OnDisable();
    // If the window closes in the middle of a drag, OnEndDrag may not come, and the icon would
    // stay behind in dragTipParent.
    PutBack();
}
void MiningToolItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto picture = ItemModule->GetItemIcon(IData->toolItemId);
    SetData(picture);
    dragIcon->sprite = picture;
    ShowCount(IData->toolItemId);
}
void MiningToolItemUI::ShowCount(string itemId) {
    // Called for changes of any item, and possibly before the data is there.
    if (!IData || itemId != IData->toolItemId) return;
    const int count = Count();
    SetData(count == 0 ? Format("<color={0}>{1}</color>", "#ed5a5a", 0) : Text(count));
    unUseable->SetActive(count == 0);
}
void MiningToolItemUI::OnChangeSelectState(bool isSelected) {
    PlaySelectItemUIAT::OnChangeSelectState(isSelected);
    selectTip->Play(isSelected);
}
void MiningToolItemUI::OnBeginDrag(Ref<PointerEvent> event) {
    PlaySelectItemUIAT::OnBeginDrag(event);
    if (Count() == 0) return;
    isdraging = true;
    dragIconTransorm->SetParent(IData->dragTipParent, false);
    dragIconTransorm->SetActive(true);
    OnDragStart(this);
    // Puts the icon under the finger at once, without waiting for the first movement.
    OnDrag(event);
}
void MiningToolItemUI::OnDrag(Ref<PointerEvent> event) {
    if (isdraging) dragIconTransorm->Position(CameraModule->ScreenToUIPoint(event->position));
}
void MiningToolItemUI::OnEndDrag(Ref<PointerEvent> event) {
    PlaySelectItemUIAT::OnEndDrag(event);
    // PutBack clears isdraging, so this has to be asked before it. A drag that began with no tools
    // left ends here without a dig.
    if (!isdraging) return;
    PutBack();
    OnDragEnd(event->hit);
}
void MiningToolItemUI::PutBack() {
    // Can be called twice, from OnEndDrag and from OnDisable: only the first call after a drag
    // does anything.
    if (!std::exchange(isdraging, false)) return;
    dragIconTransorm->SetActive(false);
    dragIconTransorm->SetParent(entity, false);
}

// ---- the wall

void MiningGameUIControl::OnEnable() {
    BaseObject::OnEnable();
    // The resting places are noted once, before anything has moved them. On a later opening the
    // rows may still stand where a rise was broken off.
    if (!std::exchange(isPlaced, true)) {
        rowsPlace = Rows()->rect->AnchoredPosition();
        wallPlace = scrollRect->localPosition;
        wall->createDatas = setMiningGridCreateDatas;
        miningGridItemSelectUI->onPointed = {Weak(this), &MiningGameUIControl::ShowToolRangeTip};
        miningGridItemSelectUI->onTapped = {Weak(this), &MiningGameUIControl::UseTool};
    }
    // The window may have been closed during MoveDown, so its flag and its risen rows are dropped.
    // The save is ahead of them already.
    isMovingDown = false;
    currentToolType = DigToolType::None;
    wall->risen.Clear();
    miningToolItemSelectUI->OpenEach(
        List<string>{ItemId::Pickaxe, ItemId::Bomb, ItemId::PrimingDevice}, [this](auto& id, auto& tool) {
        tool->toolItemId = id;
        tool->dragTipParent = dragToolParent;
    });
    for (auto& tool : miningToolItemSelectUI->GetListAT()) {
        tool->OnDragStart = {
            Weak(this), [this](Ref<MiningToolItemUI> dragged) { miningToolItemSelectUI->SetSelectIndex(dragged->index); }};
        tool->OnDragEnd = {Weak(this), [this, index = tool->index](Ref<Entity> below) {
            miningToolItemSelectUI->SetSelectIndex(index);    // a second finger may have taken another one
            // The finger may be let go over a part of a cell, so the cell is looked for upwards
            // from there. Beside the wall there is none, and -1 makes UseTool just put the tool
            // down.
            const auto cell = below ? below->FindComponentAbove<MiningGridUI>() : nullptr;
            UseTool(cell ? cell->index : -1);
        }};
    }
    miningToolItemSelectUI->OnChangedIndex = {Weak(this), &MiningGameUIControl::OnSelectTool};
    miningToolItemSelectUI->SetSelectIndex(-1);
    UpdataShowGridItem();
    MiniGameModule->IsMining = true;
    AudioModule->SetPanelMusic(BGMId::BGM_MiningScene);
}
void MiningGameUIControl::OnDisable() {
    BaseObject::OnDisable();
    MiniGameModule->IsMining = false;
    AudioModule->SetPanelMusic({});
}
void MiningGameUIControl::Update() {
    constexpr float Rests = 3;
    // Each touch and each rise starts the three seconds of rest anew.
    if (isMovingDown || Input::MouseIsDown(0) || !Input::Touches().IsEmpty()) {
        restsSince = Frame::time;
        guide->HideTaskGuide();
    } else if (Frame::time >= restsSince + Rests) ShowTheWay();
}
void MiningGameUIControl::ShowTheWay() {
    restsSince = Frame::time;    // it looks again, for he may have got some tools
    // The first tool that he still has is the one to point at. If there is none, the hand shows
    // the way home.
    const auto tool = miningToolItemSelectUI->GetListAT().Find([](auto& one) { return one->Count() > 0; });
    homeHand->SetActive(!tool);
    const auto cells = miningGridItemSelectUI->GetListAT();
    const auto rock = cells.Find([&](auto& cell) {
        // The first row hides above the edge, so nobody could follow a hint to it. An empty range
        // means that the tool can do nothing there.
        return tool && cell->index >= MiningWall::RowCells &&
               !wall->Range(tool->GetIData()->GetToolType(), cell->index).IsEmpty();
    });
    if (rock && !guide->iconParent->entity->IsActive()) guide->ShowTaskGuide(tool->entity->Position(), rock->entity->Position());
}
void MiningGameUIControl::ClickBack() { MiningGameWindow::Instance()->Close(); }

/// While the wall rises, the rows that the save has no more still stand above it.
void MiningGameUIControl::UpdataShowGridItem() {
    auto cells = wall->risen;
    // Ten saved rows at most, besides the risen ones: with two risen rows the list has up to
    // twelve.
    for (auto& cell : MiniGameModule->GetMiningGridData())
        if (cells.Count() < wall->risen.Count() + SeenRows * MiningWall::RowCells) cells.Add(cell);
    int index = 0;
    miningGridItemSelectUI->OpenEach(cells, [&](auto& cell, auto& entry) {
        entry->cell = cell;
        // The index counts in the joined list, so a saved cell is judged together with the risen
        // rows above it.
        entry->isDigable = MiningWall::IsDigable(cells, index++);
    });
    // The save has counted the risen rows already; they are taken off until the rise is over. With
    // 40 counted and 2 risen it shows 38.
    lineCount->ChangeText(MiniGameModule->GetlineCount() - wall->risen.Count() / MiningWall::RowCells);
    Rows()->rect->AnchoredPosition(rowsPlace);
    // A shake that still runs would move the wall away from its place again, so it is stopped
    // first.
    ShortcutExtensions::TweenKill(scrollRect);
    scrollRect->localPosition = wallPlace;
}

// ---- digging

void MiningGameUIControl::OnSelectTool(Ref<MiningToolItemUI> tool) {
    currentToolType = tool && tool->Count() > 0 ? tool->GetIData()->GetToolType() : DigToolType::None;
    // A tool with none left is put down at once. Without a tool there is nothing to put down,
    // which keeps this from calling itself on and on.
    if (tool && currentToolType == DigToolType::None) miningToolItemSelectUI->SetSelectIndex(-1);
}
void MiningGameUIControl::OnClickToolMask() { miningToolItemSelectUI->SetSelectIndex(-1); }
void MiningGameUIControl::ShowToolRangeTip(int cell) {
    const auto range = isMovingDown ? List<int>() : wall->Range(currentToolType, cell);
    // Goes through all entries, so the marks of the cell pointed at before vanish as well.
    for (auto& one : miningGridItemSelectUI->GetListAT()) one->digTip->SetActive(range.Contains(one->index));
}
void MiningGameUIControl::UseTool(int cell) {
    // Kept in a local, because OnClickToolMask drops the choice, and OnSelectTool then sets
    // currentToolType to None.
    const auto tool = currentToolType;
    ShowToolRangeTip(-1);
    OnClickToolMask();
    if (isMovingDown || tool == DigToolType::None || cell < 0) return;
    // Gathered before Dig, which changes the saved cells: afterwards it couldn't be told which of
    // them had been full.
    const auto broken = wall->Range(tool, cell).Where([](int one) {
        return ModuleControl::MiniGameModule->GetMiningGridData()[one]->type != MiningGridType::Empty;
    });
    if (!wall->Dig(tool, cell)) return TopMiddleMessage::Show("该位置不可挖矿");
    AudioModule->PlayEffect(AudioKey::Mining_SimpleDig);
    ShowDig(broken);
}
void MiningGameUIControl::ShowDig(const List<int>& broken) {
    // Comes before the finds, since loading a cell hides its ItemTipShow.
    UpdataShowGridItem();
    if (!matchDigEffectPool) matchDigEffectPool = New<Vokworks::SceneObjectPool>(digEffect, effectParent);
    // Indexes from before the dig still fit: the risen rows stand at the front of the list, so
    // each cell keeps its number until MoveDown clears them.
    for (int one : broken)
        if (auto cell = miningGridItemSelectUI->GetItem(one)) matchDigEffectPool->Spawn()->Position(cell->entity->Position());
    for (auto& find : wall->finds)
        if (auto cell = As<MiningGridUI>(miningGridItemSelectUI->GetItem(find.cell))) {
            cell->ShowFind(ItemModule->GetItemIcon(find.itemId));
            TipsModule->ShowGetItemTips(find.itemId, find.count, cell->entity->Position());
        }
    if (!wall->risen.IsEmpty()) StartRoutine(MoveDown());
}
/// It is in the save already: whoever leaves now finds the wall as it ends.
Routine MiningGameUIControl::MoveDown() {
    isMovingDown = true;
    const int rows = wall->risen.Count() / MiningWall::RowCells;
    ShortcutExtensions::TweenShakePosition(scrollRect, float(rows), wallPlace, {5, 5, 5}, 20);
    for (float way = 0; way < float(rows); way += Frame::deltaTime) {
        const float row = std::floor(way), part = way - row;
        // Each row takes a second and starts and stops gently. At way 1.5 the row is 1 and part
        // 0.5, which gives 0.5 * 0.5 * 2 = 0.5 and so a shift of 150.
        Rows()->rect->AnchoredPosition(rowsPlace + Vector2(0, RowHeight * (row + part * part * (3 - 2 * part))));
        co_await NextFrame();
    }
    // Cleared before the list is drawn again: it loses the rows on top in the same moment as it
    // jumps back to rowsPlace, so the wall seems to stand still.
    wall->risen.Clear();
    isMovingDown = false;
    UpdataShowGridItem();
}
