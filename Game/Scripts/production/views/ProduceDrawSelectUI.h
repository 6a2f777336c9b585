#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseActiveEffectUI.h"
#include "ui/lists/BaseViewDrawSelectItemUI.h"
#include "ui/lists/PageSelectUIAT.h"
#include "ui/widgets/ItemCountUI.h"

struct CellObject;
struct Image;
struct LocalizationLabel;
struct NeedTimeUI;
struct PageIndexSelectUI;

/// A recipe or a seed in the list.
struct ProduceDrawSelectData : SelectItemData {
    string combineId;
};

/// One that can be dragged out: it shows what it makes, how many there are, and from which level on.
struct BaseProduceDrawSelectItemUI : BaseViewDrawSelectItemUI, ModuleControl {
    virtual bool OnDisableUnCloseTip() const { return false; }
    void OnDisable() override;
    void OnLoadData() override;
    void OnPointerDownHandle(Ref<PointerEvent> event) override;
    void OnBeginDragHandle(Ref<PointerEvent> event) override;
    const string& CombineId() const { return GetIData<ProduceDrawSelectData>()->combineId; }

    Ref<Entity> unlockGo, panel, taskTip;
    Ref<Image> needUnlock;
    Ref<LocalizationLabel> unlockText;
    Ref<NeedTimeUI> needTime;
    ItemCountContainerUI stuffs;    // what it is made of; seeds need nothing
    string useingItemId;
};

/// A recipe: dragged across empty slots it is made there.
struct ProduceDrawSelectItemUI : BaseProduceDrawSelectItemUI {
    bool IsOutCanDrag() const override { return true; }
    void OnDisable() override;
    void OnPointerDownHandle(Ref<PointerEvent> event) override;
    void OnPointerUpHandle(Ref<PointerEvent> event) override;
    void OnTriggerOut() override;
    bool IsRaycastLocationValid(Vector2 point, Ref<Camera> camera) override {
        return BaseProduceDrawSelectItemUI::IsRaycastLocationValid(point, camera) && !isOuted;
    }
private:
    void Produce(const List<string>& combineIds, const List<int>& slots, const Ref<CellObject>& building);
    void CheckAddProduceSequence(const List<string>& combineIds, const List<int>& slots, const string& buildingUId);
};

/// All that a building makes, page by page.
struct ProduceDrawSelectUI : PageSelectUIAT<BaseProduceDrawSelectItemUI, ProduceDrawSelectData> {
    void OnSetDataCompleteHandle() override;
    void OpenCombines(const List<string>& combineIds);
    Ref<PageIndexSelectUI> pageIndexSelectUI;
private:
    void OnChangPageIndex(int index) { ChangePage(index); }
};

/// The product under the finger while a recipe is dragged.
struct CombineItemUsingUI : BaseActiveEffectUI, ModuleControl {
    void OnEnable() override;
    bool OnUpdateIsActive(bool isOpen) override;
    void OnShow() override;
    void Update() override;
    Ref<Image> itemImage;
};
