#pragma once
#include "config/KeyRecords.h"
#include "modules/ModuleControl.h"
#include "ui/BaseActiveEffectUI.h"
#include "util/InstanceContainer.h"

struct Image;
struct LocalizationLabel;
struct NeedTimeUI;
struct PointDownOutArea;
struct RectTransform;

/// Texts that say what there is and what is needed.
struct CombineInfoTool {
    static string GetCountText(const string& itemId, int needCount, bool showCoinStorage);
    static string GetCountCurrentText(int currentCount, int maxCount);
};

/// A material of a recipe.
struct CombineTipsItem : BaseObject, ModuleControl {
    void SetData(const Ref<ItemCount>& itemCount);
    void OnClickIcon();
    Ref<Image> itemIcon;
    Ref<LocalizationLabel> itemNumber;
private:
    Ref<ItemCount> data;
};
struct CombineTipsItemContainer : InstanceContainer<CombineTipsItem, Ref<ItemCount>> {
    void OnSetData(Ref<CombineTipsItem> item, Ref<ItemCount> data) override { item->SetData(data); }
};

/// The card beside a recipe that the finger lies on.
struct CombineTipsUI : BaseActiveEffectUI, ModuleControl {
    static Ref<CombineTipsUI> Instance();
    void OnAwake() override;
    void Update() override;
    void ShowTips(const string& combineId, const Ref<Entity>& followTransform);
    void SetShowData(const string& combineId, const Ref<Entity>& followTransform);
    void CloseTips();
    void OnPointDownAction() { CloseTips(); }
    void OnCloseBlocker() { CloseTips(); }

    Ref<LocalizationLabel> itemName, ProductionPointsCount;
    Ref<NeedTimeUI> needTime;
    Ref<CombineTipsItem> material;    // the pattern of the rows
    Ref<Entity> materials, ProductionPointsShow;
    Ref<RectTransform> areaRectTransform;
    Ref<PointDownOutArea> pointDownAndNotBlockRaycast;    // a press beside the card closes it
private:
    CombineTipsItemContainer combineTipsItemContainer;
    Ref<Entity> followTransform;
};
