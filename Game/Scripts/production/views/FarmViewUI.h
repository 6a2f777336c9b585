#pragma once
#include "production/views/BaseCellViewUI.h"
#include "production/views/ProduceDrawSelectUI.h"

struct CombineSelectorUI;
struct Image;
struct JumpTimeCountdownUI;
struct LocalizationLabel;
struct ParticleSystem;
struct ProgressBarUI;
struct RectTransform;

// A field shows what can be sown, how long it grows, the sickle, or on a friend's island the can.
// Seed, sickle and can are drawn out of their panel and swept over the fields.

/// The seeds of an empty field.
struct FarmViewUI : BaseFarmViewUI {
    bool OnUpdateIsActive(bool isOpen) override;
    void OnShow() override;
    void OnClose() override;
    Ref<ProduceDrawSelectUI> produceDrawSelectUI;
    Ref<CombineSelectorUI> combineSelectorUI;
    Ref<RectTransform> point1;
};
struct FarmDrawSelectItemUI : BaseProduceDrawSelectItemUI {
    bool OnDisableUnCloseTip() const override { return true; }
    void OnTriggerOut() override;
};

/// How long it still grows.
struct FarmGrowthUI : BaseFarmViewUI {
    bool OnUpdateIsActive(bool isOpen) override;
    void OnShow() override;
    void OnCellViewChangedHandle() override {
        if (isOpen) UpdateProgressData();
    }
    void LateUpdate() override;
    void UpdateProgressData();
    void ClickJumpFarm();
    Ref<Entity> growthItemRoot;
    Ref<JumpTimeCountdownUI> timeCountdownUI;
    Ref<ProgressBarUI> progressBarUI;
    Ref<LocalizationLabel> farmNameLabel;
};

/// The sickle of a ripe field, and the can of a friend's.
struct FarmHarvestSelectUI : BaseFarmViewUI {
    bool OnUpdateIsActive(bool isOpen) override;
    Ref<RectTransform> icon;
};
struct HarvestDrawSelectItemUI : BaseViewDrawSelectItemUI, ModuleControl {
    void OnTriggerOut() override;
};
struct FarmWateringSelectUI : BaseFarmViewUI {
    bool OnUpdateIsActive(bool isOpen) override;
    void OnShow() override;
    void OnClose() override;
    Ref<RectTransform> icon;
};
struct WateringDrawSelectItemUI : BaseViewDrawSelectItemUI, ModuleControl {
    void OnTriggerOut() override;
};

/// A tool under the finger: it meets each field that it is swept over.
struct FarmToolUI : BaseActiveEffectUI, ModuleControl {
    void Update() override;
    virtual void OnMeet(const Ref<CellObject>& field) = 0;
    Ref<Image> itemImage;
private:
    optional<Vector2> lastPoint;    // none before it is out
};
struct FarmItemUseingUI : FarmToolUI {
    void OnEnable() override;
    bool OnUpdateIsActive(bool isOpen) override;
    void OnShow() override;
    void OnClose() override;
    void OnMeet(const Ref<CellObject>& field) override;
};
struct FarmHarvestUseingUI : FarmToolUI {
    void OnEnable() override;
    void OnDisable() override;
    bool OnUpdateIsActive(bool isOpen) override;
    void Update() override;
    void OnMeet(const Ref<CellObject>& field) override;
    void HarvestAll();    // at once, what the sickle has met
private:
    Routine HarvestOneAFrame();
    bool startHarvest = false;    // the sweep has passed the chosen field
    Dictionary<string, Ref<Entity>> harvestQueue;
    RunningRoutine harvestCoroutine;
};
struct FarmWateringUseingUI : FarmToolUI {
    void OnEnable() override;
    bool OnUpdateIsActive(bool isOpen) override;
    void OnClose() override;
    void OnMeet(const Ref<CellObject>& field) override;
    Ref<ParticleSystem> wateringPts;
};
