/*
 * Declares the production panel, its slot items and the data that passes between them.
 * CombineViewUI writes one SequenceSelectData per slot and hands the list to SequenceSelectUI;
 * each item reads its entry back through Data. Beside that entry an item keeps two flags of its
 * own, which run ahead of the data during a drag or a sweep.
 */
#pragma once
#include "production/views/BaseCellViewUI.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct AddProduceSequenceEndData;
struct CMObject;
struct CombineSelectorUI;
struct JumpTimeCountdownUI;
struct LocalizationLabel;
struct ProduceDrawSelectUI;
struct ProgressBarUI;
struct RectTransform;

/// Cameras that stand still somewhere.
NAMES(CMObjectPath, (CombineView, "Prefabs/Scene/CMObject_CombineView"), (Screenshot, "Prefabs/Scene/CMObject_Screenshot"),
    (Cut, "Prefabs/Scene/CMObject_Cut"), (UnlockNewNPC, "Prefabs/Scene/CMObject_UnlockNewNPC"),
    (ShuiTunTask, "Prefabs/Scene/CMObject_ShuiTunTask"), (UnitView, "Prefabs/Scene/CMObject_UnitView"));

/// A place where something is made; the last one may be for sale.
struct SequenceSelectData : SelectItemData {
    // An empty combineId stands for a slot with nothing in it.
    string combineId, buildingUId;
    // The defaults describe the slot for sale; the view sets isUnlock to true for slots the
    // building already has.
    bool isComplete = false, isUnlock = false;
    // The number SLGModule knows the slot by, which need not be its position in a sorted list.
    int slotIndex = 0;
};
struct SequenceSelectItemUI : PlaySelectItemUI, ModuleControl {
    void OnEnable() override;
    void OnLoadData() override;
    void OnPointEnterHandle(Ref<PointerEvent> event) override;
    void OnPointerDownHandle(Ref<PointerEvent> event) override;
    void OnPointerUpHandle(Ref<PointerEvent> event) override;
    void OnClick() override;
    void ClickJumpProduce();

    Ref<Entity> isComplete, unlockShow, lockShow;
    Ref<LocalizationLabel> needDiamondLabel;
    Ref<JumpTimeCountdownUI> timeCountdownUI;
    Ref<ProgressBarUI> progressBarUI;
private:
    // Null until an entry is loaded; the event handler tests for that, since it can run before the
    // first load.
    Ref<SequenceSelectData> Data() const { return GetIData<SequenceSelectData>(); }
    // Looks at isEmpty too, because isComplete stays true in the entry after a harvest until the
    // next rebuild.
    bool IsRipe() const { return Data()->isComplete && !isEmpty; }
    void SetCombineShow(const string& combineId);
    void ShowCountdown();
    void HarvestProduce();
    void OnAddProduceSequenceDataHandle(Ref<AddProduceSequenceEndData> added);
    // isPutDownTrigger means that the dragged recipe has already claimed this slot; OnLoadData
    // works out both flags anew.
    bool isPutDownTrigger = false, isEmpty = true;
};
struct SequenceSelectUI : GameSelectUIAT<SequenceSelectItemUI, SequenceSelectData> {};

/// A workshop or a shop: its recipes and its slots.
struct CombineViewUI : BaseCellViewUI {
    void OnEnable() override;
    void OnDisable() override;
    bool OnUpdateIsActive(bool isOpen) override;
    void OnShow() override;
    void OnClose() override;
    void OnCellViewChangedHandle() override;
    void BtnCloseView() override;
    void UpdateShowData();    // once, at the end of the frame
    void UpdateShowDataToNewData();
    void ClickJumpProduce();

    Ref<ProduceDrawSelectUI> produceDrawSelectUI;
    Ref<SequenceSelectUI> sequenceSelectUI;
    Ref<CombineSelectorUI> combineSelectorUI;
    bool IsProcessing = false;    // workshops; else shops
    Ref<RectTransform> point1;
    Ref<CMObject> cmObject;    // a camera of its own that looks at the building
private:
    void OnUnlockField(string) { UpdateShowData(); }
    void OnState(Ref<ProduceSequenceDataChangedData>) { UpdateShowData(); }
    void OnSweepChanged();
    void CheckIsFollow();
    void CloseTips();
    // True from the first request until the end of the frame, when the rebuild runs.
    bool needUpdate = false;
};
