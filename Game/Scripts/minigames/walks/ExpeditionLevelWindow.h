#pragma once
#include "modules/ModuleControl.h"
#include "ui/Events.h"
#include "ui/WindowOf.h"

struct LevelInfo;
struct LocalizationLabel;

/// Which walk to open. The places of walks begin with 1, those of the day with 0.
struct ExpeditionLevelWindowData : Object, IUIParam {
    bool isDailyLevel = false;
    int levelIndex = 0;    // 0: the farthest one that is open
};

/// What lies over the map: how many stars there are, and the walk one has chosen.
struct ExpeditionLevelUIControl : BaseObject, ModuleControl {
    void Open(Ref<ExpeditionLevelWindowData> where);
    void UpdataShow();
    void SetShown(bool isShown) { content->SetActive(isShown); }    // a board takes its place
    bool OnClickLevel(int index);                                   // by its row in the table; false: it is not open yet
    void OnClickDailyLevel(int index);
    void ClickCloseInfo();
    void ClickStarRewardBtn();
    void ClickCloseWindow();
    void OnEnable() override;

    // For trying things out
    void RemoveLevelData();
    void UnlockAllLevel();
    void ReRandomDailyLevel();

    Ref<LevelInfo> levelInfo;
    Ref<LocalizationLabel> starCount, newStarRewardCount;
    Ref<Entity> content, newStarRewardTip, debugBtns;
    Ref<Entity> homeHand;    // points to the way back when everybody is tired
private:
    void CheckTired();
    Routine NewDay();
    void CheckDay();
};

/// What fingers do on the map: tap a place, push the map along, look closer.
struct ExpeditionMapInput : BaseObject, PointerHandler {
    bool Hears(PointerKind kind) const override {
        return kind == PointerKind::Click || kind == PointerKind::Drag || kind == PointerKind::Scroll;
    }
    void OnPointerClick(Ref<PointerEvent> event) override;
    void OnDrag(Ref<PointerEvent> event) override;
    void OnScroll(Ref<PointerEvent> event) override;
    float zoomSpeed = 0;    // of a notch, in pixels of the map
};

struct ExpeditionLevelWindow : WindowOf<ExpeditionLevelWindow, ExpeditionLevelUIControl, ExpeditionLevelWindowData> {
    bool IsModal() const override { return false; }
    bool IsUseBlur() const override { return false; }
    bool IsUseTween() const override { return false; }
    void OnBack() override;
};
