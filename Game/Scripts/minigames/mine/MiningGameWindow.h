#pragma once
#include "minigames/match/MatchThreeEffectPool.h"
#include "minigames/mine/MiningWall.h"
#include "ui/WindowOf.h"
#include "ui/lists/BaseDragPlaySelectItemUI.h"
#include "ui/lists/GameSelectUIAT.h"

struct TaskGuideUI;
struct VokPlayTween;

struct MiningGridSetData : Object {
    MiningGridType miningType{};
    Ref<Sprite> showSprite;
};
struct MiningGridUIData : SelectItemData {
    Ref<MiningGridSaveData> cell;
    bool isDigable = false;
};
/// A cell of the wall. What lies in it shows as soon as it can be reached.
struct MiningGridUI : PlaySelectItemUIAT<MiningGridUIData> {
    void OnLoadData() override;
    void ShowFind(const Ref<Sprite>& picture);    // it pops out
    List<Ref<MiningGridSetData>> setData;
    Ref<Sprite> twoHpGridDig;
    Ref<Image> miningGridState, aroundTipIcon, tipIcon;
    Ref<Entity> unDigableMask, digTip;
    Ref<VokPlayTween> ItemTipShow;
};
/// The cell under the pointer is told, and the one that was tapped.
struct MiningGridItemSelectUI : GameSelectUIAT<MiningGridUI, MiningGridUIData> {
    void OnPointEnterActHandle(Ref<SelectItemUI> cell) override { onPointed(cell->index); }
    void OnPointExitActHandle(Ref<SelectItemUI>) override { onPointed(-1); }
    void OnClickActHandle(Ref<SelectItemUI> cell) override { onTapped(cell->index); }
    Action<int> onPointed, onTapped;
};

struct MiningToolItemUIData : SelectItemData {
    DigToolType GetToolType() const;
    string toolItemId;
    Ref<Entity> dragTipParent;
};
/// A tool: tapped or dragged, if there is one.
struct MiningToolItemUI : BaseDragPlaySelectItemUIAT<MiningToolItemUIData>, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void OnLoadData() override;
    void OnChangeSelectState(bool isSelected) override;
    void OnBeginDrag(Ref<PointerEvent> event) override;
    void OnDrag(Ref<PointerEvent> event) override;
    void OnEndDrag(Ref<PointerEvent> event) override;
    int Count() const;

    Ref<Entity> unUseable, dragIconTransorm;
    Ref<Image> dragIcon;
    Ref<VokPlayTween> selectTip;
    Action<Ref<MiningToolItemUI>> OnDragStart;
    Action<Ref<Entity>> OnDragEnd;    // over what
private:
    void ShowCount(string itemId);
    void PutBack();
    bool isdraging = false;
};
struct MiningToolItemSelectUI : GameSelectUIAT<MiningToolItemUI, MiningToolItemUIData> {};

struct MiningGameEffectObject : MatchThreeEffectObject {};

struct MiningGameUIControl : BaseObject, ModuleControl {
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;
    void OnClickToolMask();    // no tool
    void ClickBack();
    bool IsMovingDown() const { return isMovingDown; }

    Ref<::MiningGridItemSelectUI> miningGridItemSelectUI;
    Ref<::MiningToolItemSelectUI> miningToolItemSelectUI;
    Ref<LocalizationLabel> lineCount;
    Ref<Entity> scrollRect, dragToolParent, effectParent, digEffect;
    Ref<TaskGuideUI> guide;    // the hand for somebody who does nothing for a moment
    Ref<Entity> homeHand;      // without tools there is only the way back
    List<Ref<SetMiningGridCreateData>> setMiningGridCreateDatas;
private:
    void UpdataShowGridItem();
    void ShowToolRangeTip(int cell);
    void OnSelectTool(Ref<MiningToolItemUI> tool);
    void UseTool(int cell);
    void ShowDig(const List<int>& broken);
    Routine MoveDown();
    void ShowTheWay();
    Ref<Entity> Rows() const { return miningGridItemSelectUI->selectButtonUiContainer.parent; }
    const Ref<MiningWall> wall = New<MiningWall>();
    DigToolType currentToolType = DigToolType::None;
    Ref<Vokworks::SceneObjectPool> matchDigEffectPool;
    Vector2 rowsPlace{0};
    Vector3 wallPlace{0};
    bool isMovingDown = false, isPlaced = false;
    double restsSince = 0;
};
/// The mine: an endless wall to dig through, tool by tool.
struct MiningGameWindow : WindowOf<MiningGameWindow> {
    bool IsUseTween() const override { return false; }
    Ref<MiningGameUIControl> Control() const { return Asset()->FindComponent<MiningGameUIControl>(true); }
};
